/*
 * Checks whom a hostile attack finds in a party of a hero and two companions. Positions are set by
 * hand and the game's damage methods are called directly, so the outcome hangs on distance, height
 * and who is down. Both tests go through one fight step by step, and later assertions build on the
 * places and wounds of earlier ones.
 */
namespace Pellwicks.Tovrin.Tests.Heroes;

public sealed class PartyHitTests
{
    [Fact]
    public void RuneHitsTheFirstOnItsWayAndTheHeroAmongEquals()
    {
        using var fight = new HeroFight(companions: true);
        var (hero, companion) = (fight.Hero, fight.Game.Companions[0]);
        // Out of the way of the shots, which run along Z at x = 0 from z = 6 to -1.
        fight.Game.Companions[1].Position = new(-9f, 1f, 0f);

        companion.Position = new(0f, 1f, 3f);
        Assert.Equal((HostileProjectileResolution.Hit, companion.Role.Id), Shoot());
        // On the same spot the distance cannot decide, and the hero is taken.
        companion.Position = hero.Position;
        Assert.Equal((HostileProjectileResolution.Hit, HeroRoleId.Ridu), Shoot());
        companion.Position = new(0f, 1f, 3f);
        fight.Press(Key.LeftShift);
        // The hero is now in front of the companion, in a dash. The dodge ends the shot: it does
        // not go on to the companion at z = 3.
        hero.Position = new(0f, 1f, 4f);
        Assert.Equal((HostileProjectileResolution.Dodged, HeroRoleId.Ridu), Shoot());
        companion.TakeDamage(1000f);
        hero.Position = new(5f, 1f, 0f);
        Assert.Equal((HostileProjectileResolution.None, (HeroRoleId?)null), Shoot());
        // All four shots are recorded, even the last, which found nobody.
        Assert.Equal((4, 4), (fight.Game.HostileAttackRecordCount, fight.Game.LatestHostileAttack.Sequence));

        (HostileProjectileResolution, HeroRoleId?) Shoot()
            => (fight.Game.DamageFirstPartyAlongSegment(new(0f, 1.45f, 6f), new(0f, 1.45f, -1f), 0.5f, 1f, out var client, out var role),
                client == CoopNetworkPlayer.Nobody ? role : throw new InvalidOperationException("Nobody plays over the network."));
    }

    /// <summary>Height saves no hero from what happens on the floor, but it does save companions.</summary>
    [Fact]
    public void CirclesReachWhoeverStandsInThemAndNobodyWhoLies()
    {
        using var fight = new HeroFight(companions: true);
        var (hero, near, far) = (fight.Hero, fight.Game.Companions[0], fight.Game.Companions[1]);
        near.Position = new(0.5f, 1f, 0f);
        far.Position = new(5f, 1f, 0f);

        // Near is 0.5 m aside and 1 m up, about 1.12 m from the centre, so 0.9 misses and 1.2
        // hits. The hero is just as high but is hit both times.
        fight.Game.DamagePartyInRadius(Vector3.Zero, 0.9f, 10f);
        Assert.Equal((true, false, false), (IsHurt(), near.HealthFraction < 1f, far.HealthFraction < 1f));
        fight.Game.DamagePartyInRadius(Vector3.Zero, 1.2f, 10f);
        Assert.Equal((true, false), (near.HealthFraction < 1f, far.HealthFraction < 1f));
        Assert.Equal(2, fight.Game.CountPartyMembersInRadius(Vector3.Zero, 1.2f));
        // Starts at x = -1 and runs 8 m along X, so it passes far at x = 5.
        fight.Game.DamagePartyInLine(new(-1f, 0f, 0f), Vector3.UnitX, 8f, 0.5f, 10f);
        Assert.True(far.HealthFraction < 1f);

        // The 1 is a share of full health and not a point, as it makes up for losses of 10 and
        // more.
        fight.Game.RestorePartyInRadius(Vector3.Zero, 9f, 1f);
        Assert.Equal((false, 1f, 1f), (IsHurt(), near.HealthFraction, far.HealthFraction));

        hero.TakeDamage(1000f);
        near.TakeDamage(1000f);
        // Those who are down are not counted, and healing the circle does not raise them.
        Assert.Equal(0, fight.Game.CountPartyMembersInRadius(Vector3.Zero, 1.2f));
        fight.Game.RestorePartyInRadius(Vector3.Zero, 1.2f, 1f);
        Assert.True(hero.IsDowned && near.IsDowned);

        bool IsHurt() => hero.Health < hero.MaxHealth;
    }
}
