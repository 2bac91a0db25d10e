namespace Tarnu.Engine;

/// <summary>What System.Numerics leaves open: safe normalising, turning, and the ground plane.</summary>
public static class Vectors
{
    public static readonly Vector3 Up = Vector3.UnitY;
    public static readonly Vector3 Forward = Vector3.UnitZ;
    public static readonly Vector3 Right = Vector3.UnitX;

    /// <summary>The direction of a vector, or zero when it is too short to have one.</summary>
    public static Vector3 Normalized(this Vector3 v)
    {
        var length = v.Length();
        return length > Maths.Tiny ? v / length : Vector3.Zero;
    }

    /// <inheritdoc cref="Normalized(Vector3)"/>
    public static Vector2 Normalized(this Vector2 v)
    {
        var length = v.Length();
        return length > Maths.Tiny ? v / length : Vector2.Zero;
    }

    /// <summary>The vector without its height.</summary>
    public static Vector3 Flat(this Vector3 v) => new(v.X, 0f, v.Z);

    /// <summary>The direction over the ground, with a length of 1. Where there is hardly any, the other one.</summary>
    public static Vector3 FlatDirection(this Vector3 v, Vector3 otherwise)
        => v.Flat().LengthSquared() >= 0.01f ? v.Flat().Normalized() : otherwise;

    /// <summary>Turned about the up axis, forward toward the right.</summary>
    public static Vector3 Turned(this Vector3 v, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return new(v.X * cos + v.Z * sin, v.Y, v.Z * cos - v.X * sin);
    }

    public static Vector3 WithY(this Vector3 v, float y) => new(v.X, y, v.Z);

    /// <summary>The distance on the ground plane.</summary>
    public static float FlatDistance(Vector3 a, Vector3 b) => (a - b).Flat().Length();

    public static Vector3 ClosestOnSegment(Vector3 from, Vector3 to, Vector3 point)
    {
        var way = to - from;
        var square = way.LengthSquared();
        return square <= 0.000001f ? from : Lerp(from, to, Vector3.Dot(point - from, way) / square);
    }

    public static Vector3 Lerp(Vector3 from, Vector3 to, float t) => Vector3.Lerp(from, to, Maths.Clamp01(t));

    public static Vector3 ClampLength(Vector3 v, float max)
    {
        var length = v.Length();
        return length > max ? v * (max / length) : v;
    }

    public static Vector2 ClampLength(Vector2 v, float max)
    {
        var length = v.Length();
        return length > max ? v * (max / length) : v;
    }

    public static Vector3 MoveTowards(Vector3 current, Vector3 target, float maxDelta)
    {
        var way = target - current;
        var length = way.Length();
        return length <= maxDelta || length < Maths.Tiny ? target : current + way * (maxDelta / length);
    }

    /// <summary>The angle between two directions in degrees; 0 when one has no length.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0f : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1f, 1f)) * Maths.RadiansToDegrees;
    }

    /// <summary>Turns a direction toward another and blends the lengths. Opposite directions turn about world up.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float t) => SlerpUnclamped(from, to, Maths.Clamp01(t));

    /// <inheritdoc cref="Slerp(Vector3,Vector3,float)"/>
    public static Vector3 SlerpUnclamped(Vector3 from, Vector3 to, float t)
    {
        float fromLength = from.Length(), toLength = to.Length();
        if (fromLength < Maths.Tiny || toLength < Maths.Tiny)
            return from + (to - from) * t;

        Vector3 a = from / fromLength, b = to / toLength;
        var length = fromLength + (toLength - fromLength) * t;
        var radians = MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1f, 1f));
        if (radians < 0.001f)
            return (a + (b - a) * t).Normalized() * length;

        return Vector3.Transform(a, Quaternion.CreateFromAxisAngle(TurnAxis(a, b), radians * t)) * length;
    }

    /// <summary>A vector as data files write it; null unless there are three numbers.</summary>
    public static Vector3? From(float[]? numbers) => numbers is [var x, var y, var z] ? new(x, y, z) : null;

    /// <summary>Turns a vector toward another by at most some degrees. It keeps its length.</summary>
    public static Vector3 RotateTowards(Vector3 current, Vector3 target, float maxDegrees)
    {
        float currentLength = current.Length(), targetLength = target.Length();
        if (currentLength < Maths.Tiny || targetLength < Maths.Tiny)
            return current;

        var angle = Angle(current, target);
        if (angle < 0.0001f || maxDegrees >= angle)
            return target / targetLength * currentLength;

        return SlerpUnclamped(current / currentLength, target / targetLength, maxDegrees / angle) * currentLength;
    }

    private static Vector3 TurnAxis(Vector3 a, Vector3 b)
    {
        var axis = Vector3.Cross(a, b).Normalized();
        if (axis != Vector3.Zero)
            return axis;

        // Exactly opposite: about world up, unless the vectors themselves are vertical.
        axis = (Up - a * Vector3.Dot(Up, a)).Normalized();
        return axis != Vector3.Zero ? axis : Right;
    }
}
