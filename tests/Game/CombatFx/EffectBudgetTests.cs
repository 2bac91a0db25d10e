/*
 * Checks that combat effects share a limited budget and give their room back. The first test fills
 * CombatVfxBudget directly, one priority after another. The others call ShowEverything, which
 * starts many kinds of effects in the current app, and then compare the active count after the
 * effects end, after the scene is destroyed, or while the clock stands still.
 */
namespace Pellwicks.Tovrin.Tests.CombatFx;

public sealed class EffectBudgetTests
{
    [Theory]
    [InlineData(3, false, 74, 82, 96)]
    [InlineData(2, false, 17, 22, 30)] // a low quality shows what phones show
    [InlineData(5, true, 17, 22, 30)]
    public void ImportantEffectsKeepTheirRoom(int quality, bool isMobile, int decorative, int standard, int critical)
    {
        using var game = new TestApp();
        game.App.Graphics.QualityLevel = quality;
        game.App.IsMobile = isMobile;

        // Nothing is released between priorities, so the counts add up: on a strong computer
        // decorative effects stop at 74, standard ones go on to 82 and critical ones to 96. It
        // relies on the enum running from the least to the most important.
        Assert.Equal([decorative, standard, critical], Enum.GetValues<CombatVfxPriority>().Select(priority =>
        {
            while (CombatVfxBudget.TryAcquire(priority))
            {
            }

            return CombatVfxBudget.ActiveCount;
        }));
        // Each loop ends at its first refusal, which makes three in all, one of them critical.
        Assert.Equal(1, CombatVfxBudget.CriticalRejectedCount);
        Assert.Equal(3, CombatVfxBudget.RejectedCount);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // in their simple forms
    public void EveryEffectGivesItsRoomBack(bool isAuthored)
    {
        using var game = new TestApp();
        if (!isAuthored)
            AuthoredCombatVfx.Catalog = null;
        ShowEverything();
        var most = CombatVfxBudget.ActiveCount;
        // The lower bound shows that enough effects really began, or an active count of zero later
        // would prove little. The upper one is the limit for critical effects.
        Assert.InRange(most, 40, 96);
        game.Run(seconds: 2);
        Assert.Equal(0, CombatVfxBudget.ActiveCount);

        ShowEverything();
        // Roots is read again on each pass, because destroying the last root shortens it.
        while (game.Scene.Roots.Length > 0) // the scene goes while they play
            game.Scene.Roots[^1].Destroy();
        Assert.Equal(0, CombatVfxBudget.ActiveCount);

        ShowEverything(); // and what is left of them is never used again
        Assert.Equal(most, CombatVfxBudget.ActiveCount);
    }

    [Fact]
    public void EffectsWaitWhileTheGameIsPaused()
    {
        using var game = new TestApp();
        ShowEverything();
        var shown = CombatVfxBudget.ActiveCount;
        game.App.Clock.Scale = 0f;
        game.Run(seconds: 3);
        Assert.Equal(shown - 1, CombatVfxBudget.ActiveCount); // the streak of a weapon alone lives in real time
    }

    /// <summary>
    /// Creates a new Nox on each call and works on App.Current, so it needs a living TestApp. The
    /// calls have to stay the same from one to the next, as the tests compare their counts.
    /// </summary>
    private static void ShowEverything()
    {
        var nox = App.Current.Scene.Create<CharacterVisual>("Nox");
        nox.Configure(HeroRoleCatalog.Get(HeroRoleId.Nox), PellwickCosmeticId.Origin);
        NoxStaffConduit.Fire(nox, new(0f, 1f, 5f), Vectors.Forward, Color.White, skill: true, 0f);
        NoxCrystalImpact.Play(Vectors.Up, Vectors.Forward, Color.White, skill: true, 0f);
        WeaponMotionTrail.Spawn(nox, rightHand: true, Color.White, 0.1f, 0.3f);
        foreach (var surface in Enum.GetValues<EnemySurfaceType>())
            CombatVfx.SurfaceDeath(default, Vectors.Forward, surface, boss: false, stage: 1);
        foreach (var outcome in Enum.GetValues<NetworkSurvivalOutcome>())
            CombatVfx.SurvivalResult(outcome, default, Vectors.Up, Color.White);
        foreach (var role in Enum.GetValues<HeroRoleId>())
            CombatVfx.RoleImpact(role, Vectors.Up, default, Vectors.Forward, Color.White);
        CombatVfx.Whiff(Vectors.Up, Vectors.Forward, Color.White, 2f, 0.1f);
    }
}
