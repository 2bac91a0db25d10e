using System.Numerics;
using Pellwicks.Tovrin.Tools;
using SkiaSharp;
using Tarnu.Engine;

var sky = new RiftSky();
var views = new (string, float, float, float)[] { ("play", 38, 0, 55), ("play90", 38, 100, 55), ("ahead", -5, 0, 60), ("back", 0, 180, 60), ("down", 65, 40, 80) };
foreach (var (name, pitch, yaw, fov) in views)
{
    if (args.Length > 1 && !args[1].Contains(name)) continue;
    int w = 960, h = 540;
    var turn = Rotations.Euler(pitch, yaw, 0);
    var pixels = new byte[w * h * 4];
    Parallel.For(0, h, new() { MaxDegreeOfParallelism = 6 }, row =>
    {
        for (var x = 0; x < w; x++)
        {
            var reach = MathF.Tan(fov * 0.5f * Maths.DegreesToRadians);
            var d = Vector3.Transform(new Vector3((x * 2f / w - 1f) * reach * w / h, (1f - row * 2f / h) * reach, 1f), turn).Normalized();
            var c = sky.Look(d);
            for (var i = 0; i < 3; i++)
            {
                var v = c[i]*1.1f;
                v = Math.Clamp(v * (2.51f * v + 0.03f) / (v * (2.43f * v + 0.59f) + 0.14f), 0, 1);
                pixels[(row * w + x) * 4 + i] = (byte)(MathF.Pow(v, 1 / 2.2f) * 255f + 0.5f);
            }
            pixels[(row * w + x) * 4 + 3] = 255;
        }
    });
    unsafe
    {
        fixed (byte* p = pixels)
        {
            using var image = SKImage.FromPixelCopy(new SKImageInfo(w, h, SKColorType.Rgba8888), (nint)p);
            using var data = image.Encode(SKEncodedImageFormat.Png, 90);
            File.WriteAllBytes($"{args[0]}/{name}.png", data.ToArray());
        }
    }
}
