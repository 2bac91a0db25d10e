using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>Textures as pictures that the interface can draw. Each is made once and goes with its texture.</summary>
internal sealed class UiPictures
{
    private readonly ConditionalWeakTable<Texture, SKImage> made = [];

    public SKImage Of(Texture texture) => made.GetValue(texture, static t =>
    {
        var rows = new byte[t.Pixels.Length]; // a texture begins with its lowest row
        var length = t.Width * 4;
        for (var row = 0; row < t.Height; row++)
            t.Pixels.AsSpan(row * length, length).CopyTo(rows.AsSpan((t.Height - 1 - row) * length));
        return SKImage.FromPixelCopy(new SKImageInfo(t.Width, t.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), rows);
    });
}
