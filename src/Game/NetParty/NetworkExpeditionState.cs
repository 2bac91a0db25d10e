namespace Pellwicks.Tovrin.NetParty;

public enum NetworkPartyDefeatPhase : byte { None, Waiting, Recovered, Expired }

/// <summary>An order to the party.</summary>
/// <param name="TargetObjectId">The enemy that it points at, or <see cref="CoopNetworkPlayer.Nobody"/>.</param>
/// <param name="Sequence">Counts from 1.</param>
public readonly record struct NetworkPartyCommandState(
    NetworkPartyCommandKind Kind,
    HeroRoleId IssuerRole,
    Vector3 Position,
    Vector3 Direction,
    ulong TargetObjectId,
    ulong IssuerClientId,
    double ServerTime,
    float Duration,
    int Sequence);

/// <summary>Everyone lies on the ground, and somebody may still come back to help.</summary>
/// <param name="Deadline">When the wait ends, on the host's clock.</param>
public readonly record struct NetworkPartyDefeatState(
    NetworkPartyDefeatPhase Phase, string? RescuerName, double ServerTime, double Deadline, int Sequence);

/// <summary>The party votes on the relic of a beaten room specialist.</summary>
/// <param name="Winner">The offer that won, or -1.</param>
/// <param name="Deadline">When the vote closes, and then when its result goes, on the host's clock.</param>
public readonly record struct NetworkSpecialistRelicVoteState(
    bool Active,
    bool Resolved,
    EnemyArchetype Archetype,
    BlessingId Offer0,
    BlessingId Offer1,
    BlessingId Offer2,
    int Winner,
    int AppliedPlayers,
    double Deadline,
    int Sequence)
{
    public BlessingId Offer(int index) => index switch { 0 => Offer0, 1 => Offer1, _ => Offer2 };
}

/// <summary>What the whole party shares in a session.</summary>
public sealed class NetworkExpeditionState : Component
{
    private sealed class Holder
    {
        public NetworkExpeditionState? State;
    }

    private static readonly PerApp<Holder> Live = new();

    public static NetworkExpeditionState? Active => Live.Value.State.Exists() ? Live.Value.State : null;

    public ExpeditionNetworkSnapshot Snapshot { get; private set; } = new();
    public NetworkPartyCommandState PartyCommand { get; private set; }

    public NetworkPartyDefeatState PartyDefeatState { get; private set; }
    public bool PartyDefeatSignalVisible => false;
    public float PartyDefeatGraceRemaining => 0f;

    /// <summary>The blessings that the whole party won, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint SpecialistPartyBoonCode => 0;

    public NetworkSpecialistRelicVoteState SpecialistRelicVote { get; private set; }
    public float SpecialistRelicVoteRemaining => 0f;
    public int SpecialistRelicVoterCount => 0;
    public int SpecialistRelicResponseCount => 0;

    /// <summary>The offer that this player chose, or -1.</summary>
    public int LocalSpecialistRelicVoteChoice => -1;

    protected override void Created() => Live.Value.State = this;

    /// <summary>Opens the vote on the host, when more than one player is there.</summary>
    public bool BeginSpecialistRelicVote(EnemyArchetype archetype) => false;

    public bool SubmitSpecialistRelicVote(int offerIndex) => false;
}
