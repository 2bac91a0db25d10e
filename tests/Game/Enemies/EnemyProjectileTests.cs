namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class EnemyProjectileTests
{
    [Fact]
    public void RuneHurtsOnlyTheFirstOnItsWay()
    {
        using var fight = new EnemyFight();
        var companion = fight.AddCompanion(HeroRoleId.Zidu, new(0f, 0f, 2f));
        companion.Enabled = false; // it would walk away
        EnemyProjectile.SpawnTuned(fight.Game, new(0f, 1.4f, 5f), -Vectors.Forward, 10f, 8f, 2f);
        fight.Run(1f);
        Assert.True(companion.Health < companion.MaxHealth);
        Assert.Equal(0f, fight.Hero.DamageTaken);
        Assert.Null(fight.App.Scene.First<EnemyProjectile>());
    }

    [Fact]
    public void CopiesFlyWhereTheHostsRuneIsNow()
    {
        using var game = new TestApp();
        EnemyProjectile.SpawnReplicatedVisual(Vector3.Zero, Vectors.Forward, speed: 8f, elapsed: 0.5f, lifetime: 1f, ownerId: 7, sequence: 1);
        EnemyProjectile.SpawnReplicatedVisual(Vector3.Zero, Vectors.Forward, speed: 8f, elapsed: 1f, lifetime: 1f, ownerId: 7, sequence: 2);
        EnemyProjectile.SpawnReplicatedVisual(Vector3.Zero, Vectors.Forward, speed: 8f, elapsed: 0f, lifetime: 1f, ownerId: 8, sequence: 1);
        var runes = new List<EnemyProjectile>();
        game.Scene.FindAll(runes);
        Assert.Equal([4f, 0f], runes.Select(rune => rune.Position.Z));

        Assert.Equal(1, EnemyProjectile.ReleaseReplicatedVisuals(7));
        Assert.Equal(0, EnemyProjectile.ReleaseReplicatedVisuals(7));
        game.Run(0.9f);
        Assert.NotNull(game.Scene.First<EnemyProjectile>());
        game.Run(0.2f);
        Assert.Null(game.Scene.First<EnemyProjectile>());
    }
}
