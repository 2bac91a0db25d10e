namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Finds the front of a head, so that eyes and marks can be laid flush on it.</summary>
public static class NoxHeadSurface
{
    private const float Degenerate = 1e-10f;
    private const float EdgeTolerance = 1e-4f;

    /// <summary>The greatest z of a mesh at a point of its x-y plane. False where the mesh is not.</summary>
    public static bool TryFront(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> triangles, float x, float y, out float z)
        => TryFront(vertices, triangles, x, y, out z, out _, out _);

    /// <param name="triangle">Where the triangle that was met begins among the indices, or -1.</param>
    /// <param name="barycentric">The weights of its three corners.</param>
    public static bool TryFront(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> triangles, float x, float y, out float z,
        out int triangle, out Vector3 barycentric)
    {
        (z, triangle, barycentric) = (float.NegativeInfinity, -1, Vector3.Zero);
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            Vector3 a = vertices[triangles[i]], b = vertices[triangles[i + 1]], c = vertices[triangles[i + 2]];
            var area = (b.Y - c.Y) * (a.X - c.X) + (c.X - b.X) * (a.Y - c.Y);
            if (MathF.Abs(area) < Degenerate)
                continue;
            var ofA = ((b.Y - c.Y) * (x - c.X) + (c.X - b.X) * (y - c.Y)) / area;
            var ofB = ((c.Y - a.Y) * (x - c.X) + (a.X - c.X) * (y - c.Y)) / area;
            var ofC = 1f - ofA - ofB;
            var depth = ofA * a.Z + ofB * b.Z + ofC * c.Z;
            if (MathF.Min(ofA, MathF.Min(ofB, ofC)) >= -EdgeTolerance && depth > z)
                (z, triangle, barycentric) = (depth, i, new(ofA, ofB, ofC));
        }

        return triangle >= 0;
    }
}
