/*
 * Copies the shared migration state into a local checkpoint, so that a run can be rebuilt after
 * its host has gone. ObserveHostMigrationPlan forgets the checkpoint when the plan is withdrawn,
 * waits while parts of a plan are still missing, and otherwise hands it to Keep. Keep refreshes
 * the snapshot on every pass, the heroes when their signature changes, and the payloads with a new
 * plan, which it then acknowledges to the host.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>Follows the host's migration plan on every peer, keeps a checkpoint of it, and acknowledges a standby.</summary>
internal sealed class MigrationObserver(NetworkSessionLauncher session)
{
    private readonly Readout<(bool IsStandby, bool IsSuccessor, string Name)> notice = new(static seen => seen switch
    {
        (true, true, _) => "HOST RECOVERY STANDBY",
        (true, false, _) => $"RECOVERY SUCCESSOR · {seen.Name.ToUpperInvariant()}",
        (false, true, _) => "YOU ARE THE HOST SUCCESSOR",
        (false, false, _) => $"HOST TRANSFER: {seen.Name.ToUpperInvariant()}",
    });

    /// <summary>
    /// The signature of the heroes at their last capture, which saves capturing them again while
    /// nothing has changed.
    /// </summary>
    private int heroesSignature;

    /// <summary>Null without a plan. It outlives the connection, until a recovery takes it or the session ends.</summary>
    public MigrationCheckpoint? Checkpoint { get; private set; }

    /// <summary>
    /// Both this and IsAnnounced are false without a checkpoint, so neither is simply the opposite
    /// of the other.
    /// </summary>
    public bool HasStandby => Checkpoint is { Plan.Standby: true };
    public bool IsAnnounced => Checkpoint is { Plan.Standby: false };

    public void Forget() => Checkpoint = null;

    public void ObserveHostMigrationPlan()
    {
        // Leaves before Forget can be reached: losing the shared state with the connection must
        // not cost the checkpoint, which is needed just then.
        if (NetworkExpeditionState.Active is not { } shared)
            return;
        var plan = shared.MigrationPlan;
        if (!plan.Pending)
            Forget();
        else if (IsComplete(shared, plan) && session.LocalPlayer is { } local)
            Keep(shared, plan, local);
    }

    /// <summary>All that the plan refers to is here, and it speaks of the party that is here.</summary>
    private static bool IsComplete(NetworkExpeditionState shared, in HostMigrationNetworkPlan plan)
        => shared.Snapshot.Revision >= plan.SnapshotRevision
            && shared.PartyDefeatMigrationState.PayloadRevision == plan.PayloadRevision
            && shared.BossRuneMigration.PayloadRevision == plan.PayloadRevision
            && NetworkMigrationRosterIdentity.CaptureActivePlayers() is var party && party.Count == plan.RosterCount && party == plan.RosterIdentity;

    private void Keep(NetworkExpeditionState shared, in HostMigrationNetworkPlan plan, CoopNetworkPlayer local)
    {
        // The same object is updated in place. In a fresh one the plan is still the default, so
        // the first real plan counts as new and everything is filled in.
        var kept = Checkpoint ??= new();
        (kept.Snapshot, kept.RelicVote) = (shared.Snapshot, shared.SpecialistRelicVote);
        (kept.IsLobbyLocked, kept.LocalUserId) = (shared.IsLobbyLocked, local.UserId);

        // Heroes are captured whenever they change, if only by a step. Under a silent host nothing changes, so no bleed-out runs on.
        var (isNewPlan, signature) = (!kept.Plan.Equals(plan), HeroesSignature());
        // The snapshot, the relic vote and the lobby lock have been copied by now, so they stay
        // current even when this returns.
        if (!isNewPlan && signature == heroesSignature)
            return;
        // Another party means that old entries may belong to people who have left. With the same
        // party the entries stay and are handed to the capture for reuse.
        if (kept.Plan.RosterIdentity != plan.RosterIdentity)
            kept.Roster.Clear();
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.UserId != "")
                kept.Roster[player.UserId] = player.CaptureReconnectState(into: kept.Roster.GetValueOrDefault(player.UserId));
        heroesSignature = signature;
        // What follows belongs to one plan. A mere change in the heroes must not move the capture
        // time or send another acknowledgement.
        if (!isNewPlan)
            return;

        (kept.Plan, kept.Absent) = (plan, shared.AbsentMembers);
        (kept.PartyDefeat, kept.BossFight) = (shared.PartyDefeatMigrationState, shared.BossRuneMigration);
        // Moves the capture time from the server's clock to this one. If the server is at 100.4
        // and the payload dates from 100.1, it was captured 0.3 s before now. A payload that seems
        // to come from the future counts as captured now.
        kept.CapturedAt = session.Clock.RealTime - Math.Max(session.Manager.ServerTime - plan.PayloadCapturedServerTime, 0);
        // Sent after everything is stored, because the host takes it as proof that this peer could
        // carry on from the plan.
        shared.AcknowledgeHostMigrationStandby(plan.Epoch, kept.Roster.Count, plan.RosterIdentity, kept.Snapshot.Revision, plan.PayloadRevision);
        if (!session.IsHost)
            session.SessionNotice = notice.Of((plan.Standby, kept.IsLocalPlayerSuccessor, kept.MigrationSuccessorName));
    }

    /// <summary>
    /// Much finer than the standby's signature, as it decides on a local copy and not on a new plan
    /// for everybody. Position counts in full, and health in tenths: 47.26 gives 473, where the
    /// standby sees 4.
    /// </summary>
    private static int HeroesSignature()
    {
        var hash = new HashCode();
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
        {
            hash.Add((player.OwnerClientId, player.RoleId, player.BuildCode, player.BlessingSelectionToken, player.Position));
            hash.Add((Maths.RoundToInt(player.Health * 10f), player.IsDowned, player.DownedDuration, Maths.RoundToInt(player.ReviveProgress * 100f)));
            hash.Add((player.PartyReady, player.RematchReady, player.IsLateResultReturn));
            hash.Add((player.ContributionDamage, player.ContributionDefense, player.ContributionControl));
        }

        return hash.ToHashCode();
    }
}
