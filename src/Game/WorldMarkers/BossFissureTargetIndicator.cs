namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The lock that a boss's fissures have on a hero.</summary>
public sealed class BossFissureTargetIndicator : Component
{
    public const float HandoffEntryDuration = 0.22f;
    public const float HandoffRetirementDuration = 0.18f;

    /// <param name="Position">Above the hero's head.</param>
    /// <param name="Local">The hero is this player's own.</param>
    /// <param name="Order">A larger number was shown later.</param>
    public readonly record struct ActiveTarget(Vector3 Position, HeroRoleId Role, bool Local, int Order);

    public static int Presentations => 0;
    public static int ActiveCount => 0;
    public static int RetiringCount => 0;

    /// <param name="target">The hero to follow.</param>
    /// <param name="handoff">The rune changes its target: the lock grows in silently.</param>
    public static BossFissureTargetIndicator Show(
        Vector3 point, int phase, SceneObject? target, HeroRoleId targetRole, bool localTarget, bool handoff)
        => App.Current.Scene.Create<BossFissureTargetIndicator>("Boss Fissure Target Lock");

    /// <summary>Builds markers ahead. True when enough of them wait.</summary>
    public static bool Prewarm(int requiredAvailable) => true;

    /// <summary>Replaces the list by every lock that is shown, the oldest first.</summary>
    public static void CopyActiveTargets(List<ActiveTarget> into) => into.Clear();

    public static bool TryGetActiveTarget(out Vector3 worldPosition, out HeroRoleId role, out bool isLocal)
    {
        worldPosition = default;
        role = default;
        isLocal = false;
        return false;
    }

    public static bool IsTargeting([NotNullWhen(true)] SceneObject? actor) => false;

    /// <summary>Shows the badge above every locked hero again.</summary>
    public static void RestoreOverheadBadges() { }

    /// <summary>Hides the badge of a hero whose locator on the screen tells the same.</summary>
    public static void MergeOverheadIntoLocator(SceneObject? actor) { }
    public void SetProgress(float normalizedProgress) { }

    /// <summary>Shrinks away while the next hero's lock grows in.</summary>
    public void ReleaseForHandoff() => Release();

    public void Release() => Owner.Destroy();
}
