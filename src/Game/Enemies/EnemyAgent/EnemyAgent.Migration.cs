/*
 * Rebuilds a boss fight from handed-over values: health, poise, phase and weak point first, then
 * the running action, the queued orders and the pause for a party recovery. The order matters,
 * because the state call drops any pending attack and sets the phase that the last two calls
 * check. All four share patternCooldown: the first sets it, and the others raise it with Max so
 * that a longer wait is not cut short. A fissure volley is aimed anew at the players found by
 * their user ids.
 */
namespace Pellwicks.Tovrin.Enemies;

// A boss goes on under a new host where the old one stopped. The host calls these in this order, and each tells whether it restored
// something.
public sealed partial class EnemyAgent
{
    private bool CanRestore => IsBoss && !IsDying && !UsesReplicatedAction && AuthoritativeCombatStateInitialized;
    /// <summary>
    /// Tests the phase that RestoreBossHostMigrationState has set, so orders and recovery are
    /// refused if they are restored before it.
    /// </summary>
    private bool CanRestoreOrders => CanRestore && IsWarden && AuthoritativeBossPhase >= 3;

    public bool RestoreBossHostMigrationState(
        float healthFraction, float poiseFraction, int phase, float restoredWeakPointRemaining)
    {
        if (!CanRestore)
            return false;
        // The floor of 0.01 keeps the boss alive: a fraction of 0 comes back as 1% of maxHealth.
        health = Math.Clamp(healthFraction, 0.01f, 1f) * maxHealth;
        poise = Maths.Clamp01(poiseFraction) * maxPoise;
        // A boss that arrives with its poise broken stays so until StepPoise has filled it. With
        // the delay at zero, that filling starts at the next step.
        poiseExhausted = poise <= 0.001f;
        poiseRecoveryDelay = 0f;
        AuthoritativeBossPhase = Math.Clamp(phase, 1, 3);
        bossPatternStep = 0;
        CancelPendingAttack();
        AbandonBossAction();
        patternCooldown = 0.35f;
        Body?.SetBossPhase(AuthoritativeBossPhase, dramatic: true);
        Body?.SetBossPoiseBroken(poiseExhausted);
        // A weak point needs phase 2 and more time than ShortestResume; otherwise it is closed, so
        // that none stays open from before.
        if (restoredWeakPointRemaining > ShortestResume && AuthoritativeBossPhase >= 2)
            OpenWeakPoint(restoredWeakPointRemaining);
        else
            CloseWeakPoint();
        return true;
    }

    public bool RestoreBossHostMigrationAction(
        NetworkEnemyAction action, Vector3 direction, float originalDuration, float remainingWindup, float residualHazardRemaining,
        int patternStep, BossRuneVolleyPlan fissurePlan)
    {
        if (!CanRestore)
            return false;
        bossPatternStep = Math.Max(patternStep, 0);
        bossResidualHazardRemaining = MathF.Max(residualHazardRemaining, 0f);
        var resumed = new ResumedAction(direction, originalDuration, remainingWindup, fissurePlan);
        // Relies on the order of the enum: values below BossPulse are not resumed here. The result
        // is true only for None, where there was nothing to resume, and false for an action that
        // is dropped.
        if (action < NetworkEnemyAction.BossPulse || !resumed.IsWorthIt)
        {
            patternCooldown = MathF.Max(patternCooldown, 0.35f);
            return action == NetworkEnemyAction.None;
        }

        // PresentRestoredVolley takes the first target without asking, so a volley for which
        // nobody can be found must stop here.
        if (action == NetworkEnemyAction.BossFissure && !CanRestoreVolley(fissurePlan))
        {
            patternCooldown = MathF.Max(patternCooldown, LostTargetCooldown);
            return false;
        }

        BeginBossAction(action, resumed);
        return true;
    }

    public bool RestoreBossHostMigrationPendingOrders(
        NetworkEnemyAction queuedFollowUp, int volleySequence, bool retaliationPending, float cooldownRemaining,
        NetworkEnemyAction lastResolvedAction, float lastResolvedAge)
    {
        if (!CanRestoreOrders)
            return false;
        queuedBossRuneFollowUp = IsFollowUp(queuedFollowUp) ? queuedFollowUp : NetworkEnemyAction.None;
        var isFollowingUp = queuedBossRuneFollowUp != NetworkEnemyAction.None;
        // A kept follow-up needs a volley number of at least 1; 0 goes with no follow-up.
        queuedBossRuneFollowUpVolleySequence = isFollowingUp ? Math.Max(volleySequence, 1) : 0;
        trinityRetaliationPending = retaliationPending;
        patternCooldown = MathF.Max(patternCooldown, MathF.Max(cooldownRemaining, 0f));
        lastResolvedBossAction = lastResolvedAction >= NetworkEnemyAction.BossPulse ? lastResolvedAction : NetworkEnemyAction.None;
        // The age is turned into a moment on this machine's clock: at time 50, an action resolved
        // 2 s ago gets 48. A negative age counts as 0, so the moment never lies ahead.
        lastBossActionResolvedAt = lastResolvedBossAction != NetworkEnemyAction.None
            ? Clock.Time - MathF.Max(lastResolvedAge, 0f)
            : Never;
        return isFollowingUp || trinityRetaliationPending;
    }

    public bool RestoreBossHostMigrationRecovery(bool active, float resumeGraceRemaining)
    {
        if (!CanRestoreOrders)
            return false;
        // Set directly, so that StepBossRecovery sees no change and does not announce a pause that
        // is already running. Hold and grace exclude each other: an active pause gets the hold, an
        // ended one what is left of its grace.
        partyRecoveryPresentationActive = active;
        bossRecoveryMigrationHoldRemaining = active ? EnemyAttackTiming.RiftWardenMigrationRecoveryReconnectHold : 0f;
        bossRecoveryResumeGraceRemaining = active ? 0f : MathF.Max(resumeGraceRemaining, 0f);
        patternCooldown = MathF.Max(patternCooldown,
            active ? EnemyAttackTiming.RiftWardenPartyRecoveryRecheckInterval : bossRecoveryResumeGraceRemaining);
        return active || bossRecoveryResumeGraceRemaining > 0f;
    }

    /// <summary>At least one target came along, and none of those is down.</summary>
    private static bool CanRestoreVolley(in BossRuneVolleyPlan plan)
    {
        // Each target needs a direction. Targets that are not found are skipped, but one found
        // without health rejects the whole volley.
        if (plan.DirectionCount < plan.TargetCount)
            return false;
        var isFound = false;
        for (var i = 0; i < plan.TargetCount; i++)
        {
            if (FindPlayer(plan.GetTargetUserId(i)) is not { } player)
                continue;
            if (player.Health <= 0f)
                return false;
            isFound = true;
        }

        return isFound;
    }

    private void PresentRestoredVolley(in BossRuneVolleyPlan captured)
    {
        var plan = new BossRuneVolleyPlan();
        var center = Vector3.Zero;
        for (var i = 0; i < captured.TargetCount; i++)
        {
            if (FindPlayer(captured.GetTargetUserId(i)) is not { } player)
                continue;
            Component target = player.IsOwner && Game.Exists() && Game.Player.Exists() ? Game.Player : player;
            fissureTargets.Add(target);
            AimAt(ref plan, target, player.OwnerClientId, player.RoleId, player.UserId);
            center += target.Position;
        }

        // The sum of positions is divided by the size of fissureTargets, so the average is right
        // only if that list was empty before the loop.
        FillWithPressure(ref plan, center / Math.Max(fissureTargets.Count, 1));
        combatTarget = fissureTargets[0]; // the volley is only restored with a target
        // The age lets the warning go on from the middle: a duration of 2 s with 0.5 s of windup
        // left is shown as 1.5 s old.
        PresentVolley(plan, handoff: true, bossActionDuration, presentationAge: bossActionDuration - bossActionWindup);
    }

    private static CoopNetworkPlayer? FindPlayer(string userId)
    {
        if (userId == "")
            return null;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && player.IsSpawned && player.UserId == userId)
                return player;
        return null;
    }
}
