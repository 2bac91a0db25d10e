namespace Pellwicks.Tovrin.Settings;

/// <summary>The resolutions offered for a display.</summary>
public static class DisplayResolutionCatalog
{
    /// <summary>Each size once, the largest first. Displays report a size once for each refresh rate, and some report none.</summary>
    public static List<(int Width, int Height)> Build(IReadOnlyList<(int Width, int Height)> reported, (int Width, int Height) fallback)
    {
        var sizes = reported.Where(static size => size is { Width: > 0, Height: > 0 }).Distinct().OrderDescending().ToList();
        if (sizes.Count == 0)
            sizes.Add((Math.Max(fallback.Width, 1), Math.Max(fallback.Height, 1)));
        return sizes;
    }

    public static bool Same(IReadOnlyList<(int Width, int Height)> left, IReadOnlyList<(int Width, int Height)> right)
        => left.SequenceEqual(right);
}
