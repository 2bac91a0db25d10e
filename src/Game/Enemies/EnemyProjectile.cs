namespace Pellwicks.Tovrin.Enemies;

/// <summary>An enemy's rune in flight. On clients it is only shown: the host decides what it hits.</summary>
public sealed class EnemyProjectile : Component
{
    /// <summary>A rune that hits heroes, of an enemy that is not on the network.</summary>
    public static void SpawnTuned(TovrinGame game, Vector3 position, Vector3 direction, float damage, float speed, float lifetime)
    {
    }

    /// <summary>A rune that hits heroes and reports its end to the enemy that threw it.</summary>
    public static void SpawnNetworked(
        TovrinGame game, Vector3 position, Vector3 direction, float damage, float speed, float lifetime,
        NetworkEnemyAgent owner, int sequence)
    {
    }

    /// <summary>The copy of a host's rune that was thrown some seconds ago.</summary>
    public static void SpawnReplicatedVisual(
        Vector3 origin, Vector3 direction, float speed, float elapsed, float lifetime, ulong ownerId, int sequence)
    {
    }

    /// <summary>Ends a copy as the host decided.</summary>
    public static void ResolveReplicatedVisual(ulong ownerId, int sequence, Vector3 point, bool hit, bool dodged)
    {
    }

    /// <summary>Takes away all copies of one enemy, and answers how many there were.</summary>
    public static int ReleaseReplicatedVisuals(ulong ownerId) => 0;

    /// <summary>Draws a boss's rune into the hero that stopped it. False when that is already over.</summary>
    public static bool PresentBossRuneSocketConvergence(
        HeroRoleId role, BossRuneCharacterReaction reaction, Vector3 resolutionPoint, Vector3 socketPoint, Vector3 travelDirection,
        float presentationAge) => false;

    /// <summary>Prepares at most one rune, so that a boss fight starts without a hitch. True when there are enough.</summary>
    public static bool Prewarm(int requiredAvailable) => true;

    /// <summary>Takes the rune out of flight, without any effect.</summary>
    public void Release()
    {
    }
}
