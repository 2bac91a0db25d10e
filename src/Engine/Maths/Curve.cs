namespace Tarnu.Engine;

/// <summary>A smooth curve through some keys, flat before the first and after the last. It never overshoots a key.</summary>
public sealed class Curve
{
    private readonly (float At, float Value)[] keys;
    private readonly float[] slopes;

    /// <param name="keys">At least one, in rising order.</param>
    public Curve(params (float At, float Value)[] keys)
    {
        if (keys.Length == 0)
            throw new ArgumentException("A curve needs a key.", nameof(keys));
        for (var i = 1; i < keys.Length; i++)
            if (!(keys[i].At > keys[i - 1].At))
                throw new ArgumentException("Give the keys of a curve in rising order.", nameof(keys));

        this.keys = keys;
        slopes = new float[keys.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var before = i > 0 ? SlopeAfter(i - 1) : SlopeAfter(0);
            var after = i < keys.Length - 1 ? SlopeAfter(i) : before;
            // At most three times the gentler side, and level at a peak: that keeps the curve between its keys.
            var gentler = MathF.Min(MathF.Abs(before), MathF.Abs(after));
            slopes[i] = before * after <= 0f ? 0f : Math.Clamp((before + after) * 0.5f, -3f * gentler, 3f * gentler);
        }
    }

    public static Curve One { get; } = new((0f, 1f));

    public float At(float t)
    {
        if (!(t > keys[0].At))
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            if (t >= keys[i].At)
                continue;
            var (from, to) = (keys[i - 1], keys[i]);
            var width = to.At - from.At;
            var x = (t - from.At) / width;
            float x2 = x * x, x3 = x2 * x;
            return from.Value * (2f * x3 - 3f * x2 + 1f) + to.Value * (3f * x2 - 2f * x3)
                + (slopes[i - 1] * (x3 - 2f * x2 + x) + slopes[i] * (x3 - x2)) * width;
        }

        return keys[^1].Value;
    }

    private float SlopeAfter(int key) => keys.Length < 2 ? 0f
        : (keys[key + 1].Value - keys[key].Value) / (keys[key + 1].At - keys[key].At);
}
