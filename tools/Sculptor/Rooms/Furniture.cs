using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>Forms and props that several rooms have.</summary>
public static class Furniture
{
    public static readonly Color Iron = new(0.2f, 0.2f, 0.24f);

    /// <summary>A form turned around the y axis, from pairs of height and radius.</summary>
    public static Mesh Lathe(int sides, params (float Height, float Radius)[] profile)
    {
        var vertices = profile.SelectMany(ring => Enumerable.Range(0, sides)
            .Select(side => (Vectors.Right * ring.Radius).Turned(-360f * (side + 0.5f) / sides).WithY(ring.Height)));
        var triangles = new List<int>();
        for (var ring = 0; ring < profile.Length - 1; ring++)
        {
            for (var side = 0; side < sides; side++)
            {
                int low = ring * sides + side, next = ring * sides + (side + 1) % sides;
                if (profile[ring].Radius > 0f)
                    triangles.AddRange([low, low + sides, next]);
                if (profile[ring + 1].Radius > 0f)
                    triangles.AddRange([next, low + sides, next + sides]);
            }
        }

        return Cut(new("Lathe", vertices.ToArray(), triangles.ToArray()));
    }

    /// <summary>A round limb along a way, which ends in a tip.</summary>
    public static Mesh Limb(IReadOnlyList<Vector3> way, float thickness, int sides = 5)
        => Loft(sides, [.. way.Select((point, i) =>
        {
            var width = thickness * MathF.Pow(1f - i / (way.Count - 1f), 0.7f);
            return new Slice(point, width, width);
        })]);

    /// <summary>A bar of even thickness.</summary>
    public static Mesh Rod(Vector3 from, Vector3 to, float radius, int sides = 4)
        => Cut(Loft(sides, new(from, radius, radius), new(to, radius, radius)));

    /// <summary>A sword whose point is at the origin, and whose flat side looks along z. It is one metre long.</summary>
    public static IEnumerable<(Mesh Form, bool IsBlade)> Sword() =>
    [
        (Moved(Shapes.Plate("Blade", 0.035f, 0.1f, new(0f, 0.4f), new(0f, 0f), new(-0.06f, 0.12f), new(-0.07f, 0.74f),
            new(0.07f, 0.74f), new(0.06f, 0.12f)),
            Vector3.Zero), true),
        (Block(new(0f, 0.76f, 0f), new(0.34f, 0.05f, 0.06f), 1.15f), false),
        (Rod(new(0f, 0.78f, 0f), new(0f, 0.94f, 0f), 0.024f), false),
        (Gem(new(0f, 0.96f, 0f), 0.045f, 0.09f, 4), false),
    ];

    /// <summary>An iron bowl on a foot of stone, 1.3 m high.</summary>
    public static Prop Brazier(Color stone)
        => new Prop("Brazier")
            .Add(Lathe(6, (0f, 0.55f), (0.18f, 0.55f), (0.24f, 0.32f), (0.8f, 0.22f), (0.88f, 0.34f)), (stone * 0.7f).WithAlpha(1f), stone)
            .Add(Lathe(8, (0.85f, 0.25f), (1.15f, 0.62f), (1.3f, 0.68f), (1.3f, 0.56f)), Iron, new(0.42f, 0.28f, 0.2f))
            .Add(Lathe(8, (1.28f, 0.58f), (1.36f, 0f)), Prop.Glowing(new(0.9f, 0.25f, 0.06f), 0.5f));

    /// <summary>Tongues of fire that wind around each other. The game lets them turn.</summary>
    public static Prop Flame()
    {
        var flame = new Prop(RoomModel.FlameName);
        Color heart = Prop.Glowing(new(1f, 0.72f, 0.12f), 0.62f), tip = Prop.Glowing(new(0.9f, 0.22f, 0.02f), 0.42f);
        flame.Add(Horn(0.26f, Vector3.Zero, new(0.18f, 0.55f, 0f), new(-0.08f, 1.15f, 0.05f)), heart, tip);
        for (var i = 0; i < 4; i++)
            flame.Add(Moved(Horn(0.17f, new(0.22f, 0f, 0f), new(0.44f, 0.3f, 0.16f), new(0.14f, 0.6f + 0.09f * i, 0.24f), sides: 4),
                Vector3.Zero, new(0f, 90f * i, 0f)),
                heart, tip);
        return flame;
    }
}
