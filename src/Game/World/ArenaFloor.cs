namespace Pellwicks.Tovrin.World;

/// <summary>
/// The ground of the arena. The roots of heroes and enemies stand a metre above it: ranges and hits measure between roots, and
/// whatever is drawn on the ground asks here for its place.
/// </summary>
public static class ArenaFloor
{
    public const float Height = 0f;

    /// <summary>The place on the floor below a point.</summary>
    /// <param name="lift">Metres above the floor, so that flat marks don't sink into its plates.</param>
    public static Vector3 Below(Vector3 point, float lift = 0f) => point.WithY(Height + lift);
}
