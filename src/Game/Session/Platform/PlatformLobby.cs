namespace Pellwicks.Tovrin.Session;

public enum PlatformLobbyState : byte { Open, InProgress, Results, Migrating }

/// <summary>What a lobby tells players who have not joined it.</summary>
public sealed record PlatformLobbyMetadata(
    string GameVersion, ushort ProtocolVersion, ExpeditionDifficultyId Difficulty, int MemberCount, PlatformLobbyState State)
{
    public const int MostMembers = 3;

    public string GameVersion { get; } = GameVersion.Trim();

    public bool IsValid
        => GameVersion != "" && ProtocolVersion != 0 && Enum.IsDefined(Difficulty) && MemberCount is >= 1 and <= MostMembers
            && Enum.IsDefined(State);
}

/// <param name="Metadata">Null until the host has published it.</param>
public sealed record PlatformLobby(
    string Id, string OwnerId, string ConnectAddress, int MaxMembers, PlatformLobbyMetadata? Metadata = null)
{
    public bool IsValid => !string.IsNullOrWhiteSpace(Id);

    public PlatformLobby WithMetadata(PlatformLobbyMetadata metadata) => this with { Metadata = metadata };
}

/// <summary>One result of a search.</summary>
public sealed record PlatformLobbyListing(PlatformLobby Lobby, string HostDisplayName, bool IsFriendLobby)
{
    public string HostDisplayName { get; } = DisplayNameText.Sanitize(HostDisplayName);
}

/// <param name="Difficulty">The only difficulty wanted, or null.</param>
public sealed record PlatformLobbySearchFilter(
    bool FriendsOnly,
    bool CompatibleOnly,
    bool IncludeInProgress,
    bool IncludeFull,
    ExpeditionDifficultyId? Difficulty,
    string GameVersion,
    ushort ProtocolVersion);

public sealed record PlatformInvite(string LobbyId, string SenderName)
{
    public string SenderName { get; } = DisplayNameText.Sanitize(SenderName);

    public bool IsValid => !string.IsNullOrWhiteSpace(LobbyId);
}

/// <summary>What a host hands to the player who takes over its lobby.</summary>
public sealed record PlatformHostMigrationTicket(
    string LobbyId, string SuccessorUserId, string ConnectAddress, string TransferToken, int MaximumMembers)
{
    public bool IsValid
        => !string.IsNullOrWhiteSpace(LobbyId) && !string.IsNullOrWhiteSpace(SuccessorUserId) && !string.IsNullOrWhiteSpace(TransferToken);

    /// <summary>The lobby as it stands once the successor has it, before that has published anything.</summary>
    public PlatformLobby ToLobby() => new(LobbyId, SuccessorUserId, ConnectAddress, MaximumMembers);
}
