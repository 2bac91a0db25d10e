/*
 * Holds a snapshot of a boss's fight as plain values, so that another host can pick it up. After
 * gives an aged copy and leaves the stored one alone, and Serialize passes the values through the
 * network buffer. BossOrders.Restore reads the follow-up, retaliation, cooldown and last-pattern
 * fields back.
 */
namespace Pellwicks.Tovrin.Enemies;

/// <summary>What a new host needs to go on with a boss where the old one stopped. Times are seconds.</summary>
public record struct BossMigrationState : INetRecord<BossMigrationState>
{
    public float HealthFraction;
    public float PoiseFraction;
    public int BossPhase;
    public float WeakPointRemaining;

    /// <summary>The pattern in its windup, or None.</summary>
    public NetworkEnemyAction PendingAction;
    public Vector3 PendingActionDirection;
    public float PendingActionRemaining;
    /// <summary>
    /// After leaves this as it is while PendingActionRemaining shrinks, so the time already spent
    /// still comes out right: 2 s with 1.5 s left is, one second later, 2 s with 0.5 s left, thus
    /// 1.5 s elapsed.
    /// </summary>
    public float PendingActionDuration;
    public float ResidualHazardRemaining;
    public int BossPatternStep;

    public NetworkEnemyAction QueuedFollowUp;
    public int QueuedFollowUpVolleySequence;
    public bool TrinityRetaliationPending;
    public float PatternCooldownRemaining;
    public NetworkEnemyAction LastResolvedAction;
    public float LastResolvedActionAge;

    /// <summary>The same boss some seconds later.</summary>
    public readonly BossMigrationState After(float seconds) => this with
    {
        WeakPointRemaining = MathF.Max(WeakPointRemaining - seconds, 0f),
        PendingActionRemaining = MathF.Max(PendingActionRemaining - seconds, 0f),
        ResidualHazardRemaining = MathF.Max(ResidualHazardRemaining - seconds, 0f),
        PatternCooldownRemaining = MathF.Max(PatternCooldownRemaining - seconds, 0f),
        LastResolvedActionAge = LastResolvedActionAge + seconds,
    };

    /// <summary>
    /// Values pass in this order, so both ends must agree on it, and a new field needs a call here
    /// too.
    /// </summary>
    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref HealthFraction);
        wire.Value(ref PoiseFraction);
        wire.Value(ref BossPhase);
        wire.Value(ref WeakPointRemaining);
        wire.Value(ref PendingAction);
        wire.Value(ref PendingActionDirection);
        wire.Value(ref PendingActionRemaining);
        wire.Value(ref PendingActionDuration);
        wire.Value(ref ResidualHazardRemaining);
        wire.Value(ref BossPatternStep);
        wire.Value(ref QueuedFollowUp);
        wire.Value(ref QueuedFollowUpVolleySequence);
        wire.Value(ref TrinityRetaliationPending);
        wire.Value(ref PatternCooldownRemaining);
        wire.Value(ref LastResolvedAction);
        wire.Value(ref LastResolvedActionAge);
    }
}
