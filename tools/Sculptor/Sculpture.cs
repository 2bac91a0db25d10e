namespace Pellwicks.Tovrin.Sculptor;

/// <summary>A model in the making: coloured forms that follow joints.</summary>
public sealed class Sculpture(string name, Rig rig)
{
    /// <summary>Forms of one look that are drawn together.</summary>
    /// <param name="light">The colour in which they shine, if they do.</param>
    public sealed class Skin(string name, Color? light)
    {
        public string Name => name;
        public Color? Light => light;
        public readonly List<Vector3> Places = [];
        public readonly List<Vector3> Normals = [];
        public readonly List<Color> Colors = [];
        public readonly List<(int First, int Second, float OfFirst)> Joints = [];
        public readonly List<int> Triangles = [];
    }

    /// <summary>A point or a loose part that hangs on a joint, and spins or breaks by itself.</summary>
    /// <param name="Turn">Degrees.</param>
    public sealed record Ornament(string Name, string Joint, Vector3 Place, IReadOnlyList<Skin> Shape, Vector3 Turn = default)
    {
        public Vector3 Scale { get; init; } = Vector3.One;
        public bool IsSocket => Shape.Count == 0;
    }

    private readonly List<Skin> skins = [];
    private readonly List<(Mesh Form, Color Color)> solids = [];

    public string Name => name;
    public Rig Rig => rig;
    public List<Ornament> Ornaments { get; } = [];
    public IReadOnlyList<Skin> Skins => skins;

    /// <summary>Names the object that shows the forms to come.</summary>
    public string Group { get; set; } = "Body";

    /// <summary>Adds a form that follows a joint, or bends over several in a row.</summary>
    public void Add(Mesh form, Color color, params string[] joints)
    {
        solids.Add((form, color));
        Add(SkinOf(Group, null), form, color, joints);
    }

    /// <summary>Adds a form that shines.</summary>
    public void AddGlow(Mesh form, Color color, params string[] joints) => Add(SkinOf(Group, color), form, color, joints);

    /// <summary>Adds a form on both sides. It is given for the right one, and so are its joints.</summary>
    public void AddPair(Mesh form, Color color, params string[] joints)
    {
        Add(form, color, joints);
        Add(Forms.Mirrored(form), color, LeftOf(joints));
    }

    /// <inheritdoc cref="AddPair"/>
    public void AddGlowPair(Mesh form, Color color, params string[] joints)
    {
        AddGlow(form, color, joints);
        AddGlow(Forms.Mirrored(form), color, LeftOf(joints));
    }

    /// <summary>Adds a form that goes over from one joint to another.</summary>
    /// <param name="share">How much a place follows the second joint, 0 to 1.</param>
    public void AddBetween(Mesh form, Color color, string first, string second, Func<Vector3, float> share)
        => Add(SkinOf(Group, null), form, color, place => (rig.IndexOf(second), rig.IndexOf(first), share(place)));

    /// <summary>Where an ornament is as seen from what it hangs on. On anything but a joint, its place was given that way.</summary>
    public Vector3 OffsetOf(Ornament ornament) => rig.Has(ornament.Joint) ? ornament.Place - rig[ornament.Joint] : ornament.Place;

    /// <summary>Adds an empty point to hold something.</summary>
    public void Socket(string socket, string joint, Vector3 place) => Ornaments.Add(new(socket, joint, place, []));

    /// <summary>Adds a shining part with an object of its own. Its forms stand around the origin.</summary>
    public void Loose(string part, string joint, Vector3 place, Color color, params ReadOnlySpan<Mesh> forms)
    {
        var skin = new Skin(part, color);
        foreach (var form in forms)
            Add(skin, form, color, []);
        Ornaments.Add(new(part, joint, place, [skin]));
    }

    /// <summary>Adds the core of a boss: as large as one metre in itself, and looking ahead along −z as its shell and cracks do.</summary>
    public void Core(string joint, Vector3 place, float size, Color color)
    {
        Loose("Heart Core", joint, place, color, Forms.Cut(Forms.Ball(Vector3.Zero, new(0.5f, 0.5f, 0.22f), 8, 6)));
        Ornaments[^1] = Ornaments[^1] with { Turn = new(0f, 180f, 0f), Scale = new(size) };
    }

    /// <summary>The same body with its lights gone out, every form a loose piece around its own middle.</summary>
    public Sculpture InPieces()
    {
        var pieces = new Sculpture(name + "Pieces", rig);
        foreach (var (form, color) in solids)
        {
            var skin = new Skin($"Piece {pieces.Ornaments.Count + 1}", light: null);
            Add(skin, Forms.Moved(form, -form.Bounds.Center), color, []);
            pieces.Ornaments.Add(new(skin.Name, "Hips", form.Bounds.Center, [skin]));
        }

        return pieces;
    }

    private static string[] LeftOf(string[] joints) => [.. joints.Select(Rig.LeftOf)];

    private Skin SkinOf(string group, Color? light)
    {
        if (skins.Find(skin => skin.Name == group && skin.Light == light) is { } known)
            return known;
        skins.Add(new(group, light));
        return skins[^1];
    }

    private void Add(Skin skin, Mesh form, Color color, string[] joints)
        => Add(skin, form, color, place => joints.Length == 0 ? (0, 0, 1f) : FollowedBy(place, joints));

    private static void Add(Skin skin, Mesh form, Color color, Func<Vector3, (int First, int Second, float OfFirst)> weigh)
    {
        var known = new Dictionary<(Vector3, Vector3), int>(); // the two halves of a flat side share their corners
        foreach (var corner in form.Triangles)
        {
            var (place, normal) = (form.Vertices[corner], form.Normals[corner]);
            if (!known.TryGetValue((place, Rounded(normal)), out var vertex))
            {
                vertex = skin.Places.Count;
                known.Add((place, Rounded(normal)), vertex);
                skin.Places.Add(place);
                skin.Normals.Add(normal);
                skin.Colors.Add(color);
                skin.Joints.Add(weigh(place));
            }

            skin.Triangles.Add(vertex);
        }

        static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2), MathF.Round(v.Z, 2));
    }

    /// <summary>Around each joint of a chain the form goes over from one to the next.</summary>
    private (int First, int Second, float OfFirst) FollowedBy(Vector3 place, string[] joints)
    {
        for (var i = joints.Length - 1; i > 0; i--)
        {
            Vector3 before = rig[joints[i - 1]], at = rig[joints[i]];
            var after = i < joints.Length - 1 ? rig[joints[i + 1]] : at + (at - before);
            var way = (after - before).Normalized();
            var reach = MathF.Max(Vector3.Distance(before, at) * 0.35f, 0.04f);
            var t = Maths.SmoothStep(Vector3.Dot(place - at, way) / reach * 0.5f + 0.5f);
            if (t > 0f)
                return (rig.IndexOf(joints[i]), rig.IndexOf(joints[i - 1]), t);
        }

        return (rig.IndexOf(joints[0]), rig.IndexOf(joints[0]), 1f);
    }
}
