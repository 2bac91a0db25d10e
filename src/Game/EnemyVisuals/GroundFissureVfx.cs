namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>A glowing crack that runs over the ground.</summary>
public sealed class GroundFissureVfx : Component
{
    public static void Play(Vector3 origin, Vector3 direction, float length, float width, Color warningColor,
        float presentationAge) { }
}
