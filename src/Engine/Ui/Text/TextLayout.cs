using System.Runtime.InteropServices;
using System.Text;

namespace Tarnu.Engine;

/// <summary>
/// A text broken into lines. Asking again with the same text, style and width costs a comparison.
/// Korean and Latin wrap at spaces, Japanese and Chinese also between words, and words that fit no line wherever they must.
/// </summary>
internal sealed class TextLayout
{
    public readonly record struct Line(int Start, int End, float Width);

    /// <summary>A character, and how far it stands from the first one.</summary>
    private readonly record struct Place(int Index, float X);

    /// <summary>Where one line may end and the next begin.</summary>
    private readonly record struct Break(Place End, Place Next);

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

    /// <summary>The width of a single line up to a character.</summary>
    public float WidthUpTo(int end)
    {
        var width = 0f;
        foreach (var rune in Plain[..end].EnumerateRunes())
            width += Font.Find(rune.Value).Advance;
        return width * style.Size;
    }

    /// <summary>The character of a single line that begins nearest to a distance from its start, or the end of the text.</summary>
    public int IndexAt(float distance)
    {
        var (index, width) = (0, 0f);
        foreach (var rune in Plain.EnumerateRunes())
        {
            var advance = Font.Find(rune.Value).Advance;
            if ((width + 0.5f * advance) * style.Size >= distance)
                break;
            width += advance;
            index += rune.Utf16SequenceLength;
        }

        return index;
    }

    private void BreakLines()
    {
        lines.Clear();
        CutsWords = false;
        var text = Plain;
        var room = maxWidth / style.Size + 0.001f; // in shares of the font size, like all widths here
        var (start, end) = (default(Place), default(Place)); // of the line. Its end is without the spaces there
        var (gap, seam) = (default(Break), default(Break)); // the last ones between two words, and within one
        var x = 0f;
        var before = 0;
        for (var i = 0; i < text.Length;)
        {
            if (text[i] == '\n')
            {
                End(end);
                start = end = new(++i, x);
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

            var here = new Break(end, new(i, x));
            if (IsSpace(before) || BreaksBetween(before, rune.Value))
                (gap, seam) = IsWithinWord(before, rune.Value) ? (gap, here) : (here, seam);

            // What follows the last break moves to the next line. It may still be too long for it.
            while (x + advance - start.X > room && i > start.Index)
            {
                var isBetweenWords = gap.Next.Index > start.Index;
                CutsWords |= !isBetweenWords;
                var at = isBetweenWords ? gap : seam.Next.Index > start.Index ? seam : here;
                End(at.End);
                start = at.Next;
            }

            i += length;
            x += advance;
            (end, before) = (new(i, x), rune.Value);
        }

        End(end);

        void End(Place at) => lines.Add(new(start.Index, Math.Max(at.Index, start.Index), MathF.Max(at.X - start.X, 0f) * style.Size));
    }

    private static bool IsSpace(int c) => c is ' ' or '\t' or 0x3000;

    private static bool BreaksBetween(int before, int after)
        => (IsIdeographic(before) || IsIdeographic(after)) && !StaysWithNext(before) && !StaysWithLast(after);

    /// <summary>Between two kanji, two katakana, or a number and its unit, and before hiragana, with which most words end.</summary>
    private static bool IsWithinWord(int before, int after)
        => (IsKanji(before) && IsKanji(after)) || (IsKatakana(before) && IsKatakana(after)) || before is >= '0' and <= '9'
            || (IsHiragana(after) && !PartsWords(before));

    private static bool PartsWords(int c) => IsSpace(c) || c is 0x3001 or 0x3002 or 0x30fb or '!' or '?' or 0xff01 or 0xff1f;

    private static bool IsHiragana(int c) => c is >= 0x3041 and <= 0x309f;

    private static bool IsKanji(int c) => c is 0x3005 or >= 0x3400 and <= 0x9fff or >= 0xf900 and <= 0xfaff or >= 0x20000 and <= 0x3ffff;

    /// <summary>Without the middle dot, which parts words.</summary>
    private static bool IsKatakana(int c) => c is >= 0x30a1 and <= 0x30fa or >= 0x30fc and <= 0x30ff or >= 0x31f0 and <= 0x31ff;

    private static bool IsIdeographic(int c) => c is >= 0x2e80 and <= 0x30ff or >= 0x31f0 and <= 0x9fff or >= 0xf900 and <= 0xfaff
        or >= 0xff00 and <= 0xffef or >= 0x20000 and <= 0x3ffff;

    /// <summary>Opening brackets and the 第 of "second" never end a line.</summary>
    private static bool StaysWithNext(int c) => c is 0x7b2c
        or '(' or '[' or '"' or '<' or 0x3008 or 0x300a or 0x300c or 0x300e or 0x3010 or 0xff08 or 0xff3b;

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
