/*
 * Plays the moments around the start of a run: choosing a hero, resuming from a checkpoint,
 * restarting, and coming back from a network session. A TestRun without Begin still stands at the
 * hero choice, while Begin starts the run. To imitate a new start of the program, a test builds a
 * second TestRun with after: run, which finds what the first one saved. Until steps the game until
 * its condition holds and returns the seconds that took.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>Starting a run, going on with a saved one, and starting again.</summary>
public sealed class HeroChoiceTests
{
    [Fact]
    public void TheOtherTwoHeroesComeAlong()
    {
        using var run = new TestRun();
        run.Game.SelectHero(HeroRoleId.Zidu);

        // Companions are the roles the player did not take, in the order of their ids. Their
        // offsets from the hero mirror each other: 1.7 to either side and 1.2 along negative z.
        Assert.Equal([HeroRoleId.Ridu, HeroRoleId.Nox], run.Game.Companions.Select(companion => companion.Role.Id));
        Assert.Equal(new(1.7f, 0f, -1.2f), run.Game.Companions[0].Position - run.Hero.Position);
        Assert.Equal(new(-1.7f, 0f, -1.2f), run.Game.Companions[1].Position - run.Hero.Position);

        Assert.Equal(2.2f, run.Until(() => !run.Game.IsHeroIntroPlaying), tolerance: 0.02f);
        Assert.Equal(0f, run.Game.RunSeconds, tolerance: 0.02f); // the introduction is no play
        // Protection must outlast the introduction, or the hero would enter the fight uncovered.
        Assert.True(run.Game.IsSpawnProtected);
    }

    [Fact]
    public void HeroAndCompanionChangePlacesBetweenRooms()
    {
        using var run = new TestRun().Begin(companions: true);
        run.ClearRoom();
        run.Game.ChooseRoute(0);
        // The change comes after the route is chosen and before a blessing is, so the offers on
        // show must suit the new hero.
        run.Game.SelectHero(HeroRoleId.Nox);

        Assert.Equal(HeroRoleId.Nox, run.Hero.Role.Id);
        // The old hero takes the slot that Nox leaves: Zidu, Nox becomes Zidu, Ridu. A list
        // rebuilt by id would read Ridu, Zidu and fail here.
        Assert.Equal([HeroRoleId.Zidu, HeroRoleId.Ridu], run.Game.Companions.Select(companion => companion.Role.Id));
        Assert.All(run.Game.BlessingOffers, offer => Assert.True(offer.IsCompatible(HeroRoleId.Nox)));

        using var next = new TestRun(after: run);
        // The summary is read in a second start, so it proves that the exchange reached the save
        // and not just the running game.
        Assert.Equal("NOX  ·  구역 2/5  ·  축복 선택", next.Game.CheckpointSummary);
    }

    /// <summary>The program ends at a choice, or just before a fight. The next day everything is where it was.</summary>
    [Theory]
    [InlineData(ExpeditionCheckpointStage.RouteSelection)]
    [InlineData(ExpeditionCheckpointStage.BlessingSelection)]
    [InlineData(ExpeditionCheckpointStage.RoomStart)]
    public void SavedRunGoesOnWhereItStood(ExpeditionCheckpointStage stage)
    {
        using var run = new TestRun().Begin(HeroRoleId.Zidu, difficulty: ExpeditionDifficultyId.Ascendant, companions: true);
        // The companions are struck once spawn protection is over, so that the state to be
        // restored holds more than untouched, healthy heroes.
        run.Until(() => !run.Game.IsSpawnProtected);
        run.Game.Companions.ForEach(static companion => companion.TakeDamage(10_000f));
        run.ClearRoom();
        // The stages lie on one path, and each goes a step further: a cleared room awaits its
        // route, a chosen route awaits its blessing, and a chosen blessing starts the next room.
        if (stage != ExpeditionCheckpointStage.RouteSelection)
            run.Game.ChooseRoute(0);
        if (stage == ExpeditionCheckpointStage.RoomStart)
        {
            run.Game.ChooseBlessing(0);
            // Without this wait the comparison of enemy positions below could pass on two empty
            // lists.
            run.Until(() => run.Game.Enemies.Count > 0);
        }

        using var next = new TestRun(after: run);
        Assert.True(next.Game.ContinueCheckpoint());
        Assert.Equal(Describe(run), Describe(next));
        // No frame is run between resuming and comparing, so enemies must be back on their exact
        // places at once, before they can walk.
        Assert.Equal(run.Game.Enemies.Select(enemy => enemy.Position), next.Game.Enemies.Select(enemy => enemy.Position));
        next.Run(seconds: 1f);

        // Anonymous objects compare member by member, but a list inside one would compare by
        // reference. That is why routes, blessings and companions are joined into strings. A new
        // piece of saved state needs an entry here, or its loss goes unnoticed.
        static object Describe(TestRun run) => new
        {
            run.Game.RunSeed, run.Game.DifficultyId, run.Game.Wave, run.Game.CurrentRoom, run.Game.ChoosingRoute,
            run.Game.Shards, run.Game.DefeatedEnemies, run.Game.RouteHistorySummary,
            run.Hero.ShowUpgradeChoices, run.Hero.Role, run.Hero.Health, run.Hero.BuildSummary,
            Routes = string.Join(" ", run.Game.RouteOptions.Select(room => room.Type)),
            Blessings = string.Join(" ", run.Game.BlessingOffers.Select(offer => offer.Id)),
            Companions = string.Join(" ", run.Game.Companions.Select(companion => $"{companion.Role.Id} {companion.HealthFraction} {companion.IsDowned}")),
        };
    }

    [Fact]
    public void DamagedCheckpointOffersNoWayOn()
    {
        using var run = new TestRun().Begin();
        // 99 lies beyond Boss, the highest room type. The damage must be saved, because the next
        // start reads the stored data.
        SaveGameRepository.Data.Checkpoint!.Route = [0, 99];
        SaveGameRepository.Save();

        using var next = new TestRun(after: run);
        Assert.False(next.Game.HasCheckpoint);
        Assert.Equal("", next.Game.CheckpointSummary);
        Assert.False(next.Game.ContinueCheckpoint());
        Assert.True(next.Game.ChoosingHero);
    }

    [Fact]
    public void NewRunBeginsInACleanArena()
    {
        using var run = new TestRun().Begin(HeroRoleId.Nox, difficulty: ExpeditionDifficultyId.Story, companions: true);
        // Three rounds in one game, so that anything a restart leaves behind is met again by the
        // next round.
        for (var round = 0; round < 3; round++)
        {
            run.Game.SpawnEnemy(new(0f, 0f, -8f), EnemyArchetype.RuneCaster, delay: 0f, EliteModifier.None)!.DifficultyMultiplier = 5f;
            // Waits for a frame in which an enemy projectile and a hero's rune exist together.
            // Restarting at another moment could leave one kind untested.
            run.Until(() =>
            {
                run.Hero.QueueVirtualAttack();
                return run.Scene.First<EnemyProjectile>() != null && run.Scene.First<RuneProjectile>() != null; // runes of both sides fly
            });
            if (run.Game.Enemies is [var first, ..])
                run.Game.Defeat(first); // its body still lies there
            run.Game.RestartRun();

            Assert.True(run.Game is { ChoosingHero: true, Wave: 1, Shards: 0, RunSeconds: 0f, DamageDealt: 0f });
            // The difficulty is the one choice checked here that survives a restart; the counters
            // go back to their starting values.
            Assert.Equal(ExpeditionDifficultyId.Story, run.Game.DifficultyId);
            Assert.Empty(run.Game.Enemies);
            Assert.Null(run.Scene.First<EnemyAgent>());
            Assert.Null(run.Scene.First<EnemyProjectile>());
            Assert.Null(run.Scene.First<RuneProjectile>());
            Assert.Null(run.Scene.First<CoopCompanion>());
            Assert.Null(run.Scene.First<RiftShardReward>());
            Assert.Equal(0, EnemyAttackTelegraph.ActiveCount);
            // Restarting gives the saved run up. ReturnToLocalLobby, tested below, keeps it.
            Assert.False(run.Game.HasCheckpoint);
            run.Begin(HeroRoleId.Nox, difficulty: ExpeditionDifficultyId.Story, companions: true);
        }
    }

    [Fact]
    public void RefusedSessionLeavesTheSavedRunAlone()
    {
        using var run = new TestRun().Begin();
        run.Game.ReturnToLocalLobby("");
        Assert.True(run.Game is { ChoosingHero: true, HasCheckpoint: true, LastRoomEffect: "NETWORK SESSION ENDED" });
        Assert.True(run.Game.ContinueCheckpoint());
        // The old seed shows that the saved run was taken up again, not a new one rolled.
        Assert.Equal(12345, run.Game.RunSeed);
    }
}
