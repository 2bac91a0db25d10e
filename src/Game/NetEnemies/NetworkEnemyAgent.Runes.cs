namespace Pellwicks.Tovrin.NetEnemies;

// Runes in flight.
public sealed partial class NetworkEnemyAgent
{
    public void SpawnRuneProjectile(in EnemyRune rune)
    {
    }

    /// <summary>The host's rune has ended.</summary>
    public void ResolveRuneProjectile(
        int sequence, Vector3 point, bool hit, bool dodged, ulong resolvedClientId, HeroRoleId? resolvedRole)
    {
    }
}
