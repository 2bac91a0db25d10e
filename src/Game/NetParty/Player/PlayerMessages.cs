namespace Pellwicks.Tovrin.NetParty;

// The arguments of the calls between a hero's owner and the host.

/// <summary>Where the owner has its hero, and what that has begun.</summary>
public record struct SubmittedState : INetRecord<SubmittedState>
{
    public Vector3 Position;
    public Vector3 Forward;
    public int Role; // the host clamps it
    public uint Build;
    public NetworkCombatAction Action;
    public int Sequence; // rises with every action, and not when one is repeated
    public bool DashCancelledAttack;
    public int AttackNumber; // the hero's count of attacks, by which their hits are known

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Position);
        wire.Value(ref Forward);
        wire.Compact(ref Role);
        wire.Value(ref Build);
        wire.Value(ref Action);
        wire.Compact(ref Sequence);
        wire.Value(ref DashCancelledAttack);
        wire.Compact(ref AttackNumber);
    }
}

/// <summary>An order that the owner wants to give to the party.</summary>
public record struct PartyCommandRequest : INetRecord<PartyCommandRequest>
{
    public NetworkPartyCommandKind Kind;
    public Vector3 Position;
    public Vector3 Direction;
    public ulong TargetObjectId;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Kind);
        wire.Value(ref Position);
        wire.Value(ref Direction);
        wire.Value(ref TargetObjectId);
    }
}

/// <summary>A blessing that the host has granted, and the build that it makes.</summary>
public record struct ApprovedBlessing : INetRecord<ApprovedBlessing>
{
    public BlessingId Blessing;
    public uint Build;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Blessing);
        wire.Value(ref Build);
    }
}
