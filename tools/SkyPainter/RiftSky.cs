using System.Numerics;
using Tarnu.Engine;

namespace Pellwicks.Tovrin.Tools;

/// <summary>The sky around the floating temple: a tear in the night that pours into a whirl far below.</summary>
internal sealed class RiftSky
{
    private static readonly Vector3 Violet = new(0.40f, 0.06f, 0.95f);
    private static readonly Vector3 Cyan = new(0.05f, 0.52f, 0.95f);
    private static readonly Vector3 Rose = new(0.95f, 0.16f, 0.42f);
    private static readonly Vector3 White = new(0.85f, 0.95f, 1f);

    private static readonly Vector3 TearAcross = new Vector3(0.93f, 0.16f, -0.34f).Normalized();
    private static readonly Vector3 WhirlAxis = new Vector3(0.12f, -0.9f, 0.42f).Normalized();

    private readonly Islands islands = new();

    /// <summary>The linear light from a direction.</summary>
    public Vector3 Look(Vector3 d)
    {
        var (light, cover) = islands.Look(d, Air);
        if (cover >= 1f)
            return light;

        var clouds = Clouds(d, out var veil);
        return clouds + Stars(d) * (1f - veil);
    }

    /// <summary>The light of the air itself, without detail: what far things sink into.</summary>
    private static Vector3 Air(Vector3 d)
    {
        var height = d.Y + 0.16f;
        var mist = MathF.Exp(-height * height * 14f);
        var night = Vector3.Lerp(new(0.007f, 0.009f, 0.03f), new(0.022f, 0.012f, 0.06f), Math.Clamp(-d.Y * 1.4f, 0f, 1f));
        return night + mist * new Vector3(0.03f, 0.05f, 0.068f);
    }

    private static Vector3 Clouds(Vector3 d, out float veil)
    {
        var drift = new Vector3(Noise.Clouds(d * 1.7f + new Vector3(5f), 4), Noise.Clouds(d * 1.7f + new Vector3(31f), 4),
            Noise.Clouds(d * 1.7f + new Vector3(57f), 4));
        var flow = d + drift * 0.55f;

        var light = Air(d);

        // The tear: a crack along a great circle, widest ahead and above, with torn light around it.
        var along = MathF.Max(Vector3.Dot(d, new Vector3(-0.25f, 0.32f, 0.91f).Normalized()), 0f);
        var off = Vector3.Dot(d, TearAcross) + drift.X * 0.2f + Noise.At(d * 9f) * 0.012f;
        var opening = along * along;
        var near = MathF.Abs(off);
        var threads = Noise.Threads(flow * 3.1f, 5);
        var core = opening * MathF.Exp(-near * near * 2600f / (0.25f + opening));
        var halo = opening * MathF.Exp(-near * 7.5f);
        light += White * core * 2.2f
            + Cyan * halo * (0.16f + 0.9f * threads)
            + Violet * opening * MathF.Exp(-near * 2.9f) * (0.06f + 0.42f * threads);

        // The whirl in the depth: arms that wind into a bright middle.
        var depth = Vector3.Dot(d, WhirlAxis);
        if (depth > -0.1f)
        {
            var side = Vector3.Cross(WhirlAxis, Vector3.UnitX).Normalized();
            var other = Vector3.Cross(WhirlAxis, side);
            float x = Vector3.Dot(d, side), y = Vector3.Dot(d, other);
            var radius = MathF.Sqrt(x * x + y * y) + drift.Y * 0.12f;
            var turn = MathF.Atan2(y, x) + 3.1f * MathF.Log(MathF.Max(radius, 0.03f));
            var arms = 0.5f + 0.5f * MathF.Cos(turn * 2f + drift.Z * 3.2f);
            arms *= arms;
            var rim = Math.Clamp((depth + 0.1f) * 1.6f, 0f, 1f) * Math.Clamp((1.05f - radius) * 2.2f, 0f, 1f);
            var body = rim * (0.15f + arms * (0.35f + 1.3f * threads));
            light += Vector3.Lerp(Cyan, Violet, Math.Clamp(radius * 1.5f + drift.X * 0.8f, 0f, 1f)) * body * 0.34f
                + Rose * rim * arms * MathF.Max(drift.Y, 0f) * 0.35f
                + White * MathF.Exp(-radius * radius * 26f) * 0.9f;
        }

        // Dark dust in front gives the glow its depth.
        var dust = Math.Clamp(Noise.Clouds(flow * 2.6f + new Vector3(80f), 6) * 2.4f + 0.25f, 0f, 1f);
        light *= Vector3.One - new Vector3(0.62f, 0.6f, 0.5f) * dust;
        veil = Math.Clamp(dust * 0.8f + halo, 0f, 1f);
        return light;
    }

    private static Vector3 Stars(Vector3 d)
    {
        var light = Vector3.Zero;
        for (var layer = 0; layer < 2; layer++)
        {
            var cells = layer == 0 ? 46f : 95f;
            var p = d * cells;
            int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y), z = (int)MathF.Floor(p.Z);
            if (Noise.Hash(x, y, z + layer * 977) < 0.86f)
                continue;
            var star = new Vector3(x + 0.3f + 0.4f * Noise.Hash(x, z, y), y + 0.3f + 0.4f * Noise.Hash(y, x, z), z + 0.3f + 0.4f * Noise.Hash(z, y, x)).Normalized();
            var away = Vector3.Distance(star, d) / 0.0016f;
            var bright = Noise.Hash(y, z, x);
            bright = 0.08f + 1.9f * bright * bright * bright * bright;
            light += Vector3.Lerp(new(0.65f, 0.8f, 1f), new(1f, 0.82f, 0.7f), Noise.Hash(z, x, y)) * bright * MathF.Exp(-away * away * 0.8f);
        }

        return light;
    }
}
