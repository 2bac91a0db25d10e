using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>Textures as pictures that the interface can draw. Each is made once and goes with its texture.</summary>
internal sealed class UiPictures
{
    private const uint Texture2D = 0x0DE1;
    private const uint Rgba8 = 0x8058;

    private readonly ConditionalWeakTable<Texture, SKImage> made = [];

    /// <summary>The picture, or null while there is none yet.</summary>
    public SKImage? Of(Texture texture, SKCanvas canvas, long frame)
    {
        if (texture is not RenderTexture stage)
            return made.GetValue(texture, Copy);
        if (stage.IsDisposed || canvas.Context is not { } context)
            return null;
        stage.LastShown = frame; // which has its camera draw the next one
        if (stage.Target is not { } target)
            return null;
        if (target.Picture != null)
            return target.Picture;
        using var lent = new GRBackendTexture(stage.Width, stage.Height, false, new GRGlTextureInfo(Texture2D, target.Handle, Rgba8));
        return target.Picture = SKImage.FromTexture(context, lent, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888, SKAlphaType.Opaque);
    }

    private static SKImage Copy(Texture t)
    {
        var rows = new byte[t.Pixels.Length]; // a texture begins with its lowest row
        var length = t.Width * 4;
        for (var row = 0; row < t.Height; row++)
            t.Pixels.AsSpan(row * length, length).CopyTo(rows.AsSpan((t.Height - 1 - row) * length));
        return SKImage.FromPixelCopy(new SKImageInfo(t.Width, t.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), rows);
    }
}
