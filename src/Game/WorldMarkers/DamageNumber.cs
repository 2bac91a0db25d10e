namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>A number that rises from a hit. Quick hits on the same body add up in one.</summary>
public sealed class DamageNumber : Component
{
    public const float GroupWindowSeconds = 0.18f;

    public static float LastCameraFacingDot => 0f;

    /// <param name="callout">A word above the number, such as "WEAK".</param>
    /// <returns>The number that shows the damage, or none when there is nothing to show.</returns>
    public static DamageNumber? Spawn(Vector3 position, float damage, Color color, bool emphasized, string? callout,
        SceneObject? recipient) => null;

    /// <summary>The part of the screen that a body's numbers cover, in pixels.</summary>
    public static bool TryRecipientPresentationEnvelope(SceneObject? recipient, Camera? camera, out Rect envelope)
    {
        envelope = default;
        return false;
    }
}
