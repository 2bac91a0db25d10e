/*
 * Furnishes the elite room. Furnish lays the floor through LayRing, puts up one statue prop at
 * several places, and then goes round the rim with posts, chains, rocks and lamps. Flat forms go
 * into Inlay and Cover, solid ones into Clutter. Posts and chains share the radius 9.95, the
 * height 0.68 and a step of 30 degrees, so these must change together.
 */
using static Pellwicks.Tovrin.Sculptor.Rooms.Flats;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Rooms.Furniture;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>A ring of ash over a fire, chained in, under the eyes of those who passed.</summary>
public sealed class AscendantTrial : Room
{
    private static readonly Color Basalt = new(0.2f, 0.19f, 0.21f);
    private static readonly Color Ash = new(0.33f, 0.32f, 0.33f);
    private static readonly Color Granite = new(0.46f, 0.44f, 0.46f);
    private static readonly Color ChainIron = new(0.42f, 0.41f, 0.45f);
    private static readonly Color Cinder = new(0.12f, 0.08f, 0.08f);
    private static readonly Color Ember = new(1f, 0.34f, 0.08f);

    public override ExpeditionRoomType Type => ExpeditionRoomType.Elite;
    public override Color StoneLight => new(0.86f, 0.72f, 0.66f);

    protected override void Furnish()
    {
        LayRing();
        var statue = Statue();
        foreach (var degrees in Bays)
            PutInBay(statue, degrees, Basalt);
        Put(statue, Gate, 180f, 1.4f);
        Put(statue, At(114f, 10.9f), Inward(114f), 0.9f);

        foreach (var degrees in Around(12, 23f))
        {
            // The post starts 0.2 under the floor and flares at 0.68, where the chain hangs.
            // Twelve posts at 30 degrees close the ring: the last chain ends at the first post.
            Clutter.Add(Moved(Lathe(5, (-0.2f, 0.3f), (0.62f, 0.17f), (0.68f, 0.25f), (1f, 0f)), At(degrees, 9.95f)), Basalt, ChainIron);
            Chain(At(degrees, 9.95f, 0.68f), At(degrees + 30f, 9.95f, 0.68f));
            for (var i = 0; i < 3; i++)
                Clutter.Add(Rock(At(degrees + Between(-10f, 10f), Between(10.2f, 10.6f), -0.1f), Between(0.2f, 0.42f)), Prop.Glowing(Ember, 0.4f), Basalt);
        }

        foreach (var degrees in (float[])[10f, 88f, 165f])
            Lamp(At(degrees, 9.7f, 1.6f), new(1f, 0.42f, 0.18f), 6f, 6.5f);
    }

    /// <summary>The embers only smoulder, and stay at the rim, where nobody takes them for an attack.</summary>
    private void LayRing()
    {
        // The sixteen pieces start 22.5 degrees apart and are 11.25 wide, so stone and gap are
        // equal. They end just past 7.8, where a ring of the same colour begins.
        foreach (var degrees in Around(16)) // battlements: a ring of teeth would look like a warning
            Inlay.Add(Sector(1, 6.32f, 7.82f, degrees, degrees + 11.25f), Basalt);
        Inlay.Add(Sector(0, 1.88f, 7.8f), Ash).Add(Sector(0, 7.8f, FloorRadius), Basalt);
        foreach (var degrees in Around(17, 6f))
        {
            foreach (var (way, width) in Branches(At(degrees + Between(-6f, 6f), 9.9f), degrees + 180f + Between(-20f, 20f), Between(1.4f, 2.4f), 0.11f, 42f, 1))
            {
                Cover.Add(Vein(2, OnFloor(way), width * 2.6f), Cinder);
                Cover.Add(Vein(3, OnFloor(way), width), place => Prop.Glowing(Color.Lerp(Cinder, Ember, 0.6f * Heat(place)), 0.3f * Heat(place)));
            }
        }

        // This is 0 at a radius of 7.5 and 1 at the floor's edge, where a vein is 0.6 of the way
        // to Ember and glows at 0.3.
        static float Heat(Vector3 place) => Maths.InverseLerp(7.5f, FloorRadius, place.Length());
    }

    /// <summary>A knight with both hands on a sword.</summary>
    private static Prop Statue()
    {
        // Missing alpha counts as light, so a scaled alpha of 0.62 would glow at 0.38. Alpha is
        // put back to 1.
        var shade = (Granite * 0.62f).WithAlpha(1f);
        var statue = new Prop("Statue")
            .Add(Block(new(0f, 0.25f, 0f), new(1.5f, 0.5f, 1.4f), 0.88f), Basalt, shade)
            .Add(Block(new(0f, 0.53f, 0f), new(1.16f, 0.07f, 1.06f)), Prop.Glowing(Ember, 0.5f))
            .Add(Block(new(0f, 0.63f, 0f), new(1.3f, 0.14f, 1.2f)), shade)
            .Add(Cut(Loft(8, new(0f, 0.7f, -0.12f, 0.58f, 0.42f), new(0f, 1.7f, -0.08f, 0.36f, 0.28f), new(0f, 2.3f, -0.05f, 0.52f, 0.36f),
                new(0f, 2.65f, -0.05f, 0.24f, 0.2f))), shade, Granite)
            .Add(Cut(Loft(4, new(0f, 0.7f, -0.48f, 0.85f, 0.14f), new(0f, 2.55f, -0.3f, 0.6f, 0.12f))), Basalt, shade)
            .Add(Cut(Loft(6, new(0f, 2.58f, 0f, 0.22f, 0.26f), new(0f, 2.98f, 0f, 0.26f, 0.28f), new(0f, 3.25f, 0f, 0f, 0f))), Granite)
            .Add(Block(new(0f, 2.88f, 0.23f), new(0.34f, 0.06f, 0.08f)), Prop.Glowing(Ember, 0.85f))
            .AddPair(Horn(0.1f, new(0.2f, 2.95f, 0f), new(0.55f, 3.05f, 0f), new(0.48f, 3.55f, -0.05f), sides: 4), Granite)
            .AddPair(Cut(Ball(new(0.56f, 2.42f, -0.04f), new(0.34f, 0.26f, 0.34f), 6, 3)), Granite)
            .AddPair(Rod(new(0.6f, 2.35f, 0f), new(0.56f, 1.9f, 0.2f), 0.15f, 5), shade)
            .AddPair(Rod(new(0.58f, 1.9f, 0.18f), new(0.04f, 2.02f, 0.48f), 0.14f, 5), Granite);
        // Stretched by 1.7 and set at 0.55, the grip (0.78 to 0.94) comes to 1.88 to 2.15, around
        // the hands at 2.02. The point ends inside the upper slab, whose top is at 0.7. Move the
        // sword and the forearms together.
        foreach (var (form, isBlade) in Sword())
            statue.Add(Moved(form, new(0f, 0.55f, 0.48f), size: new(2.3f, 1.7f, 2.3f)), isBlade ? new Color(0.62f, 0.6f, 0.62f) : shade);
        return statue;
    }

    /// <summary>It sags outward too, so that it stays off the floor on which heroes walk.</summary>
    private void Chain(Vector3 from, Vector3 to)
    {
        const int Links = 13;
        for (var i = 0; i < Links; i++)
        {
            // Each link reaches 0.15 of a step into its neighbours. Its two bars bow 0.12 to
            // opposite sides, flat and upright by turns.
            Vector3 a = Along((i - 0.15f) / Links), b = Along((i + 1.15f) / Links), middle = (a + b) * 0.5f;
            var aside = (i % 2 == 0 ? middle.Flat().Normalized() : Vectors.Up) * 0.12f;
            foreach (var side in (Vector3[])[aside, -aside])
                Clutter.Add(Loft(3, new(a, 0.04f, 0.04f), new(middle + side, 0.05f, 0.05f), new(b, 0.04f, 0.04f)), ChainIron);
        }

        Vector3 Along(float t)
        {
            // The sag is 0 at both posts and 1 halfway. There the straight line is 9.95 * cos 15°
            // = 9.61 from the middle, and the chain goes out to 9.71 and down to 0.38.
            var (place, sag) = (Vector3.Lerp(from, to, t), 4f * t * (1f - t));
            return place + place.Flat().Normalized() * (0.1f * sag) - Vectors.Up * (0.3f * sag);
        }
    }
}
