namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>What in the party's way with a volley made the boss change its next attack.</summary>
public enum BossRuneAdaptReason : byte { None, Hit, DirectDodge, AllyIntercept }

/// <summary>The boss's weak point, and the last hit on it.</summary>
public record struct NetworkBossWeakPointState : INetRecord<NetworkBossWeakPointState>
{
    public bool Active;
    public float Duration;
    public double ServerStartTime;
    public Vector3 LastHitPoint;
    public int Sequence; // rises when it opens or closes
    public int HitSequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Active);
        wire.Value(ref Duration);
        wire.Value(ref ServerStartTime);
        wire.Value(ref LastHitPoint);
        wire.Value(ref Sequence);
        wire.Value(ref HitSequence);
    }

    public readonly bool Equals(NetworkBossWeakPointState other)
        => Active == other.Active && Sequence == other.Sequence && HitSequence == other.HitSequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>No rune of a volley at all three roles has hit.</summary>
public record struct NetworkTrinityClearState : INetRecord<NetworkTrinityClearState>
{
    public int VolleySequence;
    public int Sequence;
    public double ServerTime;
    public float WeakPointBonus;
    public float HealingFraction; // of each standing hero

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref VolleySequence);
        wire.Value(ref Sequence);
        wire.Value(ref ServerTime);
        wire.Value(ref WeakPointBonus);
        wire.Value(ref HealingFraction);
    }

    public readonly bool Equals(NetworkTrinityClearState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>A rune of a volley at all three roles has hit.</summary>
public record struct NetworkTrinityBreakState : INetRecord<NetworkTrinityBreakState>
{
    public int VolleySequence;
    public int Sequence;
    public double ServerTime;
    public float HealingFraction; // of the boss
    public float NextPatternDelay;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref VolleySequence);
        wire.Value(ref Sequence);
        wire.Value(ref ServerTime);
        wire.Value(ref HealingFraction);
        wire.Value(ref NextPatternDelay);
    }

    public readonly bool Equals(NetworkTrinityBreakState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>The attack with which the boss will answer the outcome of a volley.</summary>
public record struct NetworkBossRuneAdaptState : INetRecord<NetworkBossRuneAdaptState>
{
    public int VolleySequence;
    public int Sequence;
    public double ServerTime;
    public NetworkEnemyAction FollowUp;
    public BossRuneAdaptReason Reason;
    public byte RequiredRoleMask;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref VolleySequence);
        wire.Value(ref Sequence);
        wire.Value(ref ServerTime);
        wire.Value(ref FollowUp);
        wire.Value(ref Reason);
        wire.Value(ref RequiredRoleMask);
    }

    public readonly bool Equals(NetworkBossRuneAdaptState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>The boss has begun or ceased to hold back for a rescue.</summary>
public record struct NetworkBossRecoveryPacingState : INetRecord<NetworkBossRecoveryPacingState>
{
    public int Sequence;
    public double ServerTime;
    public float Duration;
    public float ResumeGraceDuration;
    public bool Active;
    public bool QueuedFollowUpPreserved;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Sequence);
        wire.Value(ref ServerTime);
        wire.Value(ref Duration);
        wire.Value(ref ResumeGraceDuration);
        wire.Value(ref Active);
        wire.Value(ref QueuedFollowUpPreserved);
    }

    public readonly bool Equals(NetworkBossRecoveryPacingState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}

/// <summary>The final execution has begun, succeeded or run out.</summary>
public record struct NetworkBossExecutionState : INetRecord<NetworkBossExecutionState>
{
    public bool Active;
    public bool Completed;
    public bool TimedOut;
    public float Duration;
    public double ServerStartTime;
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Active);
        wire.Value(ref Completed);
        wire.Value(ref TimedOut);
        wire.Value(ref Duration);
        wire.Value(ref ServerStartTime);
        wire.Value(ref Sequence);
    }

    public readonly bool Equals(NetworkBossExecutionState other) => Sequence == other.Sequence;

    public override readonly int GetHashCode() => Sequence;
}
