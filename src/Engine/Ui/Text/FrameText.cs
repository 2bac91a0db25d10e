using System.Runtime.CompilerServices;

namespace Tarnu.Engine;

/// <summary>
/// Interpolation that allocates nothing, for text that changes during play: <c>label.SetText(FrameText.Of($"{seconds:0.0}"))</c>.
/// The result holds until the next frame begins. Whoever needs it longer copies it, as a label does.
/// </summary>
[InterpolatedStringHandler]
public ref struct FrameText
{
    private const int Capacity = 16_384; // several times what a frame writes
    private const int LongestNumber = 64;

    [ThreadStatic] private static char[]? scratch;
    [ThreadStatic] private static int used;

    private ReadOnlySpan<char> written;

    public FrameText(int literalLength, int formattedCount) { }

    public static ReadOnlySpan<char> Of(FrameText text) => text.written;

    public static ReadOnlySpan<char> Upper(ReadOnlySpan<char> text)
    {
        var room = Take(text.Length);
        text.ToUpperInvariant(room);
        return room;
    }

    public void AppendLiteral(string text) => AppendFormatted(text);

    public void AppendFormatted<T>(T number, string? format = null) where T : struct, ISpanFormattable
    {
        Span<char> digits = stackalloc char[LongestNumber];
        number.TryFormat(digits, out var length, format, provider: null);
        AppendFormatted(digits[..length]);
    }

    public void AppendFormatted(scoped ReadOnlySpan<char> text)
    {
        // The text grows in place, unless one of its holes has written a text of its own behind it.
        if (scratch.AsSpan(0, used).Overlaps(written, out var start) && start + written.Length == used)
            used = start;
        var room = Take(written.Length + text.Length);
        written.CopyTo(room);
        text.CopyTo(room[written.Length..]);
        written = room;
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
