/*
 * Keeps the party's shared state in network variables that the host writes and the clients follow.
 * The host calls ConfigureAndSpawn, which binds the game, carries over boons and revision, spawns
 * the object and publishes a first snapshot. From then on Step publishes a new snapshot about
 * every tenth of a second. On a client, Spawned turns the game into a replica, applies what is
 * already there and then applies each later snapshot as it arrives. The host subscribes to party
 * signals too, but leaves Spawned before the replica part.
 */
namespace Pellwicks.Tovrin.NetParty;

/// <summary>
/// What the whole party shares in a session. Here: its life, the snapshot of the run and the lobby lock. The rematch, party
/// signals, the relic vote and the migration plan have chapters of their own. Only the host's operations change anything.
/// </summary>
public sealed partial class NetworkExpeditionState : NetworkComponent
{
    private const float PublishSeconds = 0.1f; // of real time

    public static readonly NetworkTemplate Template = new("Networking/NetworkExpeditionState", static built => built.Add<NetworkExpeditionState>());

    private readonly NetVariable<ExpeditionNetworkSnapshot> snapshot = Variable<ExpeditionNetworkSnapshot>();
    private readonly NetVariable<bool> lobbyLocked = Variable(false);
    private readonly NetVariable<int> rematchDifficulty = Variable((int)ExpeditionDifficultyId.Standard);
    private readonly NetVariable<int> rematchSeed = Variable(0);
    /// <summary>
    /// Above 0 once a rematch is configured. ClearRematchConfiguration sets it and the seed back to
    /// 0 but leaves the difficulty as it was.
    /// </summary>
    private readonly NetVariable<int> rematchConfigRevision = Variable(0);
    private readonly NetVariable<HostMigrationNetworkPlan> migrationPlan = Variable<HostMigrationNetworkPlan>();
    private readonly NetVariable<NetworkPartyCommandState> partyCommand = EventVariable<NetworkPartyCommandState>();
    private readonly NetVariable<NetworkPartyDefeatState> partyDefeatState = EventVariable<NetworkPartyDefeatState>();
    private readonly NetVariable<NetworkSpecialistRelicVoteState> specialistRelicVote = EventVariable<NetworkSpecialistRelicVoteState>();
    private readonly NetVariable<NetworkBossRuneMigrationState> bossRuneMigration = Variable<NetworkBossRuneMigrationState>();
    /// <summary>
    /// Packed by NetworkHeroBuildCodec. It is taken from the former host's last snapshot at the
    /// spawn and emptied when the next run begins.
    /// </summary>
    private readonly NetVariable<uint> specialistPartyBoonCode = Variable(0u);
    private readonly NetVariable<NetworkPartyDefeatMigrationState> partyDefeatMigrationState = Variable<NetworkPartyDefeatMigrationState>();
    private readonly NetVariable<NetworkAbsentMembers> absentMembers = Variable<NetworkAbsentMembers>();

    private readonly NetCall<RelicBallot> submitSpecialistRelicVoteRpc;
    private readonly NetCall<StandbyAcknowledgement> acknowledgeHostMigrationStandbyRpc;

    /// <summary>
    /// ConfigureAndSpawn sets it on the host, and Spawned looks it up in the scene on a client.
    /// Nothing may publish or apply a snapshot before that.
    /// </summary>
    private TovrinGame game = null!; // bound at the spawn
    /// <summary>
    /// Seconds until Step publishes again. Only the host counts it down.
    /// </summary>
    private float publishRemaining;

    public NetworkExpeditionState()
    {
        submitSpecialistRelicVoteRpc = AnyoneToHost<RelicBallot>(OnRelicBallot);
        acknowledgeHostMigrationStandbyRpc = AnyoneToHost<StandbyAcknowledgement>(OnStandbyAcknowledgement);
    }

    /// <summary>Null while no session runs.</summary>
    public static NetworkExpeditionState? Active => App.Current.Scene.First<NetworkExpeditionState>() is { IsSpawned: true } state ? state : null;

    public ExpeditionNetworkSnapshot Snapshot => snapshot.Value;
    public bool IsLobbyLocked => lobbyLocked.Value;

    /// <param name="last">What the party saw last of its former host. It keeps its boons, and its snapshots go on counting.</param>
    public void ConfigureAndSpawn(TovrinGame target, in ExpeditionNetworkSnapshot last = default)
    {
        if (Manager is not { IsHost: true })
            return;
        // Must come before Spawn and Publish, since Spawned keeps a game that is already set and
        // Publish reads the run from it.
        game = target;
        // A code in which some blessing has more stacks than it may have is dropped as a whole,
        // and the party starts without boons.
        specialistPartyBoonCode.Value = NetworkHeroBuildCodec.IsStructurallyValid(last.SpecialistPartyBoonCode) ? last.SpecialistPartyBoonCode : 0;
        // Only the revision is carried over. After a last revision of 41 the Publish below writes
        // 42, so the numbers do not start again at 1.
        snapshot.Value = new() { Revision = last.Revision };
        NetworkObject!.Spawn();
        Publish(immediate: true);
    }

    /// <param name="immediate">The next frame publishes again.</param>
    public void Publish(bool immediate)
    {
        if (!IsServer)
            return;
        publishRemaining = immediate ? 0f : PublishSeconds;
        // The run's own values come from the game, while the rematch, the boons and the revision
        // are kept by this component and laid over them. The seed is read from the variable
        // because RematchSeed turns an unset 0 into 1.
        snapshot.Value = ExpeditionNetworkSnapshot.Of(game) with
        {
            RematchDifficulty = rematchDifficulty.Value,
            RematchSeed = rematchSeed.Value,
            RematchConfigRevision = RematchConfigRevision,
            SpecialistPartyBoonCode = SpecialistPartyBoonCode,
            Revision = snapshot.Value.Revision + 1,
        };
    }

    public bool SetLobbyLocked(bool locked)
    {
        // The result tells whether this peer was allowed to set the lock, not whether the lock
        // changed.
        if (IsServer)
            lobbyLocked.Value = locked;
        return IsServer;
    }

    protected override void Spawned()
    {
        game ??= Scene.First<TovrinGame>()!;
        // These run on the host as well, so its own player sees the party signals.
        partyCommand.Changed += ShowPartyCommand;
        partyDefeatState.Changed += SignalPartyDefeat;
        specialistRelicVote.Changed += ShowRelicVoteResult;
        if (IsServer)
            return;

        snapshot.Changed += (_, current) => ApplySnapshot(current);
        // The game has to be a replica before the first snapshot is applied to it.
        game.EnterNetworkExpeditionReplica();
        // The snapshot handler hears only of later changes, so what the host published before this
        // client came is applied by hand.
        ApplySnapshot(Snapshot);
        // A default value has Sequence 0, so an order or defeat state that was already published
        // counts as new. An order whose time is up is still left out.
        ShowPartyCommand(default, PartyCommand);
        SignalPartyDefeat(default, PartyDefeatState);
    }

    protected override void Step(float dt)
    {
        if (!IsServer)
            return;
        // Runs each frame, not only in those that publish a snapshot.
        StepRelicVote();
        // Counts unscaled time, so snapshots keep their pace when game time is slowed or stopped.
        // Publish sets the full interval again, and time that ran over is not carried on.
        if ((publishRemaining -= Clock.UnscaledDelta) <= 0f)
            Publish(immediate: false);
    }

    private void ApplySnapshot(in ExpeditionNetworkSnapshot current)
    {
        // Revision 0 is the empty snapshot from before the first publish and would overwrite the
        // run with defaults. Without an active launcher the snapshot is applied.
        if (current.Revision > 0 && NetworkSessionLauncher.Active is not { IsInAnotherParty: true })
            game.ApplyNetworkExpeditionSnapshot(current);
    }
}
