/*
 * Plays rooms of each kind through TestRun and checks their goals, timings, rewards and status
 * lines. BeatEnemies removes the hostiles alone, whereas ClearRoom finishes the whole room, and a
 * test calls it before EnterRoom leads on to the next. Expected times are in game seconds, as
 * returned by Until, so a change of pace in the game shows up here as a failed tolerance. The last
 * test needs no game: it checks how EncounterObjectiveText turns a status into the player's
 * language.
 */
namespace Pellwicks.Tovrin.Tests.Run;

/// <summary>What each kind of room asks of the party.</summary>
public sealed class ObjectiveTests
{
    [Fact]
    public void RoomIsClearWhenItsEnemiesAreBeatenAndItsRingsAreSealed()
    {
        using var run = new TestRun().Begin();
        run.BeatEnemies();
        // Two seconds with no enemy left must not open the route choice, because the rings are
        // still unsealed.
        run.Run(seconds: 2f);
        Assert.Equal("ENTER AN UNSEALED RING // 0/3 SEALED", run.Game.ObjectiveStatus);

        // Ring counts from 1, but the mask and ObjectiveSealProgress count from 0. Sealing Ring(1)
        // therefore sets bit 0, which makes the mask 1, and Ring(2) is read below as progress 1.
        run.Hero.Position = run.Ring(1).Position.WithY(1f);
        Assert.Equal(1.6f, run.Until(() => run.Game.ObjectiveSealMask == 1), tolerance: 0.05f);
        Assert.Equal("RIFT SEALED // 1/3 SEALED // FIND THE NEXT RING", run.Game.ObjectiveStatus);

        // A ring that is left too early fades.
        run.Hero.Position = run.Ring(2).Position.WithY(1f);
        run.Until(() => run.Game.ObjectiveSealProgress(1) > 0.9f);
        run.Hero.Position = new(0f, 1f, 0f);
        run.Run(seconds: 2f);
        // Fading is slow: from just over 0.9 to 0.8 in two seconds, or 0.05 a second. The total in
        // the status is the mean of the three rings, (1 + 0.8 + 0) / 3 = 60%.
        Assert.Equal(0.8f, run.Game.ObjectiveSealProgress(1), tolerance: 0.02f);
        Assert.Equal("SEAL FADING // TOTAL 60% // RETURN TO THE RING // 1/3 SEALED", run.Game.ObjectiveStatus);
        Assert.False(run.Game.ChoosingRoute);

        run.ClearRoom();
        Assert.Equal("ROOM CLEAR // CHOOSE NEXT ROUTE", run.Game.ObjectiveStatus);

        run.Game.ChooseRoute(0);
        run.Game.ChooseBlessing(0);
        run.Frame();
        // One frame after the blessing the transition is still running, yet the old ring must
        // already be gone.
        Assert.Equal((true, null), (run.Game.IsRoomTransitioning, run.Scene.Find("Rift Seal Node 1"))); // the next room has no such mark
    }

    [Fact]
    public void SecondGroupComesTwoSecondsAfterTheFirst()
    {
        using var run = new TestRun().Begin();
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Combat);
        run.BeatEnemies();
        // The wait is measured from the defeat of the first group. Beating that group does not
        // clear the room; a second one of four follows.
        Assert.Equal(2f, run.Until(() => run.Game.Enemies.Count > 0), tolerance: 0.05f);
        Assert.Equal(4, run.Game.Enemies.Count);

        run.BeatEnemies();
        // A pause of 1.2 seconds lies between the last defeat and the route choice, so
        // ChoosingRoute must not be expected in the same frame.
        Assert.Equal(1.2f, run.Until(() => run.Game.ChoosingRoute), tolerance: 0.05f);
    }

    [Fact]
    public void RunIsLostWithTheCore()
    {
        using var run = new TestRun().Begin();
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Combat);
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Elite);
        var (shield, camera) = (run.Scene.Find("Aegis Ward Beacon")!, run.App.Graphics.GameCamera!);
        // A dot product above 0.99 allows the beacon to turn about 8 degrees away from the camera
        // at most.
        Assert.True(Vector3.Dot(shield.Forward, (camera.Position - shield.Position).Normalized()) > 0.99f); // its face, not its back

        // The hero is refilled on each step so that his death cannot end the run first. The
        // enemies are held at one spot near the middle, which leaves the ward as the thing that
        // breaks.
        run.Until(() =>
        {
            run.Hero.ApplyAuthoritativeHealth(run.Hero.MaxHealth);
            foreach (var enemy in run.Game.Enemies)
                enemy.Position = new(1f, 1f, 0f);
            return run.Game.IsRunOver;
        });
        Assert.Equal("AEGIS WARD DESTROYED", run.Game.RunEndReason);
        Assert.False(run.Game.HasCheckpoint);
    }

    [Theory]
    [InlineData(ExpeditionRoomType.Elite, 16f, "OBJECTIVE COMPLETE // CLEAR REMAINING HOSTILES")]
    [InlineData(ExpeditionRoomType.Treasure, 5f, "VAULT UNLOCKED // BONUS EARNED // CLEAR HOSTILES")]
    public void GoalCanBeMetBeforeTheEnemiesAreBeaten(ExpeditionRoomType room, float seconds, string status)
    {
        using var run = new TestRun().Begin();
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Combat);
        run.ClearRoom();
        run.EnterRoom(room);
        // Read after entering, so that shards paid on the way do not count towards the 20 that the
        // vault adds.
        var shards = run.Game.Shards;

        var took = run.Until(() =>
        {
            run.Hero.ApplyAuthoritativeHealth(run.Hero.MaxHealth);
            // Held far off, the enemies can neither break the ward nor be beaten, so the goal is
            // reached while they live.
            foreach (var enemy in run.Game.Enemies)
                enemy.Position = new(0f, 1f, -9f);
            // Leads the hero to the next ring by counting the sealed ones: mask 0 gives Ring(1),
            // mask 3 has two bits and gives Ring(3). With all three sealed the count would ask for
            // a fourth ring, hence the cap. This works because the rings are sealed in order.
            if (room == ExpeditionRoomType.Treasure)
                run.Hero.Position = run.Ring(Math.Min(BitOperations.PopCount((uint)run.Game.ObjectiveSealMask) + 1, 3)).Position.WithY(1f);
            return run.Game.ObjectiveProgress >= 1f;
        });
        Assert.Equal(seconds, took, tolerance: 0.2f);
        Assert.Equal(status, run.Game.ObjectiveStatus);
        Assert.Equal(room == ExpeditionRoomType.Treasure ? 20 : 0, run.Game.Shards - shards);
        Assert.NotEmpty(run.Game.Enemies);
    }

    [Fact]
    public void EnteringTheMoonwellsRoomHealsTheWholeParty()
    {
        using var run = new TestRun().Begin(companions: true);
        run.ClearRoom();
        run.Hero.ApplyAuthoritativeHealth(0.1f * run.Hero.MaxHealth);
        run.Game.Companions[0].RestoreCheckpoint(healthFraction: 0.5f, downed: false);
        run.Game.Companions[1].RestoreCheckpoint(healthFraction: 0f, downed: true);

        run.EnterRoom(ExpeditionRoomType.Recovery);

        // Entering heals 35% of full health: 0.1 becomes 0.45, 0.5 becomes 0.85, and the downed
        // companion rises from 0 to 0.35.
        Assert.Equal(0.45f, run.Hero.Health / run.Hero.MaxHealth, tolerance: 0.001f);
        Assert.Equal([0.85f, 0.35f], run.Game.Companions.Select(static companion => MathF.Round(companion.HealthFraction, 3)));
    }

    [Fact]
    public void MoonwellHealsWhoeverFillsIt()
    {
        using var run = new TestRun().Begin(companions: true);
        run.ClearRoom();
        run.EnterRoom(ExpeditionRoomType.Recovery);
        // Set after entering, so that the healing paid at the door is not mixed with what the well
        // gives.
        run.Hero.ApplyAuthoritativeHealth(10f);
        run.BeatEnemies();
        run.Hero.Position = new(0f, 1f, 6.5f);
        var (inside, outside) = (run.Game.Companions[0], run.Game.Companions[1]);
        (inside.Position, outside.Position) = (new(1f, 1f, 6.5f), new(0f, 1f, -5f));
        foreach (var companion in run.Game.Companions)
        {
            companion.RestoreCheckpoint(healthFraction: 0.5f, downed: false);
            // A disabled companion does not run its own update, which would walk it out of its
            // place during the wait.
            companion.Enabled = false; // stays where it is
        }


        // With hero and companion inside, the well fills by 0.17 + 0.035 = 0.205 a second and is
        // full after about 4.9 seconds. Whoever stands inside has by then received four portions
        // of 2.5%, so the companion goes from 0.5 to 0.6, while the one outside stays at 0.5.
        Assert.Equal(1f / (0.17f + 0.035f), run.Until(() => run.Game.ObjectiveProgress >= 1f), tolerance: 0.05f);
        Assert.Equal(10f + 4 * 0.025f * run.Hero.MaxHealth, run.Hero.Health, tolerance: 0.01f);
        Assert.Equal(0.5f + 4 * 0.025f, inside.HealthFraction, tolerance: 0.001f);
        Assert.Equal(0.5f, outside.HealthFraction, tolerance: 0.001f);
    }

    /// <summary>The boss breaks the floor from the second phase on, and never after the end.</summary>
    [Fact]
    public void BossBreaksTheFloorInHisSecondPhase()
    {
        using var run = new TestRun().Begin();
        // The first room is the one that Begin opens; these four follow it and make the boss the
        // fifth.
        ExpeditionRoomType[] way = [ExpeditionRoomType.Combat, ExpeditionRoomType.Treasure, ExpeditionRoomType.Recovery, ExpeditionRoomType.Boss];
        foreach (var room in way)
        {
            run.ClearRoom();
            run.EnterRoom(room);
        }

        var boss = run.Game.Enemies[0];
        // Five seconds are longer than the 3.8 that the second phase needs for its first rupture,
        // so a rupture in the first phase would be noticed.
        run.Run(seconds: 5f);
        Assert.False(run.Game.TryGetBossFloorHazard(out _, out _, out _));

        // Small blows stop as soon as the phase turns; one great blow might kill the boss instead.
        // They come from one unit behind him.
        while (boss.BossPhase < 2)
            boss.TakeDamage(50f, NetworkDamageKind.Basic, 0, boss.Position - boss.Forward);
        var took = run.Until(() =>
        {
            run.Hero.ApplyAuthoritativeHealth(run.Hero.MaxHealth);
            return run.Game.TryGetBossFloorHazard(out _, out _, out _);
        });
        Assert.Equal(3.8f, took, tolerance: 0.05f);
        Assert.StartsWith("FLOOR RUPTURE  //  EVADE 0.9s", run.Game.ObjectiveStatus);

        // He dies while a rupture is still being announced, and its warning must vanish with him.
        run.Game.Defeat(boss);
        Assert.Equal("EXPEDITION CLEAR // PREPARING RESULTS", run.Game.ObjectiveStatus);
        run.Run(seconds: 0.2f);
        Assert.Equal(0, EnemyAttackTelegraph.ActiveCount);
    }

    /// <summary>
    /// Figures are carried over and may change place within the sentence, as 1/3 does in the first
    /// row. Separators become a middle dot, and a status that is already Korean comes back
    /// unchanged.
    /// </summary>
    [Theory]
    [InlineData("SEALING // TOTAL 45% // KEEP A HERO INSIDE // 1/3 SEALED", "봉인 중 · 전체 45% · 고리 안에 머무르세요 · 1/3 봉인")]
    [InlineData("WARD 87%  //  HOLD 9.4s  //  BREACH ×2", "코어 내구도 87% · 남은 시간 9.4초 · 침입한 적 ×2")]
    [InlineData("FLOOR RUPTURE  //  EVADE 0.6s", "바닥 붕괴 · 회피 0.6초")]
    [InlineData("TRACK AND DEFEAT THE SWARM HEART", "군체 심장 처치")]
    [InlineData("ROOM CLEAR // BONUS EARNED // CHOOSE NEXT ROUTE", "구역 완료 · 추가 보상 획득 · 다음 경로를 선택하세요")]
    [InlineData("적 무리 1/2 · 모든 적 처치", "적 무리 1/2 · 모든 적 처치")]
    [InlineData("", "")]
    public void StatusIsToldInThePlayersWords(string status, string told) => Assert.Equal(told, EncounterObjectiveText.Status(status));
}
