namespace Pellwicks.Tovrin.Enemies;

// A boss goes on under a new host where the old one stopped. The new host calls the four restores in this order, and each tells
// whether it restored something.
public sealed partial class BossBrain
{
    /// <summary>Seconds of a windup or a window below which it is not taken up again.</summary>
    public const float ShortestResume = 0.02f;

    private const float RestoreCooldown = 0.35f;
    private const float LeastRestoredHealth = 0.01f;

    private bool CanRestore => !boss.IsDying && !boss.UsesReplicatedAction;

    public BossMigrationState Capture() => new()
    {
        HealthFraction = boss.AuthoritativeHealthFraction,
        PoiseFraction = boss.AuthoritativePoiseFraction,
        BossPhase = Phase,
        WeakPointRemaining = WeakPoint.Remaining,
        PendingAction = IsPatternRunning ? boss.Windup.Attack.Kind : NetworkEnemyAction.None,
        PendingActionDirection = boss.CurrentPrismDirection,
        PendingActionRemaining = IsPatternRunning ? boss.Windup.Remaining : 0f,
        PendingActionDuration = boss.Windup.Duration,
        ResidualHazardRemaining = residualHazardRemaining,
        BossPatternStep = orders.PatternStep,
        QueuedFollowUp = orders.FollowUp,
        QueuedFollowUpVolleySequence = orders.FollowUpVolleySequence,
        TrinityRetaliationPending = orders.IsRetaliationPending,
        PatternCooldownRemaining = MathF.Max(orders.Cooldown, 0f),
        LastResolvedAction = orders.LastResolved,
        LastResolvedActionAge = orders.SinceLastResolved(boss.Clock.Time),
    };

    /// <summary>Restores health, poise, phase and weak point.</summary>
    public bool RestoreBossHostMigrationState(in BossMigrationState state)
    {
        if (!CanRestore || float.IsNaN(state.HealthFraction) || float.IsNaN(state.PoiseFraction))
            return false;
        boss.Health.SetFraction(Math.Clamp(state.HealthFraction, LeastRestoredHealth, 1f));
        EnterPhase(Math.Clamp(state.BossPhase, 1, LastPhase));
        boss.SetPoise(state.PoiseFraction);
        orders.Cooldown = RestoreCooldown;
        if (state.WeakPointRemaining > ShortestResume && Phase > 1)
            WeakPoint.Open(state.WeakPointRemaining);
        else
            WeakPoint.Close();
        return true;
    }

    /// <summary>Takes up the pattern that was in its windup. Also true when there was none.</summary>
    public bool RestoreBossHostMigrationAction(in BossMigrationState state, in BossRuneVolleyPlan fissurePlan)
    {
        if (!CanRestore)
            return false;
        orders.PatternStep = Math.Max(state.BossPatternStep, 0);
        residualHazardRemaining = MathF.Max(state.ResidualHazardRemaining, 0f);
        var (action, remaining) = (state.PendingAction, state.PendingActionRemaining);
        if (!EnemyAttackTiming.IsBossPattern(action) || remaining <= ShortestResume)
        {
            orders.WaitAtLeast(RestoreCooldown);
            return action == NetworkEnemyAction.None;
        }

        if (action == NetworkEnemyAction.BossFissure && !BossFissure.CanRestoreBossFissurePlan(fissurePlan))
        {
            orders.WaitAtLeast(LostTargetCooldown);
            return false;
        }

        BeginPattern(action, state.PendingActionDirection.FlatDirection(NextPrismDirection()),
            MathF.Max(state.PendingActionDuration, remaining), remaining, fissurePlan);
        return true;
    }

    /// <summary>Restores a follow-up or a retaliation that was due.</summary>
    public bool RestoreBossHostMigrationPendingOrders(in BossMigrationState state)
        => CanRestore && IsAdaptive && orders.Restore(state, boss.Clock.Time);

    /// <summary>Goes on holding back for a rescue, or waiting after one.</summary>
    public bool RestoreBossHostMigrationRecovery(bool active, float resumeGraceRemaining)
    {
        if (!CanRestore || !IsAdaptive)
            return false;
        pacing.Restore(active, resumeGraceRemaining);
        orders.WaitAtLeast(active ? EnemyAttackTiming.RiftWardenPartyRecoveryRecheckInterval : pacing.ResumeGraceRemaining);
        return active || pacing.ResumeGraceRemaining > 0f;
    }
}
