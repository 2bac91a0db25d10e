using Pellwicks.Tovrin.HeroVisuals;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>The forms that the heroes' clothes, masks and weapons share.</summary>
public static class Attire
{
    /// <summary>A round form with flat sides.</summary>
    public static Mesh Facets(int sides, params ReadOnlySpan<Slice> slices) => Cut(Loft(sides, slices));

    /// <summary>An upright limb or shaft.</summary>
    /// <param name="rings">Its radius at each height.</param>
    public static Mesh Column(int sides, float x, float z, params (float Y, float Radius)[] rings)
        => Facets(sides, [.. rings.Select(ring => new Slice(x, ring.Y, z, ring.Radius, ring.Radius))]);

    /// <summary>A boot's foot: a flat sole on the ground, and an instep that falls toward the toes.</summary>
    public static Mesh Shoe(float x, float width, float height, float heel, float toe, float tipWidth)
    {
        (float Z, float Width, float Height)[] rings =
            [(-heel, width * 0.7f, height * 0.8f), (0f, width, height), (toe * 0.55f, width * 1.05f, height * 0.68f),
                (toe, tipWidth, height * 0.34f)];
        var corners = rings.SelectMany(ring => (Vector3[])
        [
            new(x - ring.Width, 0f, ring.Z), new(x - ring.Width, ring.Height * 0.55f, ring.Z), new(x, ring.Height, ring.Z),
            new(x + ring.Width, ring.Height * 0.55f, ring.Z), new(x + ring.Width, 0f, ring.Z),
        ]).ToArray();
        const int Sides = 5;
        var triangles = new List<int>();
        for (var i = 0; i < corners.Length - Sides; i++)
        {
            var next = i - i % Sides + (i + 1) % Sides;
            triangles.AddRange([i, i + Sides, next, next, i + Sides, next + Sides]);
        }

        var tip = corners.Length - Sides;
        for (var i = 1; i < Sides - 1; i++)
            triangles.AddRange([0, i, i + 1, tip, tip + i + 1, tip + i]);
        return Cut(new("Shoe", corners, triangles.ToArray()));
    }

    /// <summary>A plate with a bevelled rim whose right half is given, from the top down.</summary>
    public static Mesh Crest(float thickness, float inner, params Vector2[] half)
    {
        var middle = new Vector2(0f, (half[0].Y + half[^1].Y) * 0.5f);
        return Shapes.Plate("Crest", thickness, inner, middle,
            [.. half, .. half.Reverse().Where(point => point.X != 0f).Select(point => point with { X = -point.X })]);
    }

    /// <summary>A shape that lies flush on the front of a form, as if painted on it.</summary>
    /// <param name="outline">Convex, and clockwise as seen from −z.</param>
    /// <param name="lift">Metres above the surface; a higher one covers a lower.</param>
    public static Mesh Inlay(Mesh surface, float lift, params Vector2[] outline)
    {
        const int Splits = 2; // enough to follow the edge between two facets
        var corners = new List<Vector3>();
        for (var i = 1; i < outline.Length - 1; i++)
            Add(outline[0], outline[i + 1], outline[i], Splits);
        return new("Inlay", corners.ToArray(), [.. Enumerable.Range(0, corners.Count)]);

        void Add(Vector2 a, Vector2 b, Vector2 c, int splits)
        {
            if (splits == 0)
            {
                corners.AddRange([On(a), On(b), On(c)]);
                return;
            }

            Vector2 ab = (a + b) * 0.5f, bc = (b + c) * 0.5f, ca = (c + a) * 0.5f;
            Add(a, ab, ca, splits - 1);
            Add(ab, b, bc, splits - 1);
            Add(ca, bc, c, splits - 1);
            Add(ab, bc, ca, splits - 1);
        }

        Vector3 On(Vector2 point) => NoxHeadSurface.TryFront(surface.Vertices, surface.Triangles, point.X, point.Y, out var z)
            ? new(point, z + lift)
            : throw new ArgumentException($"The inlay leaves its surface at {point}.");
    }

    /// <summary>Gives a mask two shining eyes in dark sockets.</summary>
    /// <param name="eye">The outline of the right one.</param>
    public static void AddEyes(this Sculpture body, Mesh mask, Color light, string[] joints, params Vector2[] eye)
    {
        var middle = eye.Aggregate(Vector2.Add) / eye.Length;
        body.AddPair(Inlay(mask, 0.007f, [.. eye.Select(point => middle + (point - middle) * new Vector2(1.45f, 1.85f))]),
            new(0.03f, 0.03f, 0.07f), joints);
        body.AddGlowPair(Inlay(mask, 0.018f, eye), light, joints);
    }
}
