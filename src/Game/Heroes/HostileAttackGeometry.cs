namespace Pellwicks.Tovrin.Heroes;

/// <summary>Whether attacks reach a point. All but the segment look at the ground only, so that height never saves anyone.</summary>
public static class HostileAttackGeometry
{
    private const float Short = 0.0001f; // squared length of a direction that points nowhere

    public static bool InsideCircle(Vector3 point, Vector3 origin, float radius)
        => (point - origin).Flat().LengthSquared() <= radius * radius;

    public static bool InsideLine(Vector3 point, Vector3 origin, Vector3 direction, float length, float halfWidth)
    {
        direction = direction.Flat();
        if (direction.LengthSquared() <= Short)
            return false;

        direction = Vector3.Normalize(direction);
        var offset = (point - origin).Flat();
        var along = Vector3.Dot(offset, direction);
        return along >= 0f && along <= length
            && (offset - direction * along).LengthSquared() <= halfWidth * halfWidth;
    }

    /// <summary>Whether a moving thing passes a point within the radius, in all three dimensions.</summary>
    /// <param name="progress">Where on the way it comes closest, from 0 to 1.</param>
    public static bool SegmentHitProgress(Vector3 from, Vector3 to, Vector3 point, float radius, out float progress)
    {
        var way = to - from;
        var square = way.LengthSquared();
        progress = square <= Short ? 0f : Maths.Clamp01(Vector3.Dot(point - from, way) / square);
        return (point - (from + way * progress)).LengthSquared() <= radius * radius;
    }

    /// <summary>Whether a walk over the ground crosses a line attack, or passes its outline closer than the reserve.</summary>
    public static bool SegmentIntersectsLine(
        Vector3 from, Vector3 to, Vector3 origin, Vector3 direction, float length, float halfWidth, float reserve)
    {
        direction = direction.Flat();
        if (direction.LengthSquared() <= Short)
            return false;

        direction = Vector3.Normalize(direction);
        var side = new Vector3(-direction.Z, 0f, direction.X);
        from = from.Flat();
        to = to.Flat();
        origin = origin.Flat();

        float enter = 0f, leave = 1f;
        if (Narrow(Vector3.Dot(from - origin, direction), Vector3.Dot(to - from, direction), 0f, length, ref enter, ref leave)
            && Narrow(Vector3.Dot(from - origin, side), Vector3.Dot(to - from, side), -halfWidth, halfWidth, ref enter, ref leave))
            return true;
        if (reserve <= 0f)
            return false;

        var a = origin - side * halfWidth;
        var b = origin + side * halfWidth;
        var c = b + direction * length;
        var d = a + direction * length;
        return SegmentsWithinReserve(from, to, a, b, reserve)
            || SegmentsWithinReserve(from, to, b, c, reserve)
            || SegmentsWithinReserve(from, to, c, d, reserve)
            || SegmentsWithinReserve(from, to, d, a, reserve);
    }

    /// <summary>Whether an end of one segment comes close to the other. A plain crossing is not noticed.</summary>
    public static bool SegmentsWithinReserve(Vector3 from, Vector3 to, Vector3 edgeFrom, Vector3 edgeTo, float reserve)
        => SegmentHitProgress(from, to, edgeFrom, reserve, out _)
            || SegmentHitProgress(from, to, edgeTo, reserve, out _)
            || SegmentHitProgress(edgeFrom, edgeTo, from, reserve, out _)
            || SegmentHitProgress(edgeFrom, edgeTo, to, reserve, out _);

    public static bool InsideTimeWindow(double time, double start, double end) => start <= time && time < end;

    /// <summary>Keeps the part of the way on which one coordinate lies between the bounds. False when none is left.</summary>
    private static bool Narrow(float start, float change, float low, float high, ref float enter, ref float leave)
    {
        if (MathF.Abs(change) < 0.000001f)
            return start >= low && start <= high;
        var first = (low - start) / change;
        var second = (high - start) / change;
        enter = MathF.Max(enter, MathF.Min(first, second));
        leave = MathF.Min(leave, MathF.Max(first, second));
        return enter <= leave;
    }
}
