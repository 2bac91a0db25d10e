namespace Pellwicks.Tovrin.UiRun;

/// <summary>
/// A text made of values. It is written once for each set of values, so that a screen can ask in every frame and a countdown
/// allocates only the first time that it runs. The text must depend on nothing but the values.
/// </summary>
internal sealed class Readout<T>(Func<T, string> write) where T : IEquatable<T>
{
    private const int MostKept = 2048;

    private readonly Dictionary<T, string> written = [];
    private T known = default!;
    private string? text;

    public string Of(T values)
    {
        if (text != null && known.Equals(values))
            return text;
        known = values;
        if (written.TryGetValue(values, out text))
            return text;
        if (written.Count == MostKept)
            written.Clear();
        return text = written[values] = write(values);
    }
}

internal static class Readout
{
    private const float AlmostNothing = 0.01f;

    /// <summary>
    /// Seconds as far as a text with one decimal shows them. What is left of a wait is never taken for its end.
    /// </summary>
    public static float Tenths(float seconds) => seconds <= 0f ? 0f : MathF.Max(MathF.Round(seconds, 1), AlmostNothing);

    /// <summary>A progress from 0 to 1 as far as a text in whole percent shows it. Only what is done is 1.</summary>
    public static float Percent(float progress) => progress >= 1f ? 1f : MathF.Min(MathF.Round(progress, 2), 0.99f);
}
