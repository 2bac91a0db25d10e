/*
 * Packs the boss, its pending orders, its fissure plan and the flying runes into one record, and
 * rebuilds them on a new host. Restore first ages the boss state and raises the action numbers,
 * then sets position, action, orders and pacing, and brings the runes back last. The order
 * matters, since later steps read what earlier ones published or returned. Both methods do nothing
 * unless the twin is on the server and has a boss.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>Captures a boss fight on the host, and takes it up on its successor, aged by the time that the change took.</summary>
internal static class BossMigration
{
    private const float ShortestRestoredVolley = 0.65f;
    private const float GapAfterRestoredRunes = 0.12f;

    public static NetworkBossRuneMigrationState Capture(NetworkEnemyAgent twin)
    {
        // The default has Valid false, at which Restore stops.
        if (!twin.IsServer || twin.Agent.Boss is not { } boss)
            return default;
        var replicated = twin.Replicated;
        var (adapt, pacing) = (replicated.BossRuneAdapt.Value, replicated.BossRecoveryPacing.Value);
        // Ages travel rather than host times, because the successor counts them back from its own
        // ServerTime. A sequence of 0 means that nothing was published, so the age stays 0.
        var state = new NetworkBossRuneMigrationState
        {
            Valid = true,
            Archetype = (int)twin.Agent.Archetype,
            EnemyPosition = twin.Position,
            Boss = boss.Capture(),
            PendingAdapt = adapt,
            PendingAdaptAge = adapt.Sequence > 0 ? twin.AgeOf(adapt.ServerTime) : 0f,
            RecoveryPacing = pacing,
            RecoveryPacingAge = pacing.Sequence > 0 ? twin.AgeOf(pacing.ServerTime) : 0f,
            CapturedHostUserId = CoopNetworkPlayer.OfClient(NetworkManager.HostClientId)?.UserId,
            PendingFissurePlan = replicated.Action.Value.BossRuneVolley,
            Projectiles = twin.Runes.Capture(),
        };
        return state with { Sequence = Fingerprint(state) };
    }

    /// <returns>How many runes fly again.</returns>
    public static int Restore(NetworkEnemyAgent twin, in NetworkBossRuneMigrationState captured, float elapsed)
    {
        if (!captured.Valid || !twin.IsServer || twin.Agent.Boss is not { } boss)
            return 0;
        var state = captured.Boss.After(elapsed);
        if (!boss.RestoreBossHostMigrationState(state))
            return 0;

        // Raised before anything new is published. With a queued volley 12 and a flying rune of
        // volley 14, the number becomes 14 and the next action gets 15.
        twin.Actions.ContinueAfter(state.QueuedFollowUpVolleySequence);
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
            twin.Actions.ContinueAfter(captured.Projectiles.Get(i).VolleySequence);

        twin.Position = captured.EnemyPosition; // before the pattern is warned of, which starts from there
        twin.PublishJump();
        twin.PublishVitals();
        // An aimed fissure waits until the old runes are gone. With a longest flight of 2 seconds
        // and 0.5 elapsed, it gets at least 2 - 0.5 + 0.12 = 1.62 seconds. With no rune in flight,
        // the floor of 0.65 holds.
        if (state.PendingAction == NetworkEnemyAction.BossFissure && captured.PendingFissurePlan.TargetCount > 0)
            state.PendingActionRemaining = MathF.Max(state.PendingActionRemaining,
                MathF.Max(ShortestRestoredVolley, LongestFlight(captured.Projectiles) - elapsed + GapAfterRestoredRunes));

        // The time of the change counts as part of the pacing's age: a grace of 3 seconds,
        // captured at age 1 and restored 0.5 later, has 1.5 left.
        var (pacing, pacingAge) = (captured.RecoveryPacing, captured.RecoveryPacingAge + elapsed);
        var hasAction = boss.RestoreBossHostMigrationAction(state, captured.PendingFissurePlan);
        var hasOrders = boss.RestoreBossHostMigrationPendingOrders(state);
        var isPacing = boss.RestoreBossHostMigrationRecovery(pacing.Active, pacing.ResumeGraceDuration - pacingAge);
        twin.Volleys.Restore(captured.PendingAdapt, captured.PendingAdaptAge + elapsed);
        twin.Boss.RestorePacing(pacing, pacingAge, isPacing);
        // Has to follow the restored action, because the fissure plan is read back from the
        // replicated action and not from the capture.
        PublishRestored(twin.Replicated, captured.Sequence, state, hasAction, hasOrders);
        return twin.Runes.Restore(captured.Projectiles, elapsed);
    }

    /// <summary>Changes whenever a rune is thrown or ends, and with every order, answer and change of pace.</summary>
    private static int Fingerprint(in NetworkBossRuneMigrationState state)
    {
        // The order of the values counts: from 17, mixing 1 and then 2 gives 528 and 16370, but 2
        // and then 1 gives 529 and 16400. Overflow wraps round.
        var hash = 17;
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
            Mix(state.Projectiles.Get(i).SpawnSequence, state.Projectiles.Get(i).ResolutionSequence);
        Mix((int)state.Boss.QueuedFollowUp, state.Boss.QueuedFollowUpVolleySequence, state.Boss.TrinityRetaliationPending ? 1 : 0);
        Mix(state.PendingAdapt.Sequence, state.RecoveryPacing.Sequence);
        return hash;

        void Mix(params ReadOnlySpan<int> values)
        {
            foreach (var value in values)
                hash = unchecked(hash * 31 + value);
        }
    }

    /// <summary>
    /// Inactive slots are passed over, so the result is 0 when no rune flies.
    /// </summary>
    private static float LongestFlight(in NetworkRuneProjectileBatchState runes)
    {
        var longest = 0f;
        for (var i = 0; i < NetworkRuneProjectileBatchState.Capacity; i++)
            if (runes.Get(i).Active)
                longest = MathF.Max(longest, runes.Get(i).Lifetime);
        return longest;
    }

    private static void PublishRestored(
        NetworkEnemyAgent.Variables replicated, int sequence, in BossMigrationState state, bool hasAction, bool hasOrders)
    {
        replicated.RestoredBossMigrationSequence.Value = sequence;
        // What the boss did not take up is published as None, 0 or false, even if the capture held
        // it.
        replicated.RestoredBossMigrationAction.Value = hasAction ? state.PendingAction : NetworkEnemyAction.None;
        replicated.RestoredBossMigrationFissurePlan.Value = hasAction ? replicated.Action.Value.BossRuneVolley : default;
        replicated.RestoredBossMigrationQueuedFollowUp.Value = hasOrders ? state.QueuedFollowUp : NetworkEnemyAction.None;
        replicated.RestoredBossMigrationQueuedFollowUpVolleySequence.Value = hasOrders ? state.QueuedFollowUpVolleySequence : 0;
        replicated.RestoredBossMigrationRetaliationPending.Value = hasOrders && state.TrinityRetaliationPending;
        replicated.RestoredBossMigrationResidualHazard.Value = state.ResidualHazardRemaining;
        replicated.RestoredBossMigrationHealth.Value = state.HealthFraction;
        replicated.RestoredBossMigrationPoise.Value = state.PoiseFraction;
        replicated.RestoredBossMigrationPhase.Value = state.BossPhase;
        replicated.RestoredBossMigrationWeakPoint.Value = state.WeakPointRemaining;
    }
}
