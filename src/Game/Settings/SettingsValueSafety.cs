namespace Pellwicks.Tovrin.Settings;

/// <summary>Guards values that come from outside the code.</summary>
public static class SettingsValueSafety
{
    /// <summary>The value within its limits, or the fallback when it is NaN or infinite.</summary>
    public static float FiniteRange(float value, float fallback, float minimum, float maximum)
        => float.IsFinite(value) ? Math.Clamp(value, minimum, maximum) : fallback;

    /// <summary>The index of the resolution nearest to a size, 0 for an empty list.</summary>
    public static int ClosestResolution(IReadOnlyList<(int Width, int Height)> resolutions, int width, int height,
        (int Width, int Height) fallback)
    {
        if (width <= 0 || height <= 0)
            (width, height) = (Math.Max(fallback.Width, 1), Math.Max(fallback.Height, 1));
        var (nearest, best) = (0, long.MaxValue);
        for (var i = 0; i < resolutions.Count; i++)
        {
            var distance = Math.Abs((long)resolutions[i].Width - width) + Math.Abs((long)resolutions[i].Height - height);
            if (distance < best)
                (nearest, best) = (i, distance);
        }

        return nearest;
    }
}
