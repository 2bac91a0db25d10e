/*
 * Furnishes the recovery room. Furnish lays the crescent and the moss rim, builds the basin, puts
 * one tree prop up in the bays and the gate, then sends roots and plants in from the rim, and sets
 * the lamps last. Angles tie these steps together: the spring lies at 90 degrees, so the crescent
 * opens there and the roots are shorter there.
 */
using static Pellwicks.Tovrin.Sculptor.Rooms.Flats;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Rooms.Furniture;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>A garden by night that has taken the temple back: a shallow spring, moss, and old trees whose roots lift the paving.</summary>
public sealed class Moonwell : Room
{
    /// <summary>
    /// BuildBasin and the first lamp follow this point, but LayMoon and Roots hold its angle in
    /// numbers of their own. Whoever moves it must change those too.
    /// </summary>
    private static readonly Vector3 Spring = new(0f, 0f, 6.5f);
    private static readonly Color Stone = new(0.36f, 0.4f, 0.41f);
    private static readonly Color Silver = new(0.42f, 0.42f, 0.42f);
    private static readonly Color Moss = new(0.23f, 0.31f, 0.19f);
    private static readonly Color YoungMoss = new(0.31f, 0.38f, 0.2f);
    private static readonly Color Bark = new(0.36f, 0.27f, 0.21f);
    private static readonly Color Leaves = new(0.1f, 0.24f, 0.24f);
    private static readonly Color LitLeaves = new(0.36f, 0.48f, 0.26f); // no mint: that is the colour of the goal
    private static readonly Color Moonlight = new(0.6f, 0.82f, 1f);

    public override ExpeditionRoomType Type => ExpeditionRoomType.Recovery;
    public override Color StoneLight => new(0.52f, 0.74f, 0.96f);

    protected override void Furnish()
    {
        LayMoon();
        BuildBasin();
        var tree = Tree();
        foreach (var degrees in Bays)
            PutInBay(tree, degrees, Moss, Between(0.78f, 0.95f));
        Put(tree, Gate + Vectors.Forward * 0.2f, 160f, 1.6f);
        foreach (var degrees in Bays.Concat([80f, 96f, 112f, 215f, 262f, 305f]))
            Roots(degrees);
        foreach (var degrees in Around(24, 4f))
            Overgrow(degrees);
        Lamp(Spring.WithY(1.8f), Moonlight, 3.5f, 7f);
        Lamp(At(20f, 9.4f, 1.8f), Moonlight, 4f, 6f);
        Lamp(At(160f, 9.4f, 1.8f), Moonlight, 4f, 6f);
    }

    /// <summary>A crescent that opens toward the spring.</summary>
    private void LayMoon()
    {
        const int Steps = 40;
        // The arc runs from 128 to 412 degrees and leaves 76 degrees open around 90. Its inner
        // edge is at 4.85 at both ends and at 2.75 halfway, so it is 2.1 wide there and runs out
        // into points.
        Inlay.Add(Band(0, [.. Enumerable.Range(0, Steps + 1).Select(i =>
        {
            var degrees = 128f + 284f * i / Steps;
            return (At(degrees, 4.85f - 2.1f * MathF.Sin(MathF.PI * i / Steps)), At(degrees, 4.85f));
        })]), new Color(0.35f, 0.34f, 0.33f));
        Inlay.Add(Sector(0, 9.26f, FloorRadius), Moss);
    }

    /// <summary>No higher than a knee, for the heroes wade in it.</summary>
    private void BuildBasin()
    {
        Color deep = Prop.Glowing(new(0.06f, 0.2f, 0.36f), 0.24f), shallow = Prop.Glowing(new(0.26f, 0.54f, 0.7f), 0.26f);
        Tier(radius: 2.05f, height: 0.13f, stones: 16);
        Tier(radius: 1.2f, height: 0.26f, stones: 10);
        Tier(radius: 0.5f, height: 0.4f, stones: 6);
        // The leaves lie at 0.1, just over the lowest water at 0.13 - 0.045 = 0.085. At 1.55 from
        // the spring they fit between the second tier and the outer stones.
        foreach (var degrees in Around(5, 20f))
            Clutter.Add(Moved(Lathe(7, (0.1f, 0.16f), (0.105f, 0f)), Spring + At(degrees, 1.55f)), YoungMoss)
                .Add(Gem(Spring + At(degrees, 1.55f, 0.14f), 0.06f, 0.1f), Prop.Glowing(new(1f, 0.85f, 0.95f), 0.4f));

        void Tier(float radius, float height, int stones)
        {
            // The stones share out the circumference: 6.283 * 2.05 / 16 = 0.81 each. They stand
            // 0.08 further in, so neighbours overlap slightly.
            var length = MathF.Tau * radius / stones;
            foreach (var degrees in Around(stones))
                Clutter.Add(Moved(Block(Vectors.Up * (height * 0.5f), new(length, height, 0.24f)),
                    Spring + At(degrees, radius - 0.08f), new(0f, Inward(degrees), 0f)),
                    Varied(Silver));
            // Paint is set per corner, so the ring at 0.72 of the radius is needed to carry a
            // middle shade: (0.72 - 0.45) / 0.55 = 0.49 of the way to deep.
            Clutter.Add(Moved(Lathe(stones * 2, (height - 0.045f, radius - 0.1f), (height - 0.045f, radius * 0.72f), (height - 0.045f, 0f)), Spring),
                place => Color.Lerp(shallow, deep, Maths.InverseLerp(radius * 0.45f, radius, Vectors.FlatDistance(place, Spring))));
        }
    }

    private Prop Tree()
    {
        var tree = new Prop("Moon Tree")
            .Add(Cut(Loft(7, new(0f, -0.1f, 0f, 0.8f, 0.8f), new(0.05f, 0.5f, 0f, 0.46f, 0.44f), new(-0.16f, 1.4f, -0.1f, 0.34f, 0.36f),
            new(0.1f, 2.3f, -0.3f, 0.3f, 0.28f), new(0f, 3.3f, -0.5f, 0f, 0f))), (Bark * 0.7f).WithAlpha(1f), Bark);
        var crown = tree.AddPart("Moon Tree Crown");
        var root = new Prop("Moon Tree Root").Add(Horn(0.26f, At(0f, 0.25f, 0.7f), At(0f, 0.7f, 0.1f), At(15f, 1.6f, -0.1f)), Bark);
        foreach (var degrees in Around(6, 15f))
        {
            // The root is made at angle 0, and yaw runs against these angles, so -degrees turns it
            // under its branch. The six turns share one prop.
            tree.Parts.Add((root, -degrees));
            var end = At(degrees, Between(0.9f, 1.3f), Between(2.7f, 3.3f)) - Vectors.Forward * 0.5f;
            crown.Add(Horn(0.17f, new(0f, 1.9f, -0.2f), end.WithY(2.2f), end), Bark);
            Foliage(end, Between(0.7f, 0.95f));
            crown.Add(Gem(end + At(degrees, 0.5f, -0.85f), 0.08f, 0.3f, 4), Prop.Glowing(Moonlight, 0.7f));
        }

        Foliage(new(0f, 3.7f, -0.5f), 1.1f);
        return tree;

        void Foliage(Vector3 at, float size)
            => crown.Add(Cut(Moved(Ball(Vector3.Zero, new(size, size * 0.62f, size), 7, 4), at, new(Between(-15f, 15f), Between(0f, 90f), 0f))),
                Prop.Glowing(Leaves, 0.1f), Prop.Glowing(Varied(LitLeaves), 0.14f));
    }

    /// <summary>They sink into the floor where heroes walk.</summary>
    private void Roots(float degrees)
    {
        // Between 70 and 120 degrees the roots must stop before the basin, whose radius reaches
        // 6.5 + 2.05 = 8.55: 10.3 - 1.7 = 8.6. Their height falls with the distance from the
        // middle: 0.17 at 10.3, 0.09 at 9.75 and 0.01 at 9.2, which is below the lowest layer of
        // the floor.
        foreach (var (way, width) in Branches(At(degrees, 10.3f), degrees + 180f + Between(-25f, 25f),
            degrees is > 70f and < 120f ? 1.7f : Between(2.6f, 3.8f), 0.22f, 28f, 1))
            Clutter.Add(Limb([.. way.Select(point => point.WithY(Maths.InverseLerp(9.2f, 10.3f, point.Length()) * 0.16f + 0.01f))], width),
                (Bark * 0.6f).WithAlpha(1f), Bark);
    }

    private void Overgrow(float degrees)
    {
        var middle = At(degrees + Between(-5f, 5f), Between(8.7f, 9.6f));
        Cover.Add(Patch(1, OnFloor(Blot(middle, Between(0.9f, 1.5f), 15))), Moss);
        Cover.Add(Patch(2, OnFloor(Blot(Near(middle, 0.5f), Between(0.4f, 0.7f)))), YoungMoss);
        for (var i = 0; i < 3; i++)
            Cover.Add(Patch(1, Blot(At(degrees + Between(-8f, 8f), Between(6f, 8.2f)), Between(0.1f, 0.34f), 7)), Moss);

        var fern = At(degrees + Between(-6f, 6f), Between(9.7f, 10.3f));
        var height = Between(0.4f, 0.8f);
        foreach (var way in Around(6, degrees))
            Clutter.Add(Limb([fern, fern + At(way, 0.25f, height * 0.8f), fern + At(way, 0.7f, height)], 0.11f, 3),
                Leaves, Prop.Glowing(LitLeaves, 0.1f));
        // The rock and the capped stems would stand in nearly the same place, so a spot gets one
        // or the other, each about half the time.
        if (Between(0f, 1f) < 0.5f)
        {
            Clutter.Add(Rock(At(degrees + 6f, 10.3f, -0.1f), Between(0.3f, 0.5f)), Stone, YoungMoss);
            return;
        }

        for (var i = 0; i < 3; i++)
        {
            // Stem and cap share one foot and one size, so the cap, which starts at 0.38, still
            // hides the stem's top at 0.42.
            var (foot, size) = (Near(At(degrees + 5f, 9.75f), 0.4f), new Vector3(Between(0.5f, 1.1f)));
            Clutter.Add(Moved(Lathe(4, (0f, 0.06f), (0.42f, 0.04f)), foot, size: size), Silver)
                .Add(Moved(Lathe(6, (0.38f, 0.22f), (0.5f, 0.14f), (0.54f, 0f)), foot, size: size), Prop.Glowing(new(0.62f, 0.56f, 0.95f), 0.42f));
        }
    }
}
