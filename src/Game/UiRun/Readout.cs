namespace Pellwicks.Tovrin.UiRun;

/// <summary>
/// A string that is written anew only when its values change, so that a screen can ask in every frame. It must depend on nothing but
/// the values. For text that seldom changes: what ticks is written with <see cref="FrameText"/>.
/// </summary>
internal sealed class Readout<T>(Func<T, string> write) where T : IEquatable<T>
{
    private T known = default!;
    private string? text;

    public string Of(T values)
    {
        if (text == null || !known.Equals(values))
            (known, text) = (values, write(values));
        return text;
    }
}
