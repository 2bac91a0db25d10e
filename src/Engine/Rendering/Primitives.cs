namespace Tarnu.Engine;

/// <summary>
/// The shapes that most of the game is built from, all centred: a cube of edge 1, a sphere of diameter 1, a capsule and a cylinder
/// of diameter 1 and height 2 that stand upright, and a quad of 1 × 1 that faces −z.
/// </summary>
public enum Primitive { Cube, Sphere, Capsule, Cylinder, Quad }

public static class Primitives
{
    private const float Radius = 0.5f;

    private static readonly Mesh[] Meshes =
    [
        Cube(),
        Turned("Sphere", Ball(16, 0f), 24, Turned("Sphere", Ball(6, 0f), 8)),
        Turned("Capsule", Ball(16, 0.5f), 24, Turned("Capsule", Ball(5, 0.5f), 8)),
        Turned("Cylinder", Barrel, 64, Turned("Cylinder", Barrel, 20)),
        Quad(),
    ];

    // Radius, height, and the direction of the surface; a corner is two points at one place.
    private static (float Radius, float Height, Vector2 Facing)[] Barrel =>
    [
        (Radius, -1f, new(0, -1)), (Radius, -1f, new(1, 0)), (Radius, 1f, new(1, 0)), (Radius, 1f, new(0, 1)),
    ];

    public static Mesh MeshOf(Primitive primitive) => Meshes[(int)primitive];

    /// <summary>Creates an object that shows a primitive. It has no collider.</summary>
    public static SceneObject CreatePrimitive(this Scene scene, Primitive primitive, string? name = null, SceneObject? parent = null)
    {
        var created = scene.Create(name ?? primitive.ToString(), parent);
        var renderer = created.Add<MeshRenderer>();
        renderer.Mesh = MeshOf(primitive);
        renderer.SharedMaterial = Material.Default;
        return created;
    }

    private static Mesh Cube()
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var uvs = new List<Vector2>();
        var triangles = new List<int>();
        foreach (var normal in (Vector3[])[new(0, 0, 1), new(0, 1, 0), new(0, 0, -1), new(0, -1, 0), new(1, 0, 0), new(-1, 0, 0)])
        {
            var up = normal.Y != 0f ? Vectors.Forward : Vectors.Up;
            AddSquare(vertices, normals, uvs, triangles, normal, up);
        }

        return new("Cube")
        {
            Vertices = vertices.ToArray(), Normals = normals.ToArray(), Uvs = uvs.ToArray(), Triangles = triangles.ToArray(),
        };
    }

    private static Mesh Quad()
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var uvs = new List<Vector2>();
        var triangles = new List<int>();
        AddSquare(vertices, normals, uvs, triangles, -Vectors.Forward, Vectors.Up);
        return new("Quad")
        {
            Vertices = vertices.Select(v => v with { Z = 0f }).ToArray(), Normals = normals.ToArray(), Uvs = uvs.ToArray(),
            Triangles = triangles.ToArray(),
        };
    }

    private static void AddSquare(List<Vector3> vertices, List<Vector3> normals, List<Vector2> uvs, List<int> triangles,
        Vector3 normal, Vector3 up)
    {
        var first = vertices.Count;
        var right = Vector3.Cross(up, -normal); // as seen by somebody who looks at the face
        foreach (var (x, y) in ((float, float)[])[(-0.5f, -0.5f), (-0.5f, 0.5f), (0.5f, 0.5f), (0.5f, -0.5f)])
        {
            vertices.Add(normal * 0.5f + right * x + up * y);
            normals.Add(normal);
            uvs.Add(new(x + 0.5f, y + 0.5f));
        }

        triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>The outline of a ball from its lower to its upper pole, its halves moved apart by twice the given height.</summary>
    private static (float, float, Vector2)[] Ball(int steps, float apart)
    {
        var outline = new List<(float, float, Vector2)>();
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / steps);
            var facing = new Vector2(i == 0 || i == steps ? 0f : sin, -cos);
            if (apart == 0f || i * 2 != steps)
            {
                outline.Add((facing.X * Radius, facing.Y * Radius + MathF.Sign(facing.Y) * apart, facing));
                continue;
            }

            outline.Add((Radius, -apart, new(1, 0)));
            outline.Add((Radius, apart, new(1, 0)));
        }

        return [.. outline];
    }

    /// <summary>Turns an outline about the y axis. Ends that are no poles are closed with a disc.</summary>
    private static Mesh Turned(string name, (float Radius, float Height, Vector2 Facing)[] outline, int sides, Mesh? coarse = null)
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var uvs = new List<Vector2>();
        var triangles = new List<int>();
        var row = sides + 1; // the seam has two vertices, for its two texture places
        for (var ring = 0; ring < outline.Length; ring++)
        {
            var (radius, height, facing) = outline[ring];
            var isDisc = facing.X == 0f && radius > 0f;
            for (var side = 0; side <= sides; side++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
                vertices.Add(new(cos * radius, height, sin * radius));
                normals.Add(new(cos * facing.X, facing.Y, sin * facing.X));
                uvs.Add(isDisc ? new(0.5f + cos * 0.5f, 0.5f + sin * 0.5f) : new((float)side / sides, (float)ring / (outline.Length - 1)));
            }

            var first = ring * row;
            if (isDisc)
            {
                for (var side = 1; side < sides - 1; side++)
                    Add(first, first + side, first + side + 1, up: height > 0f);
                continue;
            }

            if (ring == 0 || (outline[ring - 1].Facing.X == 0f && outline[ring - 1].Radius > 0f))
                continue; // nothing below, or a disc that has a corner to here
            for (var side = 0; side < sides; side++)
            {
                var (a, b) = (first - row + side, first + side);
                if (outline[ring - 1].Radius > 0f)
                    triangles.AddRange([a, b, a + 1]);
                if (radius > 0f)
                    triangles.AddRange([a + 1, b, b + 1]);
            }
        }

        return new(name)
        {
            Vertices = vertices.ToArray(), Normals = normals.ToArray(), Uvs = uvs.ToArray(), Triangles = triangles.ToArray(),
            Coarse = coarse,
        };

        void Add(int a, int b, int c, bool up) => triangles.AddRange(up ? [a, c, b] : [a, b, c]);
    }
}
