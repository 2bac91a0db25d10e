using System.Net;

namespace Pellwicks.Tovrin.Session;

/// <summary>
/// What a guest does when it has lost its host: calls it again, follows its successor, or becomes the host itself. One routine
/// runs from the loss until the player is in a party again, or back in the lobby.
/// </summary>
internal sealed class ConnectionRecovery(NetworkSessionLauncher session)
{
    private const string SmokeOption = "-tovrinNetworkClientSmoke";
    private const float SettleSeconds = 0.18f;
    private const float SuccessorHeadStartSeconds = 1.75f;
    private const float PromotionPauseSeconds = 0.35f;
    private const float ClaimSeconds = 8f;

    private enum Outcome { Silent, Busy, Refused, Joined }

    private Routine? routine;
    private Outcome outcome; // of the last attempt
    private double nextAttemptAt;
    private string lostParty = ""; // only when its run was under way

    public bool IsRunning => routine is { IsDone: false };

    /// <summary>Counts from 1; 0 while no automatic reconnect runs.</summary>
    public int Attempt { get => IsRunning ? field : 0; private set; }

    public float SecondsToAttempt => Attempt > 0 ? (float)Math.Max(nextAttemptAt - Now, 0) : 0f;

    private double Now => session.Clock.RealTime;
    private RecoveryTransition Stages => session.Transition;

    private (int Attempts, float PauseSeconds, float ConnectSeconds) Patience
        => session.App.Options.HasArgument(SmokeOption) ? (1, 0.2f, 1.25f) : (3, 0.75f, 4f);

    public void Begin(string reason)
    {
        Attempt = 0;
        if (SessionTexts.IsSilence(reason)) // else the host has left, and whoever leaves too leaves on purpose
            session.Game.LoseParty();
        routine = session.Run(Recover(reason).GetEnumerator());
    }

    public void Stop() => routine?.Stop();

    /// <summary>
    /// The host that answers has started its game anew and hosts another party. The lost run goes on under its successor, so that
    /// this counts as silence.
    /// </summary>
    public bool IsInAnotherParty => IsRunning && lostParty != "" && session.PartyId != lostParty;

    private IEnumerable<Wait> Recover(string reason)
    {
        var checkpoint = session.Migration.Checkpoint;
        session.Migration.Forget(); // whatever comes of it, it is used once
        lostParty = checkpoint is { Snapshot.Phase: not (RunPhase.HeroChoice or RunPhase.Lost or RunPhase.Won) } ? checkpoint.Plan.LobbyId.ToString() : "";
        if (checkpoint == null)
            return AutoReconnectClient(firstAttempt: 1);
        Stages.Begin(checkpoint.Snapshot);
        return checkpoint.Plan.Standby && SessionTexts.IsSilence(reason) ? CallOldHostFirst(checkpoint) : Migrate(checkpoint);
    }

    /// <summary>Silence may be this player's own line. The party moves only when the host stays silent once more.</summary>
    private IEnumerable<Wait> CallOldHostFirst(MigrationCheckpoint checkpoint)
    {
        foreach (var wait in Try(attempt: 1))
            yield return wait;
        Attempt = 0;
        foreach (var wait in outcome == Outcome.Silent ? Migrate(checkpoint) : AutoReconnectClient(firstAttempt: 2, outcome))
            yield return wait;
    }

    private IEnumerable<Wait> Migrate(MigrationCheckpoint checkpoint)
    {
        yield return Wait.RealSeconds(SettleSeconds);
        foreach (var wait in checkpoint.IsLocalPlayerSuccessor ? PromoteMigrationSuccessor(checkpoint) : FollowMigrationSuccessor(checkpoint))
            yield return wait;
    }

    /// <param name="addresses">Whom to call in turn, if not the host that the player chose.</param>
    private IEnumerable<Wait> AutoReconnectClient(int firstAttempt, Outcome soFar = Outcome.Silent, params string[] addresses)
    {
        if (Stages.IsInputLocked)
            Stages.Enter(HostRecoveryTransitionStage.Reconnecting);
        outcome = soFar;
        for (var attempt = firstAttempt; attempt <= Patience.Attempts && outcome < Outcome.Refused; attempt++)
        {
            if (addresses.Length > 0)
                session.SetClientAddress(addresses[attempt % addresses.Length]);
            foreach (var wait in Try(attempt))
                yield return wait;
        }

        if (outcome != Outcome.Joined)
            session.EndSession(session.SessionNotice);
    }

    /// <summary>One attempt to join, after a pause that grows with its number.</summary>
    private IEnumerable<Wait> Try(int attempt)
    {
        var manager = session.Manager;
        var pause = attempt * Patience.PauseSeconds;
        (Attempt, nextAttemptAt) = (attempt, Now + pause);
        yield return Wait.RealSeconds(pause);

        session.Join();
        for (var deadline = Now + Patience.ConnectSeconds; Now < deadline && !manager.IsConnected && !IsFinal(manager.DisconnectReason);)
            yield return Wait.NextFrame;

        var reason = manager.DisconnectReason;
        outcome = NetworkExpeditionState.Active != null && IsInAnotherParty ? Outcome.Silent
            : manager.IsConnected ? Outcome.Joined
            : IsFinal(reason) ? Outcome.Refused
            : !SessionTexts.IsRetryableDisconnect(reason) || manager.LocalClientId != NetworkManager.Nobody ? Outcome.Busy
            : Outcome.Silent;
        if (outcome == Outcome.Joined)
            yield break;

        session.SessionNotice = SessionTexts.FormatDisconnectReason(manager.IsListening ? NetworkTransport.ConnectFailed : reason);
        session.Operation.Abandon();
        manager.Shutdown();
        yield return Wait.NextFrame;
    }

    /// <summary>A host that still holds the lost connection says that it is full, or that the player is there. That will pass.</summary>
    private static bool IsFinal(string reason)
        => !SessionTexts.IsRetryableDisconnect(reason) && reason is not (Admission.LobbyFull or Admission.IdentityAlreadyConnected);

    private IEnumerable<Wait> FollowMigrationSuccessor(MigrationCheckpoint checkpoint)
    {
        Stages.Enter(HostRecoveryTransitionStage.WaitingForHost);
        session.SessionNotice = "WAITING FOR NEW HOST";
        yield return Wait.RealSeconds(SuccessorHeadStartSeconds);

        // A host that has not said that it leaves may be there still: if only this player's line was lost, the successor hosts nothing.
        var (chosenAddress, successor) = (session.ClientAddress, SuccessorTarget(checkpoint.MigrationTicket));
        string[] addresses = checkpoint.Plan.Standby ? [successor, chosenAddress] : [successor];
        try
        {
            foreach (var wait in AutoReconnectClient(firstAttempt: 0, addresses: addresses))
                yield return wait;
        }
        finally // also when the player leaves meanwhile
        {
            if (outcome != Outcome.Joined)
                session.SetClientAddress(chosenAddress);
        }
    }

    private string SuccessorTarget(PlatformHostMigrationTicket ticket)
    {
        if (PlatformServices.Current is IAsyncPlatformLobbyService)
            return ticket.LobbyId; // such a platform joins lobbies only

        // The port is always there, but older hosts leave out the brackets of an IPv6 address.
        var successor = ticket.ConnectAddress[..Math.Max(ticket.ConnectAddress.LastIndexOf(':'), 0)].Trim('[', ']');
        if (IPAddress.TryParse(successor, out var address) && IPAddress.IsLoopback(address)) // it lives on the old host's machine
            DirectTransportProvider.ParseEndpoint(session.HostAddress, out successor, out _);
        return DirectTransportProvider.EndpointOf(successor);
    }

    private IEnumerable<Wait> PromoteMigrationSuccessor(MigrationCheckpoint checkpoint)
    {
        Stages.Enter(HostRecoveryTransitionStage.BecomingHost);
        session.SessionNotice = "BECOMING NEW HOST";
        yield return Wait.RealSeconds(PromotionPauseSeconds);
        if (PlatformServices.Current is not IAsyncPlatformHostMigrationService service || !checkpoint.MigrationTicket.IsValid)
        {
            session.EndSession("PLATFORM HOST MIGRATION UNAVAILABLE");
            yield break;
        }

        (PlatformLobby? Lobby, string Error)? claim = null;
        service.CompleteHostMigrationAsync(
            checkpoint.MigrationTicket, session.Operation.Begin<PlatformLobby>((lobby, error) => claim = (lobby, error)));
        for (var deadline = Now + ClaimSeconds; claim == null && Now < deadline;)
            yield return Wait.NextFrame;

        if (claim?.Lobby is { IsValid: true })
            new HostTakeover(session, checkpoint).Begin();
        else
            session.EndSession(SessionTexts.FormatPlatformError(claim?.Error));
    }
}
