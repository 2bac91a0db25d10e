/*
 * Checks what damage does to enemies: death, broken poise, the blast of volatile elites, rift
 * marks and knockback. Each test puts an enemy into an EnemyFight, hurts or pushes it directly and
 * then lets frames pass to see what follows. Several of them also count active warnings, because
 * an attack that is broken off must take its warning along.
 */
namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class EnemyDamageTests
{
    [Theory]
    [InlineData(EnemyArchetype.Chaser, EliteModifier.None, 55f)]
    [InlineData(EnemyArchetype.Chaser, EliteModifier.Charger, 67.1f)]
    [InlineData(EnemyArchetype.Chaser, EliteModifier.Bulwark, 67.1f * 1.55f)] // its shield goes first
    [InlineData(EnemyArchetype.MoonwellCorruptor, EliteModifier.None, 300f)]
    public void EnemiesFallAfterTheirHealth(EnemyArchetype archetype, EliteModifier elite, float health)
    {
        using var fight = new EnemyFight();
        var enemy = fight.Add(archetype, new(0f, 0f, 4f), elite);
        // Leaves 0.1 health, and the next blow of 0.2 takes it. For the bulwark the first blow has
        // to go through the shield of 0.55 times 67.1 and on into the health.
        enemy.TakeDamage(health - 0.1f, NetworkDamageKind.Basic, 0, Vector3.Zero);
        Assert.False(enemy.IsDying);
        enemy.TakeDamage(0.2f, NetworkDamageKind.Basic, 0, Vector3.Zero);
        Assert.True(enemy.IsDying);
        Assert.DoesNotContain(enemy, fight.Game.Enemies);
    }

    [Fact]
    public void BrokenPoiseStaggersAndTakesTheAttackWithItsWarning()
    {
        using var fight = new EnemyFight();
        var champion = fight.Add(EnemyArchetype.TrialChampion, new(0f, 0f, 5f));
        // The champion has time to attack between the rounds, and a fallen hero would end the test
        // early.
        fight.KeepsHeroStanding = true;
        for (var round = 0; round < 2; round++) // once it has recovered, it breaks again
        {
            fight.Until(() => champion.IsTelegraphingSpecial);
            Assert.Equal(2, EnemyAttackTelegraph.ActiveCount);

            champion.TakeDamage(100f, NetworkDamageKind.Basic, 0, fight.Hero.Position);
            Assert.False(champion.IsTelegraphingAttack);
            Assert.Equal(0, EnemyAttackTelegraph.ActiveCount);
            Assert.Equal(0f, champion.PoiseFraction);

            // Allows 1.7 s before poise returns, 3.125 s to fill it from 0 to 1 at 0.32 a second,
            // and 0.1 s to spare.
            fight.Run(1.7f + 1f / 0.32f + 0.1f);
            Assert.Equal(1f, champion.PoiseFraction);
        }
    }

    [Theory]
    [InlineData(3.7f, true)]
    [InlineData(3.9f, false)]
    public void VolatileElitesBlastAfterTheirDeath(float distance, bool hits)
    {
        using var fight = new EnemyFight();
        var enemy = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, distance), EliteModifier.Volatile);
        enemy.TakeDamage(1000f, NetworkDamageKind.Basic, 0, fight.Hero.Position);
        // The blast falls between 0.55 and 0.6 s after death, with the warning still shown just
        // before it. Its reach ends between 3.7 and 3.9.
        fight.Run(0.55f);
        Assert.Equal(0f, fight.Hero.DamageTaken);
        Assert.Equal(1, EnemyAttackTelegraph.ActiveCount);

        fight.Run(0.05f);
        Assert.Equal(hits ? 18f : 0f, fight.Hero.DamageTaken);
        Assert.Equal(0, EnemyAttackTelegraph.ActiveCount);
        Assert.False(enemy.IsDestroyed);
        fight.Until(() => enemy.IsDestroyed, atMost: 2f);
    }

    [Fact]
    public void RiduSpendsTheMarkOfNox()
    {
        using var fight = new EnemyFight();
        var enemy = fight.Add(EnemyArchetype.VaultCustodian, new(0f, 0f, 9f));
        // A skill projectile leaves the mark by itself; the single point of damage hardly matters.
        enemy.TakeDamage(1f, NetworkDamageKind.SkillProjectile, 0, fight.Hero.Position);
        fight.Run(4.9f);
        Assert.True(enemy.IsRiftMarked);

        var health = enemy.HealthFraction;
        Assert.True(enemy.ConsumeRiftMark(42f, NetworkDamageKind.Basic));
        // A blow of 42 is a tenth of this enemy's health. The second call finds no mark and
        // answers false.
        Assert.Equal(health - 0.1f, enemy.HealthFraction, 0.0001f);
        Assert.False(enemy.ConsumeRiftMark(42f, NetworkDamageKind.Basic));

        enemy.ApplyRiftMark(0.5f);
        fight.Run(0.6f);
        Assert.False(enemy.IsRiftMarked);
    }

    [Fact]
    public void KnockbackPushesAwayAndStopsAnAttack()
    {
        using var fight = new EnemyFight();
        var chaser = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 2f));
        fight.Until(() => chaser.IsTelegraphingAttack);
        chaser.ApplyKnockback(fight.Hero.Position, 6f);
        Assert.False(chaser.IsTelegraphingAttack);
        // Longer than the 0.3 s of a chaser's warning, so a strike that had not been stopped would
        // have landed by now.
        fight.Run(0.5f);
        Assert.InRange(chaser.Position.Z, 2.5f, 3f);
        Assert.Equal(0f, fight.Hero.DamageTaken);
    }
}
