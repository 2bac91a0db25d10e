using static Pellwicks.Tovrin.Sculptor.Rooms.Flats;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Rooms.Furniture;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>The swarm's nest: the temple lies in a cage of ribs, and veins run over its floor from the throne to the brood.</summary>
public sealed class SwarmThrone : Room
{
    private static readonly Color Bone = new(0.5f, 0.45f, 0.39f);
    private static readonly Color Flesh = new(0.3f, 0.2f, 0.25f);
    private static readonly Color Blood = new(0.19f, 0.14f, 0.17f);
    private static readonly Color Brood = new(0.47f, 0.53f, 0.25f); // far from the red and violet of the Heart's attacks

    public override ExpeditionRoomType Type => ExpeditionRoomType.Boss;
    public override Color StoneLight => new(0.85f, 1.02f, 1.3f); // cool against the Heart's own red light

    protected override void Furnish()
    {
        LayVeins();
        Put(Throne(), Gate - Vectors.Forward * 0.2f, 180f);
        Prop rib = Rib(), clutch = Clutch();
        foreach (var degrees in Bays)
        {
            Ledge(degrees, Flesh);
            Put(rib, At(degrees - 6f, BayRadius + 0.4f), Inward(degrees - 6f), degrees is > 30f and < 150f ? 1.1f : 0.9f);
            Put(rib, At(degrees + 6f, BayRadius + 0.4f), Inward(degrees + 6f), 0.78f);
            Put(clutch, At(degrees, 10.55f), Between(0f, 360f), Between(0.85f, 1.05f));
        }

        Put(clutch, At(114f, 10.5f), 0f);
        foreach (var degrees in Around(12, 23f).Where(degrees => degrees is > 180f and < 340f))
        {
            for (var i = 0; i < 3; i++)
                Egg(Clutter, Near(At(degrees, 10.15f, -0.1f), 0.5f), Between(0.22f, 0.36f));
            foreach (var side in (float[])[-8f, 8f])
                Clutter.Add(Horn(0.2f, At(degrees + side, 10.6f, -0.3f), At(degrees + side, 10.7f, 0.6f), At(degrees + side, 9.9f, 0.95f)),
                    Flesh, Bone);
        }

        Lamp(new(0.4f, 2.2f, 9.4f), new(1f, 0.3f, 0.45f), 7f, 6f);
        Lamp(At(20f, 9.6f, 1.6f), Brood, 4f, 6f);
        Lamp(At(158f, 9.6f, 1.6f), Brood, 4f, 6f);
    }

    private void LayVeins()
    {
        Inlay.Add(Sector(0, 9.26f, FloorRadius), Flesh);
        foreach (var degrees in Around(20))
            Cover.Add(Patch(2, OnFloor(Blot(At(degrees, 9.7f), Between(0.9f, 1.6f), 13))), Blood);
        foreach (var degrees in Around(11, 88f))
        {
            var length = degrees < 100f ? 7.5f : Between(5f, 7.6f);
            foreach (var (way, width) in Branches(At(degrees, 9.9f), degrees + 180f + Between(-18f, 18f), length, 0.5f, 24f, 2))
            {
                Inlay.Add(Vein(1, OnFloor(way), width * 2.2f), new Color(0.28f, 0.23f, 0.26f));
                Cover.Add(Vein(3, OnFloor(way), width), Blood);
                if (width > 0.2f)
                    Cover.Add(Vein(4, OnFloor(way), width * 0.3f), Flesh);
            }
        }
    }

    private static Prop Rib()
        => new Prop("Rib")
            .Add(Cut(Loft(6, new(0f, -0.6f, 0f, 0.5f, 0.55f), new(0f, 0.7f, -0.45f, 0.28f, 0.4f),
                new(0f, 2.1f, -0.6f, 0.26f, 0.38f), new(0f, 3.4f, -0.2f, 0.22f, 0.3f),
                new(0f, 4.4f, 0.6f, 0.14f, 0.18f), new(0f, 4.9f, 1.7f, 0f, 0f))),
                place => Color.Lerp(Flesh, Prop.Glowing(Bone, 0.1f), place.Y / 1.6f))
            .Add(Horn(0.16f, new(0f, 2f, -0.8f), new(0f, 2.4f, -1.3f), new(0f, 3.1f, -1.4f), sides: 4), Bone);

    private Prop Clutch()
    {
        var clutch = new Prop("Egg Sacs");
        Egg(clutch, Vector3.Zero, 0.6f);
        var small = clutch.AddPart("Small Egg Sacs");
        foreach (var degrees in Around(4))
            Egg(small, At(degrees + Between(-15f, 15f), 0.72f), Between(0.26f, 0.42f));
        return clutch;
    }

    private static void Egg(Prop prop, Vector3 foot, float size)
    {
        prop.Add(Ball(foot + Vectors.Up * (size * 1.15f), new(size, size * 1.3f, size), 8, 5), new Color(0.3f, 0.26f, 0.16f),
            Prop.Glowing(Brood, 0.28f));
        foreach (var degrees in Around(4, size * 900f))
            prop.Add(Limb([foot + At(degrees, size * 1.15f), foot + At(degrees, size * 0.98f, size * 0.9f),
                foot + At(degrees + 10f, size * 0.9f, size * 1.7f),
                foot + At(degrees + 25f, size * 0.5f, size * 2.3f)], size * 0.3f, 3), Flesh);
    }

    private static Prop Throne()
    {
        var throne = new Prop("Throne of Bone")
            .Add(Moved(Lathe(9, (0f, 2.1f), (0.3f, 1.8f), (0.34f, 1.45f), (0.7f, 1.25f), (0.75f, 0f)), Vector3.Zero,
                size: new(1.1f, 1f, 0.7f)), Blood, Flesh)
            .Add(Cut(Ball(new(0f, 1.9f, -0.55f), new(1.1f, 1.7f, 0.45f), 8, 5)), Blood, Flesh)
            .Add(Cut(Ball(new(0f, 2.2f, -0.18f), new(0.42f, 0.6f, 0.25f), 6, 4)), Prop.Glowing(new(0.45f, 0.07f, 0.18f), 0.25f))
            .AddPair(Horn(0.26f, new(1.1f, 0.5f, -0.3f), new(1.35f, 1.5f, 0.2f), new(1f, 1.1f, 1.1f)), Bone);
        for (var i = 0; i < 4; i++)
        {
            throne.AddPair(Horn(0.26f - 0.02f * i, new(0.8f - 0.17f * i, 1f + 0.6f * i, -0.6f), new(2.5f - 0.5f * i, 1.3f + 0.75f * i, -0.6f),
                new(2.5f - 0.62f * i, 2.9f + 0.6f * i, -0.1f)), Prop.Glowing(Bone, 0.1f));
            throne.AddPair(Horn(0.09f, new(0.9f, 1.6f + 0.36f * i, -0.4f), new(0.8f, 1.65f + 0.36f * i, 0.25f),
                new(0.16f, 1.5f + 0.4f * i, 0.2f), sides: 4), Bone);
        }

        return throne;
    }
}
