/*
 * Plays whole attacks against a hero who stands still, from the approach through the warning to
 * the hit. EnemyFight supplies the arena and the clock, and Until stops at the frame in which a
 * state changes, so its answers serve as measured times. One test follows a chaser through a full
 * cycle, the other compares staying with leaving for several attacks.
 */
namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class EnemyAttackTests
{
    [Fact]
    public void ChaserHuntsWarnsAndStrikesAgainAfterItsCooldown()
    {
        using var fight = new EnemyFight();
        var chaser = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 7f));
        var health = fight.Hero.Health;

        fight.Until(() => chaser.CurrentWarningAction == NetworkEnemyAction.Melee);
        Assert.InRange(Vector3.Distance(chaser.Position, fight.Hero.Position), 2f, 2.21f);
        Assert.Equal(1, EnemyAttackTelegraph.ActiveCount);
        Assert.Equal(health, fight.Hero.Health);

        // Counted from the start of the warning. The tolerance of 0.02 s is little more than one
        // frame of 1/60 s.
        var landed = fight.Until(() => !chaser.IsTelegraphingAttack);
        Assert.Equal(0.3f, landed, 0.02f);
        Assert.Equal(health - 8f, fight.Hero.Health, 0.001f);
        Assert.Equal(0, EnemyAttackTelegraph.ActiveCount);
        // Adds the warning time to the pause after the blow, so 1.25 s is the span from one
        // warning to the next, about 0.95 s of it after the hit.
        Assert.Equal(1.25f, landed + fight.Until(() => chaser.IsTelegraphingAttack), 0.03f);
    }

    /// <summary>Each enemy beside the hero, and what it does first.</summary>
    [Theory]
    [InlineData(EnemyArchetype.Chaser, EliteModifier.None, 2f, NetworkEnemyAction.Melee, 8f)]
    [InlineData(EnemyArchetype.RuneCaster, EliteModifier.None, 7f, NetworkEnemyAction.Rune, 11f)]
    [InlineData(EnemyArchetype.Chaser, EliteModifier.Charger, 8f, NetworkEnemyAction.Charge, 16f)]
    [InlineData(EnemyArchetype.MoonwellCorruptor, EliteModifier.None, 6f, NetworkEnemyAction.CorruptPool, 13f)]
    [InlineData(EnemyArchetype.VaultCustodian, EliteModifier.None, 3f, NetworkEnemyAction.VaultSlam, 18f)]
    [InlineData(EnemyArchetype.TrialChampion, EliteModifier.None, 5f, NetworkEnemyAction.ChampionCross, 17f)]
    public void AttacksHitWhoStaysAndMissWhoLeavesTheirWarning(
        EnemyArchetype archetype, EliteModifier elite, float distance, NetworkEnemyAction attack, float damage)
    {
        foreach (var stays in (bool[])[true, false])
        {
            using var fight = new EnemyFight();
            var enemy = fight.Add(archetype, new(0f, 0f, distance), elite);
            var health = fight.Hero.Health;
            fight.Until(() => enemy.CurrentWarningAction == attack);
            // The hero leaves only after the warning has begun, so a miss shows that the hit is
            // judged by where he is at the end, not at the start.
            if (!stays)
                fight.Hero.Position = new(6f, 1f, -6f);
            fight.Until(() => !enemy.IsTelegraphingAttack);
            fight.App.Run(attack == NetworkEnemyAction.Rune ? 1f : 0f); // it has to fly there

            Assert.Equal(stays ? health - damage : health, fight.Hero.Health, 0.001f);
        }
    }
}
