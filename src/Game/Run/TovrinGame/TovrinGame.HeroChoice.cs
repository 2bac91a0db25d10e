namespace Pellwicks.Tovrin.Run;

// Choosing a hero, going on from a checkpoint, and starting again.
public sealed partial class TovrinGame
{
    private const float StartProtection = 2.5f;
    private const float CompanionDistance = 1.7f;
    private const float CompanionBehind = 1.2f; // so that neither stands before the hero in its introduction

    /// <summary>Starts the run with this hero, or changes the hero between two rooms. A guest only asks for the role.</summary>
    /// <param name="introViewportHeight">How tall the screen showed the hero, so that the camera can go on from there.</param>
    public void SelectHero(HeroRoleId role, float introViewportHeight = 0f, float introCenterY = 0.5f)
    {
        if (IsInSession && (ChoosingHero || Phase == RunPhase.BlessingChoice))
            NetworkSessionLauncher.Active?.RequestLocalRoleChange(role);
        else if (ShowUpgradeChoices)
            SwitchRole(HeroRoleCatalog.Get(role));
        if (ChoosingHero && LeadsRun)
            StartRun(role, introViewportHeight, introCenterY);
    }

    /// <summary>Goes on with the saved run. False when there is none.</summary>
    public bool ContinueCheckpoint()
    {
        if (!ChoosingHero || IsInSession || !ExpeditionCheckpoint.TryLoad(out var saved))
            return false;

        progress = ExpeditionCheckpoint.ProgressOf(saved);
        ledger.Enter(new("", RunSeed));
        Enter(RunPhase.Fight);
        RestoreParty(saved);
        objectiveController.ResetObjective();
        ShowRoom(progress.Room, Wave);
        SpawnProtectionRemaining = StartProtection;
        switch ((ExpeditionCheckpointStage)saved.Stage)
        {
            case ExpeditionCheckpointStage.BlessingSelection:
                OfferBlessings();
                LastRoomEffect = "저장 지점 복원 · 축복 선택";
                break;
            case ExpeditionCheckpointStage.RouteSelection:
                OfferRoutes();
                LastRoomEffect = "저장 지점 복원 · 경로 선택";
                break;
            default:
                LastRoomEffect = "저장 지점 복원 · " + RoomKoreanName(CurrentRoom);
                SpawnWave();
                break;
        }

        return true;
    }

    public void SetDifficulty(ExpeditionDifficultyId difficulty)
    {
        if (ChoosingHero && LeadsRun)
            progress.Difficulty = difficulty;
    }

    /// <summary>Gives up the run, and its checkpoint, and goes back to the choice of the hero.</summary>
    public void RestartRun()
    {
        if (NetworkReplicaActive)
            return;
        ResetRun();
        if (ledger.OwnsSavedRun)
            ExpeditionCheckpoint.Clear();
    }

    /// <summary>Starts the party's next run on the host.</summary>
    public bool RestartNetworkRun(HeroRoleId retainedHostRole, ExpeditionDifficultyId difficulty, int seed)
    {
        if (NetworkReplicaActive || NetworkSessionLauncher.Active is not { IsHost: true })
            return false;

        ResetRun();
        progress = RunProgress.Start(Math.Max(1, seed), ExpeditionDifficultyCatalog.Get(difficulty).Id);
        StartRun(retainedHostRole);
        LastRoomEffect = "PARTY REMATCH // CONFIGURATION LOCKED";
        return IsUnderWay && Enemies.Count > 0;
    }

    /// <summary>Goes back to playing alone, after a session has ended. The run that was saved before stays.</summary>
    public void ReturnToLocalLobby(string? reason)
    {
        SettleVictory();
        ledger.GoHome();
        NetworkReplicaActive = false;
        ResetRun();
        LastRoomEffect = string.IsNullOrWhiteSpace(reason) ? "NETWORK SESSION ENDED" : reason;
    }

    private void StartRun(HeroRoleId role, float introViewportHeight = 0f, float introCenterY = 0.5f)
    {
        Player.Configure(HeroRoleCatalog.Get(role));
        ledger.Enter(new("", RunSeed));
        Enter(RunPhase.HeroIntro, HeroIntroDuration);
        SpawnProtectionRemaining = StartProtection;
        cameraRig.PlayHeroIntro(HeroIntroDuration, introViewportHeight, introCenterY);
        SpawnCompanions(role);
        cameraRig.StageHeroIntroParty(Companions);
        Player.PlayHeroIntroPose();
        roomEnvironment.PlayHeroIntroStage(role, Player.Owner, HeroIntroDuration);
        isHeroIntroStaged = true;
        SaveCheckpoint(ExpeditionCheckpointStage.RoomStart);
        SpawnWave();
        EnemyVisual.SetHeroIntroEnemiesHidden(true);
    }

    private void CompleteHeroIntroPresentation()
    {
        if (!isHeroIntroStaged)
            return;
        isHeroIntroStaged = false;
        EnemyVisual.SetHeroIntroEnemiesHidden(false);
        roomEnvironment.EndHeroIntroStage();
    }

    /// <summary>Changes places with the companion that has the role.</summary>
    private void SwitchRole(HeroRoleDefinition role)
    {
        var old = Player.Role;
        if (!Player.SwitchRoleBetweenRooms(role))
            return;
        Companions.Find(companion => companion.Exists() && companion.Role == role)?.SwitchRoleBetweenRooms(old);
        PrepareBlessingOffers();
        SaveCheckpoint(ExpeditionCheckpointStage.BlessingSelection);
    }

    private void SpawnCompanions(HeroRoleId playerRole)
    {
        if (IsInSession) // the other players are the company
            return;
        var side = Vectors.Right;
        foreach (var role in HeroRoleCatalog.All)
        {
            if (role.Id == playerRole)
                continue;
            var companion = Scene.Create<CoopCompanion>("Co-op Companion " + role.DisplayName);
            companion.Position = Player.Position + side * CompanionDistance - Vectors.Forward * CompanionBehind;
            companion.Game = this;
            companion.Configure(role);
            Companions.Add(companion);
            side = -side;
        }
    }

    private void ClearCompanions()
    {
        foreach (var companion in Companions)
            if (companion.Exists())
                companion.Owner.Destroy();
        Companions.Clear();
    }

    private void RestoreParty(ExpeditionCheckpointData saved)
    {
        var role = HeroRoleCatalog.Get((HeroRoleId)saved.Hero);
        Player.RestoreCheckpoint(role, saved.Blessings!, saved.PlayerHealth);
        SpawnCompanions(role.Id);
        foreach (var entry in saved.Companions!)
            Companions.Find(companion => companion.Role.Id == (HeroRoleId)entry.Role)?.RestoreCheckpoint(entry.HealthFraction, entry.Downed);
        if (saved.PlayerDowned)
            Player.RestoreCheckpointDowned(saved.PlayerDownedSeconds, saved.PlayerReviveProgress);
    }

    private void ResetRun()
    {
        ForgetRun();
        ClearArena();
        progress = RunProgress.Start(SeedFromClock(), DifficultyId);
        roomEnvironment.EnterRoom(CurrentRoom, Wave, keepPortal: false, PlannedBossArchetype);
        Player.ResetRun(HeroRoleCatalog.Get(HeroRoleId.Ridu));
    }

    /// <summary>Ends the timers, presentations and result of a run. A guest does no more: enemies and hero are the host's to reset.</summary>
    private void ForgetRun()
    {
        CancelCalls();
        Enter(RunPhase.HeroChoice);
        bossVictoryPresentation.CancelForNewRun();
        bossFinisherPresentation.CancelForNewRun();
        EndBossPresentations();
        CombatCameraFeedback.ResetEffects();
        Clock.Scale = 1f;
        templeState.ResetState();
        EndPartyCommand();
        LastRoomEffect = RunEndReason = "";
        resultParty.Clear();
        ContributionMvpIsNewPersonalBest = false;
        SpawnProtectionRemaining = WaveStartRemaining = 0f;
        (PlayerRescueHandoffs, PlayerRescueHandoffLabel, playerRescueAssignee) = (0, "", null);
        hasFinishedRoom = hasBossFallen = false;
    }

    /// <summary>Takes away everybody and everything that a fight leaves in the arena.</summary>
    private void ClearArena()
    {
        DestroyAll<EnemyAgent>(); // the dying too: a volatile one would still blast into the next run
        Enemies.Clear();
        DestroyAll<RuneProjectile>();
        DestroyAll<EnemyProjectile>();
        DestroyAll<DamageNumber>();
        var shards = new List<RiftShardReward>();
        Scene.FindAll(shards);
        foreach (var shard in shards)
            shard.Release();
        ClearCompanions();
        objectiveController.ResetObjective();
    }

    private void DestroyAll<T>() where T : Component
    {
        var all = new List<T>();
        Scene.FindAll(all);
        foreach (var one in all)
            one.Owner.Destroy();
    }
}
