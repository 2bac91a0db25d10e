/*
 * Plays single fights to pin down when a press counts, whom a blow reaches and how much it takes.
 * Each test builds a HeroFight, puts enemies at chosen places around the hero at the origin,
 * presses keys and compares the health lost. LostTo turns the lost fraction into points, which is
 * right only for chasers added at the default difficulty. The time after each press matters: blows
 * land some frames after it, and the pauses decide whether the chain goes on.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class HeroCombatTests
{
    /// <summary>
    /// 275 points. It has to match the default archetype and difficulty of HeroFight.Add, or the
    /// amounts from LostTo are scaled wrongly.
    /// </summary>
    private const float ChaserHealth = 55f * 5f; // at the difficulty of the fight's own enemies

    [Fact]
    public void PressesAnswerInTheirFrameAndEarlyOnesAreKept()
    {
        using var fight = new HeroFight();
        var hero = fight.Hero;

        fight.Press(Key.Space);
        Assert.Equal(1, hero.AttacksUsed);
        fight.Press(Key.Space, 0.4f); // right after the first: comes when that is over
        Assert.Equal(2, hero.AttacksUsed);

        fight.App.Run(0.5f);
        fight.Press(Key.LeftShift);
        Assert.True(hero.IsDashing);
        // This press is dropped for good, while the E after it is kept until the dash is over: the
        // counts go from (2, 0) to one skill and still no third attack.
        fight.Press(Key.Space, 0.05f); // a dash is no time to strike
        fight.Press(Key.E);
        Assert.Equal((2, 0), (hero.AttacksUsed, hero.SkillsUsed)); // but its end can be followed by the skill
        fight.App.Run(0.1f);
        Assert.Equal(1, hero.SkillsUsed);

        // Leaves half a second of cooldown. The 0.6 s after the press outlast it, so a press that
        // had been kept would show up as a second dash. With only 0.1 s left, further down, the
        // press is kept.
        fight.App.Run(hero.DashCooldownRemaining - 0.5f);
        fight.Press(Key.LeftShift, 0.6f);
        Assert.Equal(1, hero.DashesUsed); // half a second early is lost
        fight.Press(Key.LeftShift);
        Assert.Equal(2, hero.DashesUsed);
        fight.App.Run(hero.DashCooldownRemaining - 0.1f);
        fight.Press(Key.LeftShift, 0.15f);
        Assert.Equal(3, hero.DashesUsed);
    }

    /// <summary>
    /// At 1.5 m Ridu moves 0.25 m and stops 1.25 m from the target, but from 2.4 m she gets no
    /// further than 0.75 m. Nox does not move. The target stands along X, so the test also sees the
    /// hero turn to it.
    /// </summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, 2.4f, 0.75f)] // as far as she can
    [InlineData(HeroRoleId.Ridu, 1.5f, 0.25f)] // only to where her blades meet it
    [InlineData(HeroRoleId.Zidu, 2.2f, 0.42f)]
    [InlineData(HeroRoleId.Nox, 2.4f, 0f)]
    public void MeleeAttacksLungeAtTheirTarget(HeroRoleId role, float distance, float lunge)
    {
        using var fight = new HeroFight(role);
        fight.Add(new(distance, 0f, 0f));
        fight.Press(Key.Space, 0.5f);
        Assert.Equal(lunge, fight.Hero.Position.X, 0.01f);
        Assert.Equal(1f, fight.Hero.Forward.X, 0.01f);
    }

    [Fact]
    public void RidusChainGrowsAndFallsBackAfterAPause()
    {
        using var fight = new HeroFight();
        var enemy = fight.Add(new(0f, 0f, 2f));

        var hits = new List<float>();
        // Each pause follows its press, so the 1.5 s come after the fourth blow and it is the
        // fifth that starts over.
        foreach (var pause in (float[])[0.5f, 0.5f, 0.5f, 1.5f, 0.5f])
            hits.Add(LostTo(enemy, () => fight.Press(Key.Space, pause)));

        // The steps are 1, 1.15 and 1.3 times 30. The fourth blow stays at the third step.
        Assert.Equal([30f, 34.5f, 39f, 39f, 30f], hits);
        Assert.Equal(3, fight.Hero.MaxRiduCombo);
    }

    [Fact]
    public void RiduBurstsNoxsMarkOnceWithBladesOrMoonfall()
    {
        using var fight = new HeroFight();
        var near = fight.Add(new(0f, 0f, 2f));
        var side = fight.Add(new(4f, 0f, 0f));
        var far = fight.Add(new(0f, 0f, -5.3f));
        near.ApplyRiftMark(5f);
        side.ApplyRiftMark(5f);

        // The burst adds 0.72 of the base damage: 30 + 21.6 = 51.6.
        Assert.Equal(30f + 30f * 0.72f, LostTo(near, () => fight.Press(Key.Space, 0.5f)));
        var lostAside = 0f;
        // Nested so that one press of the skill is measured on both enemies. The side enemy still
        // has its mark and loses 46.5 + 21.6 = 68.1, the near one only 46.5.
        var lostNear = LostTo(near, () => lostAside = LostTo(side, () => fight.Press(Key.E, 0.5f)));
        Assert.Equal(30f * 1.55f, lostNear); // one step of the chain, and no mark left
        Assert.Equal(30f * 1.55f + 30f * 0.72f, lostAside);
        Assert.Equal(1f, far.HealthFraction);
    }

    [Fact]
    public void ZiduPushesAndHurtsTheNeighbours()
    {
        using var fight = new HeroFight(HeroRoleId.Zidu);
        var target = fight.Add(new(0f, 0f, 2f), fights: true);
        var neighbour = fight.Add(new(1.5f, 0f, 2.5f));
        var other = fight.Add(new(0f, 0f, -6f));

        var lostAside = 0f;
        var lost = LostTo(target, () => lostAside = LostTo(neighbour, () => fight.Press(Key.Space, 0.5f)));
        // Both follow from a base of 38: 38 × 1.18 = 44.84 and 38 × 0.55 = 20.9.
        Assert.Equal((44.84f, 20.9f), (lost, lostAside)); // 118 % and 55 %
        Assert.True(target.Position.Z > 2.15f);

        fight.Press(Key.E);
        Assert.True(fight.Hero.IsGuarding && fight.Hero.IsPartyShielded); // before the slam
        fight.App.Run(0.5f);
        Assert.Equal(1f, other.HealthFraction);
        Assert.True(target.HealthFraction < neighbour.HealthFraction && neighbour.HealthFraction < 1f);
    }

    [Fact]
    public void ZiduDrawsAnEnemyAwayFromANearerAlly()
    {
        using var fight = new HeroFight(HeroRoleId.Zidu, companions: true);
        var ally = fight.Game.Companions[0];
        // Disabled companions hold still, so only the chaser's choice moves anything. The ally
        // ends up 2 m from the chaser and the hero 6 m.
        foreach (var companion in fight.Game.Companions)
            (companion.Enabled, companion.Position) = (false, new(0f, 1f, 9f));
        ally.Position = new(0f, 1f, 8f);
        var chaser = fight.Add(new(0f, 0f, 6f), fights: true);
        fight.App.Run(0.5f);
        Assert.True(chaser.Position.Z >= 6f); // it has its prey

        // Coming from 6 to below 3 means that the chaser has turned from the ally, who is nearer,
        // to the hero.
        fight.Press(Key.E, 2f);
        Assert.True(chaser.Position.Z < 3f);
    }

    [Fact]
    public void NoxsRuneFindsATargetThatWalksAwayAndItsSkillMarks()
    {
        using var fight = new HeroFight(HeroRoleId.Nox);
        var enemy = fight.Add(new(0f, 0f, 6f));

        var lost = LostTo(enemy, () =>
        {
            fight.Press(Key.Space, 0.2f);
            // Moves the target while the rune is in the air. A rune that flew straight on would
            // pass 1.5 m beside it.
            enemy.Position += new Vector3(1.5f, 0f, 0f);
            fight.App.Run(0.7f);
        });
        Assert.Equal(25f, lost);

        lost = LostTo(enemy, () => fight.Press(Key.E, 1f));
        Assert.Equal(25f * 2.2f, lost, 0.01f);
        Assert.True(enemy.IsRiftMarked);
        fight.App.Run(5f);
        Assert.False(enemy.IsRiftMarked);
    }

    [Fact]
    public void TargetThatLeavesTheBladesReachIsMissed()
    {
        using var fight = new HeroFight();
        var enemy = fight.Add(new(0f, 0f, 3.5f));
        fight.Press(Key.Space);
        // The press has been taken at 3.5 m, but the blow has not landed yet, so the enemy can
        // still get out of reach.
        enemy.Position += new Vector3(0f, 0f, 3f);
        fight.App.Run(0.5f);
        Assert.Equal(1f, enemy.HealthFraction);

        enemy.Position -= new Vector3(0f, 0f, 3f);
        fight.Press(Key.Space, 0.5f);
        Assert.True(enemy.HealthFraction < 1f); // whoever stays is hit
    }

    [Fact]
    public void AnEnemyInReachIsStruckBeforeOneThatStandsBeyondItWhereTheHeroLooks()
    {
        using var fight = new HeroFight();
        var ahead = fight.Add(new(0f, 0f, 4.6f));
        Assert.Equal(0f, LostTo(ahead, () => fight.Press(Key.Space, 0.5f))); // nobody is in reach
        var behind = fight.Add(new(0f, 0f, -4f));
        // At 4 m the enemy behind is in reach, at 4.6 m the one ahead is not. The full 30 rather
        // than 34.5 also shows that the press that struck nobody did not raise the chain.
        Assert.Equal(30f, LostTo(behind, () => fight.Press(Key.Space, 0.5f)));
    }

    /// <summary>
    /// Compares health before and after the action, so earlier losses do not count. Rounding to two
    /// decimals lets the tests compare floats exactly.
    /// </summary>
    private static float LostTo(EnemyAgent enemy, Action what)
    {
        var before = enemy.HealthFraction;
        what();
        return MathF.Round((before - enemy.HealthFraction) * ChaserHealth, 2);
    }
}
