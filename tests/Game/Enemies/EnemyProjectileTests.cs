/*
 * Checks whom enemy runes hit and where they fly, for runes of the host and for the copies that
 * only show them. The largest test records the floor outside the warnings and then follows the
 * runes frame by frame to see that none comes near it. The others cover a companion in the way, a
 * hero at the boss's feet, and the start and end of copies.
 */
namespace Pellwicks.Tovrin.Tests.Enemies;

public sealed class EnemyProjectileTests
{
    [Fact]
    public void RuneHurtsOnlyTheFirstOnItsWay()
    {
        using var fight = new EnemyFight();
        // Stands between the rune at 5 and the hero, so it has to take the hit and use the rune
        // up.
        var companion = fight.AddCompanion(HeroRoleId.Zidu, new(0f, 0f, 2f));
        companion.Enabled = false; // it would walk away
        EnemyProjectile.SpawnTuned(fight.Game, new(0f, 1.4f, 5f), -Vectors.Forward, 10f, 8f, 2f);
        fight.Run(1f);
        Assert.True(companion.Health < companion.MaxHealth);
        Assert.Equal(0f, fight.Hero.DamageTaken);
        Assert.Null(fight.App.Scene.First<EnemyProjectile>());
    }

    /// <summary>And all along it. With a real body, whose hand is beside the lane, high above it or in the floor.</summary>
    [Theory]
    [InlineData(EnemyArchetype.RuneCaster, 1f)]
    [InlineData(EnemyArchetype.SwarmHeart, 0.6f)]
    [InlineData(EnemyArchetype.SwarmHeart, 0.3f)]
    [InlineData(EnemyArchetype.RiftWarden, 0.3f)]
    public void RunesHurtOnlyWhereTheirWarningWas(EnemyArchetype archetype, float health)
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var enemy = fight.Game.SpawnEnemy(new(2f, 0f, 4f), archetype, delay: 0f, EliteModifier.None)!;
        enemy.RunFirst();
        enemy.TakeDamage((1f - health) * enemy.Kind.Health, NetworkDamageKind.Basic, 0, enemy.Position - enemy.Forward);
        fight.Until(() => enemy.CurrentWarningAction is NetworkEnemyAction.Rune or NetworkEnemyAction.BossFissure);

        var warnings = new List<EnemyAttackTelegraph>();
        fight.App.Scene.FindAll(warnings);
        // Collects chest points on a grid of 0.2 inside the arena that no warning covers. This
        // happens before the push below, so the runes are held to the warnings as they were first
        // shown.
        var safe = new List<Vector3>();
        for (var x = -9.4f; x < 9.5f; x += 0.2f)
            for (var z = -9.4f; z < 9.5f; z += 0.2f)
                if (new Vector2(x, z).Length() <= TovrinGame.ArenaRadius && !warnings.Exists(warning => IsOn(warning, new(x, 0f, z))))
                    safe.Add(new(x, 1f + TovrinGame.ChestHeight, z));

        if (enemy.IsBoss)
            enemy.ApplyKnockback(enemy.Position + Vectors.Right, force: 4.2f); // its lanes stay where they are
        fight.Until(() => !enemy.IsTelegraphingAttack);
        fight.Hero.Enabled = false;
        fight.Hero.Position = new(0f, 50f, 0f); // out of their way
        // Counts runes over all frames. The checks in the loop pass on an empty list, so without
        // this count a volley that never flew would pass too.
        var (runes, places) = (new List<EnemyProjectile>(), 0);
        for (; fight.App.Scene.First<EnemyProjectile>() != null; fight.App.Frame())
        {
            runes.Clear();
            fight.App.Scene.FindAll(runes);
            places += runes.Count;
            Assert.All(runes, rune => Assert.Equal(1f + TovrinGame.ChestHeight, rune.Position.Y, EnemyProjectile.HitRadius));
            Assert.All(runes, rune => Assert.DoesNotContain(safe, chest => Vector3.Distance(chest, rune.Position) <= EnemyProjectile.HitRadius));
        }

        Assert.InRange(places, 50, 1000);

        static bool IsOn(EnemyAttackTelegraph warning, Vector3 floor)
            => warning.Owner.InverseTransformPoint(floor) is var place && MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z)) <= 0.5f;
    }

    [Theory]
    [InlineData(0.6f)]
    [InlineData(0.3f)]
    public void OnlyOneRuneOfAVolleyHitsWhoStandsAtTheBossesFeet(float health)
    {
        using var fight = new EnemyFight { KeepsHeroStanding = true };
        var boss = fight.AddBoss(EnemyArchetype.SwarmHeart, health);
        // Holds the hero one step in front of the boss until the last 0.05 s, where the lanes are
        // still close together and several runes could touch him.
        while (boss.CurrentWarningAction != NetworkEnemyAction.BossFissure || boss.Windup.Remaining > 0.05f)
        {
            fight.Hero.Position = boss.Position + Vectors.Forward;
            fight.Frame();
        }

        // Health is refilled after every frame, so the hit is read from the sequence number
        // instead.
        var hits = fight.Hero.LastSurvivalSequence;
        fight.Run(0.1f);
        Assert.Equal(1, fight.Hero.LastSurvivalSequence - hits);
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
        // The first copy has flown 0.5 s at speed 8 and starts at 4. The second has used up its
        // lifetime of 1 s and is not made at all.
        Assert.Equal([4f, 0f], runes.Select(rune => rune.Position.Z));

        Assert.Equal(1, EnemyProjectile.ReleaseReplicatedVisuals(7));
        Assert.Equal(0, EnemyProjectile.ReleaseReplicatedVisuals(7));
        game.Run(0.9f);
        // Releasing owner 7 leaves the rune of owner 8, which lives out its own second although it
        // has the same sequence number as one of the others.
        Assert.NotNull(game.Scene.First<EnemyProjectile>());
        game.Run(0.2f);
        Assert.Null(game.Scene.First<EnemyProjectile>());
    }
}
