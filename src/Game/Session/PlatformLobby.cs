namespace Pellwicks.Tovrin.Session;

public enum PlatformLobbyState : byte { Open, InProgress, Results, Migrating }

/// <summary>What a lobby tells players who have not joined it.</summary>
public sealed record PlatformLobbyMetadata(
    string GameVersion, ushort ProtocolVersion, ExpeditionDifficultyId Difficulty, int MemberCount, PlatformLobbyState State);

public sealed record PlatformLobby(
    string Id, string OwnerId, string ConnectAddress, int MaxMembers, PlatformLobbyMetadata? Metadata = null);

/// <summary>One result of a search.</summary>
public sealed record PlatformLobbyListing(PlatformLobby Lobby, string HostDisplayName, bool IsFriendLobby);

/// <param name="Difficulty">The only difficulty wanted, or null.</param>
public sealed record PlatformLobbySearchFilter(
    bool FriendsOnly,
    bool CompatibleOnly,
    bool IncludeInProgress,
    bool IncludeFull,
    ExpeditionDifficultyId? Difficulty,
    string GameVersion,
    ushort ProtocolVersion);

public sealed record PlatformInvite(string LobbyId, string SenderName);

/// <summary>What a host hands to the player who takes over its lobby.</summary>
public sealed record PlatformHostMigrationTicket(
    string LobbyId, string SuccessorUserId, string ConnectAddress, string TransferToken, int MaximumMembers);
