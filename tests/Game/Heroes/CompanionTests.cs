/*
 * Sets computer-led companions and a hero against enemies and checks how the party fights, flees,
 * obeys orders and revives its fallen. A test places figures, wounds them or gives orders
 * directly, lets the app run for a time or until a condition holds, and reads the outcome from
 * companions, hero or game. A high difficulty passed to Add makes an enemy last, while a
 * DifficultyMultiplier set afterward governs how hard it hits. Damage of 1000 is the means to down
 * a hero or companion at a chosen moment.
 */
using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class CompanionTests
{
    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Zidu)]
    [InlineData(HeroRoleId.Nox)]
    public void TwoCompanionsWinAFightAndKeepApart(HeroRoleId player)
    {
        using var fight = new HeroFight(player, companions: true);
        var enemies = Enumerable.Range(0, 4).Select(i => fight.Add(new(i * 2f - 3f, 0f, 7f), difficulty: 1f, fights: true)).ToArray();
        fight.App.Run(20f);

        // A beaten enemy may still be in the scene while it dies, so either flag will do.
        Assert.All(enemies, enemy => Assert.True(enemy.IsDestroyed || enemy.IsDying));
        Assert.All(fight.Game.Companions, companion => Assert.True(companion.Visual.AuthoredSkillReleaseEvents > 0, $"{companion.RoleId}'s skill"));
        var (first, second) = (fight.Game.Companions[0].Position, fight.Game.Companions[1].Position);
        Assert.True(Vector3.Distance(first, second) > 1.5f);
        Assert.True(Vector3.Distance(first, fight.Hero.Position) > 1.3f);
    }

    /// <summary>Among enemies that are equally near, and beside an ally that fell.</summary>
    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Zidu)]
    [InlineData(HeroRoleId.Nox)]
    public void CompanionsWalkWithoutTrembling(HeroRoleId player)
    {
        using var fight = new HeroFight(player, companions: true);
        // Seen from the middle of this ring, six enemies are equally near, so a choice by distance
        // alone could flip from frame to frame. Their toughness keeps the ring standing for the
        // whole test.
        for (var i = 0; i < 6; i++)
            fight.Add(new Vector3(0f, 0f, 5f).Turned(i * 60f), difficulty: 200f, fights: true).DifficultyMultiplier = 0.01f;
        var walker = fight.Game.Companions[0];
        var (position, pace, turns, trembles, hasHelped) = (walker.Position, Vector3.Zero, 0, 0, false);
        for (var frame = 0; frame < 20 * 60; frame++)
        {
            // Halfway through, the walker gets a reason to leave the fight for a rescue; hasHelped
            // makes sure that it really did.
            if (frame == 10 * 60)
                fight.Game.Companions[1].TakeDamage(1000f);
            fight.App.Frame();
            var next = walker.Position - position;
            // Multiplies this frame's step with the last one: a negative result means that the
            // walker went back on its way. Two opposite steps of 1.4 cm give about -0.0002, and
            // less is ignored. A single reversal is an honest turn; another in the very next frame
            // brings turns to 2 and counts as a tremble.
            turns = Vector3.Dot(next, pace) < -0.0002f ? turns + 1 : 0;
            trembles += turns > 1 ? 1 : 0;
            (position, pace) = (walker.Position, next);
            hasHelped |= walker.IsRescuingCompanion;
        }

        Assert.Equal(0, trembles);
        Assert.True(hasHelped);
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu)]
    [InlineData(HeroRoleId.Zidu)]
    public void CompanionsStayInReachOfTheirEnemyAndTurnAwayOnlyToFlee(HeroRoleId player)
    {
        using var fight = new HeroFight(player, companions: true);
        var enemy = fight.Add(new(0f, 0f, 4f), difficulty: 200f);
        // Gives the companions time to walk up. From then on both rules must hold in each of 900
        // frames.
        fight.App.Run(3f);
        for (var frame = 0; frame < 15 * 60; frame++)
        {
            fight.App.Frame();
            Assert.All(fight.Game.Companions, companion =>
            {
                Assert.True(enemy.IsWithin(companion.Role.AttackRange, of: companion.Position));
                Assert.True(LooksAt(companion, enemy.Position) > 0.7f);
            });
        }

        foreach (var companion in fight.Game.Companions)
            companion.Position = Vector3.Lerp(companion.Position, enemy.Position, 0.5f); // so near that all have to flee
        fight.Press(Key.G, 0.6f);
        Assert.All(fight.Game.Companions, companion => Assert.True(LooksAt(companion, enemy.Position) < -0.7f));

        // The cosine between the facing and the way to the place, with height ignored: 1 looks
        // straight at it, -1 straight away, and 0.7 is about 45 degrees off.
        static float LooksAt(CoopCompanion companion, Vector3 place)
            => Vector3.Dot(companion.Forward, (place - companion.Position).Flat().Normalized());
    }

    [Fact]
    public void CompanionRevivesTheHeroAndAHitCostsPartOfItsWork()
    {
        using var fight = new HeroFight(companions: true);
        var hero = fight.Hero;
        hero.TakeDamage(1000f);
        Until(fight, () => hero.DownedReviveProgress > 0.5f);

        // Single throws unless exactly one companion is at work, so this also checks that they do
        // not both come.
        var rescuer = fight.Game.Companions.Single(companion => companion.IsRescuingPlayer);
        var before = hero.DownedReviveProgress;
        rescuer.TakeDamage(1f);
        // The loss is there at once, before another frame runs: a progress of 0.51 falls to 0.37.
        Assert.Equal(before - 0.14f, hero.DownedReviveProgress, 0.001f);

        rescuer.TakeDamage(1000f); // the other one takes over
        Until(fight, () => !hero.IsDowned);
        Assert.Equal(1, fight.Game.PlayerRescueHandoffs);
        Assert.Equal(0.55f * hero.MaxHealth, hero.Health, 0.01f);
        Assert.True(hero.IsReviveProtected && hero.IsGuarding);
        // A hero that has just risen is protected, so this blow must leave its health at 55 %.
        hero.TakeDamage(10f);
        Assert.Equal(0.55f * hero.MaxHealth, hero.Health, 0.01f);
        Until(fight, () => !rescuer.IsDowned); // and then helps its companion
    }

    [Fact]
    public void HeroWalksToAFallenCompanionAndRevivesItUnlessItIsHit()
    {
        using var fight = new HeroFight(companions: true);
        var (hero, fallen) = (fight.Hero, fight.Game.Companions[0]);
        fight.Game.Companions[1].TakeDamage(1000f); // nobody else helps
        fight.Game.Companions[1].Position = new(-8f, 1f, 0f);
        fallen.TakeDamage(1000f);
        fallen.Position = new(0f, 1f, 2.4f);

        fight.Input.Press(Key.F);
        fight.App.Run(0.1f);
        Assert.True(hero.IsApproachingRevive && hero.Get<ReviveTargetIndicator>()!.Visible);
        Until(fight, () => fallen.ReviveProgress > 0.3f);
        Assert.Equal(hero.ReviveApproachDistance, Vector3.Distance(hero.Position, fallen.Position), 0.1f);

        var before = fallen.ReviveProgress;
        // The hit costs progress and breaks off the work. The test gives no new order and the
        // other companion is down, so the hero itself has to take up the revive again and finish
        // it.
        hero.TakeDamage(1f);
        Assert.Equal(before - 0.14f, fallen.ReviveProgress, 0.001f);
        fight.App.Run(0.6f);
        Assert.False(hero.IsReviving);
        Until(fight, () => !fallen.IsDowned, atMost: 3f);
        Assert.Equal(0.55f, fallen.HealthFraction, 0.001f);
        fight.App.Run(0.1f);
        Assert.False(hero.Get<ReviveTargetIndicator>()!.Visible); // the other one lies out of reach
    }

    [Fact]
    public void OrdersMoveTheParty()
    {
        using var fight = new HeroFight(companions: true);
        var near = fight.Add(new(0f, 0f, 3f));
        var far = fight.Add(new(0f, 0f, -7f));

        fight.Press(Key.R, 2f);
        Assert.All(fight.Game.Companions, companion => Assert.True(Vector3.Distance(companion.Position, fight.Hero.Position) < 2.5f));

        fight.Press(Key.G, 1.5f); // "away from my target"
        Assert.All(fight.Game.Companions, companion => Assert.True(Vector3.Distance(companion.Position, near.Position) > 5f));

        fight.App.Run(2.5f);
        fight.Game.IssueFocusCommand(far);
        fight.App.Run(4.5f);
        Assert.True(far.HealthFraction < 1f);
        Assert.All(fight.Game.Companions, companion
            => Assert.True(Vector3.Distance(companion.Position, far.Position) < Vector3.Distance(companion.Position, near.Position)));
        // No frame runs between this shift and the check, so the sign's place has to come from the
        // enemy as it stands now, not from where it stood at the order.
        far.Position += Vectors.Right;
        Assert.Equal(far.Position, fight.Game.PartyCommandPosition); // the sign goes with the enemy
    }

    [Theory]
    [InlineData(NetworkEnemyAction.BossPrismSweep, 0f)]
    [InlineData(NetworkEnemyAction.BossPrismCage, 0.7f)]
    public void CompanionsRunOutOfABossesPrism(NetworkEnemyAction prism, float wound)
    {
        using var fight = new HeroFight(companions: true);
        var boss = fight.Add(Vector3.Zero, EnemyArchetype.RiftWarden, difficulty: 20f, fights: true);
        boss.DifficultyMultiplier = 1f; // lasts long, and hits as usual
        // For the cage this is 760 * 20 * 0.7 = 10640 damage, dealt before the wait for that
        // attack begins. With a wound of 0 the hit takes nothing.
        boss.TakeDamage(760f * 20f * wound, NetworkDamageKind.Basic, 0, new(0f, 1f, 9f));
        for (var i = 0; i < 3; i++)
        {
            // Heal returns true so that it can run inside the condition at each check. The party
            // is therefore at full health when the warning begins.
            Until(fight, () => Heal() && boss.CurrentWarningAction == prism, atMost: 40f);
            foreach (var companion in fight.Game.Companions)
                companion.Position = boss.Position + boss.CurrentPrismDirection * 3.4f; // right in its way
            // The order of the two sides matters. During the warning the left one is false, so
            // Heal runs and the wait goes on. When the warning ends the left one is true and Heal
            // is skipped, so a wound from the prism itself stays visible to the check below.
            Until(fight, () => boss.CurrentWarningAction != prism || !Heal()); // what its minions do meanwhile does not count
            Assert.All(fight.Game.Companions, companion => Assert.Equal(1f, companion.HealthFraction));
        }

        bool Heal()
        {
            fight.Game.RestorePartyInRadius(Vector3.Zero, 20f, 1f);
            return true;
        }
    }

    [Fact]
    public void ACompanionThatFleesAPrismLeavesThePlayersReviveAlone()
    {
        using var fight = new HeroFight(companions: true);
        var (fleeing, fallen) = (fight.Game.Companions[0], fight.Game.Companions[1]);
        var boss = fight.Add(Vector3.Zero, EnemyArchetype.RiftWarden, difficulty: 20f, fights: true);
        boss.DifficultyMultiplier = 0.01f;
        fallen.TakeDamage(1000f);
        // Both are put back at each check, 16 m apart, so the companion is still in the middle of
        // its rescue when the sweep makes it flee.
        Until(fight, () =>
        {
            (fleeing.Position, fallen.Position) = (new(-8f, 1f, 0f), new(8f, 1f, 0f)); // on its way, and never there
            return boss.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep;
        }, atMost: 40f);

        // The test plays the player's part: 30 frames of 1/60 s are 0.5 s of a revive of 2.5 s, so
        // the progress must be 0.2. A fleeing companion that cleared it would leave less.
        for (var frame = 0; frame < 30; frame++)
        {
            fallen.ChannelRevive(1f / 60f);
            fight.App.Frame();
        }

        Assert.Equal(0.5f / 2.5f, fallen.ReviveProgress, tolerance: 0.01f);
    }

    [Theory]
    [InlineData(HeroRoleId.Ridu, false)]
    [InlineData(HeroRoleId.Zidu, false)]
    [InlineData(HeroRoleId.Ridu, true)]
    public void ARescuerComesAtOnceAndKneelsForMostOfTheRevive(HeroRoleId player, bool pastABoss)
    {
        using var fight = new HeroFight(player, companions: true);
        // The boss stands in the straight way from the first companion to the hero, who must still
        // be reached within the same 1.3 s.
        if (pastABoss)
            fight.Add(new(0f, 0f, 2.5f), EnemyArchetype.SwarmHeart, difficulty: 20f);
        (fight.Game.Companions[0].Position, fight.Game.Companions[1].Position) = (new(0f, 1f, 6f), new(4f, 1f, 8f));
        fight.Hero.TakeDamage(1000f);
        Assert.InRange(fight.App.Until(() => fight.Hero.IsBeingRevived, atMost: 10f), 0f, 1.3f);

        var rescuer = fight.Game.Companions.Single(companion => companion.IsRescuingPlayer);
        // Counts the frames until the hero is up, and among them those in which the rescuer
        // kneels. Of 150 frames, at least 105 must be kneeling.
        var (frames, kneeling) = (0, 0);
        for (; fight.Hero.IsDowned; frames++, fight.App.Frame())
            kneeling += rescuer.Visual.IsReviveChanneling ? 1 : 0;
        Assert.InRange(kneeling, frames * 0.7f, frames);
    }

    [Fact]
    public void ARescuerWaitsOutsideABreakingFloorAndThenGoesOn()
    {
        using var run = new TestRun().Begin(companions: true);
        var game = run.Game;
        // The companions are switched off so that they do not act on the way to the breaking
        // floor. The rescuer wakes only after everybody is in place.
        game.Companions.ForEach(static companion => companion.Enabled = false);
        run.ReachBreakingFloor();
        game.TryGetBossFloorHazard(out var center, out var radius, out _);

        var (rescuer, fallen) = (game.Companions[0], game.Companions[1]);
        (run.Hero.Position, fallen.Position) = ((-center).WithY(1f), center.WithY(1f));
        // Half a metre inside the hazard's edge, on the side of the arena's middle, so the rescuer
        // first has to step out.
        rescuer.Position = fallen.Position - center.Normalized() * (radius - 0.5f);
        fallen.TakeDamage(1000f);
        rescuer.Enabled = true;
        var health = rescuer.Health;
        run.Until(() => !game.TryGetBossFloorHazard(out _, out _, out _));
        Assert.Equal((health, true), (rescuer.Health, fallen.IsDowned));
        // A full revive takes 2.5 s, which leaves up to a second for the walk. A shorter time
        // would mean that work was done before the floor broke.
        Assert.InRange(run.Until(() => !fallen.IsDowned), 2.5f, 3.5f);
    }

    [Fact]
    public void ACompanionWhoseSafePlaceBreaksAwayShiftsTowardTheBoss()
    {
        using var run = new TestRun().Begin(companions: true);
        var (game, companion) = (run.Game, run.Game.Companions[0]);
        game.Companions.ForEach(static companion => companion.Enabled = false);
        run.ReachBreakingFloor().Position = new(9f, 1f, 0f);
        var warden = game.SpawnEnemy(Vector3.Zero, EnemyArchetype.RiftWarden, delay: 0f, EliteModifier.None)!;
        // Until the sweep begins, the party is healed and the warden held in the middle, so that
        // the safe place is worked out from there.
        run.Until(() =>
        {
            game.RestorePartyInRadius(Vector3.Zero, 20f, 1f);
            warden.Position = Vectors.Up;
            return warden.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep;
        });

        Assert.True(warden.TryGetPrismSafetyPosition(companion.Role.Id, out var safe));
        (companion.Position, companion.Enabled) = (safe.WithY(1f), true);
        var outward = (safe - warden.Position).Flat().Normalized();
        // The rupture is centred 1.5 m beyond the safe place as seen from the warden, so the way
        // out of it leads inward.
        game.Get<EncounterObjectiveController>()!.ApplyReplicatedRupture(ArenaFloor.Below(safe + outward * 1.5f), 2.25f);
        run.Run(0.6f);
        // The dot product is how far the companion has come from the safe place toward the warden.
        // A pure sidestep gives 0 and fails, and so does running more than 4.8 m.
        Assert.InRange(Vector3.Dot(safe - companion.Position, outward), 1f, 4.8f);
    }

    /// <summary>
    /// Twelve seconds suit a rescue; waits for a certain boss attack pass a longer limit.
    /// </summary>
    private static void Until(HeroFight fight, Func<bool> isSo, float atMost = 12f) => fight.App.Until(isSo, atMost);
}
