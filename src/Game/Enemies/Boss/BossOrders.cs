namespace Pellwicks.Tovrin.Enemies;

/// <summary>Which pattern a boss uses next, and when: its rotation, and the orders that come before it.</summary>
public sealed class BossOrders(bool isWarden)
{
    // Without an end a party that leaves its fallen where they lie would never see the weak point again, and could not win.
    private const float LongestHeldOrder = 9f;

    private int patternStep;
    private NetworkEnemyAction previousResolved;
    private double lastResolvedAt;
    private float heldSeconds;

    /// <summary>Seconds until the next pattern.</summary>
    public float Cooldown { get; set; }

    public int PatternStep { get => patternStep; set => patternStep = value; }
    public bool IsRetaliationPending { get; set; }

    /// <summary>The answer to the party's way with a volley of runes.</summary>
    public NetworkEnemyAction FollowUp { get; private set; }

    /// <summary>The newest volley that was answered.</summary>
    public int FollowUpVolleySequence { get; private set; }

    public NetworkEnemyAction LastResolved { get; private set; }
    public bool HasFollowUp => FollowUp != NetworkEnemyAction.None;

    /// <summary>
    /// The third phase of Vevi Vavedi: its large patterns in turn, but none that was among the last two, and only small ones while
    /// the party recovers.
    /// </summary>
    public static NetworkEnemyAction SelectFairPhaseThreeAction(
        ref int step, NetworkEnemyAction last, NetworkEnemyAction previous, bool partyRecoveryActive)
    {
        var candidate = (step++ % 4) switch
        {
            0 => NetworkEnemyAction.BossPrismSweep,
            1 => NetworkEnemyAction.BossFissure,
            2 => NetworkEnemyAction.BossPrismCage,
            _ => NetworkEnemyAction.BossSummon,
        };
        if (!EnemyAttackTiming.IsRiftWardenMajorPattern(candidate))
            return candidate;
        if (partyRecoveryActive)
            return NetworkEnemyAction.BossSummon;
        if (candidate != last && candidate != previous)
            return candidate;
        return step % 2 != 0 ? NetworkEnemyAction.BossSummon : NetworkEnemyAction.BossPulse;
    }

    public float SinceLastResolved(double now)
        => LastResolved == NetworkEnemyAction.None ? 0f : (float)Math.Max(now - lastResolvedAt, 0);

    public void WaitAtLeast(float seconds) => Cooldown = MathF.Max(Cooldown, seconds);

    /// <summary>One follow-up for each volley, and only for a newer one.</summary>
    public bool TryQueueFollowUp(NetworkEnemyAction action, int volleySequence)
    {
        if (volleySequence <= FollowUpVolleySequence || !IsFollowUp(action))
            return false;
        (FollowUp, FollowUpVolleySequence) = (action, volleySequence);
        return true;
    }

    public void DropOrders() => (FollowUp, IsRetaliationPending) = (NetworkEnemyAction.None, false);

    /// <summary>Takes the next pattern. None, with a new cooldown, when an order has to wait.</summary>
    public NetworkEnemyAction TakeNext(int phase, bool isPartyRecovering, double now)
    {
        if (isPartyRecovering && (IsRetaliationPending || HasFollowUp) && heldSeconds < LongestHeldOrder)
        {
            Cooldown = EnemyAttackTiming.RiftWardenPartyRecoveryRecheckInterval;
            heldSeconds += Cooldown;
            return NetworkEnemyAction.None;
        }

        if (EnemyAttackTiming.RiftWardenRequiredDeferral(LastResolved, FollowUp, SinceLastResolved(now)) is > 0f and var wait)
        {
            Cooldown = wait;
            return NetworkEnemyAction.None;
        }

        heldSeconds = 0f;
        if (IsRetaliationPending)
        {
            IsRetaliationPending = false;
            return NetworkEnemyAction.BossRetaliation;
        }

        var next = HasFollowUp ? FollowUp : NextOfRotation(phase, isPartyRecovering);
        FollowUp = NetworkEnemyAction.None;
        return next;
    }

    public void Resolved(NetworkEnemyAction action, int phase, double now)
    {
        (previousResolved, LastResolved, lastResolvedAt) = (LastResolved, action, now);
        Cooldown = EnemyAttackCatalog.Get(action).Cooldown(phase);
    }

    /// <summary>True when an order is pending afterwards.</summary>
    public bool Restore(in BossMigrationState state, double now)
    {
        FollowUp = IsFollowUp(state.QueuedFollowUp) ? state.QueuedFollowUp : NetworkEnemyAction.None;
        FollowUpVolleySequence = HasFollowUp ? Math.Max(state.QueuedFollowUpVolleySequence, 1) : 0;
        IsRetaliationPending = state.TrinityRetaliationPending;
        WaitAtLeast(MathF.Max(state.PatternCooldownRemaining, 0f));
        LastResolved = EnemyAttackTiming.IsBossPattern(state.LastResolvedAction) ? state.LastResolvedAction : NetworkEnemyAction.None;
        lastResolvedAt = now - MathF.Max(state.LastResolvedActionAge, 0f);
        return HasFollowUp || IsRetaliationPending;
    }

    private static bool IsFollowUp(NetworkEnemyAction action)
        => action is NetworkEnemyAction.BossPulse or NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage;

    private NetworkEnemyAction NextOfRotation(int phase, bool isPartyRecovering) => (isWarden, phase) switch
    {
        (true, 1) => InTurn(NetworkEnemyAction.BossPrismSweep, NetworkEnemyAction.BossPulse),
        (true, 2) => InTurn(NetworkEnemyAction.BossPrismSweep, NetworkEnemyAction.BossFissure),
        (true, _) => SelectFairPhaseThreeAction(ref patternStep, LastResolved, previousResolved, isPartyRecovering),
        (false, 1) => NetworkEnemyAction.BossPulse,
        (false, 2) => InTurn(NetworkEnemyAction.BossFissure, NetworkEnemyAction.BossPulse),
        (false, _) => InTurn(NetworkEnemyAction.BossSummon, NetworkEnemyAction.BossFissure, NetworkEnemyAction.BossPulse),
    };

    private NetworkEnemyAction InTurn(params ReadOnlySpan<NetworkEnemyAction> patterns) => patterns[patternStep++ % patterns.Length];
}
