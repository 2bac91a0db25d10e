namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The arc that passes a boss rune from one hero to the next.</summary>
public sealed class BossRuneHandoffVfx : Component
{
    public static int Presentations => 0;
    public static int CompletedPresentations => 0;
    public static int ActiveCount => 0;
    public static int PeakActiveCount => 0;
    public static int BudgetRejections => 0;
    public static int MaximumPointCount => 0;
    public static int RoleTransitionMask => 0;

    /// <summary>Follows the two heroes while they exist, and the two points otherwise.</summary>
    public static bool Spawn(SceneObject? previousTarget, SceneObject? nextTarget, Vector3 previousPoint,
        Vector3 nextPoint, HeroRoleId previousRole, HeroRoleId nextRole) => false;
}
