namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    public static bool HeroIntroEnemiesHidden => false;
    public static int HeroIntroHiddenVisualCount => 0;
    public static int ForegroundPriorityApplications => 0;
    public bool TargetPriorityHighlighted { get; private set; }
    public bool ForegroundAttenuated { get; private set; }
    public float ForegroundVisibility { get; private set; } = 1f;
    public int ForegroundPriorityRendererCount => 0;
    public int ForegroundFallbackHiddenRendererCount => 0;
    public int ForegroundDitherRendererCount => 0;
    public int ForegroundCameraInsideRendererCount => 0;
    public int ForegroundShadowDisabledRendererCount => 0;
    public int ForegroundShadowSuppressedRendererCount => 0;
    public int ForegroundPriorityActiveCount => 0;

    /// <summary>Holds every enemy body still for the length of a heavy blow.</summary>
    public static void SetCombatPresentationPaused(bool value) { }

    /// <summary>Hides every enemy for the introduction of the hero, also those that appear meanwhile.</summary>
    public static void SetHeroIntroEnemiesHidden(bool value) { }

    /// <summary>Fades the bodies that stand between the camera and what the player has to see.</summary>
    public static void RefreshForegroundPriority(Vector3 cameraPosition, List<Vector3> protectedFocuses,
        EnemyVisual? protectedTarget) { }

    /// <summary>Whether an enemy that matters right now hides a point from the camera.</summary>
    public static bool ProtectedEnemyOccludes(Vector3 cameraPosition, Vector3 focus, EnemyVisual? protectedTarget)
        => false;

    public void SetPresentationPaused(bool value) { }
    public void SetVisibilityHighlight(bool value) { }
}
