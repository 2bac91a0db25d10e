namespace Pellwicks.Tovrin.World;

/// <summary>Stone shapes that the temple and others share. Each is built on first use and never changes.</summary>
public static class EnvironmentGeometryMeshes
{
    private static readonly Lazy<Mesh> Arch = new(BuildArch);
    private static readonly Lazy<Mesh> Column = new(BuildColumn);
    private static readonly Lazy<Mesh> Crag = new(BuildCrag);
    private static readonly Lazy<Mesh> Paving = new(BuildPaving);
    private static readonly Lazy<Mesh> Gem = new(BuildCrystal);
    private static readonly Lazy<Mesh> MobileBox = new(static () => BuildBeveledBox(0.055f, "Tovrin Beveled Box Mobile"));
    private static readonly Lazy<Mesh> DesktopBox = new(static () => BuildBeveledBox(0.085f, "Tovrin Beveled Box Desktop"));

    // Height and radius of the column's rings, from the foot up.
    private static readonly (float Height, float Radius)[] ColumnProfile =
    [
        (0f, 0.5f), (0.06f, 0.5f), (0.12f, 0.39f), (0.18f, 0.34f), (0.82f, 0.29f), (0.88f, 0.38f), (0.94f, 0.48f), (1f, 0.48f),
    ];

    /// <summary>Half a ring of thirteen stones, 2.5 wide, standing on the ground.</summary>
    public static Mesh MasonryArch => Arch.Value;

    /// <summary>A turned column of height 1, standing on the ground.</summary>
    public static Mesh TempleColumn => Column.Value;

    /// <summary>A rock of height 1 that hangs below a flat top.</summary>
    public static Mesh FloatingCrag => Crag.Value;

    /// <summary>Five rings of slabs around an open middle.</summary>
    public static Mesh TemplePaving => Paving.Value;

    /// <summary>A six-sided crystal with a point at either end, as large as a cube.</summary>
    public static Mesh Crystal => Gem.Value;

    /// <summary>A cube with cut edges, which catch the light. They are wider on desktop.</summary>
    public static Mesh BeveledBox => (App.Current.IsMobile ? MobileBox : DesktopBox).Value;

    /// <param name="bevel">The width of the cut edges, at most 0.2.</param>
    public static Mesh BuildBeveledBox(float bevel, string name)
    {
        var flat = bevel < 0.01f ? 0.49f : 0.5f - MathF.Min(bevel, 0.2f); // half the size of each side's flat square
        var faces = new FacetMesh();
        foreach (var (a, b, c) in (ReadOnlySpan<(Vector3, Vector3, Vector3)>)
            [
                (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ),
                (Vector3.UnitY, Vector3.UnitZ, Vector3.UnitX),
                (Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY),
            ])
        {
            Vector3 u = b * flat, v = c * flat;
            foreach (var side in (ReadOnlySpan<Vector3>)[-a, a])
            {
                var face = side * 0.5f;
                faces.Quad(face - u - v, face + u - v, face + u + v, face - u + v, side);
                foreach (var next in (ReadOnlySpan<Vector3>)[-b, b]) // the edge to the neighbour
                {
                    Vector3 near = face + next * flat, far = side * flat + next * 0.5f;
                    faces.Quad(near - v, far - v, far + v, near + v, side + next);
                }
            }
        }

        for (var corner = 0; corner < 8; corner++)
        {
            var way = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner >> 1 & 2) - 1);
            faces.Triangle(way * new Vector3(0.5f, flat, flat), way * new Vector3(flat, 0.5f, flat), way * new Vector3(flat, flat, 0.5f), way);
        }

        return faces.ToMesh(name);
    }

    private static Mesh BuildArch()
    {
        const int Stones = 13;
        const float Joint = 0.006f; // radians on either side
        var faces = new FacetMesh();
        for (var i = 0; i < Stones; i++)
        {
            faces.NextStone();
            faces.ArchSector(Vector3.Zero, 1f, 1.25f, i * MathF.PI / Stones + Joint, (i + 1) * MathF.PI / Stones - Joint, depth: 0.56f);
        }

        return faces.ToMesh("Tovrin Thirteen Stone Arch");
    }

    private static Mesh BuildColumn()
    {
        const int Sides = 16;
        var faces = new FacetMesh();
        for (var band = 0; band < ColumnProfile.Length - 1; band++)
        {
            var (low, high) = (ColumnProfile[band], ColumnProfile[band + 1]);
            for (var i = 0; i < Sides; i++)
            {
                Vector3 from = Along(i, Sides), to = Along(i + 1, Sides);
                faces.Quad(from * low.Radius + Vectors.Up * low.Height, to * low.Radius + Vectors.Up * low.Height,
                    to * high.Radius + Vectors.Up * high.Height, from * high.Radius + Vectors.Up * high.Height, from + to);
            }
        }

        return faces.ToMesh("Tovrin Profiled Stone Column");
    }

    private static Mesh BuildCrag()
    {
        const int Sides = 11;
        var faces = new FacetMesh();
        for (var i = 0; i < Sides; i++)
        {
            Vector3 from = Ragged(i), to = Ragged((i + 1) % Sides);
            Vector3 top = At(from, 0.5f, 0f), top2 = At(to, 0.5f, 0f), waist = At(from, 0.42f, -0.32f), waist2 = At(to, 0.42f, -0.32f);
            Vector3 foot = At(from, 0.08f, -1f), foot2 = At(to, 0.08f, -1f);
            faces.Triangle(Vector3.Zero, top2, top, Vectors.Up);
            faces.Quad(top, top2, waist2, waist, from + to);
            faces.Quad(waist, waist2, foot2, foot, from + to);
            faces.Triangle(foot, foot2, -Vectors.Up, -Vectors.Up);
        }

        return faces.ToMesh("Tovrin Faceted Floating Crag");

        static Vector3 At(Vector3 along, float radius, float height) => along * radius + Vectors.Up * height;

        static Vector3 Ragged(int side) => Along(side, Sides) * (1f + 0.13f * MathF.Sin(4.7f * side)); // the same at every start
    }

    private static Mesh BuildCrystal()
    {
        const int Sides = 6;
        var faces = new FacetMesh();
        for (var i = 0; i < Sides; i++)
        {
            Vector3 from = Along(i, Sides), to = Along(i + 1, Sides);
            faces.Triangle(new(0f, -0.5f, 0f), Low(from), Low(to), from + to - Vectors.Up);
            faces.Quad(Low(from), Low(to), High(to), High(from), from + to);
            faces.Triangle(new(0.06f, 0.5f, 0f), High(from), High(to), from + to + Vectors.Up);
        }

        return faces.ToMesh("Tovrin Rift Crystal");

        static Vector3 Low(Vector3 along) => along * 0.4f + new Vector3(0f, -0.26f + along.X * 0.1f, 0f);

        static Vector3 High(Vector3 along) => along * 0.5f + new Vector3(0f, 0.2f + along.Z * 0.14f, 0f); // a slanting shoulder
    }

    private static Mesh BuildPaving()
    {
        const float Joint = 0.003f; // radians on either side
        var faces = new FacetMesh();
        for (var ring = 0; ring < 5; ring++)
        {
            var slabs = 16 + 8 * ring;
            var (step, inner) = (MathF.Tau / slabs, 1.9f + 1.48f * ring);
            for (var i = 0; i < slabs; i++)
            {
                var start = step * (i + ring % 2 * 0.5f); // every second ring is turned by half a slab, as masons do
                faces.NextStone();
                faces.FloorSector(inner, inner + 1.44f, start + Joint, start + step - Joint, y: 0.024f, steps: 4);
            }
        }

        return faces.ToMesh("Tovrin Temple Concentric Paving");
    }

    /// <summary>The way from the axis to one of several corners around it.</summary>
    private static Vector3 Along(int side, int sides)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
        return new(cos, 0f, sin);
    }
}
