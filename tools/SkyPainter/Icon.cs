using SkiaSharp;

namespace Pellwicks.Tovrin.Tools;

/// <summary>The window's icon: a shard in a ring of the three heroes' colours.</summary>
internal static class Icon
{
    private const int Side = 128;
    private const float RingRadius = 42f, RingWidth = 11f, GapDegrees = 26f;
    private const float ShardHalfWidth = 16f, ShardHalfHeight = 30f;

    private static readonly SKColor Night = new(0xff0b0d24), ShardShade = new(0xff9fd6ff);
    private static readonly SKColor[] Heroes = [new(0xffffb53f), new(0xffb866ff), new(0xff47e0ff)]; // clockwise from the top

    public static void Paint(string path)
    {
        using var bitmap = new SKBitmap(Side, Side);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true, Color = Night, StrokeWidth = RingWidth, StrokeCap = SKStrokeCap.Round };
        canvas.Clear();
        canvas.Translate(Side / 2f, Side / 2f);
        canvas.DrawRoundRect(Square(Side / 2f - 4f), 26f, 26f, paint);
        FillHalfShard(-ShardHalfWidth, SKColors.White);
        FillHalfShard(ShardHalfWidth, ShardShade);

        paint.IsStroke = true;
        var share = 360f / Heroes.Length;
        foreach (var (i, color) in Heroes.Index())
        {
            paint.Color = color;
            canvas.DrawArc(Square(RingRadius), i * share - 90f + GapDegrees / 2f, share - GapDegrees, useCenter: false, paint);
        }

        using var file = File.Create(path);
        bitmap.Encode(file, SKEncodedImageFormat.Png, 100);

        void FillHalfShard(float edge, SKColor color)
        {
            using var half = SKPath.ParseSvgPathData($"M 0 {-ShardHalfHeight} L {edge} 0 L 0 {ShardHalfHeight} Z");
            paint.Color = color;
            canvas.DrawPath(half, paint);
        }
    }

    private static SKRect Square(float half) => new(-half, -half, half, half);
}
