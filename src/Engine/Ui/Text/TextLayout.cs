using System.Runtime.InteropServices;
using System.Text;

namespace Tarnu.Engine;

/// <summary>
/// A text broken into lines. Asking again with the same text, style and width costs a comparison.
/// Korean and Latin wrap at spaces, Japanese and Chinese between characters, and words that fit no line wherever they must.
/// </summary>
internal sealed class TextLayout
{
    public readonly record struct Line(int Start, int End, float Width);

    private readonly List<Line> lines = [];
    private readonly List<(int Start, Color? Color)> colors = [];
    private readonly TextBuffer source = new();
    private readonly TextBuffer untagged = new();
    private TextStyle style;
    private float maxWidth;

    /// <summary>The text as it is drawn, without tags.</summary>
    public ReadOnlySpan<char> Plain => style.IsRich ? untagged.Span : source.Span;

    public ReadOnlySpan<Line> Lines => CollectionsMarshal.AsSpan(lines);
    public ReadOnlySpan<(int Start, Color? Color)> Colors => CollectionsMarshal.AsSpan(colors);
    public TextSize Size { get; private set; }
    public TextStyle Style => style;
    public UiFont Font { get; private set; } = null!;

    /// <summary>Whether a word had to be cut.</summary>
    public bool CutsWords { get; private set; }

    /// <summary>Rises with every new layout.</summary>
    public int Version { get; private set; }

    public float LinePitch => (UiFont.Ascent + UiFont.Descent) * style.Size * style.LineSpacing;

    /// <param name="width">The room for each line, or infinity to break at line feeds only.</param>
    public TextSize Update(ReadOnlySpan<char> text, in TextStyle style, float width)
    {
        if (!source.Set(text) && Version > 0 && maxWidth == width && this.style == style)
            return Size;

        colors.Clear();
        if (style.IsRich)
            RichText.Read(text, untagged, colors);
        (this.style, maxWidth) = (style, width);
        Font = style.Font ?? UiFont.Default;
        Version++;
        BreakLines();

        var widest = 0f;
        foreach (var line in lines)
            widest = MathF.Max(widest, line.Width);
        var height = (UiFont.Ascent + UiFont.Descent) * style.Size + (lines.Count - 1) * LinePitch;
        return Size = new(widest, height, lines.Count);
    }

    /// <summary>The width of a part of a line.</summary>
    public float WidthBetween(int start, int end)
    {
        var width = 0f;
        foreach (var rune in Plain[start..end].EnumerateRunes())
            width += Font.Find(rune.Value).Advance;
        return width * style.Size;
    }

    private void BreakLines()
    {
        lines.Clear();
        CutsWords = false;
        var text = Plain;
        var room = maxWidth / style.Size + 0.001f; // in shares of the font size, like all widths here
        int lineStart = 0, breakAt = -1, breakEnd = 0;
        float x = 0f, inked = 0f, breakX = 0f, breakInked = 0f; // inked: without the spaces at the end
        var inkEnd = 0;
        var before = 0;
        for (var i = 0; i < text.Length;)
        {
            if (text[i] == '\n')
            {
                End(inkEnd, inked);
                lineStart = inkEnd = ++i;
                x = inked = 0f;
                breakAt = -1;
                before = 0;
                continue;
            }

            Rune.DecodeFromUtf16(text[i..], out var rune, out var length);
            var advance = Font.Find(rune.Value).Advance;
            if (IsSpace(rune.Value))
            {
                i += length;
                x += advance;
                before = rune.Value;
                continue;
            }

            if (i > lineStart && (IsSpace(before) || BreaksBetween(before, rune.Value)))
                (breakAt, breakEnd, breakX, breakInked) = (i, inkEnd, x, inked);

            // What follows the last break moves to the next line. It may still be too long for it.
            while (x + advance > room && i > lineStart)
            {
                if (breakAt > lineStart)
                {
                    End(breakEnd, breakInked);
                    (lineStart, x, inked) = (breakAt, x - breakX, MathF.Max(inked - breakX, 0f));
                }
                else
                {
                    CutsWords = true;
                    End(inkEnd, inked);
                    (lineStart, x, inked) = (i, 0f, 0f);
                }

                breakAt = -1;
            }

            i += length;
            x += advance;
            (inked, inkEnd, before) = (x, i, rune.Value);
        }

        End(inkEnd, inked);

        void End(int end, float width) => lines.Add(new(lineStart, Math.Max(end, lineStart), width * style.Size));
    }

    private static bool IsSpace(int c) => c is ' ' or '\t' or 0x3000;

    private static bool BreaksBetween(int before, int after)
        => (IsIdeographic(before) || IsIdeographic(after)) && !StaysWithNext(before) && !StaysWithLast(after);

    private static bool IsIdeographic(int c) => c is >= 0x2e80 and <= 0x30ff or >= 0x31f0 and <= 0x9fff or >= 0xf900 and <= 0xfaff
        or >= 0xff00 and <= 0xffef or >= 0x20000 and <= 0x3ffff;

    /// <summary>Opening brackets never end a line.</summary>
    private static bool StaysWithNext(int c) => c is '(' or '[' or '"' or '<' or 0x3008 or 0x300a or 0x300c or 0x300e or 0x3010 or 0xff08 or 0xff3b;

    /// <summary>Closing punctuation, small kana and the long-vowel mark never begin a line.</summary>
    private static bool StaysWithLast(int c) => c switch
    {
        '.' or ',' or '!' or '?' or ':' or ';' or ')' or ']' or '"' or '>' or '%' or '/' or 0xb7 => true,
        0x3001 or 0x3002 or 0x3005 or 0x3009 or 0x300b or 0x300d or 0x300f or 0x3011 or 0x30fb or 0x30fc => true,
        0xff01 or 0xff05 or 0xff09 or 0xff0c or 0xff0e or 0xff1a or 0xff1b or 0xff1f or 0xff3d => true,
        0x3041 or 0x3043 or 0x3045 or 0x3047 or 0x3049 or 0x3063 or 0x3083 or 0x3085 or 0x3087 or 0x308e => true,
        0x30a1 or 0x30a3 or 0x30a5 or 0x30a7 or 0x30a9 or 0x30c3 or 0x30e3 or 0x30e5 or 0x30e7 or 0x30ee => true,
        _ => false,
    };
}
