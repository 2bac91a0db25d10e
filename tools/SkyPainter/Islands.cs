using System.Numerics;
using Tarnu.Engine;

namespace Pellwicks.Tovrin.Tools;

/// <summary>Broken land and crystals that hang far out around the temple.</summary>
internal sealed class Islands
{
    private const float LeastWithRuins = 7f;

    private readonly record struct Island(Vector3 Center, float Radius, Quaternion Turn, int Seed, bool IsCrystal);

    private readonly List<Island> islands = [];

    public Islands()
    {
        for (var i = 0; i < 170; i++)
        {
            var random = new Vector4(Noise.Hash(i, 1, 0), Noise.Hash(i, 2, 0), Noise.Hash(i, 3, 0), Noise.Hash(i, 4, 0));
            var around = (i + random.X * 0.8f) * 2.39996f;
            var distance = 150f + 620f * random.Y;
            // Most lie around and below the horizon, where the play camera looks.
            var rise = (random.Z * 0.95f - 0.66f) * (0.35f + 0.65f * random.W);
            var isCrystal = i % 3 == 2;
            islands.Add(new(new Vector3(MathF.Sin(around), rise, MathF.Cos(around)) * distance,
                isCrystal ? 1.6f + 5f * random.W * random.W : 5f + 26f * random.W * random.W * random.W,
                Rotations.Euler(isCrystal ? 70f * random.X - 35f : 16f * random.X - 8f, 360f * random.Y,
                    isCrystal ? 60f * random.Z - 30f : 16f * random.Z - 8f), i, isCrystal));
        }

        islands.Sort(static (a, b) => a.Center.LengthSquared().CompareTo(b.Center.LengthSquared()));
    }

    /// <summary>What the ray meets: its light and how much it hides, 0 to 1.</summary>
    public (Vector3 Light, float Cover) Look(Vector3 ray, Func<Vector3, Vector3> airAlong)
    {
        foreach (var island in islands)
        {
            var along = Vector3.Dot(island.Center, ray);
            var reach = island.Radius * 2.1f;
            if (along < 0f || island.Center.LengthSquared() - along * along > reach * reach)
                continue;
            if (Meet(island, ray, along - reach, along + reach) is not { } hit)
                continue;

            var far = island.Center.Length();
            var air = 1f - MathF.Exp(-far / 330f);
            return (Vector3.Lerp(Shade(island, hit), airAlong(ray) * 0.9f, air), 1f);
        }

        return default;
    }

    private static Vector3? Meet(in Island island, Vector3 ray, float from, float to)
    {
        for (var (t, steps) = (from, 0); t < to && steps < 90; steps++)
        {
            var distance = Shape(island, ray * t);
            if (distance < island.Radius * 0.004f)
                return ray * t;
            t += distance * 0.6f;
        }

        return null;
    }

    private static Vector3 ToIsland(in Island island, Vector3 world)
        => Vector3.Transform(world - island.Center, Quaternion.Conjugate(island.Turn)) / island.Radius;

    private static float Shape(in Island island, Vector3 world)
    {
        var p = ToIsland(island, world);
        var seed = new Vector3(island.Seed * 7.13f, island.Seed * 3.7f, island.Seed * 1.9f);
        if (island.IsCrystal)
        {
            // A long six-sided spindle.
            var q = Vector3.Abs(p);
            var side = MathF.Max(q.X * 0.866f + q.Z * 0.5f, q.Z);
            return (MathF.Max(side * 2.9f + q.Y * 0.62f, q.Y) - 0.95f) * 0.3f * island.Radius;
        }

        // A flat top over rock that was broken off along a few planes and narrows downward.
        var rough = Noise.At(p * 4.3f + seed) * 0.05f + Noise.At(p * 10f + seed) * 0.018f;
        var rock = p.Y - 0.03f - 0.05f * Noise.At(new Vector3(p.X, 0f, p.Z) * 3f + seed);
        for (var i = 0; i < 11; i++)
        {
            var steep = i < 6;
            var around = (i + 0.7f * Noise.Hash(island.Seed, i, 3)) * (steep ? MathF.Tau / 6f : MathF.Tau / 5f);
            var down = steep ? 0.2f + 0.35f * Noise.Hash(island.Seed, i, 5) : 0.75f + 0.8f * Noise.Hash(island.Seed, i, 6);
            var plane = new Vector3(MathF.Cos(around), -down, MathF.Sin(around)) / MathF.Sqrt(1f + down * down);
            rock = MathF.Max(rock, Vector3.Dot(p, plane)
                - (steep ? 0.62f + 0.3f * Noise.Hash(island.Seed, i, 7) : 0.72f + 0.2f * Noise.Hash(island.Seed, i, 8)));
        }

        rock = (rock + rough) * 0.8f;
        return (island.Radius > LeastWithRuins ? MathF.Min(rock, Ruins(island, p)) : rock) * island.Radius;
    }

    /// <summary>A broken gate and some pillars on the flat top, and a shard of light that hangs over them.</summary>
    private static float Ruins(in Island island, Vector3 p)
    {
        var nearest = Shard(island, p);
        if (p.Y > 0.9f || p.Y < -0.3f)
            return nearest;
        for (var i = 0; i < 6; i++)
        {
            var around = i * 1.05f + Noise.Hash(island.Seed, i, 11) * 0.5f;
            var foot = new Vector3(MathF.Cos(around), 0f, MathF.Sin(around)) * 0.42f;
            var tall = i < 2 ? 0.42f : 0.1f + 0.3f * Noise.Hash(island.Seed, i, 12);
            nearest = MathF.Min(nearest, Box(p - foot - new Vector3(0f, tall * 0.5f, 0f), new(0.045f, tall * 0.5f + 0.05f, 0.045f)));
        }

        return nearest;
    }

    private static float Shard(in Island island, Vector3 p)
    {
        var q = Vector3.Abs(p - new Vector3(0f, 0.36f + 0.1f * Noise.Hash(island.Seed, 1, 13), 0f));
        return ((q.X + q.Z) * 2.2f + q.Y - 0.17f) * 0.35f;
    }

    private static float Box(Vector3 p, Vector3 half)
    {
        var q = Vector3.Abs(p) - half;
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0f);
    }

    private static Vector3 Shade(in Island island, Vector3 at)
    {
        var e = island.Radius * 0.012f;
        var here = Shape(island, at);
        var normal = new Vector3(Shape(island, at + Vector3.UnitX * e) - here, Shape(island, at + Vector3.UnitY * e) - here,
            Shape(island, at + Vector3.UnitZ * e) - here).Normalized();
        var ray = at.Normalized();
        var edge = MathF.Pow(1f - MathF.Abs(Vector3.Dot(normal, ray)), 3f);
        var key = MathF.Max(Vector3.Dot(normal, new Vector3(0.35f, 0.8f, -0.5f).Normalized()), 0f);
        var below = MathF.Max(-normal.Y, 0f);

        if (island.IsCrystal || (island.Radius > LeastWithRuins && Shard(island, ToIsland(island, at)) < 0.01f))
        {
            var tint = island.Seed % 2 == 1 ? new Vector3(0.08f, 0.62f, 0.95f) : new Vector3(0.48f, 0.1f, 0.95f);
            return tint * (0.3f + 0.7f * key + 1.1f * edge) + new Vector3(0.3f) * MathF.Pow(key, 12f);
        }

        var stone = Vector3.Lerp(new(0.042f, 0.05f, 0.06f), new(0.1f, 0.1f, 0.095f), Math.Clamp(normal.Y, 0f, 1f));
        var light = new Vector3(0.12f, 0.15f, 0.2f) + key * new Vector3(1.5f, 1.5f, 1.55f) + below * new Vector3(0.12f, 0.35f, 0.6f);
        return stone * light + edge * new Vector3(0.03f, 0.07f, 0.1f);
    }
}
