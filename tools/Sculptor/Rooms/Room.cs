using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>
/// What makes the temple one of its five places. Heroes walk within 9.5 m of the middle, and the camera looks from −z: all that is tall
/// stands beyond that, at the far rim and the sides. Angles are degrees from +x toward +z.
/// </summary>
public abstract class Room
{
    protected const float FloorRadius = 10f;
    protected const float BayRadius = 11.1f;

    /// <summary>The gaps between the temple's shrines in which something tall hides nobody.</summary>
    protected static readonly float[] Bays = [-7f, 23f, 53f, 143f, 173f];

    /// <summary>Under the temple's gate, beside the shrine that stands before it.</summary>
    protected static readonly Vector3 Gate = new(0.4f, 0f, 11.3f);

    private readonly Random random = new(7);

    /// <param name="Yaw">Degrees. At 0 the prop's +z looks along the world's.</param>
    public sealed record Placement(Prop Prop, Vector3 At, float Yaw, float Scale);

    public abstract ExpeditionRoomType Type { get; }

    /// <summary>Multiplies the daylight on all stone.</summary>
    public abstract Color StoneLight { get; }

    public List<Placement> Placements { get; } = [];
    public List<RoomModel.Lamp> Lamps { get; } = [];

    /// <summary>Stone of another colour in the floor. The paving's joints run through it.</summary>
    protected Prop Inlay { get; } = new(RoomModel.InlayName);

    /// <summary>What lies flat on the floor and covers its joints.</summary>
    protected Prop Cover { get; } = new("Floor Cover");

    /// <summary>All that is too low to hide anybody.</summary>
    protected Prop Clutter { get; } = new("Clutter");

    public Room Build()
    {
        Furnish();
        foreach (var prop in (Prop[])[Inlay, Cover, Clutter])
            Put(prop, Vector3.Zero, 0f);
        Placements.RemoveAll(static piece => piece.Prop.Skin.Triangles.Count == 0); // a model file cannot hold an empty mesh
        return this;
    }

    protected abstract void Furnish();

    protected static Vector3 At(float degrees, float radius, float height = 0f)
        => new RingPlace(0, degrees * Maths.DegreesToRadians).At(radius, height);

    /// <summary>The yaw at which something at the rim looks at the middle.</summary>
    protected static float Inward(float degrees) => -90f - degrees;

    /// <summary>Equal steps around the circle.</summary>
    protected static IEnumerable<float> Around(int count, float first = 0f) => Enumerable.Range(0, count).Select(i => first + 360f * i / count);

    protected float Between(float from, float to) => from + (to - from) * random.NextSingle();

    protected Vector3 Near(Vector3 place, float reach) => place + At(Between(0f, 360f), reach * MathF.Sqrt(Between(0f, 1f)));

    /// <summary>The colour a little lighter or darker.</summary>
    protected Color Varied(Color color, float amount = 0.12f) => (color * Between(1f - amount, 1f + amount)).WithAlpha(color.A);

    protected void Put(Prop prop, Vector3 at, float yaw, float scale = 1f)
    {
        foreach (var (piece, turn) in prop.Parts.Prepend((prop, 0f)))
            Placements.Add(new(piece, at, yaw + turn, scale));
    }

    /// <summary>Sets a prop up between two shrines, on a rock that juts out of the rim.</summary>
    protected void PutInBay(Prop prop, float degrees, Color rock, float scale = 1f)
    {
        Ledge(degrees, rock);
        Put(prop, At(degrees, BayRadius), Inward(degrees), scale);
    }

    protected void Ledge(float degrees, Color rock)
    {
        var crag = Cut(Loft(7, new(0.1f, -2.8f, 0.3f, 0f, 0f), new(0f, -1.2f, 0.1f, 1f, 0.9f), new(0f, -0.2f, 0f, 1.6f, 1.45f),
            new(0f, -0.01f, 0f, 1.45f, 1.3f)));
        Clutter.Add(Moved(crag, At(degrees, BayRadius), new(0f, Between(0f, 360f), 0f)), (rock * 0.45f).WithAlpha(1f), rock);
    }

    protected void Lamp(Vector3 at, Color color, float intensity, float range)
        => Lamps.Add(new([at.X, at.Y, at.Z], [color.R, color.G, color.B], intensity, range));

    protected Mesh Rock(Vector3 at, float size)
        => Cut(Moved(Ball(Vector3.Zero, new(size * Between(0.9f, 1.4f), size * 0.75f, size), 5, 3), at + Vectors.Up * (size * 0.3f),
            new(Between(-25f, 25f), Between(0f, 360f), Between(-25f, 25f))));

    /// <summary>A crooked way over the floor.</summary>
    /// <param name="degrees">Its direction at the start.</param>
    /// <param name="sway">Degrees by which it may turn at each step.</param>
    protected Vector3[] Wander(Vector3 from, float degrees, float length, int steps, float sway)
    {
        var way = new Vector3[steps + 1];
        way[0] = from;
        for (var (i, off) = (1, 0f); i <= steps; i++)
        {
            off = off * 0.4f + Between(-sway, sway);
            way[i] = way[i - 1] + At(degrees + off, length / steps);
        }

        return way;
    }

    /// <summary>A crooked way with the thinner ones that branch off it, each with its width at the start.</summary>
    protected IEnumerable<(Vector3[] Way, float Width)> Branches(Vector3 from, float degrees, float length, float width, float sway, int forks)
    {
        const int Steps = 7;
        var way = Wander(from, degrees, length, Steps, sway);
        yield return (way, width);
        if (forks == 0)
            yield break;
        foreach (var (step, side) in ((int, float)[])[(2, -1f), (3, 1f)])
            foreach (var branch in Branches(way[step], degrees + side * Between(30f, 55f), length * Between(0.35f, 0.55f),
                width * 0.55f, sway, forks - 1))
                yield return branch;
    }

    /// <summary>The outline of a stain.</summary>
    protected Vector3[] Blot(Vector3 middle, float radius, int corners = 11)
        => [.. Around(corners, Between(0f, 360f)).Select(degrees => middle + At(degrees, radius * Between(0.7f, 1.1f)))];

    /// <summary>The same outline, pushed back where it would hang over the floor's edge.</summary>
    protected static Vector3[] OnFloor(Vector3[] outline) => [.. outline.Select(point => Vectors.ClampLength(point, FloorRadius - 0.03f))];
}
