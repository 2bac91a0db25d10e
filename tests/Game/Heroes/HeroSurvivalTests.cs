/*
 * Covers what keeps a hero alive: the dodge of a dash, Zidu's guard and shield, and the pause that
 * stops all clocks. The tests hurt the hero at chosen moments and read the outcome, the loss and
 * the sequence of the last hit from the hero itself. Damage is given directly, without enemies
 * that strike, so the time run between two hits decides which protection is still on.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class HeroSurvivalTests
{
    /// <summary>The way and the time of a dash are the same on slow machines.</summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, 4.2f, 0.14f, 1f / 100f)]
    [InlineData(HeroRoleId.Zidu, 3.1f, 0.24f, 1f / 100f)]
    [InlineData(HeroRoleId.Nox, 3.6f, 0.19f, 1f / 30f)]
    public void DashCarriesTheHeroThroughAttacks(HeroRoleId role, float metres, float seconds, float frameSeconds)
    {
        using var fight = new HeroFight(role, frameSeconds);
        var hero = fight.Hero;

        fight.Press(Key.LeftShift);
        // Comes in the first frame of the dash and the next one at its end. Both are dodged, which
        // makes the sequence 2, but only one counts as a perfect dodge.
        fight.Game.DamagePartyInRadius(hero.Position, 2f, 20f, NetworkEnemyAction.Melee);
        fight.App.Run(seconds);
        fight.Game.DamagePartyInRadius(hero.Position, 2f, 20f, NetworkEnemyAction.Melee);
        // At 30 frames a second Nox's 0.19 s are 5.7 frames, so the way must not depend on whole
        // frames.
        Assert.Equal(metres, hero.Position.Flat().Length(), 0.01f);
        Assert.Equal((hero.MaxHealth, 1, 2), (hero.Health, hero.PerfectDodges, hero.LastSurvivalSequence));
        Assert.Equal((NetworkSurvivalOutcome.Dodged, true), (hero.LastSurvivalOutcome, hero.IsPerfectDodgeBonusReady));

        // Long enough for the dodging to be over. The third hit then takes the full 20, or 7 from
        // Zidu.
        fight.App.Run(0.11f + frameSeconds);
        fight.Game.DamagePartyInRadius(hero.Position, 2f, 20f, NetworkEnemyAction.Melee);
        Assert.Equal(role == HeroRoleId.Zidu ? 20f * 0.35f : 20f, hero.MaxHealth - hero.Health, 0.01f); // the dodge left him a guard
    }

    [Fact]
    public void EmpoweredRuneComesOnceAfterADodge()
    {
        using var fight = new HeroFight(HeroRoleId.Nox);
        var enemy = fight.Add(new(0f, 0f, 6f));
        fight.Press(Key.LeftShift);
        // Dodged in the dash, which readies the stronger rune without costing health.
        fight.Hero.TakeDamage(10f);
        fight.App.Run(0.3f);

        fight.Press(Key.Space, 0.8f);
        Assert.Equal(25f * 1.4f, HeroFight.Lost(enemy, 275f), 0.01f);
        fight.Press(Key.Space, 0.8f);
        // Lost counts from full health, so this is the sum of both runes: 35 + 25 = 60. A second
        // empowered one would make it 70.
        Assert.Equal(25f * 2.4f, HeroFight.Lost(enemy, 275f), 0.01f);
    }

    [Fact]
    public void GuardCountsBeforeTheShieldAndCreditsZidu()
    {
        using var fight = new HeroFight(HeroRoleId.Zidu);
        var hero = fight.Hero;
        fight.Press(Key.E, 0.5f);
        // Guard and shield are both on, but only the guard counts: 40 × 0.35 = 14 gets through,
        // and the other 26 are credited to Zidu's defense. With the shield on top it would be 9.1.
        hero.TakeDamage(40f);
        Assert.Equal((NetworkSurvivalOutcome.Guarded, 14f), (hero.LastSurvivalOutcome, hero.LastSurvivalHealthLoss));
        Assert.Equal(26f, fight.Game.RoleDefense(HeroRoleId.Zidu), 0.001f);

        // About 2.5 s after the skill the guard is gone and the shield lets 0.65 of 40 through,
        // which is 26. After 1.5 s more nothing is left.
        fight.App.Run(2f);
        hero.TakeDamage(40f);
        Assert.Equal((NetworkSurvivalOutcome.Shielded, 26f), (hero.LastSurvivalOutcome, hero.LastSurvivalDamage));
        Assert.EndsWith("방어막 유지", CombatHudText.SurvivalBanner(SurvivalFacts.Of(hero), "").ToString());
        fight.App.Run(1.5f);
        hero.TakeDamage(40f);
        Assert.Equal((NetworkSurvivalOutcome.Hit, 40f), (hero.LastSurvivalOutcome, hero.LastSurvivalDamage));
    }

    [Fact]
    public void PauseFreezesTheHeroAndForgetsItsPresses()
    {
        using var fight = new HeroFight();
        var hero = fight.Hero;
        fight.Press(Key.LeftShift, 0.5f);
        fight.Press(Key.E, 0.25f);
        fight.Press(Key.Space); // waits for the skill's recovery
        Assert.True(hero.IsAttackQueued);
        // Dash and skill are both cooling down and an attack is waiting, so the pause has
        // something of each to freeze or forget.
        var (place, dash, skill) = (hero.Position, hero.DashCooldownRemaining, hero.SkillCooldownRemaining);

        fight.Game.TogglePause();
        fight.Input.Press(Key.W);
        fight.Press(Key.Space, 3f);
        fight.Input.Release(Key.W);
        fight.App.Frame();
        Assert.Equal((place, dash, skill, false), (hero.Position, hero.DashCooldownRemaining, hero.SkillCooldownRemaining, hero.IsAttackQueued));

        fight.Game.TogglePause();
        fight.App.Run(1f);
        // Neither the attack that was waiting nor the one pressed during the pause is carried out
        // afterwards.
        Assert.Equal((0, 1), (hero.AttacksUsed, hero.SkillsUsed));
        Assert.Equal(skill - 1f, hero.SkillCooldownRemaining, 0.02f);
    }
}
