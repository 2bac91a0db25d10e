/*
 * Computes the light seen in one direction, from formulas and noise alone. Look asks the islands
 * first and stops there if they cover the direction fully; otherwise it adds the clouds, which
 * hold the tear, the whirl and the dust, to stars dimmed by the veil that Clouds hands back.
 * Directions must have length 1, because dot products are read as cosines throughout. The painter
 * calls one instance from many threads at once, so a look must not change shared state. Results
 * are linear and may exceed 1; the painter caps each channel at 4.
 */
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

    private static readonly Vector3 TearHeart = new Vector3(-0.25f, 0.3f, 0.92f).Normalized();
    /// <summary>
    /// Normal of the plane that cuts the sky in the crack's great circle: a dot product of 0 with
    /// it means on the crack, before drift and jag bend the line.
    /// </summary>
    private static readonly Vector3 TearAcross = new Vector3(0.93f, 0.16f, -0.34f).Normalized();
    private static readonly Vector3 WhirlAxis = new Vector3(0.12f, -0.9f, 0.42f).Normalized();

    private readonly Islands islands = new();

    /// <summary>The linear light from a direction.</summary>
    public Vector3 Look(Vector3 d)
    {
        // Air goes along as a function, so that the islands can ask for the plain air in a
        // direction without the cost of Clouds.
        var (light, cover) = islands.Look(d, Air);
        if (cover >= 1f)
            return light;

        var clouds = Clouds(d, out var veil);
        return clouds + Stars(d) * (1f - veil);
    }

    /// <summary>The light of the air itself, without detail: what far things sink into.</summary>
    private static Vector3 Air(Vector3 d)
    {
        // The mist is thickest at d.Y = -0.16, a little below the horizon, and falls to about 0.37
        // of that 0.3 higher or lower. Clouds repeats the 0.16 in its veil, so the two should move
        // together.
        var height = d.Y + 0.16f;
        var mist = MathF.Exp(-height * height * 11f);
        var night = Vector3.Lerp(new(0.004f, 0.007f, 0.02f), new(0.008f, 0.012f, 0.034f), Math.Clamp(-d.Y * 1.4f, 0f, 1f));
        return night + mist * new Vector3(0.024f, 0.04f, 0.05f);
    }

    private static Vector3 Clouds(Vector3 d, out float veil)
    {
        // Three samples of one noise, set apart by offsets so that they differ. They bend the
        // lookups below and also shift colours, the tear and the whirl, which ties those shapes
        // together.
        var drift = new Vector3(Noise.Clouds(d * 1.7f + new Vector3(5f), 5), Noise.Clouds(d * 1.7f + new Vector3(31f), 5),
            Noise.Clouds(d * 1.7f + new Vector3(57f), 5));
        var flow = d + drift * 0.5f;
        var threads = Noise.Threads(flow * 2.9f, 8);

        // Banks of cloud, lit from the side of the tear: comparing two places tells which side looks toward it.
        var bank = Noise.Clouds(flow * 1.8f + new Vector3(44f), 7);
        // The same noise, scale and offset as bank, sampled a small step toward the tear; any
        // other difference would make the comparison meaningless. Cloud that thins toward the tear
        // gives bank > beyond and is lit: a difference of 0.1 gives 0.35 + 0.7 = 1.05, while -0.05
        // or less gives 0.
        var beyond = Noise.Clouds((flow + (TearHeart - d) * 0.03f) * 1.8f + new Vector3(44f), 7);
        var body = Math.Clamp(0.5f + 1.9f * bank, 0f, 1f);
        var lit = Math.Clamp(0.35f + (bank - beyond) * 7f, 0f, 1.4f);
        var tint = Vector3.Lerp(new(0.03f, 0.085f, 0.14f), new(0.085f, 0.035f, 0.15f), Math.Clamp(0.5f + drift.Z * 1.8f, 0f, 1f));
        var light = Air(d) * (0.5f + 0.8f * body) + tint * (body * lit * 1.05f) + Violet * (0.02f * body * threads);

        // The tear: a crack along a great circle, widest ahead and above, with torn light around it.
        var along = MathF.Max(Vector3.Dot(d, TearHeart), 0f);
        var jag = Noise.At(d * 4f) * 0.05f + Noise.At(d * 11f) * 0.022f + Noise.At(d * 27f) * 0.008f;
        // Signed distance from the crack, bent broadly by the drift and finely by the jag. The
        // sign matters for the second crack, which lies to one side only.
        var off = Vector3.Dot(d, TearAcross) + drift.X * 0.14f + jag;
        var opening = MathF.Pow(along, 1.6f);
        var near = MathF.Abs(off);
        // Runs from 0.0035 to at most 0.0235. The fixed part keeps the width above 0, so the
        // division in the next line holds even where the opening is 0.
        var width = 0.0035f + 0.02f * opening * Math.Clamp(0.5f + 1.6f * Noise.At(d * 5f + new Vector3(9f)), 0f, 1f);
        var core = opening * MathF.Exp(-near * near / (width * width));
        // A hairline crack beside the first, around off = -0.05. The extra jag makes it wander on
        // its own instead of running parallel; its glow drops to 1/e within about 0.0033.
        var second = MathF.Abs(off + 0.05f + jag * 1.6f);
        core += 0.3f * opening * MathF.Exp(-second * second * 90000f);
        var halo = opening * MathF.Exp(-near * 11f);
        light += Vector3.Lerp(White, Violet, 0.5f) * core * 0.36f // it shows behind every fight, and must not pass for an attack
            + Cyan * halo * (0.04f + 0.34f * threads)
            + Violet * opening * MathF.Exp(-near * 4.2f) * (0.02f + 0.3f * threads);

        // The whirl in the depth: arms that wind into a bright middle.
        var depth = Vector3.Dot(d, WhirlAxis);
        // A direction and its opposite have the same radius, so without this test a second whirl
        // would appear on the other side of the sky. The rim below starts at 0 at this same -0.1,
        // which hides the border of the arms.
        if (depth > -0.1f)
        {
            // Two unit vectors across the axis, to measure angle and radius in the whirl's plane.
            // The axis must not run along X, or this cross product has no length to normalize.
            var side = Vector3.Cross(WhirlAxis, Vector3.UnitX).Normalized();
            var other = Vector3.Cross(WhirlAxis, side);
            float x = Vector3.Dot(d, side), y = Vector3.Dot(d, other);
            var radius = MathF.Sqrt(x * x + y * y) + drift.Y * 0.1f;
            // Adding the logarithm of the radius winds the arms into a spiral: at half the radius
            // they are turned by 2.6 * 0.69, about 1.8 radians. The drift can push the radius
            // below 0 near the middle, so the floor of 0.03 keeps the logarithm finite.
            var turn = MathF.Atan2(y, x) + 2.6f * MathF.Log(MathF.Max(radius, 0.03f));
            // Twice the angle makes two arms. The factor must be a whole number, or a seam shows
            // where Atan2 jumps from π to -π.
            var arms = 0.5f + 0.5f * MathF.Cos(turn * 2f + drift.Z * 2.6f);
            arms *= arms;
            // Fades the arms in from depth -0.1 to about 0.57, and out from radius 0.46 to 1.05.
            var rim = Math.Clamp((depth + 0.1f) * 1.5f, 0f, 1f) * Math.Clamp((1.05f - radius) * 1.7f, 0f, 1f);
            var arm = rim * (0.04f + arms * (0.1f + 1.05f * threads)) * (0.75f + 1.1f * MathF.Exp(-radius * 3f));
            light += Vector3.Lerp(Cyan, Violet, Math.Clamp(radius * 1.3f + drift.X * 0.8f, 0f, 1f)) * arm * 0.26f
                + Rose * (rim * arms * threads * MathF.Max(drift.Y, 0f) * 0.4f)
                + White * (MathF.Exp(-radius * radius * 420f) * 1.1f + MathF.Exp(-radius * 9f) * (0.08f + 0.5f * arms * threads));
        }

        // Dark dust in front gives the glow its depth.
        var dust = Math.Clamp(Noise.Clouds(flow * 2.6f + new Vector3(80f), 6) * 2.6f + 0.2f, 0f, 1f);
        // Under full dust 28% of the red, 32% of the green and 40% of the blue remain, so dusty
        // places turn bluer as they darken.
        light *= Vector3.One - new Vector3(0.72f, 0.68f, 0.6f) * dust;
        // How far the stars are hidden, by dust, by the tear's glow and by the mist. The three can
        // add up to more than 1, and without the clamp Look would then subtract starlight.
        veil = Math.Clamp(dust * 0.9f + halo + MathF.Exp(-(d.Y + 0.16f) * (d.Y + 0.16f) * 30f) * 0.7f, 0f, 1f);
        return light;
    }

    private static Vector3 Stars(Vector3 d)
    {
        var light = Vector3.Zero;
        for (var layer = 0; layer < 2; layer++)
        {
            var cells = layer == 0 ? 46f : 95f;
            // Cuts space into cubes and looks only at the one that holds this point of the sphere,
            // so the cost stays the same however many stars there are.
            var p = d * cells;
            int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y), z = (int)MathF.Floor(p.Z);
            // Leaves about 4.5% of the cells in the coarse layer and 2.5% in the fine one with a
            // star. The shift of 977 gives the layers different patterns, and a miss in one still
            // lets the other be tried.
            if (Noise.Hash(x, y, z + layer * 977) < (layer == 0 ? 0.955f : 0.975f))
                continue;
            // The hash gets the same indices in a different order for each property, which yields
            // separate values without more seeds. A place between 0.3 and 0.7 keeps the star off
            // the cell's faces, since neighbouring cells are not searched, and normalizing puts it
            // on the sphere, where d lies too.
            var star = new Vector3(x + 0.3f + 0.4f * Noise.Hash(x, z, y), y + 0.3f + 0.4f * Noise.Hash(y, x, z), z + 0.3f + 0.4f * Noise.Hash(z, y, x)).Normalized();
            // Distance in units of the star's size. At the middle of a face 1536 pixels wide a
            // pixel spans about 0.0013, so a star is about as small as a pixel and relies on the
            // painter's several looks per pixel.
            var away = Vector3.Distance(star, d) / 0.0011f;
            var bright = Noise.Hash(y, z, x);
            // The fifth power makes bright stars rare: a hash of 0.5 gives only 0.1 + 2.6 * 0.031
            // = 0.18, while one near 1 gives nearly 2.7.
            bright = 0.1f + 2.6f * bright * bright * bright * bright * bright;
            light += Vector3.Lerp(new(0.65f, 0.8f, 1f), new(1f, 0.82f, 0.7f), Noise.Hash(z, x, y)) * bright * MathF.Exp(-away * away * 0.8f);
        }

        return light;
    }
}
