namespace Pellwicks.Tovrin.NetParty;

/// <summary>The wait for a rescuer, so that the next host can go on with it. The rescuer is one of the <see cref="NetworkAbsentMembers"/>.</summary>
public record struct NetworkPartyDefeatMigrationState : INetRecord<NetworkPartyDefeatMigrationState>
{
    /// <summary>Without a wait only the revision means anything.</summary>
    public bool Waiting;

    public float GraceRemaining;
    public int PayloadRevision;

    /// <summary>That of the <see cref="NetworkPartyDefeatState"/> that announced the wait.</summary>
    public int Sequence;

    public FixedText128 RescuerUserId;

    public readonly bool Equals(NetworkPartyDefeatMigrationState other)
        => PayloadRevision == other.PayloadRevision && Waiting == other.Waiting && Sequence == other.Sequence
            && RescuerUserId == other.RescuerUserId;

    public override readonly int GetHashCode() => PayloadRevision;

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Waiting);
        wire.Value(ref GraceRemaining);
        wire.Value(ref PayloadRevision);
        wire.Value(ref Sequence);
        wire.Value(ref RescuerUserId);
    }
}
