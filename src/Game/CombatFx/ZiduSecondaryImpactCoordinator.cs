namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Gathers the enemies that one shield swing struck, and shows them as one wave.</summary>
public sealed class ZiduSecondaryImpactCoordinator : Component
{
    public static bool Enqueue(ulong sourceClientId, int actionSequence, ulong targetNetworkObjectId, Vector3 origin,
        Vector3 point, Vector3 direction, Color color, float age) => false;

    public static void EnsureInstance() { }
}
