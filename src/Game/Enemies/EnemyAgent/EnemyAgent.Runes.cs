namespace Pellwicks.Tovrin.Enemies;

// Throwing runes.
public sealed partial class EnemyAgent
{
    private const float RuneSpeed = 8f;
    private const float RuneSeconds = 1.4f;

    private void FireRune(Vector3 direction, float baseDamage)
        => FireRune(direction, baseDamage, RuneSpeed, RuneSeconds, target: null, volleySlot: NetworkEnemyAgent.NoVolleySlot,
            volleySequence: 0, plan: default, launchSlot: 0);

    /// <param name="target">The hero that the rune is meant for, if any.</param>
    /// <param name="plan">Where the runes of a volley aim. The empty plan leaves the direction as it is.</param>
    private void FireRune(
        Vector3 direction, float baseDamage, float speed, float lifetime, Component? target, byte volleySlot, int volleySequence,
        BossRuneLaunchPlan plan, int launchSlot)
    {
        Body?.StopRuneCharge();
        var origin = Body?.GetAttackReleasePosition(direction) ?? Position + Vectors.Up + direction * 0.6f;
        if (plan.Count > 0)
            direction = plan.DirectionFrom(launchSlot, origin);

        var damage = DifficultyMultiplier * baseDamage;
        if (Twin is { IsSpawned: true, IsServer: true } twin)
            twin.SpawnRuneProjectile(Game!, origin, direction, damage, speed, lifetime, ClientOf(target),
                target.Exists() ? RoleOf(target) : null, volleySlot, volleySequence, preserveLockedPitch: plan.Count > 0);
        else
            EnemyProjectile.SpawnTuned(Game!, origin, direction, damage, speed, lifetime);
    }

    /// <summary>The player whose hero it is, as the session numbers them.</summary>
    private ulong ClientOf(Component? hero) => NetworkPlayerOf(hero)?.OwnerClientId ?? CoopNetworkPlayer.Nobody;

    private static CoopNetworkPlayer? NetworkPlayerOf(Component? hero) => hero switch
    {
        CoopNetworkPlayer player => player,
        PlayerHero => OwnNetworkPlayer(),
        _ => null,
    };
}
