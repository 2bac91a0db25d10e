namespace Pellwicks.Tovrin.NetEnemies;

// Runes in flight.
public sealed partial class NetworkEnemyAgent
{
    public const byte NoVolleySlot = 255;

    /// <summary>Throws a rune that every player sees. Without a session it is an ordinary one.</summary>
    /// <param name="preserveLockedPitch">The rune aims up and down too.</param>
    public void SpawnRuneProjectile(
        TovrinGame game, Vector3 origin, Vector3 direction, float damage, float speed, float lifetime,
        ulong targetClientId = CoopNetworkPlayer.Nobody, HeroRoleId? targetRole = null, byte volleySlot = NoVolleySlot,
        int volleySequence = 0, bool preserveLockedPitch = false)
        => EnemyProjectile.SpawnTuned(game, origin, direction, damage, speed, lifetime);

    /// <summary>The host's rune has ended.</summary>
    public void ResolveRuneProjectile(
        int sequence, Vector3 point, bool hit, bool dodged, ulong resolvedClientId, HeroRoleId? resolvedRole)
    {
    }
}
