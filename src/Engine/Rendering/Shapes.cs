namespace Tarnu.Engine;

/// <summary>A shape as part of a larger one.</summary>
/// <param name="Turn">Degrees.</param>
public readonly record struct PaintedPart(Mesh Shape, Color Color, Vector3 At, Vector3 Size, Vector3 Turn = default)
{
    public PaintedPart(Mesh shape, Color color) : this(shape, color, Vector3.Zero, Vector3.One)
    {
    }
}

/// <summary>One slice of a round body: where its middle is, and how wide it is to the side and along the other way.</summary>
public readonly record struct Slice(Vector3 At, float Width, float Depth)
{
    public Slice(float x, float y, float z, float width, float depth) : this(new(x, y, z), width, depth)
    {
    }
}

/// <summary>Builds shapes that the primitives don't offer. Build them once and share them.</summary>
public static class Shapes
{
    /// <summary>Joins parts to one mesh that keeps their colours, so that they are drawn together. Wear it with a white material.</summary>
    public static Mesh Painted(string name, params ReadOnlySpan<PaintedPart> parts)
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var colors = new List<Color>();
        var triangles = new List<int>();
        foreach (var part in parts)
        {
            var first = vertices.Count;
            var turn = Rotations.Euler(part.Turn);
            foreach (var vertex in part.Shape.Vertices)
                vertices.Add(part.At + Vector3.Transform(vertex * part.Size, turn));
            foreach (var normal in part.Shape.Normals)
                normals.Add(Vector3.Transform(normal / part.Size, turn).Normalized());
            foreach (var corner in part.Shape.Triangles)
                triangles.Add(first + corner);
            while (colors.Count < vertices.Count)
                colors.Add(part.Color);
        }

        return new(name)
        {
            Vertices = vertices.ToArray(), Normals = normals.ToArray(), Colors = colors.ToArray(), Triangles = triangles.ToArray(),
        };
    }

    /// <summary>
    /// A round body around a line of points, such as a horn, a skirt or a hood. Two equal points in a row make a hard edge.
    /// A radius of 0 ends it in a tip; other ends stay open.
    /// </summary>
    public static Mesh Tube(string name, int sides, params ReadOnlySpan<(Vector3 At, float Radius)> rings)
    {
        var slices = new Slice[rings.Length];
        for (var i = 0; i < rings.Length; i++)
            slices[i] = new(rings[i].At, rings[i].Radius, rings[i].Radius);
        return Tube(name, sides, slices);
    }

    /// <summary>The same with slices that may be flat. A width of 0 makes the tip.</summary>
    public static Mesh Tube(string name, int sides, ReadOnlySpan<Slice> slices)
    {
        var vertices = new List<Vector3>();
        var triangles = new List<int>();
        var across = Vectors.Right;
        for (var i = 0; i < slices.Length; i++)
        {
            var way = WayAt(slices, i);
            across = (across - way * Vector3.Dot(across, way)).Normalized();
            if (across == Vector3.Zero)
                across = Vector3.Cross(way, Vectors.Forward).Normalized();
            var around = Vector3.Cross(across, way);
            for (var side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
                vertices.Add(slices[i].At + across * (cos * slices[i].Width) + around * (sin * slices[i].Depth));
            }

            if (i == 0 || slices[i] == slices[i - 1])
                continue;
            for (var side = 0; side < sides; side++)
            {
                int low = (i - 1) * sides, high = i * sides, next = (side + 1) % sides;
                if (slices[i - 1].Width > 0f)
                    triangles.AddRange([low + side, high + side, low + next]);
                if (slices[i].Width > 0f)
                    triangles.AddRange([low + next, high + side, high + next]);
            }
        }

        return new(name, vertices.ToArray(), triangles.ToArray());
    }

    /// <summary>A plate with facets toward its rim, such as a blade or a shield. Its outline lies in the x-y plane.</summary>
    /// <param name="thickness">Along z, in the middle.</param>
    /// <param name="inner">The size of the flat middle in parts of the outline; 0 gives a ridge that ends in a point.</param>
    /// <param name="outline">Clockwise as seen from −z. Every point of it is seen from <paramref name="middle"/>.</param>
    public static Mesh Plate(string name, float thickness, float inner, Vector2 middle, params ReadOnlySpan<Vector2> outline)
    {
        var vertices = new List<Vector3>();
        for (var i = 0; i < outline.Length; i++)
        {
            Vector2 from = outline[i], to = outline[(i + 1) % outline.Length];
            for (var side = -1; side <= 1; side += 2)
            {
                var z = thickness * 0.5f * side;
                Vector3 a = new(from, 0f), b = new(to, 0f);
                Vector3 c = new(Vector2.Lerp(middle, to, inner), z), d = new(Vector2.Lerp(middle, from, inner), z);
                Add(a, b, c, side);
                if (inner <= 0f)
                    continue;
                Add(a, c, d, side);
                Add(d, c, new(middle, z), side);
            }
        }

        return new(name, vertices.ToArray(), [.. Enumerable.Range(0, vertices.Count)]);

        void Add(Vector3 a, Vector3 b, Vector3 c, int side) => vertices.AddRange(side < 0 ? [a, b, c] : [a, c, b]);
    }

    private static Vector3 WayAt(ReadOnlySpan<Slice> slices, int at)
    {
        int from = at, to = at;
        while (from > 0 && slices[from].At == slices[at].At)
            from--;
        while (to < slices.Length - 1 && slices[to].At == slices[at].At)
            to++;
        return (slices[to].At - slices[from].At).Normalized();
    }
}
