using System.Runtime.CompilerServices;

namespace Tarnu.Engine;

/// <summary>
/// Interpolation that allocates nothing, for text that changes during play: <c>label.SetText(FrameText.Of($"{seconds:0.0}"))</c>.
/// The result holds until the next frame begins. Whoever needs it longer copies it, as a label does.
/// </summary>
public static class FrameText
{
    private const int Capacity = 8192; // several times what a frame writes

    [ThreadStatic] private static char[]? scratch;
    [ThreadStatic] private static int used;

    public static ReadOnlySpan<char> Of(scoped ref DefaultInterpolatedStringHandler text)
    {
        var room = Take(text.Text.Length);
        text.Text.CopyTo(room);
        text.Clear();
        return room;
    }

    public static ReadOnlySpan<char> Upper(ReadOnlySpan<char> text)
    {
        var room = Take(text.Length);
        text.ToUpperInvariant(room);
        return room;
    }

    internal static void BeginFrame() => used = 0;

    private static Span<char> Take(int length)
    {
        // A full scratch is replaced and never overwritten, because its texts may still be in use.
        if (scratch == null || used + length > scratch.Length)
            (scratch, used) = (new char[Math.Max(length, Capacity)], 0);
        used += length;
        return scratch.AsSpan(used - length, length);
    }
}
