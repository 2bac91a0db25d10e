namespace Pellwicks.Tovrin.Session;

/// <summary>Everything that a successor needs to take a run over, as every peer keeps it while the host has a plan.</summary>
internal sealed class MigrationCheckpoint
{
    public HostMigrationNetworkPlan Plan;
    public ExpeditionNetworkSnapshot Snapshot;
    public NetworkPartyDefeatMigrationState PartyDefeat;
    public NetworkBossRuneMigrationState BossFight;
    public NetworkSpecialistRelicVoteState RelicVote;
    public NetworkAbsentMembers Absent;

    /// <summary>When the host captured the two payloads, on this game's real-time clock.</summary>
    public double CapturedAt;

    public bool IsLobbyLocked;
    public string LocalUserId = "";

    /// <summary>The hero of everybody who is here, the host's included, by user id.</summary>
    public Dictionary<string, NetworkReconnectState> Roster { get; } = [];

    public bool IsLocalPlayerSuccessor => Plan.SuccessorUserId.ToString() == LocalUserId;

    public PlatformHostMigrationTicket MigrationTicket => new(
        Plan.LobbyId.ToString(), Plan.SuccessorUserId.ToString(), Plan.ConnectAddress.ToString(), Plan.TransferToken.ToString(), Plan.MaximumMembers);

    public string MigrationSuccessorName => Roster.GetValueOrDefault(Plan.SuccessorUserId.ToString())?.DisplayName ?? "";
}
