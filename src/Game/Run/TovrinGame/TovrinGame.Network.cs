namespace Pellwicks.Tovrin.Run;

// Playing in a session: as its host, and as a replica that mirrors the host's snapshots.
public sealed partial class TovrinGame
{
    private ExpeditionNetworkSnapshot hostState; // the last one that a replica applied
    private (int Wave, int Seed, ExpeditionRoomType Room, EncounterObjectiveType Type)? mirroredObjective; // whose markers are built
    private bool hasJoined; // somebody else's party, and is not back in the own hero choice yet
    private (RunProgress Progress, HeroRoleId Role)? lostRun; // with the line and before its end, so that its pay is still to come
    private (int Seed, MetaProgressionReward Payout)? paidRun; // before its result: the player had left, or the party gone on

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
        hasJoined = true;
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

    /// <summary>The line to the host is lost. The party may end the run before this player is back.</summary>
    public void NoteLostLine()
    {
        if (NetworkReplicaActive) // a first attempt to join has lost nothing
            lostRun = IsUnderWay ? (progress, Player.Role.Id) : null;
    }

    /// <summary>The player fights again. If that is another run by now, the lost one is paid as far as it got.</summary>
    /// <param name="isAmongFriends">
    /// The host knows this player from the lost run. Otherwise these may be strangers, and a run that is still saved can wait.
    /// </param>
    public void SettleLostRun(bool isAmongFriends)
    {
        if (lostRun is not var (run, role) || (run.Seed != RunSeed && !isAmongFriends && IsSaved(run.Seed)))
            return;
        lostRun = null;
        if (run.Seed == RunSeed)
            return;
        using var saving = SaveGameRepository.SaveTogether();
        ForgetSavedRun(run.Seed);
        paidRun = (run.Seed, Pay(run, role, isWon: false));
    }

    public void ApplyNetworkExpeditionSnapshot(in ExpeditionNetworkSnapshot state)
    {
        if (!NetworkReplicaActive)
            EnterNetworkExpeditionReplica();
        if (RunSeed != state.Seed)
            SettleVictory(); // the party has gone on without this player

        var (before, next) = (progress, state.Phase);
        (hostState, progress) = (state, state.Progress);
        var isNextRun = !ChoosingHero && (RunSeed != before.Seed || (HasEnded && next is not (RunPhase.Lost or RunPhase.Won)));
        var isNextRoom = isNextRun || Wave != before.Wave || progress.Room != before.Room;
        var paidBefore = awaitsSuccessor && RunSeed == before.Seed ? payout : null; // the seed alone would not tell it from a rematch
        awaitsSuccessor = false;
        if (isNextRun)
        {
            ForgetRun();
            payout = paidBefore;
        }

        if (isNextRun && Party.OwnTwin == null) // joins from another run, and would offer its blessings as the first build
            Player.ResetRun(HeroRoleCatalog.Get(HeroRoleId.Ridu));
        if (next is not (RunPhase.HeroChoice or RunPhase.Lost or RunPhase.Won))
            SettleLostRun(isAmongFriends: false);
        if (next == RunPhase.HeroChoice)
            paidRun = null; // what begins there is another run, also when somebody types the same seed
        if (paidRun is { } paid && paid.Seed == RunSeed)
            payout = paid.Payout;
        LastRoomEffect = state.LastRoomEffect.ToString();
        RunEndReason = state.RunEndReason.ToString();
        if (isNextRoom)
            ShowRoom();

        var isTransitionOver = next == RunPhase.Transition && Phase == RunPhase.Fight && !isNextRoom; // a late snapshot must not bring it back
        if (!isTransitionOver)
            MirrorPhase(state);
        MirrorObjective(state);
    }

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

    private void MirrorPhase(in ExpeditionNetworkSnapshot state)
    {
        var next = state.Phase;
        if (next != Phase && next is (RunPhase.Lost or RunPhase.Won))
            MirrorResult(next);
        else if (next != Phase || IsRoomTransitioning)
            Enter(next, state.TransitionRemaining);
        if (ChoosingRoute && RouteOptions.Length == 0)
            RouteOptions = [.. state.OfferedRooms.Select(ExpeditionRoomCatalog.Get)];
        if (IsPaused != state.Paused)
            SetPaused(state.Paused);
    }

    private void MirrorResult(RunPhase result)
    {
        var isReturning = !IsUnderWay && lostRun?.Progress.Seed == RunSeed;
        if (isReturning)
            Player.Configure(HeroRoleCatalog.Get(lostRun!.Value.Role)); // the host gives the hero back only later
        EndRun(result, isPaid: IsUnderWay || isReturning); // whoever only comes for the result has earned nothing
    }

    private void MirrorObjective(in ExpeditionNetworkSnapshot state)
    {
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
