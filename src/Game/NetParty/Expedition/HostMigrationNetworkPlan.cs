namespace Pellwicks.Tovrin.NetParty;

/// <summary>Who hosts next, where, and which snapshot and payloads the party is restored from.</summary>
public record struct HostMigrationNetworkPlan : INetRecord<HostMigrationNetworkPlan>
{
    /// <summary>Rises with every begun, refreshed or activated plan.</summary>
    public int Epoch;

    public int SnapshotRevision, PayloadRevision, RosterCount;
    public double PayloadCapturedServerTime;
    public ulong SuccessorClientId;
    public int MaximumMembers;
    public bool Pending;

    /// <summary>Prepared in case the host is lost, as opposed to announced by a host that leaves.</summary>
    public bool Standby;

    public FixedText64 SuccessorUserId, LobbyId;
    public FixedText128 ConnectAddress, TransferToken;
    public NetworkMigrationRosterIdentity RosterIdentity;

    public readonly bool IsPendingStandby => Pending && Standby;

    public readonly bool Equals(HostMigrationNetworkPlan other)
        => Epoch == other.Epoch && PayloadRevision == other.PayloadRevision && Pending == other.Pending && RosterIdentity == other.RosterIdentity;

    public override readonly int GetHashCode() => Epoch;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Epoch);
        wire.Value(ref SnapshotRevision);
        wire.Value(ref PayloadRevision);
        wire.Value(ref RosterCount);
        wire.Value(ref PayloadCapturedServerTime);
        wire.Value(ref SuccessorClientId);
        wire.Value(ref MaximumMembers);
        wire.Value(ref Pending);
        wire.Value(ref Standby);
        wire.Value(ref SuccessorUserId);
        wire.Value(ref LobbyId);
        wire.Value(ref ConnectAddress);
        wire.Value(ref TransferToken);
        wire.Value(ref RosterIdentity);
    }
}
