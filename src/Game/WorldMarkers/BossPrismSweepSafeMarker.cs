namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The place where a prism sweep does no harm, and the way there.</summary>
public sealed class BossPrismSweepSafeMarker : Component
{
    public static int ActiveCount => 0;
    public static int LastRouteChevronCount => 0;
    public static Vector3 LastSafePosition => default;
    public static string LastQuadrant => "";

    /// <summary>The place lies on another danger.</summary>
    public bool FloorConflict { get; private set; }

    /// <summary>The place lies outside the arena.</summary>
    public bool ArenaConflict { get; private set; }

    public bool ArrivalConfirmed { get; private set; }
    public bool PlayerInsideSweep { get; private set; }
    public bool GuidanceBlocked => FloorConflict || ArenaConflict;
    public bool Active => false;
    public bool SafetyLost => false;

    public static bool IsInsidePlayableArena(Vector3 position) => position.X * position.X + position.Z * position.Z <= 9.5f * 9.5f;

    public void Configure(EnemyAgent target) { }

    /// <param name="quadrant">"NE", "SE", "NW" or "SW".</param>
    public Vector3 ResolveSafePosition(Vector3 center, Vector3 direction, Vector3 playerPosition, out string quadrant)
    {
        quadrant = "NE";
        return center;
    }

    public void Present(Vector3 safePosition, Vector3 playerPosition, string quadrant) { }
    public void Refresh(Vector3 safePosition, Vector3 playerPosition, string quadrant) { }
    public void Cancel() { }
    public void CompletePresentation() { }
}
