namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Where a party command points, on the ground.</summary>
public sealed class TacticalWorldPing : Component
{
    public static int NetworkVisualsSpawned => 0;

    /// <param name="target">The object to follow, if any.</param>
    /// <param name="networked">The command came from another player.</param>
    public static void Spawn(Vector3 position, Color color, string label, float duration, Vector3 direction,
        SceneObject? target, bool networked, NetworkPartyCommandKind commandKind) { }
}
