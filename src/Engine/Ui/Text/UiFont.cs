using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>
/// A typeface with everything that text layout asks of it. Widths are taken without hinting, so that lines break at the same
/// places at every scale. Characters that it lacks come from the fallback font.
/// </summary>
public sealed class UiFont
{
    /// <summary>
    /// All fonts share one line height, in shares of the font size. Otherwise a panel would change its layout with the language.
    /// </summary>
    internal const float Ascent = 0.95f;

    internal const float Descent = 0.25f;

    private const string DefaultPath = "Fonts/Pretendard/Pretendard-Medium";
    private const string FallbackPath = "Fonts/NotoCJK/NotoSansCJKjp-Regular"; // has nearly every character that players type
    private const int PageBits = 8;

    private static readonly Lazy<UiFont> OfSystem = new(static () => new(SKTypeface.Default, null));

    private readonly UiFont? fallback;
    private readonly Glyph[]?[] pages = new Glyph[0x110000 >> PageBits][];

    private UiFont(SKTypeface face, UiFont? fallback)
    {
        Face = face;
        this.fallback = fallback;
    }

    internal SKTypeface Face { get; }

    /// <summary>How a character is drawn: a glyph of one of the typefaces, its advance, and its offset within that.</summary>
    internal readonly record struct Glyph(UiFont? Source, ushort Id, float Advance, float Start = 0f);

    /// <summary>The font at a path of the running game's assets, or null when there is none.</summary>
    public static UiFont? Load(string path) => App.Current.Assets.Load(path, Open);

    /// <summary>What text is drawn with when it names no font.</summary>
    internal static UiFont Default => Load(DefaultPath) ?? OfSystem.Value;

    /// <summary>Whether the font or its fallback can draw the character.</summary>
    public bool Has(int codePoint) => Find(codePoint).Id != 0;

    internal Glyph Find(int codePoint)
    {
        var page = pages[codePoint >> PageBits] ??= ReadPage(codePoint >> PageBits);
        return page[codePoint & ((1 << PageBits) - 1)];
    }

    private static UiFont Open(string file)
    {
        var face = SKTypeface.FromFile(file) ?? throw new InvalidDataException("It is no font.");
        return new(face, file == App.Current.Assets.Find(FallbackPath) ? null : Load(FallbackPath));
    }

    private Glyph[] ReadPage(int index)
    {
        const int UnitSize = 1000;
        using var font = new SKFont(Face, UnitSize) { Hinting = SKFontHinting.None, LinearMetrics = true, Subpixel = true };
        Span<int> points = stackalloc int[1 << PageBits];
        for (var i = 0; i < points.Length; i++)
            points[i] = (index << PageBits) + i;
        Span<ushort> ids = stackalloc ushort[points.Length];
        Span<float> widths = stackalloc float[points.Length];
        font.GetGlyphs(points, ids);
        font.GetGlyphWidths(ids, widths, []);

        var page = new Glyph[points.Length];
        for (var i = 0; i < page.Length; i++)
        {
            if (IsInvisible(points[i]))
                continue;
            page[i] = new(this, ids[i], widths[i] / UnitSize);
            if (ids[i] == 0 && fallback?.Find(points[i]) is { Id: not 0 } other)
                page[i] = other;
        }

        if (index == 0)
            AlignDigits(page.AsSpan('0', 10));
        return page;
    }

    /// <summary>Gives all digits the room of the widest, so that a text with a running number stands still.</summary>
    private static void AlignDigits(Span<Glyph> digits)
    {
        var widest = 0f;
        foreach (var digit in digits)
            widest = MathF.Max(widest, digit.Advance);
        foreach (ref var digit in digits)
            digit = digit with { Advance = widest, Start = (widest - digit.Advance) * 0.5f };
    }

    /// <summary>Control characters, joiners and variation selectors take no room and leave no mark.</summary>
    private static bool IsInvisible(int point)
        => point < 0x20 || point is >= 0x7f and < 0xa0 or >= 0x200b and <= 0x200f or 0x2028 or 0x2029 or 0x2060 or 0xfeff
            or >= 0xfe00 and <= 0xfe0f;
}
