/*
 * Checks what follows a boss's death: the joint blow of the heroes, the victory with its relic,
 * and the signs that a boss shows for its runes. BossFinisherPresentation draws the heroes to
 * places around the center, strikes, and then starts the BossVictoryPresentation given to it. The
 * tests run the clock to just before and just after a moment and compare, so most of their numbers
 * are times in seconds from the start of the presentation.
 */
using Pellwicks.Tovrin.Tests.Enemies;
using Pellwicks.Tovrin.Tests.Heroes;

namespace Pellwicks.Tovrin.Tests.EnemyVisuals;

public sealed class BossEndTests
{
    [Fact]
    public void TheHeroesGatherStrikeAndHandOverToTheVictory()
    {
        using var fight = new EnemyFight();
        fight.AddCompanion(HeroRoleId.Zidu, new(-6f, 0f, 2f));
        var fallen = fight.AddCompanion(HeroRoleId.Nox, new(-6f, 0f, -2f));
        fallen.TakeDamage(10000f);
        var finisher = fight.App.Add<BossFinisherPresentation>();
        var victory = fight.App.Add<BossVictoryPresentation>();
        var center = new Vector3(0f, 1f, 5f);
        finisher.Play(center, victory, null, EnemyArchetype.RiftWarden);
        fight.Run(0.5f);
        Assert.False(finisher.ImpactTriggered);
        var zidu = fight.Game.Companions[0];
        // Only the floor position counts, with 0.3 of room, since he may still be on his last bit
        // of the way.
        Assert.Equal(new Vector3(2.15f, 0f, 4.05f), zidu.Position.Flat(), (a, b) => Vector3.Distance(a, b) <= 0.3f);
        Assert.True(fallen.Position.X < -3f); // it does not slide over the floor
        fight.Run(0.1f);
        Assert.True(finisher.ImpactTriggered && finisher.VictoryBridged && victory.Active);
        // Moved away after the blow, he must be back at his place 1.4 s later, so the finisher
        // keeps holding the heroes after the impact.
        zidu.Position = new(-6f, 1f, 2f); // nobody gets away before the end
        fight.Run(1.4f);
        Assert.True(zidu.Position.X > 2f);
        fight.Run(0.2f);
        Assert.False(finisher.Active);
        Assert.Equal(1f, finisher.Progress);
    }

    [Fact]
    public void HeroesWhoWantToWalkStandStillUntilTheJointBlowIsOver()
    {
        using var fight = new HeroFight(companions: true);
        var hero = fight.Hero;
        // The key stays down throughout, so the hero would walk at once if the finisher did not
        // hold him. The last check needs this too: he sets off as soon as it is over.
        fight.Input.Press(Key.S);
        fight.Game.PlayBossFinisherPresentation(new(0f, 1f, 5f), EnemyArchetype.SwarmHeart);
        fight.App.Run(0.4f);
        CombatCameraFeedback.Impulse(shake: 0f, duration: 0.2f, zoom: 0f, hitStop: 0.2f); // which holds the bodies, but not the joint blow
        // Taken after 0.4 s, when the heroes have gathered; from here on neither place nor facing
        // may change.
        var (place, facing) = (hero.Position, hero.Forward);
        for (; fight.Game.IsBossFinisherActive; fight.App.Frame())
        {
            Assert.Equal((place, facing), (hero.Position, hero.Forward));
            Assert.All(CharacterVisual.ActiveVisuals, static body => Assert.Equal(0f, body.MovementPresentationBlend));
        }

        fight.App.Run(0.2f);
        Assert.True(hero.Visual.MovementPresentationBlend > 0.5f);
    }

    [Fact]
    public void TheRelicFliesToTheHeroWhereverItRuns()
    {
        using var fight = new EnemyFight();
        var victory = fight.App.Add<BossVictoryPresentation>();
        victory.Play(new(0f, 2.2f, 5f), null, EnemyArchetype.SwarmHeart);
        fight.Run(0.4f);
        var fragment = fight.App.Scene.Find("Swarm Heart Final Fragment 1")!;
        Assert.True(fragment.LocalPosition.Length() > 1.5f && fragment.LocalScale.Y > 0.3f); // they fly out in full size
        fight.Run(0.7f);
        Assert.True(victory.RewardAttracting);
        // Moved while the relic is already on its way, so it can only arrive if it follows his
        // present position and not the one from its start.
        fight.Hero.Position = new(4f, 1f, 4f);
        fight.Run(0.52f);
        var relic = fight.App.Scene.Find("Replaceable Ascendant Reward Relic")!;
        Assert.True(Vectors.FlatDistance(relic.Position, fight.Hero.Position) < 0.5f);
        fight.Run(0.2f);
        Assert.True(victory.RewardCollected && !victory.Active);
        victory.CancelForNewRun();
        // Canceling also removes the objects of the show, which would otherwise stay in the scene
        // for the next run.
        Assert.Null(fight.App.Scene.Find("Boss Victory Replaceable Presentation"));
    }

    [Theory]
    [InlineData(0f, 1.05f)]
    [InlineData(0.49f, 0.56f)]
    [InlineData(0.5f, 0f)] // too late to show
    public void RuneSignsBeginWhereTheyWouldBeAndGiveTheirPlaceBack(float age, float seconds)
    {
        using var fight = new EnemyFight();
        var boss = fight.AddBoss(EnemyArchetype.RiftWarden);
        // Keeps the boss from acting during the test, as effects of its own would disturb the
        // count below.
        boss.SpawnDelay = 100f;
        var body = boss.Add<EnemyVisual>();
        fight.Run(3f);
        var before = CombatVfxBudget.ActiveCount;
        Assert.Equal(seconds > 0f, BossRuneBossReactionVfx.Spawn(body, BossRuneBossReaction.CoreFlare, Color.White, default, age));
        if (seconds == 0f)
            return;
        // A sign lasts 1.05 s less its age, so 0.49 leaves 0.56. The two counts are taken 0.05 s
        // before and after that end.
        fight.Run(seconds - 0.05f);
        Assert.Equal(before + 1, CombatVfxBudget.ActiveCount);
        fight.Run(0.1f);
        Assert.Equal(before, CombatVfxBudget.ActiveCount);
    }

    [Fact]
    public void ABossThatDiesAtTheRimDrawsNobodyOffTheFloor()
    {
        using var fight = new EnemyFight();
        var nox = fight.AddCompanion(HeroRoleId.Nox, Vector3.Zero);
        nox.Enabled = false; // or its own step would bring it back
        fight.App.Add<BossFinisherPresentation>().Play(new(0f, 1f, -9f), null, null, EnemyArchetype.SwarmHeart);
        fight.Run(0.5f);
        // The boss lies at 9, so a place behind it, such as 2.15 aside and 0.95 back, would be
        // about 10.2 from the middle. The lower bound shows that both were drawn to the rim at
        // all.
        Assert.All([nox.Position, fight.Hero.Position], place => Assert.InRange(place.Flat().Length(), 9f, 9.501f));
    }
}
