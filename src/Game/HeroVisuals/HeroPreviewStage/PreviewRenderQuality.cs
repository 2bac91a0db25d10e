namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>How many pixels a hero's picture gets.</summary>
public static class PreviewRenderQuality
{
    private const float MostEnlargement = 2f;

    /// <param name="pixels">What the image covers on the screen.</param>
    /// <param name="mobile">Also true for machines without a graphics card.</param>
    /// <param name="hardwareLimit">The longest edge that the machine can draw.</param>
    public static (int Width, int Height) Size(Vector2 pixels, bool showcase, bool mobile, int hardwareLimit)
    {
        var size = (showcase, mobile) switch
        {
            (false, _) => new Vector2(384f, 256f),
            (true, false) => new(720f, 900f),
            (true, true) => new(512f, 640f),
        };
        var scale = 1f;
        if (!mobile && Maths.IsFinite(pixels)) // in quarters, so that a window on its way to a new size costs few new pictures
            scale = MathF.Min(MathF.Ceiling(4f * MathF.Max(1f, MathF.Max(pixels.X / size.X, pixels.Y / size.Y))) / 4f, MostEnlargement);
        var limit = hardwareLimit < 2 ? 1f : hardwareLimit;
        size *= MathF.Min(scale, limit / MathF.Max(size.X, size.Y));
        return (Math.Max(Maths.RoundToInt(size.X), 1), Math.Max(Maths.RoundToInt(size.Y), 1));
    }

    public static int SupportedSamples(GraphicsSystem graphics, bool mobile)
        => mobile ? 1 : Math.Max(graphics.SupportedSamples(4), 1);
}
