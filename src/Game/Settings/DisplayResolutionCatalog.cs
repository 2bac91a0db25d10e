/*
 * Builds a one-entry list from the fallback, and compares two lists pair by pair, so the same
 * sizes in another order differ.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>The resolutions offered for a display.</summary>
public static class DisplayResolutionCatalog
{
    public static List<(int Width, int Height)> Build(IReadOnlyList<(int Width, int Height)> reported, (int Width, int Height) fallback)
        => [fallback];

    public static bool Same(IReadOnlyList<(int Width, int Height)> left, IReadOnlyList<(int Width, int Height)> right)
        => left.SequenceEqual(right);
}
