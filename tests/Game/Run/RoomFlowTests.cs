/*
 * Leads whole runs through the real game to check what a seed brings, what rooms pay, and which
 * events may still end a run. Most tests begin a TestRun, clear rooms with ClearRoom and go on
 * with EnterRoom, which also takes the first blessing. Many of them work in the short gap between
 * a cleared room and the route choice: WinRoom stops there, while ClearRoom goes on until the
 * choice is open. The boss tests use ReachBreakingFloor, which relies on the routes of the usual
 * seed.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>From room to room: who comes, what is offered, what it pays, and how it ends.</summary>
public sealed class RoomFlowTests
{
    /// <summary>Players share seeds: what a seed brings must never change.</summary>
    [Fact]
    public void SameSeedBringsTheSameRun()
    {
        using var run = new TestRun();
        run.Game.SetRunSeed("12345");
        run.Game.SelectHero(HeroRoleId.Ridu);
        Assert.Equal(
            [EnemyArchetype.RuneCaster, EnemyArchetype.Chaser, EnemyArchetype.Chaser, EnemyArchetype.RuneCaster, EnemyArchetype.Chaser],
            run.Game.Enemies.Select(enemy => enemy.Archetype));
        // A literal 0 converts to the enum value zero, so the first enemy alone carries a
        // modifier.
        Assert.Equal([EliteModifier.Bulwark, 0, 0, 0, 0], run.Game.Enemies.Select(enemy => enemy.Elite));
        Assert.All(run.Game.Enemies, enemy => Assert.Equal(5.7f, enemy.Position.Flat().Length(), 0.001f));

        ExpeditionRoomType[][] offered =
        [
            [ExpeditionRoomType.Combat, ExpeditionRoomType.Recovery],
            [ExpeditionRoomType.Elite, ExpeditionRoomType.Treasure],
            [ExpeditionRoomType.Elite, ExpeditionRoomType.Recovery],
            [ExpeditionRoomType.Boss],
        ];
        // The first route is taken each time, so each row of offers depends on the choices before
        // it. The order within the loop is fixed: clear, choose a route, choose a blessing, then
        // wait for enemies.
        foreach (var rooms in offered)
        {
            run.ClearRoom();
            Assert.Equal(rooms, run.Game.RouteOptions.Select(room => room.Type));
            run.Game.ChooseRoute(0);
            if (run.Game.Wave == 2)
                Assert.Equal([BlessingId.RiftEdge, BlessingId.TwinEdge, BlessingId.Windstep], run.Game.BlessingOffers.Select(offer => offer.Id));
            run.Game.ChooseBlessing(0);
            run.Until(() => run.Game.Enemies.Count > 0);
        }

        Assert.True(Assert.Single(run.Game.Enemies).IsBoss);
        run.ClearRoom();
        Assert.True(run.Game.IsRunComplete);
        // The first room and the four chosen ones.
        Assert.Equal(5, run.Game.RouteHistory.Count);
        // The run has a new folder and so an empty vault: the new total is just this run's shards
        // and 40 for the victory.
        Assert.Equal(run.Game.Shards + 40, run.Game.MetaReward.NewVault);
        Assert.False(run.Game.HasCheckpoint);
    }

    [Theory]
    [InlineData("0", 1)]
    [InlineData("-7", 7)]
    [InlineData(" 12 ", 12)]
    [InlineData("ab", 19442)]
    [InlineData("  ", 999)] // nothing typed: the last one stays
    public void SeedsAreTyped(string text, int seed)
    {
        using var run = new TestRun();
        // Gives the blank text a seed to fall back on; the other rows must replace it.
        run.Game.SetRunSeed("999");
        run.Game.SetRunSeed(text);
        Assert.Equal(seed, run.Game.RunSeed);
    }

    /// <summary>
    /// The first two rows differ only in the seed, the first and third only in the difficulty: it
    /// takes both to bring the Rift Warden.
    /// </summary>
    [Theory]
    [InlineData(ExpeditionDifficultyId.Ascendant, 12347, EnemyArchetype.RiftWarden)]
    [InlineData(ExpeditionDifficultyId.Ascendant, 12345, EnemyArchetype.SwarmHeart)]
    [InlineData(ExpeditionDifficultyId.Standard, 12347, EnemyArchetype.SwarmHeart)]
    public void SeedChoosesTheBossOfTheHighestDifficulty(ExpeditionDifficultyId difficulty, int seed, EnemyArchetype boss)
        => Assert.Equal(boss, TovrinGame.BossOf(difficulty, seed));

    /// <summary>Half a shard goes to the even neighbour: 7.5 are 8, 4.5 are 4.</summary>
    [Fact]
    public void HigherDifficultyPaysMoreInWholeShards()
    {
        using var run = new TestRun().Begin(difficulty: ExpeditionDifficultyId.Ascendant);
        var paid = new List<int>();
        // The sign marks the pay of elites, so that one list keeps both kinds apart: an elite's 18
        // is kept as -18.
        run.Game.EnemyDefeated += (enemy, shards) => paid.Add(enemy.IsElite ? -shards : shards);
        run.ClearRoom();
        Assert.Equal([-18, 8], paid.Distinct().Order());
        // The room itself adds 8 to what the enemies paid, and that part does not come through
        // EnemyDefeated.
        Assert.Equal(paid.Sum(Math.Abs) + 8, run.Game.Shards);

        run.EnterRoom(ExpeditionRoomType.Recovery);
        run.ClearRoom();
        Assert.Equal("달샘 완료 · 파편 +4", run.Game.LastRoomEffect);
    }

    [Fact]
    public void ShardsFlyToTheHeroAndWaitForTheNextEnemy()
    {
        using var run = new TestRun().Begin();
        var shards = new List<RiftShardReward>();
        // The second round shows that the shards of the first can fly again. FindAll adds to the
        // list it is given, which is why the list is cleared before each search.
        for (var enemy = 0; enemy < 2; enemy++)
        {
            run.Game.Defeat(run.Game.Enemies[0]);
            shards.Clear();
            run.Scene.FindAll(shards);
            Assert.Equal(4, shards.Count);
            run.Until(() => run.Scene.First<RiftShardReward>() == null, atMost: 2f);
        }

        shards.Clear();
        run.Scene.FindAll(shards, includeInactive: true);
        // Two enemies gave four shards each, yet four objects exist in all, counting inactive
        // ones: the second enemy used those of the first. New ones each time would make eight.
        Assert.Equal(4, shards.Count);
        Assert.All(shards, shard => Assert.InRange(Vector3.Distance(shard.Position, run.Hero.Position), 0f, 1.2f));
    }

    /// <summary>
    /// The rooms before the elite one are not free to choose: EnterRoom fails unless the seed
    /// offers the room by that type.
    /// </summary>
    [Fact]
    public void RoomOfASpecialistIsRuledByOneThatIsNoElite()
    {
        using var run = new TestRun().Begin(difficulty: ExpeditionDifficultyId.Ascendant);
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Combat);
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Elite);

        Assert.Equal((EnemyArchetype.TrialChampion, false), (run.Game.Enemies[0].Archetype, run.Game.Enemies[0].IsElite));
        Assert.Equal(6, run.Game.Enemies.Count(enemy => enemy.IsElite)); // four of the difficulty and two of the room
        Assert.True(run.Game.IsSpecialistArrivalActive);
        Assert.Equal("승천의 투사 // 시련이 시작됩니다", run.Game.SpecialistArrival.Title);
    }

    [Fact]
    public void PrismSanctumOpensBeforeItsWardenFights()
    {
        // Boss and sanctum depend on seed and difficulty together, so changing either can lead
        // this test to another boss.
        using var run = new TestRun().Begin(seed: "2", difficulty: ExpeditionDifficultyId.Ascendant);
        // Stops inside the last room, with its boss present and not yet beaten.
        while (run.Game.Wave < ExpeditionRoomCatalog.TotalRooms)
        {
            run.ClearRoom();
            run.EnterRoom(run.Game.RouteOptions[0].Type);
        }

        Assert.EndsWith("  ›  프리즘 성소", run.Game.RouteHistorySummary);
        Assert.Equal(("Prism Sanctum", "HUNT VEVI VAVEDI"), (run.Game.CurrentRoomDisplayName, run.Game.ObjectiveTitle));
        Assert.Equal("PRISM SANCTUM // CROWN AWAKENING", run.Game.RiftWardenArrivalTitle);
        // Until answers the seconds it waited, so this measures the arrival itself, from the
        // boss's appearance to the start of the fight.
        Assert.Equal(2.2f, run.Until(() => !run.Game.IsRiftWardenArrivalActive), tolerance: 0.05f);
        Assert.Equal("VEVI VAVEDI // THE SANCTUM OPENS", run.Game.RiftWardenArrivalTitle);
    }

    [Fact]
    public void LostRunOffersNoRoute()
    {
        using var run = new TestRun().Begin();
        WinRoom(run);
        // This falls into the gap after the clear, when the route choice is due but not yet open.
        run.Game.PlayerDefeated(); // the last hero fell with the last enemy
        // Long enough for a choice that was still pending to open, which takes little more than a
        // second after the clear.
        run.Run(seconds: 3f);

        Assert.True(run.Game.IsRunOver);
        Assert.False(run.Game.ChoosingRoute);
        // A lost run counts as a run of its role too.
        Assert.Equal(1, MetaProgression.GetRoleRuns(HeroRoleId.Ridu));
    }

    [Fact]
    public void NobodyIsLostInAClearedRoomAndTheBleedoutGoesOnInTheNext()
    {
        using var run = new TestRun().Begin(companions: true);
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Combat);
        // Enemies that never finish spawning cannot hurt anyone, so the bleedout alone can end
        // this run.
        run.Game.Enemies.ForEach(static enemy => enemy.SpawnDelay = float.MaxValue);
        run.Game.Companions.ForEach(static companion => companion.Enabled = false); // nobody comes to help
        run.Until(() => !run.Game.IsSpawnProtected);
        run.Hero.TakeDamage(10_000f);
        run.Until(() => run.Hero.DownedTimeRemaining < 3f);
        WinRoom(run);
        // Taken at the clear, because from here on the clock must stand still: through the gap,
        // the choice and the way into the next room.
        var left = run.Hero.DownedTimeRemaining;
        run.Game.DamagePartyInRadius(Vector3.Zero, radius: 20f, damage: 10_000f); // a rune that was still in the air
        // Waits for either outcome, so that a wrongly lost run shows up in the next check and not
        // as a wait that runs out.
        run.Until(() => run.Game.ChoosingRoute || run.Game.HasEnded);
        Assert.Equal("", run.Game.RunEndReason);

        run.EnterRoom(run.Game.RouteOptions[0].Type);
        // The run is lost after just the time that was left at the clear. A clock that had gone on
        // in between would end it sooner, and a refilled one later.
        Assert.Equal(left, run.Until(() => run.Game.IsRunOver), tolerance: 0.05f);
        Assert.Equal("PELLWICK LOST TO THE RIFT", run.Game.RunEndReason);
        Assert.Equal("A hero was not revived in time.", GameLocalization.TranslateUi(EncounterObjectiveText.FailureReason(run.Game.RunEndReason)));
    }

    /// <summary>
    /// Each row starts a move or skill just before the choice opens, so that it is still under way
    /// when the room changes.
    /// </summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, Key.LeftShift)]
    [InlineData(HeroRoleId.Nox, Key.Space)]
    [InlineData(HeroRoleId.Nox, Key.E)]
    public void WhatAHeroDoesWhenTheRouteOpensEndsWithTheRoom(HeroRoleId role, Key press)
    {
        using var run = new TestRun().Begin(role);
        WinRoom(run);
        // Brings the run to a moment before the choice. The range checked below proves that the
        // key was pressed in time and not long before.
        run.Run(seconds: 1.1f);
        run.App.Input.Tap(press);
        Assert.InRange(run.Until(() => run.Game.ChoosingRoute), 0.05f, 0.11f);

        var place = run.Hero.Position;
        run.EnterRoom(run.Game.RouteOptions[0].Type);
        Assert.Equal(0f, run.Hero.SkillCooldownRemaining);
        // Half a second at 60 frames a second: a cast that was carried over would release its rune
        // in this time, and a carried dash would move the hero.
        for (var frame = 0; frame < 30; frame++, run.Frame())
            Assert.Null(run.Scene.First<RuneProjectile>());
        Assert.Equal(place, run.Hero.Position);
    }

    [Fact]
    public void NoCompanionGathersInTheNextRoomWhereTheLastOrderSentIt()
    {
        using var run = new TestRun().Begin(companions: true);
        WinRoom(run);
        // The order is given after the clear and points 9 to the right of the hero, so it is still
        // fresh when the next room begins.
        var place = run.Hero.Position + Vectors.Right * 9f;
        run.Game.IssueRallyCommand(place);
        run.Until(() => run.Game.ChoosingRoute);
        run.EnterRoom(ExpeditionRoomType.Combat);
        run.Run(seconds: 2f);
        // A companion that still obeyed would be close to the point, with a distance near 0.
        // Beside the hero it is up to 9 away.
        Assert.InRange(Vector3.Distance(run.Game.Companions[0].Position, place), 4f, 9f); // it stands by the hero
    }

    [Fact]
    public void TracesOfTheVaultCustodianStayBehindHoweverQuicklyThePartyChooses()
    {
        using var run = new TestRun().Begin();
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Combat);
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Treasure);
        var custodian = run.Game.Enemies.Find(static enemy => enemy.IsRoomSpecialist)!;
        // Out of the list, it is spared by WinRoom, which beats everyone in it. The room counts as
        // cleared while the custodian can still be commanded against, change its phase and fall.
        run.Game.Enemies.Remove(custodian); // falls last
        WinRoom(run);
        run.Game.IssueFocusCommand(custodian);
        run.Game.PlaySpecialistPhaseTransition(custodian);
        run.Game.Defeat(custodian);
        run.Until(() => run.Game.ChoosingRoute);
        // Choosing the route alone does not yet remove what the fall left in the scene; choosing
        // the blessing does.
        run.Game.ChooseRoute(0);
        Assert.NotNull(run.Scene.First<DeathReplacement>());

        run.Game.ChooseBlessing(0);
        Assert.Null(run.Scene.First<DeathReplacement>());
        run.Until(() => run.Game.IsFightOn);
        Assert.True(run.Game is { IsSpecialistPurificationActive: false, IsSpecialistPhasePresentationActive: false, PartyCommandRemaining: 0f });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the cutscene runs on in a pause, and the rune waits
    public void RuneThatOutlivesTheBossCannotUndoTheVictory(bool pauses)
    {
        using var run = new TestRun().Begin();
        run.ReachBreakingFloor();
        // With one health left, a single hit by the rune would fell the hero.
        run.Hero.ApplyAuthoritativeHealth(1f);
        EnemyProjectile.SpawnTuned(run.Game, run.Hero.Position + new Vector3(0f, 0.4f, 4f), -Vectors.Forward, 10f, 8f, 2f);
        run.BeatEnemies();
        if (pauses)
        {
            run.Game.TogglePause();
            // The wait takes place inside the pause: the cutscene ends while the rune hangs in the
            // air, so the rune flies on only after the cutscene.
            run.Until(() => !run.Game.IsBossCinematicPlaying);
            run.Game.TogglePause();
        }

        run.Until(() => run.Game.HasEnded);
        // Health is still 1, so the rune did no harm at all.
        Assert.Equal((true, 1f), (run.Game.IsRunComplete, run.Hero.Health));
    }

    [Fact]
    public void NothingLosesARunWhoseLastRoomIsCleared()
    {
        using var run = new TestRun().Begin(companions: true);
        run.ReachBreakingFloor();
        run.Game.Companions.ForEach(static companion => companion.Enabled = false); // nobody comes to help
        run.Hero.TakeDamage(10_000f);
        // Less than a second is left, so the bleedout would run out while the victory is still
        // being shown.
        run.Until(() => run.Hero.DownedTimeRemaining < 1f);

        // With the last room cleared, three causes of defeat follow: a failed objective, fallen
        // companions and the hero's own bleedout. None may end the run or take its pay.
        run.BeatEnemies();
        run.Game.ObjectiveFailed("AEGIS WARD DESTROYED");
        run.Game.Companions.ForEach(static companion => companion.TakeDamage(10_000f));
        run.Until(() => run.Game.HasEnded);

        Assert.Equal((true, "", 40), (run.Game.IsRunComplete, run.Game.RunEndReason, run.Game.MetaReward.RelicShards));
    }

    [Fact]
    public void ClosingTheGameAfterTheBosssFallStillPaysTheVictory()
    {
        // Owns the folder on the disk that the two later programs share, and is disposed last, so
        // the folder outlives them both.
        using var before = new TestRun();
        var shards = 0;
        using (var run = new TestRun(after: before).Begin())
        {
            run.ReachBreakingFloor();
            run.BeatEnemies();
            // Half a second after the fall the victory is still being shown, as the next check
            // proves. Leaving the block closes the program at that moment.
            run.Run(seconds: 0.5f);
            Assert.True(run.Game.IsUnderWay);
            shards = run.Game.Shards;
        }

        using var next = new TestRun(after: before);
        // The next program finds the victory booked once: no checkpoint to continue, one clear,
        // and the shards with the 40 on top.
        Assert.Equal((false, 1, shards + 40), (next.Game.HasCheckpoint, RunRecordBook.Clears, MetaProgression.BankedShards));
    }

    [Fact]
    public void PayAndClearedCheckpointReachTheDiskTogether()
    {
        using var run = new TestRun().Begin();
        run.ReachBreakingFloor();
        run.BeatEnemies();
        run.Until(() => run.Game.HasEnded);

        // The backup is the save before the last one. It still has the checkpoint and an empty
        // vault, while the newest has neither, so a single write changed both. Two writes would
        // leave a backup with only one of the changes, and a crash between them could pay twice or
        // not at all.
        Assert.Equal((true, 0), Saved(SaveGameRepository.LocalPath + ".bak")); // what a crash just before would have left
        Assert.Equal((false, run.Game.MetaReward.NewVault), Saved(SaveGameRepository.LocalPath));

        (bool HasCheckpoint, int Vault) Saved(string path)
        {
            Assert.True(SaveGameFileStore.TryDecode(run.App.Files.Read(path), out var data));
            return (data.Checkpoint != null, data.Progression.BankedShards);
        }
    }

    [Fact]
    public void MinionsThatOutliveTheBossHurtAgainAfterTheFinisher()
    {
        using var run = new TestRun().Begin();
        var boss = run.ReachBreakingFloor();
        // The finisher is started before the boss falls, so that it already holds the hero when
        // the minion appears.
        run.Game.PlayBossFinisherPresentation(boss.Position, boss.Archetype);
        run.Run(0.2f); // the hero is now held at its place
        // With no delay and one step away from the hero, the minion can strike as soon as the hero
        // can be hurt again.
        run.Game.SpawnEnemy(run.Hero.Position - Vectors.Forward, EnemyArchetype.Chaser, delay: 0f, EliteModifier.None);
        run.Game.Defeat(boss);
        var health = run.Hero.Health;

        // Harm during the cutscene must have no effect, which the unchanged health after it
        // confirms.
        run.Game.DamagePartyInRadius(run.Hero.Position, radius: 1f, damage: 10f);
        run.Until(() => !run.Game.IsBossCinematicPlaying);
        Assert.Equal(health, run.Hero.Health);

        // This wait is the check: the minion has to hurt the hero within 3 seconds.
        run.Until(() => run.Hero.Health < health, atMost: 3f);
    }

    [Fact]
    public void ChoicesOutOfTurnChangeNothing()
    {
        using var run = new TestRun().Begin();
        // The first fight is on, so neither a route nor a blessing is on offer, and difficulty and
        // hero are already settled.
        run.Game.ChooseRoute(0);
        run.Game.ChooseBlessing(0);
        Assert.False(run.Game.ContinueCheckpoint());
        run.Game.SetDifficulty(ExpeditionDifficultyId.Story);
        run.Game.SelectHero(HeroRoleId.Nox);
        Assert.Equal((1, ExpeditionDifficultyId.Standard, HeroRoleId.Ridu), (run.Game.Wave, run.Game.DifficultyId, run.Hero.Role.Id));

        run.ClearRoom();
        // A pause is refused while a route is being chosen. The two indexes then lie just outside
        // the two offers, whose valid ones are 0 and 1.
        run.Game.TogglePause();
        run.Game.ChooseRoute(2);
        run.Game.ChooseRoute(-1);
        Assert.True(run.Game is { ChoosingRoute: true, IsPaused: false, Wave: 1 });
    }

    [Fact]
    public void PauseHoldsTheFight()
    {
        using var run = new TestRun().Begin();
        run.Run(seconds: 1f);
        run.Game.TogglePause();
        var (seconds, place) = (run.Game.RunSeconds, run.Game.Enemies[1].Position);
        run.Run(seconds: 1f);
        // Compared without tolerance: not one frame of the fight may pass in a pause.
        Assert.Equal((seconds, place), (run.Game.RunSeconds, run.Game.Enemies[1].Position));

        run.Game.TogglePause();
        run.Run(seconds: 1f);
        // Only the second after the pause is added; the second spent in it is not made up for.
        Assert.Equal(seconds + 1f, run.Game.RunSeconds, 0.01f);
        Assert.NotEqual(place, run.Game.Enemies[1].Position);
    }

    /// <summary>Stops at the last moment of the fight, before the choice.</summary>
    private static void WinRoom(TestRun run) => run.Until(() =>
    {
        // Its answer is ignored on purpose: it turns true only when the choice is open, and this
        // wait must end earlier. It still has to run each frame, to beat newcomers and keep the
        // hero where the objective wants it.
        TestRun.StepTowardClear(run.Game);
        return run.Game.IsRoomCleared;
    });
}
