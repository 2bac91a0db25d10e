/*
 * Builds the crystal and the strokes engraved on it as two separate meshes, each on first use and
 * then kept for all who ask. Both builders take their corners from SideOf, so the strokes stay on
 * the facets when the proportions change there. MeshOf turns the collected corners into a mesh,
 * three in a row for each triangle.
 */
namespace Pellwicks.Tovrin.Heroes;

/// <summary>The shapes that all of Nox's runes share. They point along z, and every facet is flat.</summary>
public static class RuneCrystalGeometry
{
    /// <summary>
    /// Keep this even: the inscription takes sides 0, 2 and 4, and an odd number would put two
    /// runes on neighbouring sides.
    /// </summary>
    private const int Sides = 6;
    private const float StrokeHalfWidth = 0.018f;
    private const float StrokeLift = 0.008f; // above the facet, so that the two don't fight for the same pixels

    private static readonly Lazy<Mesh> CrystalShape = new(BuildCrystal);
    private static readonly Lazy<Mesh> InscriptionShape = new(BuildInscription);

    public static Mesh Crystal => CrystalShape.Value;

    /// <summary>One rune on every other side.</summary>
    public static Mesh Inscription => InscriptionShape.Value;

    public static Curve TailWidth { get; } = new((0f, 1f), (0.4f, 0.5f), (1f, 0f));

    private static Mesh BuildCrystal()
    {
        var corners = new List<Vector3>();
        // Each side adds a front facet, two triangles for the flank and a back facet, 24 triangles
        // in all. Their corners run in the same sense seen from outside, and a swapped pair would
        // turn a facet inward.
        for (var side = 0; side < Sides; side++)
        {
            var (front, nextFront, back, nextBack) = SideOf(side);
            corners.AddRange([front, nextFront, new(0f, 0f, 1f)]);
            corners.AddRange([back, nextFront, front]);
            corners.AddRange([back, nextBack, nextFront]);
            corners.AddRange([nextBack, back, new(0f, 0f, -0.85f)]);
        }

        return MeshOf("Nox Faceted Rune Crystal", corners);
    }

    private static Mesh BuildInscription()
    {
        ReadOnlySpan<Vector2> rune = [new(0.6f, 0.12f), new(0.35f, 0.43f), new(0.65f, 0.55f), new(0.4f, 0.88f)];
        var corners = new List<Vector3>();
        for (var side = 0; side < Sides; side += 2)
        {
            var (front, nextFront, back, nextBack) = SideOf(side);
            // The front and back edges of a side are parallel, so its flank is flat and one normal
            // serves the whole rune.
            var outward = Vector3.Cross(nextBack - back, front - back).Normalized();
            for (var i = 1; i < rune.Length; i++)
            {
                var (from, to) = (On(rune[i - 1]), On(rune[i]));
                var aside = Vector3.Cross(outward, to - from).Normalized() * StrokeHalfWidth;
                // Two triangles make a stroke 0.036 wide, wound to face outward like the flank
                // beneath.
                corners.AddRange([from - aside, to - aside, to + aside, from - aside, to + aside, from + aside]);
            }

            // X runs across the side and Y from back to front: (0.6, 0.12) lies 60% across, at z =
            // -0.35 + 0.12 * 0.65 = -0.272 before the lift.
            Vector3 On(Vector2 at) => outward * StrokeLift
                + Vector3.Lerp(Vector3.Lerp(back, nextBack, at.X), Vector3.Lerp(front, nextFront, at.X), at.Y);
        }

        return MeshOf("Nox Three Engraved Runes", corners);
    }

    private static (Vector3 Front, Vector3 NextFront, Vector3 Back, Vector3 NextBack) SideOf(int side)
    {
        // For the last side, corner 6 is a full turn and meets corner 0 again.
        return (At(side, 0.32f, 0.3f), At(side + 1, 0.32f, 0.3f), At(side, 0.26f, -0.35f), At(side + 1, 0.26f, -0.35f));

        static Vector3 At(int corner, float radius, float z)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * corner / Sides);
            return new(radius * cos, radius * sin, z);
        }
    }

    private static Mesh MeshOf(string name, List<Vector3> corners)
        => new(name, corners.ToArray(), Enumerable.Range(0, corners.Count).ToArray());
}
