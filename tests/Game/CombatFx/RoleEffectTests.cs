/*
 * Checks the effects that belong to the three hero roles, to revived heroes and to specialist
 * relics. Tests make a CharacterVisual through Hero, or use a whole HeroFight where the hero's
 * place matters, then start an effect and step the clock to just before and just after a moment of
 * change. Results are read from the components' own counters, from CombatVfxBudget, and from the
 * names and positions of scene roots. Several effects keep static state, so the order of calls
 * within a test is part of what it checks.
 */
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.CombatFx;

public sealed class RoleEffectTests
{
    [Fact]
    public void EnemiesOfOneShieldSwingAreShownTogetherAndInOrder()
    {
        // Frames of 10 ms are needed to tell 0.03 s, when the swing still waits, from 0.06 s, when
        // it has been shown.
        using var game = new TestApp(frameSeconds: 0.01f);
        Assert.True(Strike(9) && Strike(3) && Strike(5));
        // Refused are a target already waiting, an action of 0, and a hit that is already 0.72 s
        // old.
        Assert.False(Strike(3) || Strike(4, action: 0) || Strike(4, age: 0.72f));
        game.Run(seconds: 0.03f);
        Assert.Empty(Shown());
        game.Run(seconds: 0.03f);
        // The targets were queued as 9, 3, 5 and come out sorted by their number.
        Assert.Equal([3, 5, 9], Shown());

        // A target that has been shown is remembered and refused for the same action.
        Assert.False(Strike(5));
        Assert.True(Strike(4)); // a straggler comes at once
        game.Frame();
        Assert.Equal([3, 5, 9, 4], Shown());
        game.Run(seconds: 1.6f);
        Assert.True(Strike(5)); // by now it is another swing

        // Places each impact at an X equal to its target's number, so Shown can read the target
        // back from the position.
        static bool Strike(ulong target, int action = 1, float age = 0f)
            => ZiduSecondaryImpactCoordinator.Enqueue(1, action, target, default, Vectors.Right * target, Vectors.Forward, Color.White, age);

        // Inactive roots are skipped, because pooled effects can stay in the scene after they end.
        IEnumerable<int> Shown() => game.Scene.Roots.ToArray().Where(effect => effect is { IsActive: true, Name: "Combat Impact (Pooled)" })
            .Select(effect => (int)effect.Position.X);
    }

    [Fact]
    public void CrystalsAreFewerWhereManyBreakAndOnLightMachines()
    {
        using var game = new TestApp();
        Assert.Equal([8, 8, 4, 4], Enumerable.Range(0, 4).Select(_ => Break()!.ShardCount)); // the third one shines less already
        // Breaks crystals until one is refused. The refusal comes at twelve, and each crystal
        // holds one place in the budget.
        while (Break() != null)
        {
        }

        Assert.Equal((12, 12), (NoxCrystalImpact.ActiveCount, CombatVfxBudget.ActiveCount));
        game.Run(seconds: NoxCrystalImpact.SkillLifetime + 0.1f);
        Assert.Equal((0, 0), (NoxCrystalImpact.ActiveCount, CombatVfxBudget.ActiveCount));
        game.App.Graphics.QualityLevel = 0;
        // Now that the others are gone, the crystal shines fully again, so the drop from 8 shards
        // to 6 comes from the quality alone.
        Assert.Equal(6, Break()!.ShardCount);
        // Still twelve: the last crystal used one that had been created before.
        Assert.Equal(12, NoxCrystalImpact.CreatedCount);
        // A position that isn't a number is refused, and so is an age equal to the whole lifetime.
        Assert.Null(NoxCrystalImpact.Play(new(float.NaN), Vectors.Forward, Color.White, skill: true, 0f));
        Assert.Null(NoxCrystalImpact.Play(default, Vectors.Forward, Color.White, skill: true, NoxCrystalImpact.SkillLifetime));

        static NoxCrystalImpact? Break() => NoxCrystalImpact.Play(default, Vectors.Forward, Color.White, skill: true, 0f);
    }

    [Fact]
    public void ThreadOfACastEndsWithTheHeroAndThatOfAShotDoesNot()
    {
        using var game = new TestApp();
        var nox = Hero(game, HeroRoleId.Nox);
        // Another role has no such thread, and the call says so.
        Assert.False(NoxStaffConduit.Windup(Hero(game, HeroRoleId.Zidu), Vectors.Forward, Color.White, 1f, 0f));
        Assert.True(NoxStaffConduit.Windup(nox, Vectors.Forward, Color.White, 1f, 0f));
        var thread = nox.Get<NoxStaffConduit>()!;
        // Falling stops the cast at once and gives its room back, without waiting for a frame.
        nox.SetDowned(true, default);
        Assert.Equal((false, 0), (thread.Playing, CombatVfxBudget.ActiveCount));

        nox.SetDowned(false);
        game.Run(seconds: 1f);
        // Taken after the hero has risen, so anything still shown for that isn't counted as part
        // of the shot.
        var shown = CombatVfxBudget.ActiveCount;
        Assert.True(NoxStaffConduit.Fire(nox, new(0f, 1f, 6f), Vectors.Forward, Color.White, skill: true, 0f));
        Assert.True(NoxStaffConduit.Fire(nox, new(0f, 1f, 5f), Vectors.Forward, Color.White, skill: true, 0f)); // in place of the first
        // Canceling the cast must leave a shot alone. The end point and the single added place
        // show that the second shot replaced the first.
        thread.CancelWindup();
        Assert.Equal((true, shown + 1, new(0f, 1f, 5f)), (thread.Playing, CombatVfxBudget.ActiveCount, thread.EndPoint));
        game.Run(seconds: 0.4f);
        Assert.False(thread.Playing);
    }

    [Fact]
    public void GuardOfARisenHeroWarnsBeforeItEnds()
    {
        using var game = new TestApp();
        var hero = Hero(game, HeroRoleId.Ridu);
        var guard = hero.Get<ReviveProtectionAura>()!;
        guard.SetRemaining(2f, 0.7f);
        guard.SetRemaining(1f, 0.7f); // never shorter
        game.Run(seconds: 1.7f);
        // With 0.3 s left there is no warning yet. At 0.2 s it has begun, once, and the two calls
        // above count as one presentation.
        Assert.Equal((true, false, 0), (guard.Active, guard.EndingWarningActive, guard.EndingWarnings));
        game.Run(seconds: 0.1f);
        Assert.Equal((true, 1, 1), (guard.EndingWarningActive, guard.EndingWarnings, guard.Presentations));
        game.Run(seconds: 0.3f);
        Assert.False(guard.Active);
    }

    /// <summary>
    /// The limit itself is already too late; a hundredth of a second earlier the skill is still
    /// shown.
    /// </summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu, 0.72f)]
    [InlineData(HeroRoleId.Zidu, 1f)]
    [InlineData(HeroRoleId.Nox, 0.76f)]
    public void LateSkillsAreLeftOutWhole(HeroRoleId role, float latest)
    {
        using var game = new TestApp();
        var hero = Hero(game, role);
        Assert.True(Show(latest - 0.01f));
        var shown = CombatVfxBudget.ActiveCount;
        Assert.False(Show(latest));
        // An unchanged count shows that no part of the refused skill was started.
        Assert.Equal(shown, CombatVfxBudget.ActiveCount);
        Assert.False(RoleSkillVfx.PlayWindup(hero, hero.Owner, role, Color.White, default, duration: 0f, presentationAge: 0.16f));

        bool Show(float age) => role switch
        {
            HeroRoleId.Ridu => RoleSkillVfx.PlayRidu(hero, hero.Owner, Color.White, 4f, age),
            HeroRoleId.Zidu => RoleSkillVfx.PlayZidu(hero, hero.Owner, Color.White, 4f, age),
            _ => RoleSkillVfx.PlayNoxCast(hero, hero.Owner, Vectors.Up, Color.White, 1f, age),
        };
    }

    [Fact]
    public void RelicOfASpecialistFliesIntoTheHero()
    {
        using var fight = new HeroFight();
        // This archetype leaves no relic, so nothing may appear.
        SpecialistRelicPresentation.Play(fight.Game, EnemyArchetype.Chaser, default);
        Assert.Null(fight.App.Scene.First<SpecialistRelicPresentation>());
        SpecialistRelicPresentation.Play(fight.Game, EnemyArchetype.VaultCustodian, new(4f, 1f, 0f));
        var relic = fight.App.Scene.First<SpecialistRelicPresentation>()!;
        Assert.Equal(11, relic.Owner.Children.Length);
        fight.App.Run(seconds: 0.7f);
        // After 0.7 s the relic has risen from a height of 1 to 1.7, still above the place where
        // it started.
        Assert.Equal(0f, Vector3.Distance(relic.Position, new(4f, 1.7f, 0f)), tolerance: 0.05f);
        fight.App.Run(seconds: 0.8f);
        // Height is left out of the distance. At 1.5 s the relic is almost at the hero, and a
        // tenth of a second later it is gone.
        Assert.InRange(Vectors.FlatDistance(relic.Position, fight.Hero.Position), 0f, 0.7f);
        fight.App.Run(seconds: 0.1f);
        Assert.False(relic.Exists());
    }

    private static CharacterVisual Hero(TestApp game, HeroRoleId role)
    {
        var hero = game.Add<CharacterVisual>(role.ToString());
        hero.Configure(HeroRoleCatalog.Get(role), PellwickCosmeticId.Origin);
        return hero;
    }
}
