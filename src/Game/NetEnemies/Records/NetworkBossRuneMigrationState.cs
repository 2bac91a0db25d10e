/*
 * Carries a boss fight to a new host as one value: the boss's own state, what was still pending,
 * and the runes in flight. Pending things travel with an age beside them, and VolleyAwards.Restore
 * takes such a pair and dates the answer back on the new host's clock.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>A boss fight as it passes to a new host.</summary>
public record struct NetworkBossRuneMigrationState : INetRecord<NetworkBossRuneMigrationState>
{
    public bool Valid;
    public int Archetype;
    public int PayloadRevision;
    public int Sequence;
    public Vector3 EnemyPosition;
    public BossMigrationState Boss;
    public NetworkBossRuneAdaptState PendingAdapt;
    public float PendingAdaptAge;
    public NetworkBossRecoveryPacingState RecoveryPacing;
    public float RecoveryPacingAge;
    public FixedText64 CapturedHostUserId;
    public BossRuneVolleyPlan PendingFissurePlan;
    public NetworkRuneProjectileBatchState Projectiles; // each starts where it was at the capture

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Valid);
        wire.Value(ref Archetype);
        wire.Value(ref PayloadRevision);
        wire.Value(ref Sequence);
        wire.Value(ref EnemyPosition);
        wire.Value(ref Boss);
        wire.Value(ref PendingAdapt);
        wire.Value(ref PendingAdaptAge);
        wire.Value(ref RecoveryPacing);
        wire.Value(ref RecoveryPacingAge);
        wire.Value(ref CapturedHostUserId);
        wire.Value(ref PendingFissurePlan);
        wire.Value(ref Projectiles);
    }

    /// <summary>
    /// Two captures count as equal when revision, validity and sequence agree, whatever the other
    /// fields hold. A changed payload must therefore raise Sequence or PayloadRevision, or a
    /// comparison finds no difference.
    /// </summary>
    public readonly bool Equals(NetworkBossRuneMigrationState other)
        => PayloadRevision == other.PayloadRevision && Valid == other.Valid && Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}
