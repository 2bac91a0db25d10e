/*
 * Defines the records in which hits, skill effects, death, the rift mark and role synergy reach
 * the guests, mostly as values of the agent's network variables. Serialize hands the fields to the
 * buffer by ref in a fixed order, which sender and receiver must share. Equality rests on Sequence
 * instead of on the whole content, so a new event needs a new number even if it looks just like
 * the last one. The agent's handlers compare or replay these records to decide what to show.
 */
namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// A record that was never filled reads as Melee, the member with value 0, so Result means nothing
/// until Sequence is above 0.
/// </summary>
public enum NetworkBasicAttackHitResult : byte { Melee, Secondary, Projectile }

public enum NetworkRoleSkillHitResult : byte { Impact, RiftMarkConsumed, Knockback }

/// <summary>How the enemy's body takes a hit.</summary>
public record struct NetworkEnemyHitState : INetRecord<NetworkEnemyHitState>
{
    public Vector3 Direction;
    public float Strength; // from 0 to 1
    public bool PoiseBroken;
    public Vector3 ContactPoint;
    public EnemySurfaceType Surface;
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Direction);
        wire.Value(ref Strength);
        wire.Value(ref PoiseBroken);
        wire.Value(ref ContactPoint);
        wire.Value(ref Surface);
        wire.Value(ref Sequence);
        // Tested after the fields have passed through the buffer, so that it also covers a
        // Strength that was just read. Both 0 and 1 pass; 1.2 and NaN do not.
        wire.Require(Strength is >= 0f and <= 1f);
    }

    /// <summary>
    /// Replaces the comparison of all fields that a record struct would get. Hits 4 and 5 differ
    /// even with the same direction and strength, while two records numbered 4 are equal whatever
    /// else they hold.
    /// </summary>
    public readonly bool Equals(NetworkEnemyHitState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>A hero's skill has hit the enemy, spent its rift mark or pushed it.</summary>
public record struct NetworkRoleSkillHitState : INetRecord<NetworkRoleSkillHitState>
{
    public byte SourceRole;
    public NetworkRoleSkillHitResult Result;
    public Vector3 Position;
    public Vector3 Direction;
    public double ServerTime;
    public int Sequence;
    public byte HitIndex;
    public bool RiftMarkApplied;
    public float RiftMarkDuration;
    public ulong SourceClientId;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref SourceRole);
        wire.Value(ref Result);
        wire.Value(ref Position);
        wire.Value(ref Direction);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
        wire.Value(ref HitIndex);
        wire.Value(ref RiftMarkApplied);
        wire.Value(ref RiftMarkDuration);
        wire.Value(ref SourceClientId);
    }

    public readonly bool Equals(NetworkRoleSkillHitState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>A guest's basic attack has hit the enemy.</summary>
public record struct NetworkBasicAttackHitState : INetRecord<NetworkBasicAttackHitState>
{
    public byte SourceRole;
    public byte ComboStep;
    public NetworkBasicAttackHitResult Result;
    public Vector3 Position;
    public Vector3 Direction;
    public Vector3 EffectOrigin; // where Zidu's blow spreads from
    public double ServerTime;
    public int Sequence;
    /// <summary>
    /// Takes no part in equality, so two hits of the same action are still told apart by Sequence.
    /// </summary>
    public int SourceActionSequence;
    public bool RiftMarkConsumed;
    public float RiftMarkBonusDamage;
    public ulong TargetObjectId;
    public ulong SourceClientId;

    /// <summary>
    /// Serves both the BasicAttackHit variable and PresentBasicAttackHitRpc, so a change of fields
    /// or order here alters both messages.
    /// </summary>
    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref SourceRole);
        wire.Value(ref ComboStep);
        wire.Value(ref Result);
        wire.Value(ref Position);
        wire.Value(ref Direction);
        wire.Value(ref EffectOrigin);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
        wire.Value(ref SourceActionSequence);
        wire.Value(ref RiftMarkConsumed);
        wire.Value(ref RiftMarkBonusDamage);
        wire.Value(ref TargetObjectId);
        wire.Value(ref SourceClientId);
    }

    public readonly bool Equals(NetworkBasicAttackHitState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>The killing blow.</summary>
public record struct NetworkEnemyDeathState : INetRecord<NetworkEnemyDeathState>
{
    public bool IsDying;
    public Vector3 Direction;
    public Vector3 ContactPoint;
    public EnemySurfaceType Surface;
    /// <summary>
    /// BeginServerDefeat raises this to at least 0.1 and despawns the object 0.2 seconds after it
    /// has run out. A delay of 0 thus gives a Duration of 0.1 and a despawn after 0.3 seconds.
    /// </summary>
    public float Duration; // until the host takes the body away
    /// <summary>
    /// Set to 1 by BeginServerDefeat, since an enemy dies once. OnDeathChanged goes by IsDying
    /// turning from false to true, not by this number.
    /// </summary>
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref IsDying);
        wire.Value(ref Direction);
        wire.Value(ref ContactPoint);
        wire.Value(ref Surface);
        wire.Value(ref Duration);
        wire.Value(ref Sequence);
    }

    public readonly bool Equals(NetworkEnemyDeathState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>The rift mark was set, renewed or ended.</summary>
public record struct NetworkRiftMarkState : INetRecord<NetworkRiftMarkState>
{
    public bool Active;
    /// <summary>
    /// Is 0 when the mark has ended, otherwise between 0.05 and 8 seconds. With a Duration of 5 and
    /// an age of 2, RemainingOf gives 3, and it stays at 0 once the age passes 5.
    /// </summary>
    public float Duration;
    public double ServerStartTime;
    /// <summary>
    /// OnRiftMarkChanged drops a record whose number is not above the previous one. Replay passes a
    /// default record as the previous one, so 0 is skipped and 1 is shown.
    /// </summary>
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Active);
        wire.Value(ref Duration);
        wire.Value(ref ServerStartTime);
        wire.Value(ref Sequence);
    }

    public readonly bool Equals(NetworkRiftMarkState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>All three roles have hit the enemy with their skills.</summary>
public record struct NetworkRoleSynergyState : INetRecord<NetworkRoleSynergyState>
{
    public Vector3 Position;
    public float Damage;
    public double ServerTime;
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Position);
        wire.Value(ref Damage);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
    }

    public readonly bool Equals(NetworkRoleSynergyState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>The roles whose skill hits count toward a synergy burst.</summary>
public record struct NetworkRoleSynergyChargeState : INetRecord<NetworkRoleSynergyChargeState>
{
    public byte RoleMask;
    /// <summary>
    /// A moment and not a length, unlike the Duration of the other records.
    /// </summary>
    public double ExpiresAt; // when the earliest of them runs out
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref RoleMask);
        wire.Value(ref ExpiresAt);
        wire.Value(ref Sequence);
    }

    /// <summary>
    /// The mask counts as well, so masks 1 and 3 differ under the same Sequence. A new ExpiresAt
    /// alone leaves two records equal, so it needs a new Sequence to count as a change.
    /// </summary>
    public readonly bool Equals(NetworkRoleSynergyChargeState other) => RoleMask == other.RoleMask && Sequence == other.Sequence;

    /// <summary>
    /// Records that differ only in RoleMask share a hash, which is allowed: equal records must have
    /// equal hashes, but not the reverse.
    /// </summary>
    public override readonly int GetHashCode() => Sequence;
}
