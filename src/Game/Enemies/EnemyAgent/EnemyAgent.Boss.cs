/*
 * Leads a boss from one pattern to the next, with bossAction as the state: None means that it is
 * free to choose. StepBossAction waits out grace times and cooldowns, then has ChooseBossAction
 * pick and BeginBossAction set up the windup and its warnings. StepRunningBossAction counts the
 * windup down until LandBossAction applies the effect, records the pattern and sets the next
 * cooldown. AbandonBossAction drops a pattern without recording it, as happens when the phase
 * rises or a fissure loses its targets.
 */
namespace Pellwicks.Tovrin.Enemies;

// What a boss does next, and when: its phases, the choice of a pattern, its windup and its landing.
public sealed partial class EnemyAgent
{
    public static readonly Color TrinityRetaliationColor = new(1f, 0.12f, 0.2f);

    private const double Never = -999;
    private const float ShortestResume = 0.02f; // seconds of windup that are worth going on with under a new host
    private const float LostTargetCooldown = 0.65f;

    // Without an end a party that leaves its fallen where they lie would never see the weak point again, and could not win.
    private const float LongestHeldOrder = 9f;

    /// <summary>A pattern that began under another host.</summary>
    private readonly record struct ResumedAction(Vector3 Direction, float Duration, float Remaining, BossRuneVolleyPlan Volley)
    {
        /// <summary>
        /// A default value has no time remaining and so fails here, which is how BeginBossAction
        /// tells a fresh pattern from a resumed one.
        /// </summary>
        public bool IsWorthIt => Remaining > ShortestResume;
    }

    private NetworkEnemyAction bossAction;
    private NetworkEnemyAction lastResolvedBossAction;
    private NetworkEnemyAction previousResolvedBossAction;
    private NetworkEnemyAction queuedBossRuneFollowUp;
    /// <summary>
    /// Highest volley number accepted so far. It stays after the order is carried out, so the same
    /// volley cannot be answered twice.
    /// </summary>
    private int queuedBossRuneFollowUpVolleySequence;
    private float bossActionWindup;
    private float bossActionDuration;
    private float patternCooldown;
    private float heldOrderSeconds;
    /// <summary>
    /// While this runs the boss stands still and begins nothing.
    /// </summary>
    private float bossResidualHazardRemaining;
    private double lastBossActionResolvedAt = Never;
    /// <summary>
    /// Counts the choices made in the current phase; RaiseBossPhase sets it back to 0, so each
    /// phase opens with the first pattern of its rotation.
    /// </summary>
    private int bossPatternStep;
    private int bossNavigationActionRevision;
    private bool trinityRetaliationPending;

    private bool IsWarden => Archetype == EnemyArchetype.RiftWarden;
    /// <summary>
    /// Gives 0 rather than a huge time when nothing has landed yet.
    /// </summary>
    private float SinceLastBossAction
        => lastBossActionResolvedAt <= Never ? 0f : (float)Math.Max(Clock.Time - lastBossActionResolvedAt, 0);

    /// <summary>
    /// Runs from 0 at the start of the windup to 1 at the landing: with 0.5 of 2 seconds left it is
    /// 0.75. It can pass 1 slightly in the last step, because the windup may drop below zero before
    /// the pattern lands. The lower bound keeps an unset duration from dividing by zero.
    /// </summary>
    private float BossActionProgress => 1f - bossActionWindup / MathF.Max(bossActionDuration, 0.01f);

    /// <summary>Remembers how the boss answers a volley of runes. False when it takes no such order now.</summary>
    public bool QueueBossRuneFollowUp(NetworkEnemyAction action, int volleySequence)
    {
        // Volley numbers must rise: after 5, another 5 or a late 4 is refused. An accepted order
        // replaces one that is still waiting.
        if (!IsBoss || !IsWarden || AuthoritativeBossPhase < 3 || IsDying || finalExecutionActive
            || volleySequence <= queuedBossRuneFollowUpVolleySequence || !IsFollowUp(action))
            return false;
        queuedBossRuneFollowUp = action;
        queuedBossRuneFollowUpVolleySequence = volleySequence;
        return true;
    }

    /// <summary>
    /// The third phase of Vevi Vavedi: its large patterns in turn, but none that was among the last two, and only small ones while
    /// the party recovers.
    /// </summary>
    public static NetworkEnemyAction SelectFairPhaseThreeAction(
        ref int step, NetworkEnemyAction last, NetworkEnemyAction previous, bool partyRecoveryActive)
    {
        // The turn moves on even when the candidate is refused below, so a refused pattern is
        // skipped, not tried again next time.
        var candidate = (step++ % 4) switch
        {
            0 => NetworkEnemyAction.BossPrismSweep,
            1 => NetworkEnemyAction.BossFissure,
            2 => NetworkEnemyAction.BossPrismCage,
            _ => NetworkEnemyAction.BossSummon,
        };
        // Patterns that do not count as major skip both the recovery rule and the rule against
        // repetition.
        if (!EnemyAttackTiming.IsRiftWardenMajorPattern(candidate))
            return candidate;
        if (partyRecoveryActive)
            return NetworkEnemyAction.BossSummon;
        if (candidate != last && candidate != previous)
            return candidate;
        // The step has already moved on here: a sweep refused at step 0 leaves 1 and becomes a
        // summon, while a fissure refused at step 1 leaves 2 and becomes a pulse.
        return step % 2 != 0 ? NetworkEnemyAction.BossSummon : NetworkEnemyAction.BossPulse;
    }

    private static bool IsFollowUp(NetworkEnemyAction action)
        => action is NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage;

    /// <summary>True when the boss has no time to hunt.</summary>
    private bool StepBossAction(float dt)
    {
        if (bossAction != NetworkEnemyAction.None)
        {
            StepRunningBossAction(dt);
            return true;
        }

        // Returning true keeps the boss from hunting as well as from choosing a pattern.
        if (bossRecoveryResumeGraceRemaining > 0f || bossResidualHazardRemaining > 0f)
        {
            Body?.SetMoving(false);
            return true;
        }

        if (patternCooldown > 0f)
            return false;

        var isPartyRecovering = IsBossHoldingBack;
        var isFollowingUp = queuedBossRuneFollowUp != NetworkEnemyAction.None;
        // Only a retaliation or a queued answer is held back for a recovering party; without one,
        // the ordinary choice goes on. Whole recheck intervals are added to the held time, so the
        // wait can run past its limit by less than one interval. Between rechecks the cooldown
        // branch above lets the boss hunt.
        if (isPartyRecovering && (trinityRetaliationPending || isFollowingUp) && heldOrderSeconds < LongestHeldOrder)
        {
            patternCooldown = EnemyAttackTiming.RiftWardenPartyRecoveryRecheckInterval; // the order waits, and is not lost
            heldOrderSeconds += patternCooldown;
            Body?.SetMoving(false);
            return true;
        }

        if (isFollowingUp)
        {
            // The answer has to keep its distance in time from the pattern that landed last. It
            // stays queued while the missing time runs as a cooldown, and the wait is worked out
            // anew afterwards.
            var wait = EnemyAttackTiming.RiftWardenRequiredDeferral(lastResolvedBossAction, queuedBossRuneFollowUp, SinceLastBossAction);
            if (wait > 0f)
            {
                patternCooldown = wait;
                return true;
            }
        }

        // Reset only when a pattern really begins, so the deferral above does not restart the
        // count of held seconds.
        heldOrderSeconds = 0f;
        BeginBossAction(ChooseBossAction(isPartyRecovering));
        return true;
    }

    /// <summary>
    /// A retaliation goes before a queued answer, and both go before the rotation. Choosing one
    /// clears its mark, so call this only when the result will be begun; an answer passed over for
    /// a retaliation stays queued.
    /// </summary>
    private NetworkEnemyAction ChooseBossAction(bool isPartyRecovering)
    {
        if (trinityRetaliationPending)
        {
            trinityRetaliationPending = false;
            return NetworkEnemyAction.BossRetaliation;
        }

        if (queuedBossRuneFollowUp != NetworkEnemyAction.None)
        {
            var followUp = queuedBossRuneFollowUp;
            queuedBossRuneFollowUp = NetworkEnemyAction.None;
            return followUp;
        }

        if (IsWarden)
            return BossPhase switch
            {
                1 => bossPatternStep++ % 2 == 0 ? NetworkEnemyAction.BossPrismSweep : NetworkEnemyAction.BossPulse,
                2 => bossPatternStep++ % 2 == 0 ? NetworkEnemyAction.BossPrismSweep : NetworkEnemyAction.BossFissure,
                _ => SelectFairPhaseThreeAction(
                    ref bossPatternStep, lastResolvedBossAction, previousResolvedBossAction, isPartyRecovering),
            };
        // Other bosses follow a plain rotation, in which neither the last patterns nor a
        // recovering party plays a part.
        return BossPhase switch
        {
            1 => NetworkEnemyAction.BossPulse,
            2 => bossPatternStep++ % 2 == 0 ? NetworkEnemyAction.BossFissure : NetworkEnemyAction.BossPulse,
            _ => (bossPatternStep++ % 3) switch
            {
                0 => NetworkEnemyAction.BossSummon,
                1 => NetworkEnemyAction.BossFissure,
                _ => NetworkEnemyAction.BossPulse,
            },
        };
    }

    private void BeginBossAction(NetworkEnemyAction action, in ResumedAction resumed = default)
    {
        bossNavigationActionRevision++;
        CancelPendingAttack();
        // Has to come before the new warnings are built, since it empties the lists and the
        // fissure plan that they fill.
        ReleaseBossWarnings(handoffTargets: false);
        bossAction = action;
        bossActionWindup = bossActionDuration = action == NetworkEnemyAction.BossFissure
            ? EnemyAttackTiming.BossFissure(BossPhase).Windup
            : EnemyAttackTiming.Windup(action, boss: true);
        // The duration is raised to at least the remaining time, so that progress cannot start
        // below 0. A pattern of 2 seconds with 0.5 left goes on with 1.5 elapsed, and the
        // animation and the published action start from there too.
        if (resumed.IsWorthIt)
            (bossActionWindup, bossActionDuration) = (resumed.Remaining, MathF.Max(resumed.Duration, resumed.Remaining));

        var elapsed = bossActionDuration - bossActionWindup;
        Body?.PlaySkill(bossActionDuration, EnemyAttackTiming.Recovery(action), elapsed);
        CombatFeedback.PlayEnemyWarning(action, Position, specialistPhaseTwo: false, source: this);
        if (action == NetworkEnemyAction.BossFissure)
            BeginFissure(resumed);
        else
            BeginAreaPattern(action, resumed, elapsed);
        ShowBossProgress(BossActionProgress);
    }

    private void BeginAreaPattern(NetworkEnemyAction action, in ResumedAction resumed, float elapsed)
    {
        var direction = Forward;
        if (action is NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage)
        {
            // A resumed prism keeps its direction, so that its lanes or walls do not jump under
            // the new host. One with almost no length on the ground (0.1 or less) cannot be used,
            // and a new direction is worked out.
            var isKnown = resumed.IsWorthIt && resumed.Direction.Flat().LengthSquared() > 0.01f;
            direction = bossPrismDirection = isKnown ? BossRuneVolleyGeometry.Flatten(resumed.Direction) : PrismSweepDirection();
            RiftWardenAttackPresentation.PlayWindup(action, Position, direction, presentationAge: 0f);
        }
        else if (action == NetworkEnemyAction.BossRetaliation)
        {
            CombatVfx.Ring(ArenaFloor.Below(Position, 0.08f), new(1f, 0.34f, 0.12f), 2.4f, 0.38f);
        }

        ShowWarning(action, Position, direction, Position, BossActionProgress, warnings);
        Twin?.PublishAction(action, Position, direction, Position, bossActionDuration, presentationAge: elapsed);
    }

    private void StepRunningBossAction(float dt)
    {
        // The handoff is tried only once the targets are gone. If it fails too, the fissure ends
        // without landing, so it does not count among the last patterns.
        if (bossAction == NetworkEnemyAction.BossFissure && !AreFissureTargetsAvailable() && !TryHandoffFissure())
        {
            AbandonBossAction();
            patternCooldown = LostTargetCooldown;
            return;
        }

        Body?.SetMoving(false);
        bossActionWindup -= dt;
        ShowBossProgress(BossActionProgress);
        if (bossActionWindup <= 0f)
            LandBossAction();
    }

    private void ShowBossProgress(float progress)
    {
        // The walls of the cage turn during the windup, so their warnings are moved along with the
        // progress.
        if (bossAction == NetworkEnemyAction.BossPrismCage)
            TurnCageWarning(warnings, Position, bossPrismDirection, progress);
        foreach (var warning in warnings)
            warning.SetProgress(progress);
        foreach (var lane in safeLanes)
            lane.SetProgress(progress);
        foreach (var targetLock in targetLocks)
            targetLock.SetProgress(progress);
    }

    private void LandBossAction()
    {
        var action = bossAction;
        var reach = Reach(action);
        var damage = DifficultyMultiplier * reach.Damage;
        var game = Game!;
        switch (action)
        {
            case NetworkEnemyAction.BossPulse:
                game.DamagePartyInRadius(Position, reach.Length, damage, action);
                BossPulseDisc.Show(Position, BossPhaseColor, reach.Length, 0.3f);
                break;

            case NetworkEnemyAction.BossFissure:
                LandFissure();
                break;

            case NetworkEnemyAction.BossSummon:
                game.SpawnBossMinions(Position, BossPhase >= 3 ? 3 : 2);
                GroundRing(Position, BossPhaseSecondaryColor, reach.Length, 0.32f);
                break;

            case NetworkEnemyAction.BossRetaliation:
                game.DamagePartyInRadius(Position, reach.Length, damage, action);
                BossPulseDisc.Show(Position, TrinityRetaliationColor, reach.Length, 0.42f);
                CombatVfx.Burst(Position + Vectors.Up * 1.1f, new(1f, 0.28f, 0.08f), 10, 3.2f);
                CombatCameraFeedback.Impulse(0.24f, 0.26f, 2.4f, 0.04f);
                break;

            case NetworkEnemyAction.BossPrismSweep:
                LandPrismSweep(reach, damage);
                break;

            case NetworkEnemyAction.BossPrismCage:
                LandPrismCage(reach, damage);
                break;
        }

        // The older pattern must be moved along before the newer one overwrites it;
        // SelectFairPhaseThreeAction compares against both.
        previousResolvedBossAction = lastResolvedBossAction;
        lastResolvedBossAction = action;
        lastBossActionResolvedAt = Clock.Time;
        // Comes after the switch because it clears the fissure's directions, targets and plan.
        ReleaseBossWarnings(handoffTargets: false);
        bossAction = NetworkEnemyAction.None;
        patternCooldown = EnemyAttackTiming.BossPatternCooldown(BossPhase, action);
        // Uses the pattern that just landed; 0 leaves the weak point as it is.
        var opening = WeakPointAfter(action);
        if (opening > 0f)
            OpenWeakPoint(opening);
    }

    /// <summary>Seconds for which a pattern leaves the boss open.</summary>
    private float WeakPointAfter(NetworkEnemyAction action) => (BossPhase, action) switch
    {
        (2, NetworkEnemyAction.BossFissure) => 2.2f,
        ( < 3, _) or (_, NetworkEnemyAction.BossRetaliation) => 0f,
        (_, NetworkEnemyAction.BossPulse) => 1.5f,
        (_, NetworkEnemyAction.BossFissure) => 1.8f,
        _ => 2f,
    };

    private void RaiseBossPhase()
    {
        // A heavy blow can skip a phase: falling from 0.7 to 0.3 goes straight from 1 to 3.
        // Healing never brings an earlier phase back, as a phase that is not higher returns below.
        var (phase, window) = HealthFraction <= 0.33f ? (3, 2.2f) : HealthFraction <= 0.66f ? (2, 2.6f) : (1, 0f);
        if (phase <= AuthoritativeBossPhase)
            return;
        AuthoritativeBossPhase = phase;
        bossPatternStep = 0;
        CancelPendingAttack();
        AbandonBossAction();
        // Set after the running pattern is dropped, and replaces whatever cooldown was left, so
        // the new phase does not wait for an old one.
        patternCooldown = IsWarden && phase == 3 ? EnemyAttackTiming.RiftWardenPhaseTransitionRecovery : 0.25f;
        Body?.PlaySkill(0f, 0f, elapsed: 0f);
        Body?.SetBossPhase(phase, dramatic: true);
        OpenWeakPoint(window);
    }

    /// <summary>Ends a pattern that has not landed yet.</summary>
    private void AbandonBossAction()
    {
        // Sets no cooldown, so a caller that wants a pause must set it afterwards, as both callers
        // here do.
        bossAction = NetworkEnemyAction.None;
        bossActionWindup = 0f;
        ReleaseBossWarnings(handoffTargets: false);
        Twin?.CancelPublishedAction();
    }

    /// <param name="handoffTargets">The runes turn to other heroes, and the locks on the old ones fade into the new ones.</param>
    private void ReleaseBossWarnings(bool handoffTargets)
    {
        ReleaseWarnings();
        foreach (var lane in safeLanes)
            lane.Release();
        safeLanes.Clear();
        foreach (var targetLock in targetLocks)
        {
            if (handoffTargets)
                targetLock.ReleaseForHandoff();
            else
                targetLock.Release();
        }

        targetLocks.Clear();
        // After a handoff too the fissure's data is gone, so the new lanes and targets must be
        // filled in after this call.
        fissureDirections.Clear();
        fissureTargets.Clear();
        fissureLaunchPlan = default;
    }
}
