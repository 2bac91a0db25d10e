using Pellwicks.Tovrin.Tests.Run;
using Pellwicks.Tovrin.Tests.UiRun;

namespace Pellwicks.Tovrin.Tests.UiWorld;

public sealed class OverlayTests
{
    private static readonly string[] Panels =
    [
        "Combat Status", "Boss HUD", "Encounter Objective", "Rift Announcement", "Target Label", "Defeat Confirmation", "Rescue Contrast",
        "Offscreen Danger", "Boss Rune Edge Guidance", "Revive Direction", "Pause", "Compact Input Guide Backdrop",
    ];

    /// <summary>A whole wave and a boss around a party that falls and rises again.</summary>
    [Theory]
    [InlineData(1920, 1080, GameLanguage.Korean)]
    [InlineData(1024, 600, GameLanguage.Spanish)]
    public void NothingInAFullFightCoversAnythingElse(int width, int height, GameLanguage language)
    {
        var screen = new AppOptions { Width = width, Height = height, Language = GameLocalization.Code(language) };
        using var run = new TestRun(options: screen).Begin(companions: true);
        run.Until(() => !run.Game.IsSpawnProtected);
        for (var i = 0; i < 8; i++)
            run.Game.SpawnEnemy(new Vector3(0f, 0f, 8f).Turned(i * 45f),
                i % 2 == 0 ? EnemyArchetype.RuneCaster : EnemyArchetype.Chaser, isBoss: false, delay: 0f,
                i % 3 == 0 ? EliteModifier.Bulwark : EliteModifier.None)!.DifficultyMultiplier = 3f;
        run.Game.SpawnEnemy(new(0f, 0f, 5f), EnemyArchetype.SwarmHeart, isBoss: true, delay: 0f, EliteModifier.None);

        var seen = new HashSet<string>();
        for (var second = 0; second < 40 && !run.Game.IsRunOver; second++)
        {
            run.Run(0.5f);
            var shown = Shown(run);
            seen.UnionWith(shown.Select(static panel => panel.Name));
            foreach (var a in shown)
                foreach (var b in shown)
                    Assert.False(a != b && a.ScreenRect.Overlaps(b.ScreenRect),
                        $"{a.Name} {a.ScreenRect} covers {b.Name} {b.ScreenRect} after {second / 2f} s.");
        }

        Assert.True(seen.Count >= 7, $"Only {string.Join(", ", seen)} were seen.");
    }

    [Fact]
    public void ABossShowsItsLossAndItsPhaseLongEnoughToBeRead()
    {
        using var run = new TestRun().Begin();
        run.BeatEnemies();
        var boss = run.Game.SpawnEnemy(new(0f, 0f, 9f), EnemyArchetype.SwarmHeart, isBoss: true, delay: 1000f, EliteModifier.None)!;
        run.Run(0.5f);
        var (fill, chip) = (run.Panel("Boss Health Fill").Get<UiImage>()!, run.Panel("Boss Delayed Damage").Get<UiImage>()!);
        Assert.Equal((1f, 1f), (fill.Fill, chip.Fill));

        boss.TakeDamage(400f, NetworkDamageKind.Basic, hitIndex: 0, boss.Position - boss.Forward);
        run.Run(0.2f);
        Assert.True(fill.Fill < 0.8f);
        Assert.Equal(1f, chip.Fill);
        var banner = run.Panel("Boss Phase Transition Banner").Get<UiGroup>()!;
        var brightest = 0f;
        for (var i = 0; i < 60; i++)
        {
            run.Frame();
            brightest = MathF.Max(brightest, banner.Opacity);
        }

        Assert.Equal(1f, brightest, tolerance: 0.01f);
        Assert.InRange(chip.Fill, fill.Fill, 0.95f);
        run.Run(1f);
        Assert.False(run.Shows("Boss Phase Transition Banner"));
    }

    private static List<UiRect> Shown(TestRun run)
    {
        var all = new List<UiRect>();
        run.Scene.FindAll(all);
        return all.FindAll(static rect => rect.Owner.IsActive && Panels.Contains(rect.Name));
    }
}
