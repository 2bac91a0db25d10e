/*
 * Builds one small mesh on the first read of Rune and hands the same one to every later reader.
 * Build sends the eight edges of two crossed diamonds through AddBeam, then adds an eight-sided
 * core. The faces gather in one FacetMesh, each with a direction that tells from where it is seen.
 */
namespace Pellwicks.Tovrin.World;

/// <summary>The sign of a rift seal: two upright diamonds of thin beams that cross each other, around a small core.</summary>
public static class SealRuneGeometry
{
    private const float BeamHalfWidth = 0.027f;

    /// <summary>
    /// Being lazy also keeps the order right: a direct call of Build here would run before
    /// BeamSides, declared further down, has its value.
    /// </summary>
    private static readonly Lazy<Mesh> Shape = new(Build);

    // The corners of a beam's sides, around each end and along its length.
    private static readonly (int, int, int, int)[] BeamSides =
        [(0, 1, 2, 3), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)];

    public static Mesh Rune => Shape.Value;

    private static Mesh Build()
    {
        var faces = new FacetMesh();
        Vector3[] diamond = [new(0f, 0.44f, 0f), new(0.3f, 0f, 0f), new(0f, -0.44f, 0f), new(-0.3f, 0f, 0f)];
        foreach (var turn in (ReadOnlySpan<float>)[0f, 90f])
            for (var i = 0; i < diamond.Length; i++)
                AddBeam(faces, diamond[i].Turned(turn), diamond[(i + 1) % diamond.Length].Turned(turn));

        Vector3[] waist = [new(0.09f, 0f, 0f), new(0f, 0f, 0.09f), new(-0.09f, 0f, 0f), new(0f, 0f, -0.09f)];
        for (var i = 0; i < waist.Length; i++)
        {
            // The core is centred on the origin, so the sum of a face's three corners points
            // outward.
            Vector3 a = waist[i], b = waist[(i + 1) % waist.Length];
            foreach (var tip in (ReadOnlySpan<Vector3>)[new(0f, 0.19f, 0f), new(0f, -0.19f, 0f)])
                faces.Triangle(tip, a, b, a + b + tip);
        }

        return faces.ToMesh("Rift Seal Crossed Rune");
    }

    private static void AddBeam(FacetMesh faces, Vector3 from, Vector3 to)
    {
        Vector3 center = (from + to) * 0.5f, half = (to - from) * 0.5f, along = half.Normalized();
        // Needs a beam that is not vertical, as its cross product with up would be zero. The
        // slanted edges of the diamonds meet this.
        var side = Vector3.Cross(along, Vectors.Up).Normalized();
        var top = Vector3.Cross(along, side) * BeamHalfWidth;
        // Scaled only after top is taken from it, or the half width would count twice in top.
        side *= BeamHalfWidth;
        Vector3[] corners =
        [
            center - side - top - half, center + side - top - half, center + side + top - half, center - side + top - half,
            center - side - top + half, center + side - top + half, center + side + top + half, center - side + top + half,
        ];
        foreach (var (a, b, c, d) in BeamSides)
        {
            // Corners a and c lie opposite each other, so this points from the beam's middle
            // through the middle of the side. The table's corner order alone would not do: both
            // ends are listed the same way round but face apart.
            var seenFrom = corners[a] + corners[c] - center * 2f;
            faces.Triangle(corners[a], corners[b], corners[c], seenFrom);
            faces.Triangle(corners[a], corners[c], corners[d], seenFrom);
        }
    }
}
