namespace Pellwicks.Tovrin.NetParty;

// What the host tells everybody about one hero. Each record has the host's time of its event, and a sequence that rises
// with every event, from 1.

/// <summary>A basic attack began. The sequence is the one that its hits carry, so that a hit finds its rune.</summary>
public record struct NetworkAttackPresentationState : INetRecord<NetworkAttackPresentationState>
{
    public Vector3 Origin;
    public Vector3 Direction;
    public Vector3 ContactPoint;
    public double ServerTime;
    public int Sequence;
    public byte ComboStep;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Origin);
        wire.Value(ref Direction);
        wire.Value(ref ContactPoint);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
        wire.Value(ref ComboStep);
    }
}

/// <summary>A dash began.</summary>
public record struct NetworkDashPresentationState : INetRecord<NetworkDashPresentationState>
{
    public Vector3 Origin;
    public Vector3 Direction;
    public double ServerTime;
    public int Sequence;
    public bool CancelledAttack;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Origin);
        wire.Value(ref Direction);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
        wire.Value(ref CancelledAttack);
    }
}

/// <summary>A skill winds up. Its cancellation repeats the windup's sequence.</summary>
public record struct NetworkSkillPresentationState : INetRecord<NetworkSkillPresentationState>
{
    public HeroRoleId Role;
    public Vector3 Direction;
    public double ServerTime;
    public int Sequence;
    public bool Cancelled;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Role);
        wire.Value(ref Direction);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
        wire.Value(ref Cancelled);
    }
}

/// <summary>A skill's windup has run its course. The sequence is the windup's.</summary>
public record struct NetworkSkillReleaseState : INetRecord<NetworkSkillReleaseState>
{
    public HeroRoleId Role;
    public Vector3 Direction;
    public double ServerTime;
    public int Sequence;
    public int ProjectileCount;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Role);
        wire.Value(ref Direction);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
        wire.Value(ref ProjectileCount);
    }
}

/// <summary>What became of an attack on the hero.</summary>
public record struct NetworkSurvivalEvent : INetRecord<NetworkSurvivalEvent>
{
    public NetworkSurvivalOutcome Outcome;
    public NetworkEnemyAction AttackAction;
    public float AppliedDamage;
    public Vector3 HitSource;
    public double ServerTime;
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Outcome);
        wire.Value(ref AttackAction);
        wire.Value(ref AppliedDamage);
        wire.Value(ref HitSource);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
    }
}

/// <summary>The hero fell, or got up.</summary>
public record struct NetworkDownedPresentationState : INetRecord<NetworkDownedPresentationState>
{
    public bool IsDowned;
    public Vector3 HitSource;
    public double ServerTime;
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref IsDowned);
        wire.Value(ref HitSource);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
    }
}

/// <summary>The hero's revive of an ally was cut short.</summary>
public record struct NetworkReviveInterruptionEvent : INetRecord<NetworkReviveInterruptionEvent>
{
    public NetworkReviveInterruptionReason Reason;
    public ulong TargetObjectId;
    public double ServerTime;
    public int Sequence;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Reason);
        wire.Value(ref TargetObjectId);
        wire.Value(ref ServerTime);
        wire.Value(ref Sequence);
    }
}
