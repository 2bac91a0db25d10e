/*
 * Opens a platform lobby for a hosted session and keeps its listing in step with the game. Create
 * asks for the lobby, by callback or at once, and both ways go on to PublishLobbyMetadata. That
 * method compares difficulty, member count and state with the last listing it built, and offers a
 * changed one to the platform on each call until it is taken.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>The platform's lobby of a hosted session, and what it tells those who look for a party.</summary>
internal sealed class HostedLobby(NetworkSessionLauncher session)
{
    private PlatformLobbyMetadata? wanted;
    private bool isPublished;
    private string lastError = "";

    /// <summary>
    /// The first case that holds wins: a host transfer after the run has ended reads as Migrating,
    /// and a locked lobby with an ended run as Results.
    /// </summary>
    private PlatformLobbyState State
        => session.Transfer.IsRunning || session.IsRecoveryInputLocked ? PlatformLobbyState.Migrating
            : session.Game.HasEnded ? PlatformLobbyState.Results
            : session.IsLobbyLocked ? PlatformLobbyState.InProgress
            : PlatformLobbyState.Open;

    public void Create()
    {
        const int Seats = NetworkSessionLauncher.MaximumPlayers;
        if (PlatformServices.Current is IAsyncPlatformLobbyService lobbies)
        {
            session.SessionNotice = "CREATING STEAM LOBBY";
            lobbies.CreateLobbyAsync(Seats, session.Provider.AdvertisedAddress, session.Operation.Begin<PlatformLobby>((lobby, error) =>
            {
                session.SessionNotice = lobby == null ? SessionTexts.FormatPlatformError(error) : "";
                // Forced, because a new lobby whose three values equal those of the last listing
                // would otherwise count as published. After a failure, the check for a valid
                // current lobby ends the call.
                PublishLobbyMetadata(force: true);
            }));
        }
        else if (PlatformServices.Current.TryCreateLobby(Seats, session.Provider.AdvertisedAddress, out _))
        {
            PublishLobbyMetadata(force: true);
        }
    }

    /// <summary>Writes what has changed. A write that fails is tried again in every frame, and logged once.</summary>
    public void PublishLobbyMetadata(bool force = false, PlatformLobbyState? stateOverride = null)
    {
        if (!session.IsHost || PlatformServices.Current is not ({ CurrentLobby: { IsValid: true } lobby } and IPlatformLobbyMetadataService service))
            return;

        var (difficulty, state) = (session.Game.DifficultyId, stateOverride ?? State);
        // A count of 0 is listed as 1, since the host is a member too.
        var members = Math.Clamp(session.ConnectedPlayers, 1, NetworkSessionLauncher.MaximumPlayers);
        if (force || wanted == null || (wanted.Difficulty, wanted.MemberCount, wanted.State) != (difficulty, members, state))
        {
            NetworkExpeditionState.Active?.NameParty(lobby.Id);
            wanted = new(NetworkSessionLauncher.GameVersion, NetworkSessionLauncher.CurrentProtocolVersion, difficulty, members, state);
            isPublished = false;
        }

        if (isPublished)
            return;
        isPublished = service.TryUpdateLobbyMetadata(wanted, out var error);
        if (!isPublished && error != lastError && !string.IsNullOrWhiteSpace(error))
            session.App.Log.Warning($"Lobby metadata update failed: {error}");
        lastError = error;
    }
}
