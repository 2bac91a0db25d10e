namespace Pellwicks.Tovrin.NetParty;

/// <summary>The awaited rescuer's hero, so that the next host can go on waiting for it.</summary>
public record struct NetworkPartyDefeatMigrationState : INetRecord<NetworkPartyDefeatMigrationState>
{
    /// <summary>Without a wait only the revision means anything.</summary>
    public bool Waiting;

    public float GraceRemaining;
    public int PayloadRevision;

    /// <summary>That of the <see cref="NetworkPartyDefeatState"/> that announced the wait.</summary>
    public int Sequence;

    public FixedText128 RescuerUserId;
    public FixedText64 RescuerName;
    public int Role;
    public float Health;
    public uint BuildCode;
    public Vector3 Position;
    public Quaternion Rotation;
    public int BlessingSelectionToken;
    public bool PartyReady, RematchReady;
    public int ServerAttackDodges, ResolvedHostileAttackSequence;
    public float ContributionDamage, ContributionDefense;
    public int ContributionControl;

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
        wire.Value(ref RescuerName);
        wire.Value(ref Role);
        wire.Value(ref Health);
        wire.Value(ref BuildCode);
        wire.Value(ref Position);
        wire.Value(ref Rotation);
        wire.Value(ref BlessingSelectionToken);
        wire.Value(ref PartyReady);
        wire.Value(ref RematchReady);
        wire.Value(ref ServerAttackDodges);
        wire.Value(ref ResolvedHostileAttackSequence);
        wire.Value(ref ContributionDamage);
        wire.Value(ref ContributionDefense);
        wire.Value(ref ContributionControl);
    }
}
