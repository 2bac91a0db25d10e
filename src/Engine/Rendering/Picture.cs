using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>A finished picture of the game: rows of RGBA bytes, the highest row first.</summary>
public sealed record Picture(int Width, int Height, byte[] Pixels)
{
    /// <summary>Writes a PNG file. Its folder is created when it doesn't exist.</summary>
    public void Save(string path)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
            Directory.CreateDirectory(folder);
        using var image = SKImage.FromPixelCopy(new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque), Pixels);
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        png.SaveTo(file);
    }

    /// <summary>How many different colours it shows: 1 when nothing was drawn.</summary>
    public int CountColors()
    {
        var colors = new HashSet<int>();
        for (var i = 0; i < Pixels.Length; i += 4)
            colors.Add(Pixels[i] | Pixels[i + 1] << 8 | Pixels[i + 2] << 16);
        return colors.Count;
    }
}
