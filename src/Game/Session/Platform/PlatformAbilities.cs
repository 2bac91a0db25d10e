namespace Pellwicks.Tovrin.Session;

// What only some platforms offer. Every callback comes on the game's own thread and at most once: with a result, or with null
// and the code of the error.

public interface IAsyncPlatformLobbyService
{
    bool IsLobbyOperationPending { get; }
    void CreateLobbyAsync(int maxMembers, string connectAddress, Action<PlatformLobby?, string> completed);
    void JoinLobbyAsync(string lobbyId, Action<PlatformLobby?, string> completed);
}

public interface IAsyncPlatformLobbyPreflightService
{
    /// <summary>Reads a lobby without joining it.</summary>
    void RequestLobbyDetailsAsync(string lobbyId, Action<PlatformLobby?, string> completed);
}

public interface IAsyncPlatformLobbySearchService
{
    void SearchLobbiesAsync(PlatformLobbySearchFilter filter, Action<PlatformLobbyListing[]?, string> completed);
}

public interface IPlatformInviteService
{
    PlatformInvite? PendingInvite { get; }
    bool TryOpenInviteOverlay(out string message);
    void ClearPendingInvite();
}

public interface IAsyncPlatformHostMigrationService
{
    void PrepareHostMigrationAsync(
        string successorUserId, string successorConnectAddress, Action<PlatformHostMigrationTicket?, string> completed);

    void CancelHostMigrationPreparation();
    void CompleteHostMigrationAsync(PlatformHostMigrationTicket ticket, Action<PlatformLobby?, string> completed);
}

public interface IAsyncPlatformHostRecoveryStandbyService
{
    void PrepareHostRecoveryStandbyAsync(
        string successorUserId, string successorConnectAddress, Action<PlatformHostMigrationTicket?, string> completed);

    void CancelHostRecoveryStandby(PlatformHostMigrationTicket ticket);
}

public interface IPlatformLobbyMetadataService
{
    /// <summary>Publishes what the own lobby tells others.</summary>
    bool TryUpdateLobbyMetadata(PlatformLobbyMetadata metadata, out string error);
}

public interface IPlatformCloudChangeService
{
    /// <summary>Another device changed the file of this name.</summary>
    event Action<string> CloudFileChanged;
}

public interface IPlatformInputGlyphService
{
    /// <summary>Finds the picture of the button that an action lies on.</summary>
    bool TryGetDigitalActionGlyph(string actionId, out string absoluteImagePath);
}

public interface IPlatformAchievementBatchService
{
    /// <summary>Makes the unlocks so far last. False when it must be tried again.</summary>
    bool StoreAchievementChanges();
}
