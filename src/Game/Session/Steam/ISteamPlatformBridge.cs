namespace Pellwicks.Tovrin.Session;

/// <summary>
/// What talks to Steam itself. It lies outside the game and is named in <see cref="SteamPlatformConfig"/>. Every callback and
/// event comes on the game's own thread; a callback comes exactly once, with a result or with null and the reason.
/// </summary>
public interface ISteamPlatformBridge
{
    bool IsAvailable { get; }
    bool Initialize(uint appId, out string error);

    /// <summary>The same for a player in every session, and at most 61 bytes.</summary>
    string LocalUserId { get; }

    string LocalDisplayName { get; }
    PlatformCapability Capabilities { get; }

    event Action<PlatformInvite> LobbyInviteReceived;

    void CreateLobby(int maxMembers, string connectAddress, Action<PlatformLobby?, string> completed);
    void JoinLobby(string lobbyId, Action<PlatformLobby?, string> completed);
    void PrepareHostMigration(string successorUserId, string successorConnectAddress, Action<PlatformHostMigrationTicket?, string> completed);
    void CancelHostMigrationPreparation();
    void CompleteHostMigration(PlatformHostMigrationTicket ticket, Action<PlatformLobby?, string> completed);
    void LeaveLobby();
    bool TryInvite(string userId, out string message);
    bool TryOpenInviteOverlay(out string message);
    bool UnlockAchievement(string achievementId);

    /// <inheritdoc cref="IPlatformService.TryReadCloudFile"/>
    bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data);

    bool TryWriteCloudFile(string fileName, byte[] data);
}

// What a bridge may offer besides.

public interface ISteamLobbyMetadataBridge
{
    bool TrySetLobbyMetadata(PlatformLobby lobby, IReadOnlyDictionary<string, string> fields, out string error);
}

public interface ISteamLobbyPreflightBridge
{
    void RequestLobbyDetails(string lobbyId, Action<PlatformLobby?, string> completed);
}

public interface ISteamLobbySearchBridge
{
    void SearchLobbies(bool friendsOnly, Action<PlatformLobbyListing[]?, string> completed);
}

public interface ISteamCloudChangeBridge
{
    event Action<string> CloudFileChanged;
}

public interface ISteamInputGlyphBridge
{
    bool TryGetDigitalActionGlyph(string actionId, out string absoluteImagePath);
}

public interface ISteamAchievementStoreBridge
{
    bool StoreAchievementChanges();
}

/// <summary>What a bridge can do once Steam runs, for packaging tools that ask without starting it.</summary>
public interface ISteamDeclaredCapabilities
{
    PlatformCapability DeclaredCapabilities { get; }
}
