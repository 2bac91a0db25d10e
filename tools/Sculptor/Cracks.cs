namespace Pellwicks.Tovrin.Sculptor;

/// <summary>The rift's light breaks through its creatures.</summary>
public static class Cracks
{
    private const int Steps = 6;
    private const int Samples = 8; // along each side of a triangle

    /// <summary>A jagged seam that lies on a form, as near as it can to the way between two points.</summary>
    public static Mesh Crack(Mesh form, float width, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var aside = Vector3.Cross(way, Nearest(form, from + way * 0.5f) - form.Bounds.Center).Normalized() * (way.Length() * 0.09f);
        var slices = new Slice[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var t = (float)i / Steps;
            var open = i is 0 or Steps ? 0f : width * MathF.Sin(MathF.PI * t);
            slices[i] = new(Nearest(form, from + way * t + aside * (i % 2 * 2f - 1f)), open, open);
        }

        return Forms.Loft(4, slices);
    }

    private static Vector3 Nearest(Mesh form, Vector3 point) => SurfaceOf(form).MinBy(place => Vector3.DistanceSquared(place, point));

    private static IEnumerable<Vector3> SurfaceOf(Mesh form)
    {
        for (var i = 0; i < form.Triangles.Length; i += 3)
        {
            Vector3 a = form.Vertices[form.Triangles[i]], b = form.Vertices[form.Triangles[i + 1]], c = form.Vertices[form.Triangles[i + 2]];
            for (var u = 0; u <= Samples; u++)
                for (var v = 0; u + v <= Samples; v++)
                    yield return a + (b - a) * u / Samples + (c - a) * v / Samples;
        }
    }
}
