using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>Puts rectangles and text on a canvas, at whole pixels wherever nothing is turned, so that edges stay sharp.</summary>
internal sealed class UiPainter : IDisposable
{
    private const float SmallestCorner = 0.75f; // pixels

    private readonly SKPaint paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
    private readonly TextInk.Tools textTools = new();
    private readonly SKRoundRect inner = new();
    private readonly SKRoundRect outer = new();
    private SKCanvas canvas = null!;
    private float width, height;
    private long frame;
    private bool isWarm;
    private bool isUpright; // the canvas stands in its own pixels

    // What holds for the object being drawn, set by its parts and those above it.
    public float Opacity;
    public bool IsInteractable;
    public Rim? Outline;

    /// <summary>A rim around whatever is drawn.</summary>
    public readonly record struct Rim(Color Color, Vector2 Width);

    public static SKColorF ToSkia(Color c) => new(c.R, c.G, c.B, c.A);

    public void Begin(SKCanvas target, Vector2 pixels, long frame)
    {
        canvas = target;
        this.frame = frame;
        (width, height) = (pixels.X, pixels.Y);
        isUpright = false;
        Opacity = 1f;
        IsInteractable = true;
        Outline = null;
    }

    public int SaveClip(in Matrix3x2 toScreen, Rect area)
    {
        var saved = canvas.Save();
        if (IsTurned(toScreen))
        {
            Enter(toScreen);
            canvas.ClipRect(new(area.X, -area.Max.Y, area.Max.X, -area.Y), SKClipOperation.Intersect, antialias: true);
        }
        else
        {
            Leave();
            canvas.ClipRect(ToPixels(toScreen, area));
        }

        return saved;
    }

    public void Restore(int saved)
    {
        canvas.RestoreToCount(saved);
        isUpright = false; // the matrix came back too
    }

    /// <param name="radius">Of the corners, in units of the area.</param>
    public void Fill(in Matrix3x2 toScreen, Rect area, Color color, float radius = 0f)
    {
        color = color with { A = color.A * Opacity };
        radius = MathF.Min(radius, MathF.Min(area.Width, area.Height) * 0.5f);
        if (Outline is { } rim)
            Frame(toScreen, area, rim.Width, rim.Color with { A = rim.Color.A * color.A }, radius);
        if (color.A > 0f && area.Width > 0f && area.Height > 0f)
            FillPlain(toScreen, area, color, radius);
    }

    /// <summary>Draws a picture, its colours multiplied by the given one.</summary>
    public void Show(RenderTexture texture, in Matrix3x2 toScreen, Rect area, float share, Color color)
    {
        color = color with { A = color.A * Opacity };
        if (color.A <= 0f || share <= 0f)
            return;
        if (PictureOf(texture) is not { } picture)
            return;
        var tint = color with { A = 1f };
        using var filter = tint == Color.White ? null
            : SKColorFilter.CreateBlendMode(new SKColor(Byte(color.R), Byte(color.G), Byte(color.B)), SKBlendMode.Modulate);
        paint.ColorFilter = filter;
        paint.ColorF = new(1f, 1f, 1f, color.A);
        Enter(toScreen);
        canvas.DrawImage(picture, new SKRect(0f, 0f, picture.Width * share, picture.Height),
            new SKRect(area.X, -area.Max.Y, area.X + area.Width * share, -area.Y),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None), paint);
        paint.ColorFilter = null;
        if (!isWarm)
            WarmUp(picture, Vector2.Transform(area.Center, toScreen));

        static byte Byte(float channel) => (byte)MathF.Round(Maths.Clamp01(channel) * 255f);
    }

    /// <summary>Draws text whose origin lies at a point of the local space.</summary>
    /// <param name="align">0 when the lines begin there, 1 when they end there.</param>
    public void Write(TextInk ink, TextLayout text, float align, bool bold, in Matrix3x2 toScreen, Vector2 origin, Color color)
    {
        color = color with { A = color.A * Opacity };
        if (color.A <= 0f)
            return;
        ink.Update(textTools, text, align, bold);
        Enter(toScreen);
        if (Outline is { } rim)
        {
            // One stroke below the text instead of copies around it: no seams, also while the text fades.
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = 2f * MathF.Max(rim.Width.X, rim.Width.Y);
            ink.Draw(canvas, paint, origin.X, -origin.Y, rim.Color with { A = rim.Color.A * color.A }, inOwnColors: false);
            paint.Style = SKPaintStyle.Fill;
        }

        ink.Draw(canvas, paint, origin.X, -origin.Y, color);
    }

    public void Dispose()
    {
        paint.Dispose();
        textTools.Dispose();
        inner.Dispose();
        outer.Dispose();
    }

    /// <summary>
    /// Draws what first appears in the middle of a run, too small and faint to be seen: turned lines and a fading picture. A driver
    /// finishes a program only when it first draws with it, and that stalls the frame.
    /// </summary>
    private void WarmUp(SKImage picture, Vector2 place)
    {
        isWarm = true;
        paint.ColorF = new(1f, 1f, 1f, 0.003f);
        foreach (var degrees in (ReadOnlySpan<float>)[30f, 90f])
        {
            Enter(Matrix3x2.CreateRotation(degrees * Maths.DegreesToRadians) * Matrix3x2.CreateTranslation(place));
            canvas.DrawRoundRect(0f, 0f, 4f, 2f, 1f, 1f, paint);
        }

        canvas.DrawImage(picture, new SKRect(0f, 0f, 1f, 1f), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None), paint);
    }

    /// <summary>What the texture's camera has drawn, or null while there is nothing yet.</summary>
    private SKImage? PictureOf(RenderTexture texture)
    {
        if (texture.IsDisposed || canvas.Context is not GRContext context)
            return null;
        if (texture.LastShown < frame - 1)
        {
            App.Current.Graphics.DrawStage(texture);
            context.ResetContext(); // its camera has left OpenGL in a state of its own
        }

        texture.LastShown = frame; // makes its camera draw the next frame
        return texture.Target?.PictureFor(context);
    }

    /// <summary>The four sides around an area, which itself stays clear: it may be see-through.</summary>
    private void Frame(in Matrix3x2 toScreen, Rect area, Vector2 width, Color color, float radius)
    {
        if (color.A <= 0f)
            return;
        var (x, y) = (width.X, width.Y);
        if (radius > 0f && !IsTurned(toScreen))
        {
            Leave();
            paint.ColorF = ToSkia(color);
            var corner = radius * toScreen.M11;
            inner.SetRect(ToPixels(toScreen, area), corner, corner);
            outer.SetRect(ToPixels(toScreen, new(area.X - x, area.Y - y, area.Width + 2f * x, area.Height + 2f * y)),
                corner + x * toScreen.M11, corner + y * toScreen.M11);
            canvas.DrawRoundRectDifference(outer, inner, paint);
            return;
        }

        FillPlain(toScreen, new(area.X - x, area.Max.Y, area.Width + 2f * x, y), color);
        FillPlain(toScreen, new(area.X - x, area.Y - y, area.Width + 2f * x, y), color);
        FillPlain(toScreen, new(area.X - x, area.Y, x, area.Height), color);
        FillPlain(toScreen, new(area.Max.X, area.Y, x, area.Height), color);
    }

    private void FillPlain(in Matrix3x2 toScreen, Rect area, Color color, float radius = 0f)
    {
        paint.ColorF = ToSkia(color);
        if (IsTurned(toScreen))
        {
            Enter(toScreen);
            canvas.DrawRoundRect(area.X, -area.Max.Y, area.Width, area.Height, radius, radius, paint);
            return;
        }

        Leave();
        var (pixels, corner) = (ToPixels(toScreen, area), radius * toScreen.M11);
        if (corner < SmallestCorner || (pixels.Left <= 0f && pixels.Right >= width)) // what crosses the screen has no corners
            canvas.DrawRect(pixels, paint);
        else
            canvas.DrawRoundRect(pixels, corner, corner, paint);
    }

    private static bool IsTurned(in Matrix3x2 m) => MathF.Abs(m.M12) > 1e-4f || MathF.Abs(m.M21) > 1e-4f;

    /// <summary>The whole pixels that an upright rectangle covers, at least one if it has any size.</summary>
    private SKRect ToPixels(in Matrix3x2 m, Rect area)
    {
        Vector2 a = Vector2.Transform(area.Min, m), b = Vector2.Transform(area.Max, m);
        var (left, right) = Snap(MathF.Min(a.X, b.X), MathF.Max(a.X, b.X));
        var (top, bottom) = Snap(height - MathF.Max(a.Y, b.Y), height - MathF.Min(a.Y, b.Y));
        return new(left, top, right, bottom);

        static (float, float) Snap(float from, float to)
        {
            var start = MathF.Round(from);
            return (start, to - from < 0.1f ? start : MathF.Max(MathF.Round(to), start + 1f));
        }
    }

    /// <summary>Lets the canvas draw in a local space. Its y grows downwards, so that text stands upright.</summary>
    private void Enter(in Matrix3x2 m)
    {
        canvas.SetMatrix(new SKMatrix(m.M11, -m.M21, m.M31, -m.M12, m.M22, height - m.M32, 0f, 0f, 1f));
        isUpright = false;
    }

    private void Leave()
    {
        if (isUpright)
            return;
        canvas.ResetMatrix();
        isUpright = true;
    }
}
