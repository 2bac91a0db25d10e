namespace Pellwicks.Tovrin.Session;

// Hosting, joining, removing and leaving.
public sealed partial class NetworkSessionLauncher
{
    private bool lastSessionWasClient;

    /// <summary>Where to join: an address, the id of a lobby or a room code.</summary>
    public string ClientAddress { get; private set; } = DirectTransportProvider.Loopback;

    /// <summary>The last session was a joined one, and can be joined again.</summary>
    public bool CanRejoin => IsIdle && lastSessionWasClient;

    public bool IsLobbyLocked => NetworkExpeditionState.Active is { IsLobbyLocked: true };
    public bool CanManageParty => IsHost && NetworkExpeditionState.Active != null;

    /// <summary>The last session ended by itself. The player had not just left it.</summary>
    public bool WasLost { get; private set; }

    /// <summary>What a guest knows its party by, whoever hosts it: its lobby, or its room of the relay. Empty without a party.</summary>
    internal string PartyId => PrivateRelay?.RoomCode ?? NetworkExpeditionState.Active?.MigrationPlan.LobbyId.ToString() ?? "";

    /// <summary>The session is ending, and the lobby opens as soon as it has.</summary>
    internal bool IsLeaving { get; private set; }

    /// <summary>Where the transport last connected to. A lobby's id is not that.</summary>
    internal string HostAddress { get; private set; } = "";

    public void SetClientAddress(string? address)
    {
        if (string.IsNullOrWhiteSpace(address))
            return;
        if (!address.Trim().Equals(ClientAddress, StringComparison.OrdinalIgnoreCase))
            finder.ClearPreview();
        ClientAddress = address.Trim();
    }

    public void StartHost()
    {
        if (!IsIdle)
            return;
        ForgetLastParty();
        if (Host() != null && !UsesPrivateRelay) // the relay's room stands in for a lobby
            Lobby.Create();
    }

    public void StartClient()
    {
        if (!IsIdle)
            return;
        SessionNotice = ""; // an earlier refusal is no answer to this attempt
        Join();
    }

    public void RejoinLastSession()
    {
        if (!CanRejoin)
            return;
        SessionNotice = "REJOINING LAST SESSION";
        Join();
    }

    /// <summary>A host with guests hands the party over first. False when there is nothing to leave, or nobody can take it.</summary>
    public bool LeaveSession()
    {
        if (IsIdle || IsLeaving)
            return false;

        if (!WillTransferHostOnLeave)
        {
            EndSession(IsHost ? "HOST SESSION CLOSED" : "LEFT NETWORK SESSION", isLost: false);
        }
        else if (Transfer.IsRunning)
        {
            SessionNotice = "HOST TRANSFER IN PROGRESS";
        }
        else if (!Transfer.Begin())
        {
            SessionNotice = "HOST TRANSFER UNAVAILABLE · PARTY REMAINS CONNECTED";
            return false;
        }

        return true;
    }

    public void ToggleLobbyLock()
    {
        if (NetworkExpeditionState.Active?.SetLobbyLocked(!IsLobbyLocked) != true)
            return;
        SessionNotice = IsLobbyLocked ? "LOBBY LOCKED" : "LOBBY OPEN";
        Lobby.PublishLobbyMetadata(force: true);
        App.Log.Info(SessionNotice);
    }

    public bool CanKickPartyMember(ulong clientId) => IsHost && clientId != Manager.LocalClientId && Manager.ConnectedClientIds.Contains(clientId);

    public void KickPartyMember(ulong clientId)
    {
        if (CanKickPartyMember(clientId))
            Admission.Kick(clientId);
    }

    /// <summary>Keeps the hero of a player who is leaving the host, for the case that the player comes back.</summary>
    public void CaptureReconnectState(CoopNetworkPlayer player)
    {
        if (IsHost && player.UserId != "")
            Admission.ReconnectStates[player.UserId] = player.CaptureReconnectState();
    }

    /// <inheritdoc cref="NetworkExpeditionState.ConfigureAndSpawn"/>
    /// <returns>What the new party shares, or null when the host could not start.</returns>
    internal NetworkExpeditionState? Host(in ExpeditionNetworkSnapshot last = default)
    {
        (lastSessionWasClient, SessionNotice) = (false, "");
        Manager.ConnectionPayload = NetworkHandshake.OfLocalPlayer().ToBytes();
        if (!Provider.ConfigureHost(Manager.Transport!, DirectTransportProvider.DefaultPort, out var error) || !Manager.StartHost())
        {
            SessionNotice = SessionTexts.FormatTransportError(error);
            return null;
        }

        var shared = Manager.Instantiate(NetworkExpeditionState.Template).Get<NetworkExpeditionState>()!;
        shared.ConfigureAndSpawn(Game, last);
        Game.EnterNetworkCombatAsHost(this);
        return shared;
    }

    internal void Join()
    {
        lastSessionWasClient = true;
        if (UsesPrivateRelay)
            StartClientTransport(ClientAddress);
        else
            finder.Join(ClientAddress);
    }

    internal bool StartClientTransport(string connectAddress)
    {
        if (!Provider.ConfigureClient(Manager.Transport!, connectAddress, out var error))
        {
            SessionNotice = SessionTexts.FormatTransportError(error);
            return false;
        }

        Manager.ConnectionPayload = NetworkHandshake.OfLocalPlayer().ToBytes();
        if (!Manager.StartClient())
        {
            SessionNotice = "CLIENT START FAILED";
            App.Log.Warning($"Network client start rejected locally: listening={Manager.IsListening}, shuttingDown={Manager.IsShuttingDown}.");
            return false;
        }

        HostAddress = connectAddress;
        Game.EnterNetworkCombatAsClient();
        return true;
    }

    /// <summary>The one way out of a session, however it ends. Nothing of the old party is left for a later one.</summary>
    internal void EndSession(string notice, bool isLost = true)
    {
        (IsLeaving, WasLost, SessionNotice) = (true, isLost, notice);
        if (isLost)
            Game.LoseParty();
        if (Transition.IsInputLocked)
            Transition.Enter(HostRecoveryTransitionStage.Failed);
        recovery.Stop();
        Transfer.Stop();
        Operation.Abandon();
        finder.AbandonSearch();
        Migration.Forget();
        Manager.Shutdown();
        PlatformServices.Current.LeaveLobby();
    }

    /// <summary>Another party begins, in which nobody of the last one has a part.</summary>
    internal void ForgetLastParty()
    {
        Admission.ForgetParty();
        ForgetLastRun();
    }

    /// <summary>Nobody is awaited any more.</summary>
    internal void ForgetLastRun()
    {
        Blessings.HoldFor([]);
        Defeat.Reset();
        Rematch.Reset();
    }

    private void FinishLeaving()
    {
        if (IsRunning)
            return;
        IsLeaving = false;
        ForgetLastParty();
        Game.ReturnToLocalLobby(SessionNotice);
    }

    private void OnClientConnected(ulong clientId)
    {
        if (IsHost)
        {
            Admission.AssignIdentityAndRestore(clientId);
            Standby.RefreshSoon();
        }
        else
        {
            SessionNotice = "";
        }
    }

    private void OnClientDisconnected(ulong clientId)
    {
        if (IsLeaving || recovery.IsRunning || clientId == NetworkManager.HostClientId)
            return; // a recovery looks after its own attempts

        var reason = Manager.DisconnectReason;
        Diagnostics.NoteDisconnect(clientId, reason);
        if (IsHost)
        {
            Standby.RefreshSoon();
            if (ConnectedPlayers == 1)
                Game.LoseParty(playsOn: SessionTexts.IsSilence(reason));
        }
        else if (!SessionTexts.IsRetryableDisconnect(reason))
        {
            EndSession(SessionTexts.FormatDisconnectReason(reason));
        }
        else if (UsesPrivateRelay)
        {
            EndSession("INTERNET ROOM CLOSED / CONNECTION LOST");
        }
        else
        {
            SessionNotice = SessionTexts.FormatDisconnectReason(reason);
            recovery.Begin(reason);
        }
    }

    private void OnTransportFailed()
    {
        if (UsesPrivateRelay)
            EndSession("INTERNET CONNECTION FAILED · CREATE OR JOIN A NEW ROOM");
        else if (!lastSessionWasClient) // a guest is reconnecting by now
            EndSession(SessionTexts.FormatTransportError(""));
    }
}
