namespace Pellwicks.Tovrin.Sculptor;

/// <summary>The simple forms that creatures are made of.</summary>
public static class Forms
{
    /// <summary>A round form through slices. An end of width 0 is a tip, others are closed flat.</summary>
    public static Mesh Loft(int sides, params ReadOnlySpan<Slice> slices)
    {
        var open = Shapes.Tube("Loft", sides, slices);
        List<int> triangles = [.. open.Triangles];
        Close(0, slices[0], isTop: false);
        Close((slices.Length - 1) * sides, slices[^1], isTop: true);
        return new("Loft", open.Vertices, triangles.ToArray());

        void Close(int first, Slice end, bool isTop)
        {
            if (end.Width <= 0f)
                return;
            for (var side = 1; side < sides - 1; side++)
                triangles.AddRange(isTop ? [first, first + side + 1, first + side] : [first, first + side, first + side + 1]);
        }
    }

    public static Mesh Ball(Vector3 at, Vector3 radii, int sides = 10, int steps = 6)
    {
        var slices = new Slice[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / steps);
            sin = i == 0 || i == steps ? 0f : sin;
            slices[i] = new(at - Vectors.Up * (cos * radii.Y), sin * radii.X, sin * radii.Z);
        }

        return Loft(sides, slices);
    }

    /// <summary>A horn, claw or spike: thick at its root, bent through a point, ending in a tip. Cut, not rounded.</summary>
    public static Mesh Horn(float thickness, Vector3 root, Vector3 bend, Vector3 tip, int sides = 5, float flatness = 1f)
    {
        const int Steps = 4;
        var slices = new Slice[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var t = (float)i / Steps;
            var at = Vector3.Lerp(Vector3.Lerp(root, bend, t), Vector3.Lerp(bend, tip, t), t);
            var width = i == Steps ? 0f : thickness * (1f - t * t * 0.75f - t * 0.15f);
            slices[i] = new(at, width, width * flatness);
        }

        return Cut(Loft(sides, slices));
    }

    /// <summary>A bow that stands in the x-y plane, thickest at one angle and thin at its ends.</summary>
    /// <param name="from">Degrees, from the right over the top.</param>
    public static Mesh Bow(Vector3 center, float radius, float thickness, float from, float to, int sides = 5, int steps = 12, float flatness = 0.6f)
    {
        var slices = new Slice[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var t = (float)i / steps;
            var (sin, cos) = MathF.SinCos(Maths.Lerp(from, to, t) * Maths.DegreesToRadians);
            var width = i == 0 || i == steps ? 0f : thickness * MathF.Sin(MathF.PI * t);
            slices[i] = new(center + new Vector3(cos, sin, 0f) * radius, width * flatness, width);
        }

        return Cut(Loft(sides, slices));
    }

    /// <summary>A crystal that grows from its root to its tip.</summary>
    public static Mesh Crystal(float thickness, Vector3 root, Vector3 tip, int sides = 5)
        => Cut(Loft(sides, new Slice(root, thickness * 0.55f, thickness * 0.55f), new Slice(Vector3.Lerp(root, tip, 0.35f), thickness, thickness),
            new Slice(tip, 0f, 0f)));

    /// <summary>A crystal with a point at either end.</summary>
    public static Mesh Gem(Vector3 at, float thickness, float height, int sides = 5)
        => Cut(Loft(sides, new Slice(at - Vectors.Up * height * 0.5f, 0f, 0f), new Slice(at + Vectors.Up * height * 0.08f, thickness, thickness),
            new Slice(at + Vectors.Up * height * 0.5f, 0f, 0f)));

    /// <summary>A plate around a line of points, thick in its middle and thin at its rim. The outline runs clockwise as seen from −z.</summary>
    public static Mesh Plate(float thickness, Vector2 middle, params ReadOnlySpan<Vector2> outline)
        => Shapes.Plate("Plate", thickness, 0.55f, middle, outline);

    /// <summary>A box with cut edges.</summary>
    public static Mesh Block(Vector3 at, Vector3 size, float taper = 1f)
    {
        // Two lofted squares, turned so that their sides look ahead.
        var bevel = MathF.Min(size.X, size.Z) * 0.12f;
        var half = size * 0.5f;
        var corners = new List<Vector3>();
        foreach (var (y, inset, scale) in (ReadOnlySpan<(float, float, float)>)
            [(-half.Y, bevel, 1f), (-half.Y + bevel, 0f, 1f), (half.Y - bevel, 0f, taper), (half.Y, bevel, taper)])
        {
            var (x, z) = (half.X * scale - inset, half.Z * scale - inset);
            corners.AddRange([at + new Vector3(-x, y, -z), at + new Vector3(-x, y, z), at + new Vector3(x, y, z), at + new Vector3(x, y, -z)]);
        }

        var triangles = new List<int>();
        for (var ring = 0; ring < 3; ring++)
        {
            for (var side = 0; side < 4; side++)
            {
                int low = ring * 4 + side, next = ring * 4 + (side + 1) % 4;
                triangles.AddRange([low, next, low + 4, next, next + 4, low + 4]);
            }
        }

        triangles.AddRange([0, 3, 2, 0, 2, 1, 12, 13, 14, 12, 14, 15]);
        return Cut(new("Block", corners.ToArray(), triangles.ToArray()));
    }

    /// <summary>The form at another place.</summary>
    /// <param name="turn">Degrees.</param>
    public static Mesh Moved(Mesh mesh, Vector3 at, Vector3 turn = default, Vector3? size = null)
    {
        var rotation = Rotations.Euler(turn);
        var vertices = new List<Vector3>();
        foreach (var vertex in mesh.Vertices)
            vertices.Add(at + Vector3.Transform(vertex * (size ?? Vector3.One), rotation));
        return new(mesh.Name, vertices.ToArray(), mesh.Triangles);
    }

    /// <summary>Gives every face a direction of its own, as if it had been cut.</summary>
    public static Mesh Cut(Mesh mesh)
    {
        var vertices = new List<Vector3>();
        foreach (var corner in mesh.Triangles)
            vertices.Add(mesh.Vertices[corner]);
        return new(mesh.Name, vertices.ToArray(), [.. Enumerable.Range(0, vertices.Count)]);
    }

    /// <summary>The same on the other side of the body.</summary>
    public static Mesh Mirrored(Mesh mesh)
    {
        var vertices = new List<Vector3>();
        foreach (var vertex in mesh.Vertices)
            vertices.Add(vertex with { X = -vertex.X });
        var triangles = mesh.Triangles.ToArray();
        for (var i = 0; i < triangles.Length; i += 3)
            (triangles[i + 1], triangles[i + 2]) = (triangles[i + 2], triangles[i + 1]);
        return new(mesh.Name, vertices.ToArray(), triangles);
    }
}
