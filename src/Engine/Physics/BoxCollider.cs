/*
 * Answers closest-point and ray queries for a box, in the upright space around its middle into
 * which Collider turns points and rays.
 */
namespace Tarnu.Engine;

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;

    private Vector3 Extents => Vector3.Abs(Size) * Scale * 0.5f;

    protected override Vector3 Closest(Vector3 point) => Vector3.Clamp(point, -Extents, Extents);

    protected override bool Enter(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        var extents = Extents;
        normal = Vector3.Zero;
        if (!new Bounds(Vector3.Zero, extents * 2f).IntersectRay(origin, direction, out distance) || distance < 0f)
            return false;

        // The side of entry is the one whose plane the point reaches.
        var point = origin + direction * distance;
        // Zero on a plane the point reaches, negative inside it: extents (1, 1, 1) and point (1,
        // 0.2, 0) give (0, -0.8, -1), so X wins.
        var nearness = Vector3.Abs(point) - extents;
        var axis = nearness.X >= nearness.Y && nearness.X >= nearness.Z ? 0 : nearness.Y >= nearness.Z ? 1 : 2;
        normal[axis] = MathF.Sign(point[axis]);
        return true;
    }
}
