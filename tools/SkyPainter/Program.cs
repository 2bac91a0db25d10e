using System.Numerics;
using Pellwicks.Tovrin.Tools;
using SkiaSharp;
using Tarnu.Engine;

// Paints the sky of the temple into one picture: the six faces of a cube, one below the other.
// usage: dotnet run -c Release --project tools/SkyPainter -- assets/Sky/Rift.webp [SIDE]
// With "--icon assets/Icon.png" it paints the window's icon instead.

if (args is ["--icon", var iconFile])
{
    Icon.Paint(iconFile);
    return 0;
}

if (args.Length == 0)
{
    Console.Error.WriteLine("Name the picture to write: assets/Sky/Rift.webp");
    return 2;
}

const int Fineness = 2; // looks for each pixel, along both sides
var side = args.Length > 1 ? int.Parse(args[1]) : 1536;
var sky = new RiftSky();
var pixels = new byte[side * side * 6 * 4];
Parallel.For(0, side * 6, row =>
{
    for (var column = 0; column < side; column++)
    {
        var light = Vector3.Zero;
        for (var i = 0; i < Fineness * Fineness; i++)
        {
            var s = (column + (i % Fineness + 0.5f) / Fineness) * 2f / side - 1f;
            var t = (row % side + (i / Fineness + 0.5f) / Fineness) * 2f / side - 1f;
            light += Vector3.Min(sky.Look(Direction(row / side, s, t).Normalized()), new(4f));
        }

        light /= Fineness * Fineness;
        var at = (row * side + column) * 4;
        for (var i = 0; i < 3; i++)
            pixels[at + i] = Encode(light[i]);
        pixels[at + 3] = 255;
    }
});

using var bitmap = new SKBitmap(new(side, side * 6, SKColorType.Rgba8888, SKAlphaType.Opaque));
pixels.CopyTo(bitmap.GetPixelSpan());
using var file = File.Create(args[0]);
bitmap.Encode(file, SKEncodedImageFormat.Webp, 94);
return 0;

// The order and orientation that graphics cards expect of a cube.
static Vector3 Direction(int face, float s, float t) => face switch
{
    0 => new(1, -t, -s),
    1 => new(-1, -t, s),
    2 => new(s, 1, t),
    3 => new(s, -1, -t),
    4 => new(s, -t, 1),
    _ => new(-s, -t, -1),
};

// The sky's shader turns a value v back into v² (1 + 3 v⁶): fine steps in the dark, and light up to 4.
static byte Encode(float light)
{
    float low = 0f, high = 1f;
    for (var i = 0; i < 12; i++)
    {
        var v = (low + high) * 0.5f;
        if (v * v * (1f + 3f * MathF.Pow(v, 6f)) < light)
            low = v;
        else
            high = v;
    }

    return (byte)(low * 255f + 0.5f);
}
