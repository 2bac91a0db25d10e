/*
 * Turns a point in space into repeatable pseudo-random values, with no stored table and no seed.
 * Hash scrambles three whole numbers, Slope uses it to pick a gradient for a lattice corner, and
 * At blends the eight corner gradients around a point. Clouds and Threads call At once per layer,
 * at growing frequency and falling weight. Everything is a pure function of its arguments, so many
 * threads may call it at once, and any changed constant changes what gets painted.
 */
using System.Numerics;

namespace Pellwicks.Tovrin.Tools;

/// <summary>Smooth random values in space, the same for every painting.</summary>
internal static class Noise
{
    /// <summary>-1 to 1, smooth over about one unit.</summary>
    public static float At(Vector3 p)
    {
        // Floor, not a plain cast, because a cast rounds toward zero and would make the cells on
        // both sides of 0 share an index: -0.3 must land in cell -1.
        int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y), z = (int)MathF.Floor(p.Z);
        var f = p - new Vector3(x, y, z);
        // The fade 6f⁵ - 15f⁴ + 10f³, per axis. Its first and second derivatives are 0 at f = 0
        // and f = 1, so neighbouring cells join without a crease; f = 0.5 gives 0.125 * 4 = 0.5.
        var s = f * f * f * (f * (f * 6f - new Vector3(15f)) + new Vector3(10f));
        // Each corner gets the offset measured from itself, hence the unit vectors taken off f.
        // Blending runs along X, then Y, then Z, and at a lattice point the result is 0.
        return Mix(
            Mix(Mix(Slope(x, y, z, f), Slope(x + 1, y, z, f - Vector3.UnitX), s.X),
                Mix(Slope(x, y + 1, z, f - Vector3.UnitY), Slope(x + 1, y + 1, z, f - new Vector3(1, 1, 0)), s.X), s.Y),
            Mix(Mix(Slope(x, y, z + 1, f - Vector3.UnitZ), Slope(x + 1, y, z + 1, f - new Vector3(1, 0, 1)), s.X),
                Mix(Slope(x, y + 1, z + 1, f - new Vector3(0, 1, 1)), Slope(x + 1, y + 1, z + 1, f - Vector3.One), s.X), s.Y),
            s.Z);
    }

    /// <summary>Layers of ever finer noise.</summary>
    public static float Clouds(Vector3 p, int layers)
    {
        // The weights 0.44, 0.255, 0.148 and so on add up to less than 1.05 however many layers
        // there are; 0 layers give 0.
        float sum = 0f, weight = 0.44f;
        for (var i = 0; i < layers; i++)
        {
            sum += At(p) * weight;
            weight *= 0.58f;
            // Swapping and mixing the axes turns the lattice between layers, so that the zeros At
            // has at lattice points don't line up and show as a grid.
            p = new Vector3(p.Y + p.Z * 0.6f, p.Z - p.X * 0.7f, p.X + p.Y * 0.5f) * 1.52f + new Vector3(17.3f, 9.1f, 4.7f);
        }

        return sum;
    }

    /// <summary>Thin bright threads, 0 to 1.</summary>
    public static float Threads(Vector3 p, int layers)
    {
        float sum = 0f, weight = 0.55f, above = 1f;
        for (var i = 0; i < layers; i++)
        {
            // Brightest where the noise crosses 0, which happens along thin sheets; from |At| of
            // about 0.53 on, the ridge is cut to 0.
            var ridge = 1f - MathF.Abs(At(p)) * 1.9f;
            ridge = MathF.Max(ridge, 0f);
            // Squares the ridge and scales it by the layer above, so fine threads grow only on
            // coarser ones. A squared ridge of 0.625 or more lets the next layer through in full,
            // and a 0 silences all that follow.
            ridge *= ridge * above;
            above = Math.Clamp(ridge * 1.6f, 0f, 1f);
            sum += ridge * weight;
            // Halving from 0.55 keeps the sum under 1.1.
            weight *= 0.5f;
            p = p * 2.07f + new Vector3(3.1f, 11.7f, 7.9f);
        }

        return sum;
    }

    /// <summary>0 to 1, unrelated from one cell to the next.</summary>
    public static float Hash(int x, int y, int z)
    {
        // The products are meant to wrap around, so this must hold even in a build that checks for
        // overflow.
        unchecked
        {
            var h = (uint)(x * 374761393 + y * 668265263 + z * 1274126177);
            h = (h ^ (h >> 13)) * 1274126177u;
            h = (h ^ (h >> 16)) * 2246822519u;
            // Keeps 24 bits, which a float holds exactly, so the result reaches 0 but stays below
            // 1. Slope relies on that to get an index from 0 to 11.
            return ((h ^ (h >> 15)) & 0xffffff) / 16777216f;
        }
    }

    private static float Mix(float a, float b, float t) => a + (b - a) * t;

    private static float Slope(int x, int y, int z, Vector3 f)
    {
        var h = (int)(Hash(x, y, z) * 12f);
        // The index picks two of the three components and the signs of both: h = 10 takes f.Y and
        // f.Z, bit 0 is clear and bit 1 is set, so the slope is f.Y - f.Z.
        float u = h < 8 ? f.X : f.Y, v = h < 4 ? f.Y : h is 8 or 9 ? f.X : f.Z;
        return ((h & 1) == 0 ? u : -u) + ((h & 2) == 0 ? v : -v);
    }
}
