/*
 * Puts a Steam bridge behind the game's platform interfaces and answers with false, null or
 * fallback texts until Initialize has succeeded. Lobby creation, joining, details, search and host
 * migration go through BeginLobbyOperation, which tries to initialise and then either refuses or
 * returns a guarded callback for the bridge. These operations share one pending flag and one
 * generation number; leaving the lobby or cancelling a migration raises the number, which turns
 * late answers away. Accepted lobbies become CurrentLobby, which metadata updates need.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>
/// The platform of a game that runs under Steam. It keeps calls from a bridge that is not ready, lets one lobby operation run
/// at a time, and drops the answers to operations that were given up.
/// </summary>
public sealed class SteamPlatformService(SteamPlatformConfig config, ISteamPlatformBridge bridge)
    : IPlatformService, IAsyncPlatformLobbyService, IAsyncPlatformLobbyPreflightService, IAsyncPlatformLobbySearchService,
        IPlatformInviteService, IAsyncPlatformHostMigrationService, IPlatformInputGlyphService, IPlatformCloudChangeService,
        IPlatformAchievementBatchService, IPlatformLobbyMetadataService
{
    private const string NotInitialized = "STEAM_NOT_INITIALIZED";
    private const string NotOwned = "STEAM_LOBBY_NOT_OWNED";

    /// <summary>
    /// Grows with each operation that starts or is given up; a callback whose captured number
    /// differs is stale.
    /// </summary>
    private int lobbyOperationGeneration;

    public event Action<string>? CloudFileChanged;

    public string ProviderName => "STEAM";
    public string LocalUserId => Ready?.LocalUserId ?? "";
    public string LocalDisplayName => IsInitialized ? DisplayNameText.Sanitize(bridge.LocalDisplayName) : "STEAM USER";
    public bool IsInitialized { get; private set; }
    public PlatformCapability Capabilities => Ready?.Capabilities ?? PlatformCapability.None;
    public PlatformLobby? CurrentLobby { get; private set; }
    public bool IsLobbyOperationPending { get; private set; }
    public PlatformInvite? PendingInvite { get; private set; }

    /// <summary>
    /// Type tests on Ready fail while it is null, so the optional bridge features need no check of
    /// IsInitialized.
    /// </summary>
    private ISteamPlatformBridge? Ready => IsInitialized ? bridge : null;

    /// <summary>
    /// May be called repeatedly: after a failure it can try again, after a success it returns at
    /// once, so the bridge's events are subscribed only once.
    /// </summary>
    public void Initialize()
    {
        if (IsInitialized || !config.IsConfigured || !bridge.IsAvailable)
            return;
        if (!bridge.Initialize(config.AppId, out var error))
        {
            App.Current.Log.Warning($"Steam initialization failed: {error}");
            return;
        }

        bridge.LobbyInviteReceived += OnLobbyInviteReceived;
        if (bridge is ISteamCloudChangeBridge cloud)
            cloud.CloudFileChanged += OnCloudFileChanged;
        // Set before the log line, because LocalDisplayName reads the bridge's name only once this
        // is true.
        IsInitialized = true;
        App.Current.Log.Info($"Platform service initialized: STEAM / {LocalDisplayName} / app {config.AppId}");
    }

    public bool UnlockAchievement(string achievementId) => IsInitialized && bridge.UnlockAchievement(achievementId);

    public bool StoreAchievementChanges() => Ready is ISteamAchievementStoreBridge store && store.StoreAchievementChanges();

    public bool TryGetDigitalActionGlyph(string actionId, out string absoluteImagePath)
    {
        absoluteImagePath = "";
        return Ready is ISteamInputGlyphBridge glyphs && glyphs.TryGetDigitalActionGlyph(actionId, out absoluteImagePath)
            && !string.IsNullOrWhiteSpace(absoluteImagePath);
    }

    public bool TryReadCloudFile(string fileName, [NotNullWhen(true)] out byte[]? data)
    {
        data = null;
        return IsInitialized && bridge.TryReadCloudFile(fileName, out data);
    }

    public bool TryWriteCloudFile(string fileName, byte[] data) => IsInitialized && bridge.TryWriteCloudFile(fileName, data);

    public bool TryInvite(string userId, out string message)
    {
        message = NotInitialized;
        return IsInitialized && bridge.TryInvite(userId, out message);
    }

    public bool TryOpenInviteOverlay(out string message)
    {
        message = NotInitialized;
        return IsInitialized && bridge.TryOpenInviteOverlay(out message);
    }

    public void ClearPendingInvite() => PendingInvite = null;

    public void CreateLobbyAsync(int maxMembers, string connectAddress, Action<PlatformLobby?, string> completed)
    {
        // With a limit of 4, requests for 0, 3 and 9 members give 1, 3 and 4.
        var members = maxMembers < 1 ? 1 : Math.Min(maxMembers, config.MaximumLobbyMembers);
        if (BeginLobbyOperation(completed, Enter) is { } answer)
            bridge.CreateLobby(members, connectAddress, answer);
    }

    public void JoinLobbyAsync(string lobbyId, Action<PlatformLobby?, string> completed)
    {
        if (BeginLobbyOperation(completed, Enter) is { } answer)
            bridge.JoinLobby(lobbyId, answer);
    }

    public void RequestLobbyDetailsAsync(string lobbyId, Action<PlatformLobby?, string> completed)
    {
        var preflight = bridge as ISteamLobbyPreflightBridge;
        // The missing feature is passed on as a refusal, so an answer is only returned when
        // preflight is not null. The details are checked but do not become CurrentLobby.
        var refusal = preflight == null ? "STEAM_LOBBY_PREFLIGHT_UNAVAILABLE" : null;
        if (BeginLobbyOperation(completed, lobby => lobby.IsValid ? lobby : null, refusal) is { } answer)
            preflight!.RequestLobbyDetails(lobbyId, answer);
    }

    public void SearchLobbiesAsync(PlatformLobbySearchFilter filter, Action<PlatformLobbyListing[]?, string> completed)
    {
        var search = bridge as ISteamLobbySearchBridge;
        var refusal = search == null ? "STEAM_LOBBY_SEARCH_UNAVAILABLE" : null;
        // The bridge only learns FriendsOnly; FilterAndSort applies the filter to what it returns.
        if (BeginLobbyOperation(completed, found => PlatformLobbySearch.FilterAndSort(found, filter), refusal) is { } answer)
            search!.SearchLobbies(filter.FriendsOnly, answer);
    }

    public void PrepareHostMigrationAsync(
        string successorUserId, string successorConnectAddress, Action<PlatformHostMigrationTicket?, string> completed)
    {
        if (BeginLobbyOperation(completed, HandOver, CurrentLobby == null ? NotOwned : null, whenNotReady: NotOwned) is { } answer)
            bridge.PrepareHostMigration(successorUserId, successorConnectAddress, answer);

        // A valid ticket also moves CurrentLobby to the lobby it describes; if either is invalid,
        // the caller gets null and CurrentLobby stays.
        PlatformHostMigrationTicket? HandOver(PlatformHostMigrationTicket ticket)
            => ticket.IsValid && Enter(ticket.ToLobby()) != null ? ticket : null;
    }

    public void CancelHostMigrationPreparation()
    {
        // Comes first, so an answer that the bridge gives while cancelling is already stale. It
        // gives up whichever lobby operation is pending.
        GiveUpLobbyOperation();
        Ready?.CancelHostMigrationPreparation();
    }

    public void CompleteHostMigrationAsync(PlatformHostMigrationTicket ticket, Action<PlatformLobby?, string> completed)
    {
        const string Invalid = "STEAM_MIGRATION_TICKET_INVALID";
        if (BeginLobbyOperation(completed, Enter, ticket.IsValid ? null : Invalid, whenNotReady: Invalid) is { } answer)
            bridge.CompleteHostMigration(ticket, answer);
    }

    public void LeaveLobby()
    {
        GiveUpLobbyOperation();
        Ready?.LeaveLobby();
        CurrentLobby = null;
    }

    public bool TryUpdateLobbyMetadata(PlatformLobbyMetadata metadata, out string error)
    {
        error = CurrentLobby == null ? NotOwned : !metadata.IsValid ? "LOBBY_METADATA_INVALID" : "";
        if (error != "")
            return false;
        // Remains the error if the bridge lacks the metadata interface; the later steps overwrite
        // it with their own. CurrentLobby changes only after the bridge has taken the fields.
        error = "STEAM_LOBBY_METADATA_UNAVAILABLE";
        // CurrentLobby is only set by an accepted bridge answer, so the bridge is known to be
        // initialised here.
        var updated = CurrentLobby!.WithMetadata(metadata);
        if (bridge is not ISteamLobbyMetadataBridge publisher || !SteamLobbyMetadataCodec.TrySerialize(updated, out var fields, out error)
            || !publisher.TrySetLobbyMetadata(updated, fields, out error))
            return false;
        (CurrentLobby, error) = (updated, "");
        return true;
    }

    /// <summary>Answers the callback to hand to the bridge, or null after telling the caller why the operation cannot start.</summary>
    /// <param name="accept">Takes the bridge's result; answers what the caller gets, or null when it is of no use.</param>
    /// <param name="refusal">The operation's own reason not to start, if it has one.</param>
    private Action<T?, string>? BeginLobbyOperation<T>(
        Action<T?, string> completed, Func<T, T?> accept, string? refusal = null, string whenNotReady = NotInitialized) where T : class
    {
        Initialize();
        // A pending operation outranks a bridge that is not ready, and that outranks the
        // operation's own refusal.
        refusal = IsLobbyOperationPending ? "STEAM_LOBBY_OPERATION_PENDING" : !IsInitialized ? whenNotReady : refusal;
        if (refusal != null)
        {
            // Runs before the starting method returns, so callers must be ready for an answer
            // within their own call.
            completed(null, refusal);
            return null;
        }

        IsLobbyOperationPending = true;
        var generation = ++lobbyOperationGeneration;
        return (result, error) =>
        {
            // If operation 5 is pending and LeaveLobby raises the number to 6, the answer to 5
            // ends here and completed is not called.
            if (generation != lobbyOperationGeneration)
                return;
            // Cleared before completed runs, so that the callback can start the next operation.
            // accept comes before it too, so the caller already sees the new CurrentLobby.
            IsLobbyOperationPending = false;
            completed(result == null ? null : accept(result), error);
        };
    }

    private void GiveUpLobbyOperation()
    {
        lobbyOperationGeneration++;
        IsLobbyOperationPending = false;
    }

    /// <summary>
    /// An invalid lobby gives null and leaves CurrentLobby as it was.
    /// </summary>
    private PlatformLobby? Enter(PlatformLobby lobby) => lobby.IsValid ? CurrentLobby = lobby : null;

    private void OnLobbyInviteReceived(PlatformInvite invite)
    {
        if (invite.IsValid)
            PendingInvite = invite;
    }

    private void OnCloudFileChanged(string fileName)
    {
        if (!string.IsNullOrWhiteSpace(fileName))
            CloudFileChanged?.Invoke(fileName);
    }
}
