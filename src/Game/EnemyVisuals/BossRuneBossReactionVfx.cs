namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Shapes that flare at a boss's core when one of its runes has ended.</summary>
public sealed class BossRuneBossReactionVfx : Component
{
    public static float LastPresentationAge => 0f;
    public static float MaximumPresentationAge => 0f;
    public static int LateSpawnsSkipped => 0;

    public static bool Spawn(EnemyVisual? visual, BossRuneBossReaction reaction, Color roleColor,
        Vector3 resolutionPoint, float presentationAge) => false;
}
