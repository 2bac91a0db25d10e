namespace Tarnu.Engine;

/// <summary>Arithmetic that games need every day. Nothing here yields NaN for finite input.</summary>
public static class Maths
{
    /// <summary>Vectors shorter than this have no direction.</summary>
    public const float Tiny = 0.00001f;

    public const float DegreesToRadians = MathF.PI / 180f;
    public const float RadiansToDegrees = 180f / MathF.PI;

    public static float Clamp01(float value) => value > 0f ? (value < 1f ? value : 1f) : 0f; // NaN gives 0

    public static float Lerp(float from, float to, float t) => from + (to - from) * Clamp01(t);

    public static float LerpUnclamped(float from, float to, float t) => from + (to - from) * t;

    /// <summary>How far the value lies between the two ends, 0 to 1; 0 when they are equal.</summary>
    public static float InverseLerp(float from, float to, float value)
        => from == to ? 0f : Clamp01((value - from) / (to - from));

    /// <summary>The smooth step over 0 to 1.</summary>
    public static float SmoothStep(float t)
    {
        t = Clamp01(t);
        return t * t * (3f - 2f * t);
    }

    /// <summary>1 at first, and from this share of the way smoothly down to 0, which it reaches at 1.</summary>
    public static float FadeOut(float t, float from) => 1f - SmoothStep((t - from) / (1f - from));

    /// <summary>Moves smoothly from one value to another while t goes from 0 to 1.</summary>
    public static float SmoothStep(float from, float to, float t) => from + (to - from) * SmoothStep(t);

    /// <summary>A value that eases from key to key.</summary>
    public static float Keys(float t, params ReadOnlySpan<(float At, float Value)> keys)
    {
        for (var i = 1; i < keys.Length; i++)
            if (t <= keys[i].At)
                return SmoothStep(keys[i - 1].Value, keys[i].Value, InverseLerp(keys[i - 1].At, keys[i].At, t));
        return keys[^1].Value;
    }

    public static float MoveTowards(float current, float target, float maxDelta)
        => MathF.Abs(target - current) <= maxDelta ? target : current + MathF.Sign(target - current) * maxDelta;

    /// <summary>The blend factor of exponential smoothing for one step: the same easing at every frame rate.</summary>
    public static float ShareOfWay(float rate, float dt) => Clamp01(1f - MathF.Exp(-rate * dt));

    /// <summary>Rounds halves to the even neighbour.</summary>
    public static int RoundToInt(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);

    /// <summary>A sum that stays at the largest integer instead of turning negative.</summary>
    public static int AddCapped(int total, long more) => (int)Math.Min(total + more, int.MaxValue);

    /// <summary>The value that an enum has for this number, or the nearest of its list. It has to count from 0 without gaps.</summary>
    public static T ClampTo<T>(int number) where T : struct, Enum => ListOf<T>.All[Math.Clamp(number, 0, ListOf<T>.All.Length - 1)];

    public static int CeilToInt(float value) => (int)MathF.Ceiling(value);

    /// <summary>The remainder that is never negative.</summary>
    public static float Repeat(float value, float length)
        => length <= 0f ? 0f : Math.Clamp(value - MathF.Floor(value / length) * length, 0f, length);

    public static float PingPong(float value, float length)
    {
        value = Repeat(value, length * 2f);
        return length - MathF.Abs(value - length);
    }

    public static bool IsFinite(Vector2 v) => float.IsFinite(v.X) && float.IsFinite(v.Y);

    public static bool IsFinite(Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);

    /// <summary>Moves a value toward its target like a critically damped spring, never past it.</summary>
    public static float SmoothDamp(float current, float target, ref float velocity, float smoothTime, float dt,
        float maxSpeed = float.PositiveInfinity)
    {
        var along = new Vector3(velocity, 0, 0);
        var result = SmoothDamp(new Vector3(current, 0, 0), new Vector3(target, 0, 0), ref along, smoothTime, dt, maxSpeed);
        velocity = along.X;
        return result.X;
    }

    /// <inheritdoc cref="SmoothDamp(float,float,ref float,float,float,float)"/>
    public static Vector3 SmoothDamp(Vector3 current, Vector3 target, ref Vector3 velocity, float smoothTime, float dt,
        float maxSpeed = float.PositiveInfinity)
    {
        if (dt <= 0f)
            return current;

        smoothTime = MathF.Max(0.0001f, smoothTime);
        var omega = 2f / smoothTime;
        var x = omega * dt;
        var decay = 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);

        var change = current - target;
        var maxChange = maxSpeed * smoothTime;
        var length = change.Length();
        if (length > maxChange)
            change *= maxChange / length;

        var reachable = current - change;
        var push = (velocity + omega * change) * dt;
        velocity = (velocity - omega * push) * decay;
        var result = reachable + (change + push) * decay;

        // Past the target: stop there instead of swinging back.
        if (Vector3.Dot(target - current, result - target) > 0f)
        {
            result = target;
            velocity = Vector3.Zero;
        }

        return result;
    }

    private static class ListOf<T> where T : struct, Enum
    {
        public static readonly T[] All = Enum.GetValues<T>();
    }
}
