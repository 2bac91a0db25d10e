using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin.World;

/// <summary>
/// Gathers the flat faces of cut stone into a mesh. No two faces share a corner, so each catches the light for itself.
/// The directions handed in only tell which side of a face is seen.
/// </summary>
public sealed class FacetMesh
{
    private static readonly (Vector3 Out, Vector3 U, Vector3 V)[] BoxSides =
    [
        (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ),
        (Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY),
    ];

    private readonly List<Vector3> vertices = [];
    private readonly List<Vector3> normals = [];
    private readonly List<Color> tones = [];
    private readonly List<int> triangles = [];
    private float tone = 1f;

    public int TriangleCount => triangles.Count / 3;

    /// <summary>Gives the faces that follow the tone of another stone, the same at every start.</summary>
    public void NextStone()
    {
        var mixed = (uint)(triangles.Count + 1) * 2654435761u;
        mixed = (mixed ^ mixed >> 15) * 2246822519u;
        tone = 0.68f + 0.32f * (mixed >> 8) / (1 << 24);
    }

    /// <summary>Adds a face by its four corners in a row, in either sense. The last two may be one point.</summary>
    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 seenFrom)
    {
        var normal = Vector3.Cross(c - a, d - b);
        if (Vector3.Dot(normal, seenFrom) < 0f)
        {
            (b, d) = (d, b);
            normal = -normal;
        }

        var first = vertices.Count;
        vertices.AddRange([a, b, c, d]);
        AddSide(normal, 4);
        triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <inheritdoc cref="Quad"/>
    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 seenFrom)
    {
        var normal = Vector3.Cross(b - a, c - a);
        if (Vector3.Dot(normal, seenFrom) < 0f)
        {
            (b, c) = (c, b);
            normal = -normal;
        }

        var first = vertices.Count;
        vertices.AddRange([a, b, c]);
        AddSide(normal, 3);
        triangles.AddRange([first, first + 1, first + 2]);
    }

    /// <summary>Adds a piece of a flat ring that is seen from above.</summary>
    /// <param name="steps">Straight pieces that its bow is made of.</param>
    public void FloorSector(float inner, float outer, float start, float end, float y, int steps)
    {
        for (var i = 0; i < steps; i++)
        {
            Vector3 from = At(Maths.Lerp(start, end, (float)i / steps)), to = At(Maths.Lerp(start, end, (i + 1f) / steps));
            var height = Vectors.Up * y;
            Quad(from * inner + height, from * outer + height, to * outer + height, to * inner + height, Vectors.Up);
        }

        static Vector3 At(float angle) => new(MathF.Cos(angle), 0f, MathF.Sin(angle));
    }

    /// <summary>Adds a wedge of a ring that stands upright and is as deep along z as asked.</summary>
    public void ArchSector(Vector3 center, float inner, float outer, float start, float end, float depth)
    {
        Vector3 from = At(start), to = At(end), middle = At((start + end) * 0.5f), half = new(0f, 0f, depth * 0.5f);
        Vector3 a = center + from * inner, b = center + from * outer, c = center + to * outer, d = center + to * inner;
        Quad(a - half, b - half, c - half, d - half, -Vectors.Forward);
        Quad(a + half, b + half, c + half, d + half, Vectors.Forward);
        Quad(b - half, b + half, c + half, c - half, middle);
        Quad(a - half, a + half, d + half, d - half, -middle);
        Quad(a - half, a + half, b + half, b - half, from - to);
        Quad(d - half, d + half, c + half, c - half, to - from);

        static Vector3 At(float angle) => new(MathF.Cos(angle), MathF.Sin(angle), 0f);
    }

    public void Box(Vector3 center, Vector3 size)
    {
        var half = size * 0.5f;
        foreach (var (axis, uAxis, vAxis) in BoxSides)
        {
            Vector3 u = uAxis * half, v = vAxis * half;
            foreach (var side in (ReadOnlySpan<Vector3>)[-axis, axis])
            {
                var face = center + side * half;
                Quad(face - u - v, face + u - v, face + u + v, face - u + v, side);
            }
        }
    }

    /// <summary>Adds a gem with six sides and a point at either end.</summary>
    public void Crystal(Vector3 center, float radius, float height)
    {
        for (var i = 0; i < 6; i++)
        {
            Vector3 a = center + At(i) * radius, b = center + At(i + 1) * radius;
            foreach (var tip in (ReadOnlySpan<Vector3>)[center - Vectors.Up * height, center + Vectors.Up * height])
                Quad(a, b, tip, tip, (a + b + tip) / 3f - center);
        }

        static Vector3 At(int corner)
        {
            var (sin, cos) = MathF.SinCos(corner * MathF.PI / 3f);
            return new(cos, 0f, sin);
        }
    }

    public Mesh ToMesh(string name) => new(name)
    {
        Vertices = CollectionsMarshal.AsSpan(vertices),
        Normals = CollectionsMarshal.AsSpan(normals),
        Colors = CollectionsMarshal.AsSpan(tones),
        Triangles = CollectionsMarshal.AsSpan(triangles),
    };

    private void AddSide(Vector3 facing, int count)
    {
        var length = facing.Length(); // tiny faces have a direction too
        facing = length > 0f ? facing / length : Vectors.Up;
        for (var i = 0; i < count; i++)
        {
            normals.Add(facing);
            tones.Add(new(tone, tone, tone));
        }
    }
}
