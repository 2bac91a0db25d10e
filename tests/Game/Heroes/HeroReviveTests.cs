/*
 * The hero stands at the origin with one companion down 1.2 m away, and F is held to revive. One
 * test sets blows and a dash against the revive, the other puts a pause in the middle of it.
 * Input.Press keeps F down until it is released, while HeroFight.Press only taps a key for one
 * frame.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

/// <summary>Reviving a companion who lies beside the hero, between everything else that the hands do.</summary>
public sealed class HeroReviveTests
{
    [Theory]
    [InlineData(HeroRoleId.Ridu, Key.Space)]
    [InlineData(HeroRoleId.Ridu, Key.E)]
    [InlineData(HeroRoleId.Zidu, Key.Space)]
    [InlineData(HeroRoleId.Zidu, Key.E)]
    [InlineData(HeroRoleId.Nox, Key.Space)]
    [InlineData(HeroRoleId.Nox, Key.E)]
    public void ABlowLandsBeforeTheReviveAndADashComesAfterIt(HeroRoleId role, Key blow)
    {
        using var fight = new HeroFight(role, companions: true);
        var fallen = LayDownBeside(fight);
        var enemy = fight.Add(new(0f, 0f, 1.8f));

        fight.Press(blow);
        fight.Input.Press(Key.F);
        // F is already held here, yet the blow that was pressed first still has to land within
        // 0.4.
        Assert.InRange(fight.App.Until(() => enemy.HealthFraction < 1f, atMost: 4f), 0f, 0.4f);
        fight.App.Until(() => !fallen.IsDowned, atMost: 3.5f);
        fight.Press(Key.LeftShift);
        Assert.True(fight.Hero.IsDashing);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // whoever lets go behind the menu is not punished either
    public void APauseCostsNothingOfARevive(bool holdsOn)
    {
        using var fight = new HeroFight(companions: true);
        var fallen = LayDownBeside(fight);
        fight.Input.Press(Key.F);
        fight.App.Until(() => fallen.ReviveProgress > 0.5f, atMost: 3f);

        var before = fallen.ReviveProgress;
        // The first Escape opens the pause and the second ends it. Letting go of F happens in
        // between, while the game stands still.
        fight.Press(Key.Escape, 1f);
        Assert.True(fight.Game.IsPaused);
        if (!holdsOn)
            fight.Input.Release(Key.F);
        fight.Press(Key.Escape);
        fight.App.Run(0.1f);
        // Only the 0.1 s after the pause may show. Getting past 0.5 within 3 s takes at least 0.17
        // a second, so a revive that ran on through the pause would exceed 0.05.
        Assert.InRange(fallen.ReviveProgress - before, holdsOn ? 0.02f : -0.01f, 0.05f);
    }

    /// <summary>
    /// Needs a fight with companions. The blow of 1000 comes first and the move second, so the
    /// companion lies exactly where the test wants it, 1.2 m from the hero.
    /// </summary>
    private static CoopCompanion LayDownBeside(HeroFight fight)
    {
        fight.Game.Companions[1].Enabled = false; // nobody else helps
        var fallen = fight.Game.Companions[0];
        fallen.TakeDamage(1000f);
        fallen.Position = new(1.2f, 1f, 0f);
        return fallen;
    }
}
