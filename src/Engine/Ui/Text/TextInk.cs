/*
 * Turns the lines of a TextLayout into positioned glyph runs and draws them with a shared paint.
 * Update compares the layout's version, alignment and boldness with those of the last build, and
 * on a change disposes the old blobs and calls AddPart for each stretch of one colour. Draw only
 * replays the finished blobs, so Update must come first. The Tools belong to the caller, while the
 * blobs belong to this object.
 */
using System.Text;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>
/// A laid-out text, ready to draw: one blob for each colour, kept until the layout changes. Its origin is the top of the first
/// line, at the left, the middle or the right of the lines as the alignment says.
/// </summary>
internal sealed class TextInk : IDisposable
{
    private readonly record struct Part(GlyphBlob Blob, Color? Color);

    private readonly List<Part> parts = [];
    private int version = -1;
    private float align;
    private bool bold;

    /// <summary>The builder and font that all texts share to make their blobs.</summary>
    public sealed class Tools : IDisposable
    {
        public readonly SKTextBlobBuilder Builder = new();

        public readonly SKFont Font = new(SKTypeface.Default, 10f)
        {
            Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None, LinearMetrics = true, Subpixel = true,
        };

        public void Dispose()
        {
            Builder.Dispose();
            Font.Dispose();
        }
    }

    public void Update(Tools tools, TextLayout layout, float align, bool bold)
    {
        // Versions are counted by each layout for itself, so one ink must stay with one layout:
        // another could have the same number and leave old glyphs standing.
        if (version == layout.Version && this.align == align && this.bold == bold)
            return;
        Clear();
        (version, this.align, this.bold) = (layout.Version, align, bold);

        var colors = layout.Colors;
        var next = 0;
        var start = 0;
        Color? color = null;
        // Runs once more than there are colour marks, for the stretch after the last. With 10
        // characters and marks at 3 and 7, it gives 0–3, 3–7 and 7–10.
        do
        {
            var end = next < colors.Length ? colors[next].Start : layout.Plain.Length;
            if (end > start)
                AddPart(tools, layout, start, end, color);
            (start, color) = (end, next < colors.Length ? colors[next].Color : null);
        }
        while (next++ < colors.Length);
    }

    public void Draw(SKCanvas canvas, SKPaint paint, float x, float y, Color color, bool inOwnColors = true)
    {
        foreach (var part in parts)
        {
            // A tagged colour keeps its own channels and takes only the alpha, so it fades with
            // the rest.
            var own = inOwnColors && part.Color is { } marked ? marked * new Color(1f, 1f, 1f, color.A) : color;
            paint.ColorF = UiPainter.ToSkia(own);
            part.Blob.Draw(canvas, x, y, paint);
        }
    }

    public void Dispose()
    {
        Clear();
        version = -1;
    }

    private void Clear()
    {
        foreach (var part in parts)
            part.Blob.Dispose();
        parts.Clear();
    }

    private void AddPart(Tools tools, TextLayout layout, int from, int to, Color? color)
    {
        (tools.Font.Size, tools.Font.Embolden) = (layout.Style.Size, bold);
        Span<ushort> ids = stackalloc ushort[128];
        Span<SKPoint> places = stackalloc SKPoint[ids.Length];
        var count = 0;
        UiFont? source = null;
        var text = layout.Plain;
        var size = layout.Style.Size;
        var y = UiFont.Ascent * size;
        // Walks all lines for each part, because skipped characters still move x.
        foreach (var line in layout.Lines)
        {
            var x = -align * line.Width;
            for (var i = line.Start; i < line.End;)
            {
                Rune.DecodeFromUtf16(text[i..], out var rune, out var length);
                var glyph = layout.Font.Find(rune.Value);
                if (i >= from && i < to && glyph.Source != null && !Rune.IsWhiteSpace(rune))
                {
                    // Must run before source changes, since Flush draws with the old typeface. 300
                    // glyphs of one face go out as 128, 128 and 44.
                    if (count == ids.Length || glyph.Source != source)
                        Flush(ids, places);
                    source = glyph.Source;
                    ids[count] = glyph.Id;
                    places[count++] = new(x + glyph.Start * size, y);
                }

                x += glyph.Advance * size;
                i += length;
            }

            y += layout.LinePitch;
        }

        Flush(ids, places);
        if (GlyphBlob.Take(tools.Builder) is { } blob)
            parts.Add(new(blob, color));

        // The spans come as parameters because a local function cannot capture them, while count
        // is shared and reset here.
        void Flush(ReadOnlySpan<ushort> ids, ReadOnlySpan<SKPoint> places)
        {
            if (count == 0)
                return;
            tools.Font.Typeface = source!.Face;
            tools.Builder.AddPositionedRun(ids[..count], tools.Font, places[..count]);
            count = 0;
        }
    }
}
