namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class EnemyAttackTests
{
    [Fact]
    public void ChaserHuntsWarnsAndStrikesAgainAfterItsCooldown()
    {
        using var fight = new EnemyFight();
        var chaser = fight.Add(EnemyArchetype.Chaser, new(0f, 0f, 7f));

        fight.Until(() => chaser.ActiveWarningAction == NetworkEnemyAction.Melee);
        Assert.InRange(Vector3.Distance(chaser.Position, fight.Hero.Position), 2f, 2.21f);
        Assert.Equal(1, EnemyAttackTelegraph.ActiveCount);

        var landed = fight.Until(() => !chaser.IsTelegraphingAttack);
        Assert.Equal(0.3f, landed, 0.02f);
        Assert.Equal(0, EnemyAttackTelegraph.ActiveCount);
        Assert.Equal(1.25f, landed + fight.Until(() => chaser.IsTelegraphingAttack), 0.03f);
    }
}
