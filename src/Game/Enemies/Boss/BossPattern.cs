/*
 * Runs one boss pattern at a time through a windup that counts down to its landing. Begin starts a
 * fresh one by way of Resume, which can also take up a pattern partway. Step counts down and, at
 * zero, lands the pattern, clears it and returns it; Abandon clears it without landing. Area
 * patterns are warned of and struck here, while a fissure's targets and strike are left to
 * BossFissure. Center and PrismDirection are stored at the warning and read again at the landing.
 */
namespace Pellwicks.Tovrin.Enemies;

/// <summary>The pattern that a boss is winding up, from its warning to its landing.</summary>
public sealed class BossPattern(EnemyAgent boss)
{
    /// <summary>
    /// Seconds that a fissure has left, at least, when it turns to other heroes.
    /// </summary>
    private const float ShortestHandoffWindup = 0.05f;
    private const int Minions = 2, LastPhaseMinions = 3;

    private readonly BossFissure fissure = new(boss);

    /// <summary>None between two patterns.</summary>
    public NetworkEnemyAction Action { get; private set; }

    public float Remaining { get; private set; }
    public float Duration { get; private set; }

    /// <summary>Where the boss stood at the warning. The pattern lands around it, even if a push has moved the boss since.</summary>
    public Vector3 Center { get; private set; }

    /// <summary>Where the last prism pointed.</summary>
    public Vector3 PrismDirection { get; private set; }

    /// <summary>Rises with every pattern.</summary>
    public int Revision { get; private set; }

    public bool IsRunning => Action != NetworkEnemyAction.None;
    /// <summary>
    /// Climbs towards 1 as Remaining falls: 0.5 s left of 2 s gives 0.75. The floor of 0.01 keeps a
    /// zero Duration from dividing by zero.
    /// </summary>
    public float Progress => 1f - Remaining / MathF.Max(Duration, 0.01f);

    /// <param name="prismDirection">Where it points, if it is a prism.</param>
    public void Begin(NetworkEnemyAction action, Vector3 prismDirection)
    {
        // A fissure's windup depends on the boss's phase; the other patterns take theirs from the
        // catalog.
        var windup = action == NetworkEnemyAction.BossFissure
            ? EnemyAttackTiming.BossFissure(boss.BossPhase).Windup
            : EnemyAttackCatalog.Get(action).Windup;
        // Remaining equals duration, so nothing counts as elapsed, and the empty volley makes a
        // fissure choose its own targets.
        Resume(action, prismDirection, windup, windup, volley: default);
    }

    /// <summary>Begins a pattern part of the way through its windup.</summary>
    /// <param name="volley">The heroes that a fissure was meant for. Without any it chooses its own.</param>
    public void Resume(NetworkEnemyAction action, Vector3 prismDirection, float duration, float remaining, in BossRuneVolleyPlan volley)
    {
        Revision++;
        boss.CancelPendingAttack();
        (Action, Duration, Remaining, Center) = (action, duration, remaining, boss.Position);
        // A pattern taken up with 0.5 s left of 2 s has 1.5 s behind it, and the body's skill and
        // the published action are given that age.
        var elapsed = duration - remaining;
        boss.Body?.PlaySkill(duration, EnemyAttackCatalog.Get(action).Recovery, elapsed);
        CombatFeedback.PlayEnemyWarning(action, boss.Position, specialistPhaseTwo: false, source: boss);
        if (action != NetworkEnemyAction.BossFissure)
            WarnOfArea(prismDirection, elapsed);
        else if (volley.TargetCount > 0)
            fissure.Resume(volley, duration, elapsed);
        else
            fissure.Begin(remaining);
        boss.Markers.SetProgress(Progress);
    }

    /// <summary>Turns a fissure to other heroes when one of its targets is down. False when it has lost them for good.</summary>
    public bool KeepsItsTargets()
    {
        if (Action != NetworkEnemyAction.BossFissure || fissure.HasAllTargets())
            return true;
        // Raised before the handoff, which is given the new time: 0.01 s left becomes 0.05 s,
        // while 0.8 s stays as it is.
        Remaining = MathF.Max(Remaining, ShortestHandoffWindup);
        return fissure.TryHandoff(Remaining);
    }

    /// <returns>The pattern that has just landed, or None.</returns>
    public NetworkEnemyAction Step(float dt)
    {
        Remaining = MathF.Max(Remaining - dt, 0f);
        boss.Markers.SetProgress(Progress);
        if (Remaining > 0f)
            return NetworkEnemyAction.None;

        // End clears Action, so it is copied first for Land and for the caller.
        var action = Action;
        Land(action);
        End();
        return action;
    }

    /// <summary>Ends a pattern that has not landed yet.</summary>
    public void Abandon()
    {
        End();
        // Step ends a landed pattern without this call; only one that is cut short has its
        // published action cancelled.
        boss.HostTwin?.Actions.CancelPublishedAction();
    }

    private void End()
    {
        (Action, Remaining) = (NetworkEnemyAction.None, 0f);
        boss.Markers.Release();
    }

    private void WarnOfArea(Vector3 prismDirection, float elapsed)
    {
        var (center, direction) = (Center, boss.Forward);
        if (Action is NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage)
        {
            // Kept for Land, which is given no direction. The other patterns show the boss's
            // facing and leave the stored value alone.
            direction = PrismDirection = prismDirection;
            RiftWardenAttackPresentation.PlayWindup(Action, center, presentationAge: 0f);
        }
        else if (Action == NetworkEnemyAction.BossRetaliation)
        {
            CombatVfx.Ring(ArenaFloor.Below(center, 0.08f), new(1f, 0.34f, 0.12f), 2.4f, 0.38f);
        }

        boss.Markers.Show(Action, center, direction, center);
        // The age sent is the elapsed time, so a resumed pattern is not announced as a fresh one.
        // Without a HostTwin nothing is published.
        boss.HostTwin?.Actions.PublishAction(Action, center, direction, center, Duration, presentationAge: elapsed);
    }

    private void Land(NetworkEnemyAction action)
    {
        var (game, center) = (boss.Game!, Center);
        var reach = boss.Reach(action);
        // Goes to the pulse, the retaliation and the prisms. The fissure strikes through its own
        // Fire, and the summon uses only the reach, for its ring.
        var damage = boss.DifficultyMultiplier * reach.Damage;
        switch (action)
        {
            case NetworkEnemyAction.BossPulse:
                game.DamagePartyInRadius(center, reach.Length, damage, action);
                BossPulseDisc.Show(center, boss.BossPhaseColor, reach.Length, 0.3f);
                break;

            case NetworkEnemyAction.BossFissure:
                fissure.Fire();
                break;

            case NetworkEnemyAction.BossSummon:
                game.SpawnBossMinions(center, boss.BossPhase >= BossBrain.LastPhase ? LastPhaseMinions : Minions);
                AttackEffects.GroundRing(center, boss.BossPhaseSecondaryColor, reach.Length, 0.32f);
                break;

            case NetworkEnemyAction.BossRetaliation:
                game.DamagePartyInRadius(center, reach.Length, damage, action);
                BossPulseDisc.Show(center, BossBrain.TrinityRetaliationColor, reach.Length, 0.42f);
                CombatVfx.Burst(center + Vectors.Up * 1.1f, new(1f, 0.28f, 0.08f), 10, 3.2f);
                CombatCameraFeedback.Impulse(0.24f, 0.26f, 2.4f, 0.04f);
                break;

            case NetworkEnemyAction.BossPrismSweep:
                // Each lane is a damage call of its own with the same length and width; the effect
                // is drawn once for them all, after the loop.
                for (var i = 0; i < PrismGeometry.Lines; i++)
                {
                    PrismGeometry.PrismSweepLane(center, PrismDirection, i, out var origin, out var direction);
                    game.DamagePartyInLine(origin, direction, reach.Length, reach.HalfWidth, damage, action);
                }

                AttackEffects.PrismSweep(center, PrismDirection, reach.Length, age: 0f);
                break;

            case NetworkEnemyAction.BossPrismCage:
                for (var i = 0; i < PrismGeometry.Lines; i++)
                {
                    // Each wall brings its own length, so the reach gives only the half width
                    // here.
                    PrismGeometry.PrismCageWall(center, PrismDirection, i, 1f, out var origin, out var direction, out var length);
                    game.DamagePartyInLine(origin, direction, length, reach.HalfWidth, damage, action);
                }

                AttackEffects.PrismCage(center, PrismDirection, age: 0f);
                break;
        }
    }
}
