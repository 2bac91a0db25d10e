/*
 * Checks what happens to blessings and health when a hero changes role or comes back from a
 * checkpoint. The first test plays a run as far as a cleared room, since the change of role
 * depends on where the run stands; the second needs only a hero in an empty world. Both compare
 * exact health, so a step that heals or hurts on the way would spoil the numbers.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class HeroBlessingTests
{
    [Fact]
    public void RoleChangeKeepsTheShareOfHealthAndTheBlessings()
    {
        using var run = new Run.TestRun().Begin();
        var hero = run.Hero;
        run.BeatEnemies();
        run.Until(() => !run.Game.IsSpawnProtected);
        run.ClearRoom();
        Take(hero, BlessingId.VitalWeave, BlessingId.TwinEdge, BlessingId.VitalWeave, BlessingId.VoidScript);
        Assert.Equal("생명 직조 ×2 · 쌍날 ×1", hero.BuildSummary); // in the order of taking, and nothing of Nox's
        // Leaves 45 of 150, a share of 0.3, which has to become 0.3 of 205, or 61.5, in the new
        // role.
        hero.TakeDamage(105f);
        Assert.Equal((45f, 150f), (hero.Health, hero.MaxHealth));

        Assert.False(hero.SwitchRoleBetweenRooms(HeroRoleCatalog.Get(HeroRoleId.Zidu)));
        // The change is refused until a route is chosen. The room must heal nothing on entry, or
        // the share would no longer be 0.3.
        run.Game.ChooseRoute(Array.FindIndex(run.Game.RouteOptions, static room => room.EntryHealing == 0f));
        Assert.True(hero.SwitchRoleBetweenRooms(HeroRoleCatalog.Get(HeroRoleId.Zidu)));
        Assert.Equal((0.3f * 205f, 205f), (hero.Health, hero.MaxHealth));
    }

    [Fact]
    public void CheckpointRestoresWhatTheRulesAllow()
    {
        using var test = new TestApp();
        var hero = test.AddHero(HeroRoleId.Ridu);
        // Nine stacks come back as three, the entry with id 99 adds nothing to the damage, and a
        // health of 0.2 is raised to 1.
        hero.RestoreCheckpoint(HeroRoleCatalog.Get(HeroRoleId.Ridu),
            [new() { Id = (int)BlessingId.RiftEdge, Stacks = 9 }, new() { Id = 99, Stacks = 1 }], savedHealth: 0.2f);
        Assert.Equal((1f, 3), (hero.Health, hero.GetBlessingStacks(BlessingId.RiftEdge)));
        Assert.Equal(30f * 1.2f * 1.2f * 1.2f, hero.Damage, 0.001f);

        hero.RestoreCheckpointDowned(remainingSeconds: 5f, reviveProgress: 0.5f);
        // Stops 0.1 s before the timer runs out.
        test.Run(4.9f);
        Assert.True(hero is { IsDowned: true, HasDownedTimer: true, DownedTimeRemaining: > 0.05f });
        Assert.Equal(0.5f - 4.9f * 0.04f, hero.DownedReviveProgress, 0.01f); // nobody helps
        hero.ResetRun(HeroRoleCatalog.Get(HeroRoleId.Ridu));
        Assert.Equal((100f, 30f, "NO BLESSINGS"), (hero.Health, hero.Damage, hero.BuildSummary));
    }

    private static void Take(PlayerHero hero, params BlessingId[] blessings)
    {
        foreach (var blessing in blessings)
            hero.ApplyBlessing(BlessingCatalog.Get(blessing));
    }
}
