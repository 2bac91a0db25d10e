/*
 * Moves the party to a successor before the host closes its session. Begin either activates the
 * standby plan, which already has a ticket, or asks the platform for a new one. Both ways lead to
 * CompleteGracefulHostTransfer, which gives the announcement time to spread and then ends the
 * session. If the party has changed by then, it drops the plan and returns to the preparation, so
 * the two routines can alternate until a plan fits or the platform fails.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>A host that leaves hands the party to its successor: announces the plan, waits until all have it, and closes.</summary>
internal sealed class HostTransfer(NetworkSessionLauncher session)
{
    private const float PlatformSeconds = 8f;
    private const float AnnouncementSeconds = 1.25f;

    private Routine? routine;

    public bool IsRunning => routine is { IsDone: false };
    /// <summary>
    /// Set when a preparation fails, and cleared when a transfer begins or is stopped.
    /// </summary>
    public bool IsRetryAvailable { get; private set; }

    public bool CanBegin => session is { IsHost: true, IsConnectionPending: false, Migration.IsAnnounced: false }
        && HostRecoveryStandby.FindMigrationSuccessor().Exists() && Service != null;

    private static IAsyncPlatformHostMigrationService? Service => PlatformServices.Current as IAsyncPlatformHostMigrationService;

    /// <summary>
    /// False means that nothing was started: this peer is not the host, a transfer is running,
    /// there is no shared state, or there is neither a usable standby nor a successor and service
    /// to prepare one.
    /// </summary>
    public bool Begin()
    {
        if (!session.IsHost || IsRunning || NetworkExpeditionState.Active is not { } shared)
            return false;

        IEnumerable<Wait> steps;
        // Activation has an effect of its own and is tried first, because it saves the wait for
        // the platform.
        if (shared.ActivateHostMigration())
        {
            session.App.Log.Info($"Host recovery standby activated for graceful transfer: {shared.MigrationPlan.SuccessorUserId}.");
            steps = CompleteGracefulHostTransfer();
        }
        else if (HostRecoveryStandby.FindMigrationSuccessor() is { } successor && Service is { } service)
        {
            steps = PrepareGracefulHostTransfer(successor, service);
        }
        else
        {
            return false;
        }

        IsRetryAvailable = false;
        session.Lobby.PublishLobbyMetadata(force: true, PlatformLobbyState.Migrating);
        // The steps are lazy iterators, so none of their code has run before this point. The retry
        // flag and the lobby's migrating state are in place when they start.
        routine = session.Run(steps.GetEnumerator());
        return true;
    }

    public void Cancel()
    {
        // A standby alone is enough to cancel, even when no transfer runs.
        if (!session.IsHost || session.IsLeaving || !(IsRunning || session.Migration.HasStandby))
            return;
        if (IsRunning)
        {
            session.Operation.Abandon();
            Service?.CancelHostMigrationPreparation();
        }

        // The routine stops first, so that it cannot go on to announce or close while the plan is
        // taken away.
        Stop();
        session.Standby.Cancel();
        // Standby.Cancel returns early for an announced plan, so the plan and the checkpoint are
        // cleared here as well.
        NetworkExpeditionState.Active?.CancelHostMigration();
        session.Migration.Forget();
        session.SessionNotice = "HOST TRANSFER CANCELLED";
    }

    /// <summary>
    /// Ends the routine and nothing more. A published plan and the platform's preparation remain;
    /// Cancel removes those.
    /// </summary>
    public void Stop()
    {
        routine?.Stop();
        IsRetryAvailable = false;
    }

    private IEnumerable<Wait> PrepareGracefulHostTransfer(CoopNetworkPlayer successor, IAsyncPlatformHostMigrationService service)
    {
        (PlatformHostMigrationTicket? Ticket, string Error)? answer = null;
        session.SessionNotice = "PREPARING PLATFORM HANDOFF";
        service.PrepareHostMigrationAsync(successor.UserId, session.Standby.AddressOf(successor),
            session.Operation.Begin<PlatformHostMigrationTicket>((ticket, error) => answer = (ticket, error)));
        // The callback fills the captured answer, and this loop looks at it once per frame for up
        // to 8 s. A refusal also counts as an answer and ends the wait early.
        for (var deadline = session.Clock.RealTime + PlatformSeconds; answer == null && session.Clock.RealTime < deadline;)
            yield return Wait.NextFrame;

        // The successor may have left while the platform was working. The plan is published last,
        // when there is both a ticket and somebody to take it.
        if (answer?.Ticket is { } granted && successor.Exists()
            && NetworkExpeditionState.Active!.BeginHostMigration(successor, granted, session.Defeat.BuildPartyDefeatMigrationState(), standby: false))
        {
            session.App.Log.Info($"Host migration announced: client {successor.OwnerClientId}, {successor.UserId}, lobby {granted.LobbyId}.");
            // Calling the method would merely create the iterator; its waits must be passed on for
            // its steps to run.
            foreach (var wait in CompleteGracefulHostTransfer())
                yield return wait;
            yield break;
        }

        // Reached after a refusal, a timeout, a lost successor or a plan that was not accepted.
        // The session stays open, so the host can play on or try again.
        session.Operation.Abandon();
        service.CancelHostMigrationPreparation();
        IsRetryAvailable = true;
        session.SessionNotice = answer is { Error: var refusal }
            ? $"HOST TRANSFER FAILED · {SessionTexts.FormatPlatformError(refusal)} · RETRY"
            : "HOST TRANSFER TIMED OUT · RETRY";
        if (answer == null)
            session.App.Log.Warning("[HostTransferTimeout] platform callback missed its deadline; the original party remains active.");
    }

    private IEnumerable<Wait> CompleteGracefulHostTransfer()
    {
        // Brings the checkpoint up to the announced plan, from which the next line takes the
        // successor's name.
        session.Migration.ObserveHostMigrationPlan();
        session.SessionNotice = $"HOST SUCCESSOR: {session.Migration.Checkpoint?.MigrationSuccessorName.ToUpperInvariant()}";
        yield return Wait.RealSeconds(AnnouncementSeconds);

        var shared = NetworkExpeditionState.Active!;
        // Closing is right if nobody is left to follow, if the plan still matches the party, or if
        // no service could prepare another. When the successor leaves during the 1.25 s and
        // another guest remains, none of these holds and a new plan is made for that guest.
        if (HostRecoveryStandby.FindMigrationSuccessor() is not { } next || shared.IsPlanOfThisParty || Service is not { } service)
        {
            session.Game.ShareRun(session.PartyId); // it may have begun since the leave was asked for
            session.EndSession("HOST TRANSFERRED", isLost: false);
            yield break;
        }

        // Somebody has come meanwhile, or left, as the successor often does after a run. Whoever is here must know whom to follow.
        service.CancelHostMigrationPreparation();
        // The old plan must go before the new preparation, or guests would keep following a
        // successor chosen for another party.
        shared.CancelHostMigration();
        foreach (var wait in PrepareGracefulHostTransfer(next, service))
            yield return wait;
    }
}
