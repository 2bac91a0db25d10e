namespace Pellwicks.Tovrin.Run;

// Playing in a session: as its host, and as a replica that mirrors the host's snapshots.
public sealed partial class TovrinGame
{
    private ExpeditionNetworkSnapshot hostState; // the last one that a replica applied
    private (int Wave, int Seed, ExpeditionRoomType Room, EncounterObjectiveType Type)? mirroredObjective; // whose markers are built

    /// <summary>This game only shows the host's run. It stays so while a lost connection is being restored.</summary>
    public bool NetworkReplicaActive { get; private set; }

    /// <summary>Hosting or joined, or on the way there or back.</summary>
    public bool IsInSession => NetworkReplicaActive
        || NetworkSessionLauncher.Active is { } session && (session.IsRunning || session.IsReconnecting || session.IsConnectionPending);

    /// <summary>Difficulty, seed and the start of the run are this player's to decide.</summary>
    public bool LeadsRun => !IsInSession || NetworkSessionLauncher.Active is { IsHost: true };

    /// <summary>The session has begun to host. Enemies that are already here get a networked twin.</summary>
    public void EnterNetworkCombatAsHost(NetworkSessionLauncher network)
    {
        if (!network.IsHost)
            return;
        foreach (var enemy in PrepareForSession())
        {
            var place = enemy.Position;
            enemy.Owner.Destroy();
            network.SpawnNetworkEnemy(place, enemy.Archetype, enemy.SpawnDelay, enemy.Elite, enemy.DifficultyMultiplier);
        }
    }

    /// <summary>The session has begun to join. The host's enemies will come over the network.</summary>
    public void EnterNetworkCombatAsClient()
    {
        ledger.Join();
        foreach (var enemy in PrepareForSession())
            enemy.Owner.Destroy();
    }

    public void EnterNetworkExpeditionReplica()
    {
        NetworkReplicaActive = true;
        CancelCalls();
        objectiveController.ResetObjective();
        mirroredObjective = null;
    }

    /// <summary>Nobody else is in reach any more.</summary>
    /// <param name="playsOn">The others may end the run without this player.</param>
    public void LoseParty(bool playsOn = true)
    {
        if (IsUnderWay && !IsVictoryCertain)
            ledger.LoseParty(playsOn, progress, Player.Role.Id);
    }

    /// <summary>On the host: from now on a guest could play this run on.</summary>
    public void ShareRun(string party)
    {
        if (!IsUnderWay)
            return;
        ledger.MeetParty(new(party, RunSeed));
        if (ledger.OwnsSavedRun)
            ExpeditionCheckpoint.ShareWith(party);
    }

    public void ApplyNetworkExpeditionSnapshot(in ExpeditionNetworkSnapshot state)
    {
        if (!NetworkReplicaActive)
            EnterNetworkExpeditionReplica();
        if (RunSeed != state.Seed) // the party has gone on without this player
        {
            SettleVictory();
            LoseParty();
        }

        var (before, place, next) = (progress, PlaceOf(Phase, progress), state.Phase);
        (hostState, progress) = (state, state.Progress);
        var isNextRun = !ChoosingHero && (RunSeed != before.Seed || (HasEnded && next is not (RunPhase.Lost or RunPhase.Won)));
        var isNextRoom = isNextRun || Wave != before.Wave || progress.Room != before.Room;
        if (isNextRun)
            ForgetRun();
        if (isNextRun && Party.OwnTwin == null) // joins from another run, and would offer its blessings as the first build
            Player.ResetRun(HeroRoleCatalog.Get(HeroRoleId.Ridu));
        var run = new RunIdentity(NetworkSessionLauncher.Active?.PartyId ?? "", RunSeed);
        if (ChoosingHero && next != RunPhase.HeroChoice)
            ledger.Enter(run);
        var missedAs = ledger.MeetParty(run);
        LastRoomEffect = state.LastRoomEffect.ToString();
        RunEndReason = state.RunEndReason.ToString();
        var (room, wave) = PlaceOf(next, progress);
        if (isNextRun || (room, wave) != place)
            ShowRoom(room, wave);

        var isTransitionOver = next == RunPhase.Transition && Phase == RunPhase.Fight && !isNextRoom; // a late snapshot must not bring it back
        if (!isTransitionOver)
            MirrorPhase(state, missedAs);
        MirrorObjective(state);
    }

    /// <summary>The room in which the party stands: blessings for the next one are chosen in the last.</summary>
    private static (ExpeditionRoomType Room, int Wave) PlaceOf(RunPhase phase, in RunProgress run)
        => phase == RunPhase.BlessingChoice && run.Route.Count > 1 ? (run.Route[^2], run.Wave - 1) : (run.Room, run.Wave);

    /// <summary>Ends what only a game played alone has. The hero choice stays open: the party gathers there.</summary>
    /// <returns>The enemies that were here, which are no longer listed.</returns>
    private EnemyAgent[] PrepareForSession()
    {
        if (IsHeroIntroPlaying)
            Enter(RunPhase.Fight);
        SetPaused(false);
        ClearCompanions();
        EnemyAgent[] enemies = [.. Enemies];
        Enemies.Clear();
        return enemies;
    }

    private void MirrorPhase(in ExpeditionNetworkSnapshot state, HeroRoleId? missedAs)
    {
        var next = state.Phase;
        if (next != Phase && next is (RunPhase.Lost or RunPhase.Won))
            MirrorResult(next, missedAs);
        else if (next != Phase || IsRoomTransitioning)
            Enter(next, state.TransitionRemaining);
        if (ChoosingRoute && RouteOptions.Length == 0)
            RouteOptions = [.. state.OfferedRooms.Select(ExpeditionRoomCatalog.Get)];
        if (IsPaused != state.Paused)
            SetPaused(state.Paused);
    }

    /// <param name="missedAs">The player's hero in this run, when the line was lost before its end.</param>
    private void MirrorResult(RunPhase result, HeroRoleId? missedAs)
    {
        if (!IsUnderWay && missedAs is { } role)
            Player.Configure(HeroRoleCatalog.Get(role)); // the host gives the hero back only later
        EndRun(result, isPaid: IsUnderWay || missedAs != null); // whoever only comes for the result has earned nothing
    }

    private void MirrorObjective(in ExpeditionNetworkSnapshot state)
    {
        if (IsChoiceOpen)
            return; // the room keeps its marks until the party leaves it
        var isVisible = state.Phase == RunPhase.Fight;
        var built = mirroredObjective;
        mirroredObjective = isVisible ? (Wave, RunSeed, progress.Room, state.Objective) : null;
        if (mirroredObjective != built)
        {
            objectiveController.ResetObjective();
            if (isVisible)
                objectiveController.BeginRoom(progress.Room, Wave, RoomRandom().RangeDraw(0, RingPatterns));
        }

        objectiveController.ApplyReplicatedSealState(state.ObjectiveSealMask, state.ObjectiveSeal0, state.ObjectiveSeal1, state.ObjectiveSeal2);
        objectiveController.ApplyReplicatedObjectiveProgress(state.ObjectiveProgress);
        objectiveController.ApplyReplicatedRupture(new(state.ObjectiveSeal0, ArenaFloor.Height, state.ObjectiveSeal1), radius: state.ObjectiveSeal2);
    }
}
