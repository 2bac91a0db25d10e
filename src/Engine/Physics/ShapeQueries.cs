namespace Tarnu.Engine;

/// <summary>All points within a radius of a line between two ends.</summary>
public readonly record struct CapsuleShape(Vector3 Bottom, Vector3 Top, float Radius);

/// <summary>Where bodies meet a collider. Every collider is convex, so its closest point is all that these need to know of it.</summary>
public static class ShapeQueries
{
    private const float Touching = 1e-4f; // metres
    private const int MostSteps = 200;

    public static bool Overlaps(this Collider collider, in CapsuleShape capsule) => Gap(collider, capsule, Vector3.Zero, out _, out _) < 0f;

    /// <summary>Moves a capsule along a way until it touches the collider. The hit's distance is how far it got.</summary>
    public static bool Sweep(this Collider collider, in CapsuleShape capsule, Vector3 direction, float length, out RayHit hit)
    {
        direction = direction.Normalized();
        var distance = 0f;
        for (var step = 0; step < MostSteps && distance <= length; step++)
        {
            var gap = Gap(collider, capsule, direction * distance, out var point, out var normal);
            var approach = -Vector3.Dot(direction, normal);
            if (approach <= 0f)
                break;
            if (gap <= Touching)
            {
                hit = new(collider, point, normal, distance);
                return true;
            }

            distance += gap / approach; // the whole collider lies behind the plane at its closest point
        }

        hit = default;
        return false;
    }

    /// <summary>Whether the convex body around some points shares a place with the collider.</summary>
    public static bool OverlapsHull(this Collider collider, ReadOnlySpan<Vector3> corners)
    {
        // A point of the hull walks toward the collider, until it is inside or a plane is found that parts the two.
        var inHull = corners[0];
        for (var step = 0; step < MostSteps; step++)
        {
            var closest = collider.ClosestPoint(inHull);
            var away = inHull - closest;
            if (away.Length() <= Touching)
                return true;
            var nearest = corners[0];
            foreach (var corner in corners)
                if (Vector3.Dot(corner - nearest, away) < 0f)
                    nearest = corner;
            if (Vector3.Dot(nearest - closest, away) > 0f)
                return false;
            inHull = Vectors.ClosestOnSegment(inHull, nearest, closest);
        }

        return true; // they graze each other
    }

    /// <summary>Metres between the two surfaces; negative where they overlap.</summary>
    private static float Gap(Collider collider, in CapsuleShape capsule, Vector3 offset, out Vector3 point, out Vector3 normal)
    {
        const int Narrowings = 32;
        Vector3 low = capsule.Bottom + offset, high = capsule.Top + offset;
        for (var i = 0; i < Narrowings; i++) // along a line, the distance to a convex shape has one minimum
        {
            Vector3 lower = Vector3.Lerp(low, high, 1f / 3f), upper = Vector3.Lerp(low, high, 2f / 3f);
            if (Vector3.DistanceSquared(lower, collider.ClosestPoint(lower)) <= Vector3.DistanceSquared(upper, collider.ClosestPoint(upper)))
                high = upper;
            else
                low = lower;
        }

        point = collider.ClosestPoint(low);
        normal = (low - point).Normalized();
        return Vector3.Distance(low, point) - capsule.Radius;
    }
}
