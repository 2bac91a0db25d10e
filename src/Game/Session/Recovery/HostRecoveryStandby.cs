/*
 * Keeps a platform ticket and a published standby plan for the guest who would take over. Each
 * call of EnsureHostRecoveryStandby takes at most one step: it requests a ticket, cancels a plan
 * whose successor has changed, or maintains the current one. The platform's answer arrives later
 * in Begin, which publishes the plan or hands the ticket back. From then on Maintain republishes
 * when the run's signature changes, or when the party's acknowledgements miss their window.
 * Deadlines are points on the session's real-time clock.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>Keeps a migration plan ready on the host, and up to date, so that the party outlives a host that drops out.</summary>
internal sealed class HostRecoveryStandby(NetworkSessionLauncher session)
{
    private const float RefreshSeconds = 0.25f;
    private const float FirstWindowSeconds = 1.5f; // for the acknowledgements of a plan
    private const float WindowGrowthSeconds = 0.75f;
    private const float LongestWindowSeconds = 6f;
    /// <summary>
    /// The pause after a failed ticket request, and also after the shared state has refused a
    /// refresh.
    /// </summary>
    private const float RetrySeconds = 2.5f;

    private readonly Readout<(bool IsReady, string Name)> notice = new(
        static state => $"HOST RECOVERY {(state.IsReady ? "READY" : "SYNCING")} · {state.Name.ToUpperInvariant()}");

    /// <summary>
    /// The last notice that was written from here. Cancel compares it with the session's notice, so
    /// that it does not wipe a message that somebody else has put there since.
    /// </summary>
    private string shownNotice = "";
    private string lastError = "";
    /// <summary>
    /// The signature of the run at the last successful publication. Maintain publishes again when
    /// the current one differs.
    /// </summary>
    private int publishedSignature;
    /// <summary>
    /// Counts the timeouts of the current plan. It returns to zero when Begin publishes a plan, not
    /// when the party acknowledges, so later windows of the same plan stay longer.
    /// </summary>
    private int retries;
    /// <summary>
    /// Setting this to zero brings the next signature check forward, but a plan is still
    /// republished there on the condition that the signature has changed.
    /// </summary>
    private double nextRefresh;
    private double windowEnd;
    private double nextRequest;

    /// <summary>The guest who has been here longest.</summary>
    public static CoopNetworkPlayer? FindMigrationSuccessor()
    {
        // The lowest client id wins, which means the longest stay as long as ids grow with every
        // join. Guests 3, 5 and 2 give 3, then still 3, then 2. The player owned by this peer and
        // players without a user id are passed over, and the result is null if nobody is left.
        CoopNetworkPlayer? successor = null;
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (!player.IsOwner && player.UserId != "" && player.OwnerClientId < (successor?.OwnerClientId ?? NetworkManager.Nobody))
                successor = player;
        return successor;
    }

    private double Now => session.Clock.RealTime;

    /// <summary>Where the others will find a successor. The host knows that better than the successor itself does.</summary>
    public string AddressOf(CoopNetworkPlayer successor) => session.Manager.AddressOf(successor.OwnerClientId) is not "" and var address
        ? DirectTransportProvider.EndpointOf(address)
        : session.Provider.AdvertisedAddress;

    public void EnsureHostRecoveryStandby(NetworkExpeditionState shared)
    {
        // A running transfer owns the plan, so the standby must not request, cancel or refresh
        // beside it.
        if (session.UsesPrivateRelay || session.Transfer.IsRunning)
            return;

        var (plan, successor) = (shared.MigrationPlan, FindMigrationSuccessor());
        // A pending plan that is not a standby matches none of these branches and is left alone.
        // If the last guest has gone, the successor's id is null and differs from the plan's, so
        // the plan is cancelled. That is why Maintain can rely on a successor.
        if (!plan.Pending && successor != null)
            Request(successor);
        else if (plan.IsPendingStandby && plan.SuccessorClientId != successor?.OwnerClientId)
            Cancel(); // the next frame prepares one for whoever is next
        else if (plan.IsPendingStandby)
            Maintain(shared, successor!);
    }

    /// <summary>A member has come or left, and the plan must say so at once.</summary>
    public void RefreshSoon() => nextRefresh = 0;

    /// <summary>
    /// Does nothing unless the kept checkpoint holds a standby plan, since the ticket to give back
    /// to the platform is rebuilt from that checkpoint. An announced transfer is therefore not
    /// touched here.
    /// </summary>
    public void Cancel()
    {
        if (session.Migration is not { HasStandby: true, Checkpoint: { } checkpoint })
            return;
        (PlatformServices.Current as IAsyncPlatformHostRecoveryStandbyService)?.CancelHostRecoveryStandby(checkpoint.MigrationTicket);
        NetworkExpeditionState.Active?.CancelHostMigration();
        session.Migration.Forget();
        if (session.SessionNotice == shownNotice)
            session.SessionNotice = "";
        session.App.Log.Info("[HostRecoveryStandby] cancelled.");
    }

    private void Request(CoopNetworkPlayer successor)
    {
        // The platform operation is shared with the host transfer, so a request waits until none
        // is pending. The time check spaces out attempts after a failure.
        if (!session.Operation.IsPending && Now >= nextRequest && PlatformServices.Current is IAsyncPlatformHostRecoveryStandbyService service)
            Prepare(service, successor);
    }

    private void Prepare(IAsyncPlatformHostRecoveryStandbyService service, CoopNetworkPlayer successor)
    {
        // An outdated answer goes to the same handler as a timely one, because its ticket must be
        // either used or cancelled too.
        service.PrepareHostRecoveryStandbyAsync(
            successor.UserId, AddressOf(successor), session.Operation.Begin<PlatformHostMigrationTicket>(Begin, outdated: Begin));

        void Begin(PlatformHostMigrationTicket? ticket, string error)
        {
            // The answer can come many frames after the request, so everything is checked again.
            // BeginHostMigration stands last because it publishes: it must not run once this peer
            // is leaving, has begun a transfer or has lost the successor.
            if (ticket != null && session is { IsHost: true, IsLeaving: false, Transfer.IsRunning: false } && successor.Exists()
                && NetworkExpeditionState.Active!.BeginHostMigration(
                    successor, ticket, session.Defeat.BuildPartyDefeatMigrationState(), standby: true))
            {
                (retries, lastError, shownNotice, nextRefresh) = (0, "", "", Now + RefreshSeconds);
                // Must follow the reset of retries, from which the first window is calculated.
                NotePublished();
                session.App.Log.Info(
                    $"[HostRecoveryStandby] ready successor={successor.UserId} lobby={ticket.LobbyId} roster={session.ConnectedPlayers}.");
                return;
            }

            // No plan was published with this ticket, so the platform is told to drop it.
            if (ticket is { IsValid: true })
                service.CancelHostRecoveryStandby(ticket);
            // The same error on each retry is logged once, until a different one takes its place.
            if (error != lastError && !string.IsNullOrWhiteSpace(error))
                session.App.Log.Warning($"[HostRecoveryStandby] preparation failed: {SessionTexts.FormatPlatformError(error)}");
            (lastError, nextRequest) = (error, Now + RetrySeconds);
        }
    }

    private void Maintain(NetworkExpeditionState shared, CoopNetworkPlayer successor)
    {
        var isReady = shared.AllMigrationStandbyClientsAcknowledged;
        // Written when the text changes, not on every call, so that a notice from elsewhere is not
        // overwritten at once.
        if (notice.Of((isReady, successor.DisplayName)) is var line && line != shownNotice)
            session.SessionNotice = shownNotice = line;

        if (isReady)
            OpenWindow(); // a party that changes is not ready either, and must not count as one that is late
        // While the party is ready the window keeps moving ahead, so this measures the time since
        // it last was. A timeout republishes even if the signature is the same.
        if (Now >= windowEnd)
        {
            // Raised before the refresh, so that the window opened by it is already the longer
            // one.
            retries++;
            Refresh(shared);
            var plan = shared.MigrationPlan;
            session.App.Log.Warning($"[HostRecoveryStandbyTimeout] retry={retries} epoch={plan.Epoch} roster={plan.RosterCount} "
                + $"snapshot={plan.SnapshotRevision} payload={plan.PayloadRevision}.");
        }
        else if (Now >= nextRefresh)
        {
            nextRefresh = Now + RefreshSeconds;
            if (Signature(shared.Snapshot) != publishedSignature)
                Refresh(shared);
        }
    }

    private void Refresh(NetworkExpeditionState shared)
    {
        // After a refusal the window is still pushed back, or the timeout above would fire again
        // on the next call. The published signature stays old, so a changed run is tried again at
        // the next check.
        if (shared.RefreshHostMigrationStandby(session.Defeat.BuildPartyDefeatMigrationState()))
            NotePublished();
        else
            windowEnd = Now + RetrySeconds;
    }

    private void NotePublished()
    {
        // Taken after publication. Observing the plan at the end gives the host its own
        // checkpoint, which Cancel needs.
        publishedSignature = Signature(NetworkExpeditionState.Active!.Snapshot);
        OpenWindow();
        session.Migration.ObserveHostMigrationPlan();
    }

    /// <summary>
    /// Without retries the window is 1.5 s, after one 2.25 s, after two 3 s. From the sixth retry
    /// on it stays at 6 s.
    /// </summary>
    private void OpenWindow() => windowEnd = Now + MathF.Min(FirstWindowSeconds + WindowGrowthSeconds * retries, LongestWindowSeconds);

    /// <summary>Changes with everything that is worth a new plan.</summary>
    private int Signature(in ExpeditionNetworkSnapshot run)
    {
        // HashCode is seeded per process, so the result can be compared within this run of the
        // game but must not be sent or stored.
        var hash = new HashCode();
        hash.Add(session.Admission.ReconnectStates.Count);
        hash.Add((run.Wave, run.Room, run.Difficulty, run.Seed, run.Shards, run.Defeated, run.ObjectiveType));
        hash.Add((run.RouteCount, run.Route0, run.Route1, run.HistoryCount));
        hash.Add((run.ChoosingHero, run.ChoosingRoute, run.ChoosingBlessing, run.RunOver, run.RunComplete));
        hash.Add((run.RematchConfigRevision, run.RematchDifficulty, run.RematchSeed));
        if (NetworkEnemyAgent.ServerBoss?.CaptureBossRuneMigrationState() is { Boss: var boss, Sequence: var runesAndOrders })
        {
            // Whole percentages keep small hits from causing a new plan: health fractions of 0.503
            // and 0.498 both count as 50.
            hash.Add((boss.BossPhase, Maths.RoundToInt(boss.HealthFraction * 100f), Maths.RoundToInt(boss.PoiseFraction * 100f)));
            hash.Add((boss.PendingAction, boss.BossPatternStep, runesAndOrders));
            // Just whether each timer is above the limit goes in. The running values would change
            // the signature at every check.
            hash.Add((boss.WeakPointRemaining > BossBrain.ShortestResume, boss.ResidualHazardRemaining > BossBrain.ShortestResume));
        }

        foreach (var player in CoopNetworkPlayer.ActivePlayers)
        {
            hash.Add((player.OwnerClientId, player.RoleId, player.BuildCode, player.RematchReady, player.IsLateResultReturn));
            // Coarse steps again: health 47 and 41 both give 4, while 39 gives 3. Revive progress
            // counts in quarters.
            hash.Add(((int)(player.Health / 10f), player.IsDowned, (int)(player.ReviveProgress * 4f)));
        }

        return hash.ToHashCode();
    }
}
