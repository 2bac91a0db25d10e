/*
 * Covers runes that really hit and runes that only show what another player's game has told. The
 * first kind needs a fight and has to find enemies between two frames. The second kind is known by
 * a pair of numbers or placed by its age, and its messages may come late, twice or in the wrong
 * order; the return values tell whether a message found or made a rune.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class RuneProjectileTests
{
    [Fact]
    public void FastRuneOnASlowMachineJumpsOverNobody()
    {
        // At 60 m/s a frame of 0.1 s covers 6 m, beyond both enemies, so looking only at the place
        // after the move would find neither.
        using var fight = new HeroFight(frameSeconds: 0.1f);
        var enemies = new[] { fight.Add(new(0f, 0f, 3f)), fight.Add(new(0f, 0f, 2f)) };
        // Takes the height at which the enemy is hit, and starts from there at z = 0.
        var contact = enemies[0].GetHitVfxPosition(Vector3.Zero);
        RuneProjectile.Spawn(fight.Game, contact with { Z = 0f }, Vectors.Forward, 10f, 60f, Color.White, false, NetworkDamageKind.BasicProjectile);
        fight.App.Frame();
        Assert.Equal((true, false), (enemies[0].HealthFraction < 1f, enemies[1].HealthFraction < 1f)); // one hit, on the earlier in the list
    }

    /// <summary>A hit may be told before its rune: it then waits for it, but not for long.</summary>
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(1f, false)]
    public void HitThatComesBeforeItsRuneEndsIt(float seconds, bool ends)
    {
        using var test = new TestApp();
        // No rune with these numbers flies yet, so the answer is false, but the hit is remembered
        // for a while.
        Assert.False(RuneProjectile.ResolveReplicatedBasicVisual(7, 3, new(0f, 1f, 5f)));
        test.Run(seconds);
        // True in both cases, even when the remembered hit ends the rune at once. After 0.5 s none
        // is left flying; after 1 s the hit is forgotten and the rune flies.
        Assert.True(RuneProjectile.SpawnReplicatedBasicVisual(7, 3, Vectors.Up, Vectors.Forward, 15.5f, Color.White, 0.1f));
        Assert.Equal(ends ? 0 : 1, Flying());
        if (ends)
            return;

        Assert.False(RuneProjectile.SpawnReplicatedBasicVisual(7, 3, Vectors.Up, Vectors.Forward, 15.5f, Color.White, 0.1f)); // told twice
        Assert.True(RuneProjectile.ResolveReplicatedBasicVisual(7, 3, new(0f, 1f, 5f)));
        Assert.Equal(0, Flying());

        int Flying()
        {
            var runes = new List<RuneProjectile>();
            test.Scene.FindAll(runes);
            return runes.Count;
        }
    }

    [Fact]
    public void RunesOfOthersFlyWhereTheyAreByNowAndHurtNobody()
    {
        using var fight = new HeroFight();
        var enemy = fight.Add(new(0f, 0f, 5f));
        // With an age of 2 s the rune is refused. At 0.1 s it is taken and appears where it should
        // be by now: 13 × 0.1 = 1.3 m ahead.
        Assert.False(RuneProjectile.SpawnReplicatedVisual(Vectors.Up, Vectors.Forward, 13f, Color.White, 2f, 0));
        Assert.True(RuneProjectile.SpawnReplicatedVisual(Vectors.Up, Vectors.Forward, 13f, Color.White, 0.1f, 0));
        Assert.Equal(1.3f, fight.App.Scene.First<RuneProjectile>()!.Position.Z, 0.001f);
        // Brings the age to 2.05 s, past its end. On the way it has crossed the enemy at z = 5
        // without hurting it.
        fight.App.Run(1.95f);
        Assert.Null(fight.App.Scene.First<RuneProjectile>());
        Assert.Equal(1f, enemy.HealthFraction);
    }
}
