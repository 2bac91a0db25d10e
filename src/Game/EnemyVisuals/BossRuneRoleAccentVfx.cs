namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The sign of a role around the hero who met a boss rune.</summary>
public sealed class BossRuneRoleAccentVfx : Component
{
    public static float LastPresentationAge => 0f;
    public static float MaximumPresentationAge => 0f;
    public static int LateSpawnsSkipped => 0;

    public static bool Spawn(CharacterVisual? visual, HeroRoleId role, Color color, float duration,
        float presentationAge) => false;
}
