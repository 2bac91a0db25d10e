/*
 * Keeps a plan ready by which a guest can take over the session, and tracks which guests hold
 * everything it needs. The host publishes through PublishPlan, which stamps the snapshot revision,
 * a payload revision and the roster into the plan. Each guest compares what it holds with that
 * plan and answers once per epoch; the host checks the answer again and collects the senders. When
 * AllMigrationStandbyClientsAcknowledged is true, the plan can be relied on by the whole present
 * party. A standby plan can be refreshed, activated or cancelled.
 */
namespace Pellwicks.Tovrin.NetParty;

// The plan for the next host, its payloads, and the guests' acknowledgement of them. The session decides when.
public sealed partial class NetworkExpeditionState
{
    private record struct StandbyAcknowledgement : INetRecord<StandbyAcknowledgement>
    {
        public int Epoch, RosterCount;
        public NetworkMigrationRosterIdentity RosterIdentity;
        public int SnapshotRevision, PayloadRevision;

        /// <summary>
        /// Used at both ends: by the guest before it sends and by the host on arrival. The snapshot
        /// may be newer than the plan, because snapshots go on after it, but the payloads must be
        /// the very ones planned. For a plan at snapshot 40, a guest with 43 fits and one with 39
        /// does not.
        /// </summary>
        public readonly bool Fits(in HostMigrationNetworkPlan plan)
            => plan.IsPendingStandby && Epoch == plan.Epoch && RosterCount == plan.RosterCount && RosterIdentity == plan.RosterIdentity
                && SnapshotRevision >= plan.SnapshotRevision && PayloadRevision == plan.PayloadRevision;

        public void Serialize(NetBuffer wire)
        {
            wire.Compact(ref Epoch);
            wire.Compact(ref RosterCount);
            wire.Value(ref RosterIdentity);
            wire.Compact(ref SnapshotRevision);
            wire.Compact(ref PayloadRevision);
        }
    }

    /// <summary>
    /// The guests that hold the present plan's payloads, filled on the host. PublishPlan and
    /// CancelHostMigration empty it.
    /// </summary>
    private readonly HashSet<ulong> migrationStandbyAcknowledgements = [];
    private bool isPlanOfRun; // and not of the hero choice before it
    /// <summary>
    /// The guest's side: the highest epoch it has answered. It starts at 0, so epoch 1 can be
    /// answered.
    /// </summary>
    private int acknowledgedMigrationEpoch;
    private int bossRuneMigrationSequence;

    public HostMigrationNetworkPlan MigrationPlan => migrationPlan.Value;
    public NetworkPartyDefeatMigrationState PartyDefeatMigrationState => partyDefeatMigrationState.Value;
    public NetworkBossRuneMigrationState BossRuneMigration => bossRuneMigration.Value;
    public NetworkAbsentMembers AbsentMembers => absentMembers.Value;

    public bool AllMigrationStandbyClientsAcknowledged
    {
        get
        {
            // The roster counts the host as well. With a host and two guests it is 3, and two
            // acknowledgements are needed; the host's own id is passed over below because a host
            // sends none.
            if (!IsServer || !MigrationPlan.IsPendingStandby || MigrationPlan.RosterCount != Manager!.ConnectedClientIds.Length)
                return false;
            foreach (var clientId in Manager.ConnectedClientIds)
                if (clientId != NetworkManager.HostClientId && !migrationStandbyAcknowledgements.Contains(clientId))
                    return false;
            // The count alone would miss one player leaving while another joins, so the identities
            // are compared too.
            return IsPlanOfThisParty;
        }
    }

    /// <summary>Nobody has come or left since the plan was made.</summary>
    public bool IsPlanOfThisParty => NetworkMigrationRosterIdentity.CaptureActivePlayers() == MigrationPlan.RosterIdentity;

    /// <summary>Whoever comes back knows the party by its lobby, also before there is a plan.</summary>
    public void NameParty(string lobbyId)
    {
        // The plan's Equals ignores LobbyId, so without a new Epoch the renamed plan would compare
        // equal to the old one.
        if (IsServer && MigrationPlan.LobbyId != lobbyId)
            migrationPlan.Value = MigrationPlan with { Epoch = MigrationPlan.Epoch + 1, LobbyId = lobbyId };
    }

    /// <summary>
    /// False, with nothing published, if the successor is not spawned, is the host's own hero or
    /// has no user id, if the ticket is invalid, or if PublishPlan refuses. Epoch, revisions and
    /// roster are left out here because PublishPlan fills them in.
    /// </summary>
    public bool BeginHostMigration(
        CoopNetworkPlayer successor, PlatformHostMigrationTicket ticket, NetworkPartyDefeatMigrationState defeatMigration, bool standby = false)
        => successor is { IsSpawned: true, IsOwner: false } && !string.IsNullOrWhiteSpace(successor.UserId) && ticket.IsValid
            && PublishPlan(defeatMigration, new()
            {
                Pending = true, Standby = standby, SuccessorClientId = successor.OwnerClientId, SuccessorUserId = successor.UserId,
                LobbyId = ticket.LobbyId, ConnectAddress = ticket.ConnectAddress, TransferToken = ticket.TransferToken,
                MaximumMembers = ticket.MaximumMembers,
            });

    /// <summary>Renews a standby plan with fresh payloads.</summary>
    public bool RefreshHostMigrationStandby(NetworkPartyDefeatMigrationState defeatMigration)
        => MigrationPlan.IsPendingStandby && PublishPlan(defeatMigration, MigrationPlan);

    /// <summary>Turns a standby plan into an announced transfer.</summary>
    public bool ActivateHostMigration()
    {
        if (!IsServer || !MigrationPlan.IsPendingStandby)
            return false;
        // Snapshot and payloads stay those of the standby plan. Epoch must rise because the plan's
        // Equals does not look at Standby.
        migrationPlan.Value = MigrationPlan with { Epoch = MigrationPlan.Epoch + 1, Standby = false };
        return true;
    }

    public bool CancelHostMigration()
    {
        if (!IsServer || !MigrationPlan.Pending)
            return false;
        // Pending is part of the plan's Equals, so this change shows without a new Epoch. Epoch
        // and PayloadRevision are kept, and the next plan counts on from them.
        migrationPlan.Value = MigrationPlan with { Pending = false };
        partyDefeatMigrationState.Value = default;
        bossRuneMigration.Value = default;
        migrationStandbyAcknowledgements.Clear();
        return true;
    }

    /// <summary>A guest tells the host what it holds, once for each epoch, if that is the present plan.</summary>
    public void AcknowledgeHostMigrationStandby(
        int epoch, int rosterCount, NetworkMigrationRosterIdentity rosterIdentity, int snapshotRevision, int payloadRevision)
    {
        var held = new StandbyAcknowledgement
        {
            Epoch = epoch, RosterCount = rosterCount, RosterIdentity = rosterIdentity,
            SnapshotRevision = snapshotRevision, PayloadRevision = payloadRevision,
        };
        // A call that does not fit yet leaves no trace, so the guest may try again once the
        // missing snapshot or payload has arrived.
        if (!IsSpawned || IsServer || epoch <= acknowledgedMigrationEpoch || !held.Fits(MigrationPlan))
            return;
        acknowledgedMigrationEpoch = epoch;
        acknowledgeHostMigrationStandbyRpc.Send(held);
    }

    private void OnStandbyAcknowledgement(StandbyAcknowledgement held, ulong sender)
    {
        // The plan may have moved on while the message travelled: an answer to epoch 5 is dropped
        // once the plan is at 6.
        if (!held.Fits(MigrationPlan) || !IsPlanOfThisParty)
            return;
        migrationStandbyAcknowledgements.Add(sender);
        // Shares the run only for a plan made while it was under way, and again with each accepted
        // acknowledgement.
        if (isPlanOfRun)
            game.ShareRun(MigrationPlan.LobbyId.ToString());
    }

    /// <summary>Writes the plan last, so that whoever sees it holds its snapshot and payloads.</summary>
    private bool PublishPlan(NetworkPartyDefeatMigrationState defeatMigration, HostMigrationNetworkPlan plan)
    {
        // A party of one has nobody to hand over to. Nothing has been changed when this returns
        // false.
        if (!IsServer || NetworkMigrationRosterIdentity.CaptureActivePlayers() is not { IsValid: true, Count: >= 2 } roster)
            return false;

        // One number is stamped on both payloads and on the plan, so that a reader can tell
        // whether they belong together.
        var payloadRevision = MigrationPlan.PayloadRevision + 1;
        isPlanOfRun = game.IsUnderWay;
        // Has to come before the plan is built, which records Snapshot.Revision.
        Publish(immediate: false);
        partyDefeatMigrationState.Value = defeatMigration with { PayloadRevision = payloadRevision };
        bossRuneMigration.Value = CaptureBoss() with { PayloadRevision = payloadRevision };
        absentMembers.Value = NetworkSessionLauncher.Active!.Admission.CaptureAbsentMembers();
        // Earlier answers vouch for older payloads. If they stayed, the new plan could count as
        // acknowledged before any guest had received it.
        migrationStandbyAcknowledgements.Clear();
        // Epoch counts on from the published plan, not from the argument, which is at 0 when it
        // comes from BeginHostMigration. After epoch 7 the next must be 8; with 1, guests that had
        // answered 7 would stay silent.
        migrationPlan.Value = plan with
        {
            Epoch = MigrationPlan.Epoch + 1, SnapshotRevision = Snapshot.Revision, PayloadRevision = payloadRevision,
            PayloadCapturedServerTime = ServerTime, RosterCount = roster.Count, RosterIdentity = roster,
        };
        return true;
    }

    /// <summary>
    /// Without a boss, or with an invalid capture, the state is the default and no sequence number
    /// is used up.
    /// </summary>
    private NetworkBossRuneMigrationState CaptureBoss()
        => NetworkEnemyAgent.ServerBoss?.CaptureBossRuneMigrationState() is { Valid: true } boss
            ? boss with { Sequence = ++bossRuneMigrationSequence }
            : default;
}
