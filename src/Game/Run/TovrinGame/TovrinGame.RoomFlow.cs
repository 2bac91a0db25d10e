namespace Pellwicks.Tovrin.Run;

// From a beaten enemy to the next room, and to the end of the run.
public sealed partial class TovrinGame
{
    private const float RouteDelay = 1.2f; // lets the last blow sink in
    private const float CompletionDelay = 2.35f;
    private const float RetryDelay = 0.1f; // while the boss's relic still flies, or the party still votes
    private const float TransitionSeconds = 1.25f;
    private const float TransitionProtection = 2f;
    private const int BossShards = 40;
    private const int SpecialistShards = 18;
    private const int EliteShards = 12;
    private const int RiftlingShards = 5;
    private const int RouteChoices = 2;
    private const int BlessingChoices = 3;

    private bool hasFinishedRoom; // and what follows it is on its way; never on a guest

    public ExpeditionRoomDefinition CurrentRoom => ExpeditionRoomCatalog.Get(progress.Room);

    /// <summary>Every room of this run, the first one first.</summary>
    public RoomRoute RouteHistory => progress.Route;

    public ExpeditionRoomDefinition[] RouteOptions { get; private set; } = [];
    public BlessingDefinition[] BlessingOffers { get; private set; } = [];

    /// <summary>What the finished run brought, on top of what the player had. For whoever only came for the result that is nothing.</summary>
    public MetaProgressionReward MetaReward => ledger.Payout ?? MetaProgression.NoReward(ResultRole);

    public bool ContributionMvpIsNewPersonalBest { get; private set; }

    /// <summary>The shards that the boss brings.</summary>
    public int BossReward => Rewarded(BossShards);

    /// <summary>The enemy's health is gone.</summary>
    public void Defeat(EnemyAgent enemy)
    {
        Enemies.Remove(enemy);
        var isSpecialist = enemy.IsRoomSpecialist;
        var shards = enemy.IsBoss ? BossReward : Rewarded(isSpecialist ? SpecialistShards : enemy.IsElite ? EliteShards : RiftlingShards);
        CountDefeat(shards);
        EnemyDefeated?.Invoke(enemy, shards);

        PresentDefeat(enemy, byFinalExecution: enemy.IsFinalExecutionActive);
        if (isSpecialist)
            NetworkExpeditionState.Active?.BeginSpecialistRelicVote(enemy.Archetype);

        RiftShardReward.SpawnBurst(this, enemy.Position, boss: enemy.IsBoss, compact: !isSpecialist);
        enemy.BeginDefeat();
        objectiveController.OnEnemyDefeated(enemy);
        TryCompleteWave();
    }

    public void AwardObjectiveBonus(int baseShards, string reason)
    {
        var shards = Math.Max(1, Rewarded(baseShards));
        progress.Shards = Maths.AddCapped(progress.Shards, shards);
        LastRoomEffect = $"{reason}  ·  파편 +{shards}";
    }

    public void NotifyObjectiveCompleted() => TryCompleteWave();

    public void ChooseRoute(int optionIndex)
    {
        if (NetworkReplicaActive || !ChoosingRoute || (uint)optionIndex >= (uint)RouteOptions.Length)
            return;

        progress.Enter(RouteOptions[optionIndex].Type); // before the blessings are rolled: their offers belong to the new room

        LastRoomEffect = RoomKoreanName(CurrentRoom) + " 진입";
        if (CurrentRoom.EntryHealing is > 0f and var healing)
        {
            foreach (var member in Party.Members)
                member.Heal(healing);
            LastRoomEffect = $"달샘 · 파티 체력 {healing * 100f:0}% 회복";
        }

        OfferBlessings();
        SaveCheckpoint(ExpeditionCheckpointStage.BlessingSelection);
    }

    /// <summary>Takes a blessing. In a session the host decides, also for its own hero.</summary>
    public void ChooseBlessing(int offerIndex)
    {
        if (IsInSession)
        {
            NetworkSessionLauncher.Active?.RequestLocalBlessingSelection(offerIndex);
            return;
        }

        if (!ShowUpgradeChoices || (uint)offerIndex >= (uint)BlessingOffers.Length)
            return;
        Player.ApplyBlessing(BlessingOffers[offerIndex]);
        LeaveBlessings();
    }

    /// <summary>The whole party has chosen its blessings.</summary>
    public void CompleteNetworkBlessingSelection()
    {
        if (ShowUpgradeChoices)
            LeaveBlessings();
    }

    private int Rewarded(int shards) => Maths.RoundToInt(shards * Difficulty.RewardMultiplier);

    private void CountDefeat(int shards)
    {
        progress.DefeatedEnemies = Maths.AddCapped(progress.DefeatedEnemies, 1);
        progress.Shards = Maths.AddCapped(progress.Shards, shards);
    }

    private void SaveCheckpoint(ExpeditionCheckpointStage stage)
    {
        if (ledger.OwnsSavedRun)
            ExpeditionCheckpoint.Save(this, stage, ledger.Party);
    }

    /// <summary>Clears the room once its enemies are gone and its goal is met.</summary>
    private void TryCompleteWave()
    {
        if (hasFinishedRoom || Enemies.Count > 0 || !objectiveController.IsComplete)
            return;

        hasFinishedRoom = true;
        AwardRoomCompletion();
        objectiveController.ShowRoomClearStatus(routeReady: false);
        if (Wave >= ExpeditionRoomCatalog.TotalRooms)
        {
            CallLater(CompleteRun, CompletionDelay);
            return;
        }

        DrawRoutes(); // at once: a successor sees by them that this room has been paid
        SaveCheckpoint(ExpeditionCheckpointStage.RouteSelection);
        CallLater(AdvanceWave, RouteDelay);
    }

    private void AwardRoomCompletion()
    {
        var shards = Math.Max(0, Rewarded(CurrentRoom.CompletionShards));
        progress.Shards = Maths.AddCapped(progress.Shards, shards);
        LastRoomEffect = RoomKoreanName(CurrentRoom) + (shards > 0 ? $" 완료 · 파편 +{shards}" : " 완료");
    }

    private void AdvanceWave()
    {
        if (NetworkExpeditionState.Active is { SpecialistRelicVote.Active: true }) // the route cards would cover the vote
        {
            CallLater(AdvanceWave, RetryDelay);
            return;
        }

        Enter(RunPhase.RouteChoice);
        objectiveController.ShowRoomClearStatus(routeReady: true);
    }

    private void OfferRoutes()
    {
        DrawRoutes();
        Enter(RunPhase.RouteChoice);
    }

    private void DrawRoutes()
    {
        ExpeditionRoomType[] rooms = Wave switch
        {
            1 => [ExpeditionRoomType.Combat, ExpeditionRoomType.Recovery],
            2 => [ExpeditionRoomType.Elite, ExpeditionRoomType.Treasure],
            3 => [ExpeditionRoomType.Combat, ExpeditionRoomType.Recovery, ExpeditionRoomType.Elite, ExpeditionRoomType.Treasure],
            _ => [ExpeditionRoomType.Boss],
        };
        Shuffle(rooms, CreateSeededRandom(Wave * 271 + 9271));
        RouteOptions = [.. rooms.Take(RouteChoices).Select(ExpeditionRoomCatalog.Get)];
    }

    private void OfferBlessings()
    {
        Enter(RunPhase.BlessingChoice);
        PrepareBlessingOffers();
    }

    private void PrepareBlessingOffers()
    {
        var (role, owned) = (Player.Role.Id, Player.BlessingStacks);
        var random = CreateSeededRandom((int)role * 17 + Wave * 131 + owned.Count + 5000);
        BlessingOffers = BlessingCatalog.RollOffers(role, owned, BlessingChoices, random);
    }

    private void LeaveBlessings()
    {
        Enter(RunPhase.Transition, TransitionSeconds);
        EndBossPresentations(); // or the last room's banner would show in the next
        SpawnProtectionRemaining = MathF.Max(SpawnProtectionRemaining, TransitionProtection);
        objectiveController.ResetObjective(); // its rings would lie on the next room's floor
        roomEnvironment.EnterRoom(CurrentRoom, Wave, keepPortal: true, PlannedBossArchetype);
        cameraRig.PlayRoomTransition(TransitionSeconds);
    }

    private void CompleteRoomTransition()
    {
        SaveCheckpoint(ExpeditionCheckpointStage.RoomStart);
        SpawnWave();
    }

    private void CompleteRun()
    {
        if (bossVictoryPresentation is { Active: true, RewardCollected: false })
        {
            CallLater(CompleteRun, RetryDelay);
            return;
        }

        EndRun(RunPhase.Won);
    }

    /// <summary>The player goes, though the result is still to come. Once the boss has fallen the run is won all the same.</summary>
    private void SettleVictory()
    {
        if (IsUnderWay && IsVictoryCertain)
            EndRun(RunPhase.Won);
    }

    /// <param name="isPaid">This player took part in the run.</param>
    private void EndRun(RunPhase result, bool isPaid = true)
    {
        using var saving = SaveGameRepository.SaveTogether(); // no crash pays the run and leaves its checkpoint, or the other way round
        Enter(result);
        templeState.SetResult(victory: IsRunComplete);
        if (!isPaid)
            return;
        CombatFeedback.Play(IsRunComplete ? CombatCue.Victory : CombatCue.Defeat, haptic: IsRunComplete);
        RecordResult();
    }

    /// <summary>Pays out the run and writes it into the records.</summary>
    private void RecordResult()
    {
        Player.StopRescueForRunResult();
        foreach (var companion in Companions)
            if (companion.Exists())
                companion.StopRescueForRunResult();
        playerRescueAssignee = null;

        if (ledger.Payout != null) // a new host has played on a run that had already ended here, or the player has left it and come back
            return;
        var best = ResolveParticipantMvp();
        ContributionMvpIsNewPersonalBest = best.Value > RunRecordBook.BestContribution(best.Role) + 0.01f;
        RunRecordBook.RecordContributions(RoleDamage(HeroRoleId.Ridu), RoleDefense(HeroRoleId.Zidu), RoleControl(HeroRoleId.Nox),
            saveImmediately: false, ResultPartyParticipantMask);
        ledger.Pay(progress, Player.Role.Id, IsRunComplete);
    }
}
