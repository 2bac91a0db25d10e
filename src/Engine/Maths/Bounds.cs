namespace Tarnu.Engine;

/// <summary>A box along the axes.</summary>
public readonly record struct Bounds(Vector3 Center, Vector3 Size)
{
    public Vector3 Extents => Size * 0.5f;
    public Vector3 Min => Center - Extents;
    public Vector3 Max => Center + Extents;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    /// <summary>The smallest box that holds all points; an empty one at zero without any.</summary>
    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.Length == 0)
            return default;
        Vector3 min = points[0], max = min;
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return FromMinMax(min, max);
    }

    /// <summary>Grows each edge by the amount in total, half on either side.</summary>
    public Bounds Expand(float amount) => new(Center, Size + new Vector3(amount));

    public Bounds Encapsulate(Vector3 point) => FromMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public bool Contains(Vector3 point)
    {
        var away = Vector3.Abs(point - Center) - Extents;
        return away.X <= 0f && away.Y <= 0f && away.Z <= 0f;
    }

    public Vector3 ClosestPoint(Vector3 point) => Vector3.Clamp(point, Min, Max);

    public bool Intersects(Bounds other)
    {
        var gap = Vector3.Abs(other.Center - Center) - Extents - other.Extents;
        return gap.X <= 0f && gap.Y <= 0f && gap.Z <= 0f;
    }

    /// <summary>Whether a ray meets the box, and how far along its direction it enters. From inside that is 0 or less.</summary>
    public bool IntersectRay(Vector3 origin, Vector3 direction, out float distance)
    {
        float near = float.NegativeInfinity, far = float.PositiveInfinity;
        distance = 0f;
        Vector3 min = Min, max = Max;
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(direction[axis]) < 1e-12f)
            {
                if (origin[axis] < min[axis] || origin[axis] > max[axis])
                    return false;
                continue;
            }

            float a = (min[axis] - origin[axis]) / direction[axis], b = (max[axis] - origin[axis]) / direction[axis];
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
        }

        if (near > far || far < 0f)
            return false;

        distance = float.IsFinite(near) ? near : 0f;
        return true;
    }

    /// <summary>The box around this box after a transform.</summary>
    public Bounds Transform(in Matrix4x4 matrix)
    {
        var e = Extents;
        var extents = Vector4.Abs(matrix.X) * e.X + Vector4.Abs(matrix.Y) * e.Y + Vector4.Abs(matrix.Z) * e.Z;
        return new(Vector3.Transform(Center, matrix), extents.AsVector3() * 2f);
    }
}
