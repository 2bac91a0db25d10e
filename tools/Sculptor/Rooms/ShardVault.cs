using static Pellwicks.Tovrin.Sculptor.Rooms.Flats;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Rooms.Furniture;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>The treasury: chequered marble, a round door that fills the gate, and more wealth than its chests hold.</summary>
public sealed class ShardVault : Room
{
    private static readonly Color Stone = new(0.38f, 0.35f, 0.33f);
    private static readonly Color LightMarble = new(0.34f, 0.32f, 0.3f);
    private static readonly Color DarkMarble = new(0.25f, 0.26f, 0.29f);
    private static readonly Color Brass = new(0.5f, 0.39f, 0.19f);
    private static readonly Color Gold = Prop.Glowing(new(0.6f, 0.44f, 0.16f), 0.08f);
    private static readonly Color OldGold = new(0.42f, 0.3f, 0.12f);
    private static readonly Color Amber = new(1f, 0.7f, 0.2f);
    private static readonly Color Wood = new(0.42f, 0.2f, 0.13f);

    public override ExpeditionRoomType Type => ExpeditionRoomType.Treasure;
    public override Color StoneLight => new(0.8f, 0.68f, 0.54f);

    protected override void Furnish()
    {
        LayMarble();
        Put(Door(), Gate with { X = 0f }, 180f);
        Prop chest = Chest(), hoard = Hoard();
        foreach (var (degrees, i) in Bays.Select((degrees, i) => (degrees, i)))
        {
            PutInBay(i % 2 == 0 ? chest : hoard, degrees, Stone, 1.1f);
            Spill(degrees, 1.5f);
        }

        Put(chest, At(114f, 10.5f), Inward(114f) + 14f, 0.85f);
        Put(hoard, At(76f, 10.6f), 40f, 0.7f);
        foreach (var degrees in Around(12, 23f).Where(degrees => degrees is > 180f and < 340f))
        {
            Pile(Clutter, At(degrees, 10.15f, -0.15f), 0.5f);
            Spill(degrees, 1f);
        }

        Lamp(new(0f, 2.4f, 9.2f), Amber, 5f, 7f);
        Lamp(At(15f, 9.8f, 2f), Amber, 4f, 7f);
        Lamp(At(158f, 9.8f, 2f), Amber, 4f, 7f);
    }

    /// <summary>Every other slab of the paving's outer rings, and the teeth of a lock's wheel around the middle.</summary>
    private void LayMarble()
    {
        for (var ring = 1; ring < 5; ring++)
        {
            var (slabs, inner) = (16 + 8 * ring, 1.88f + 1.48f * ring);
            foreach (var (degrees, i) in Around(slabs, ring % 2 * 180f / slabs).Select((degrees, i) => (degrees, i)))
                Inlay.Add(Sector(0, inner, inner + 1.48f, degrees, degrees + 360f / slabs),
                    Varied(ring % 2 == 0 && i % 2 == 0 ? LightMarble : DarkMarble, 0.06f));
        }

        Inlay.Add(Sector(0, 9.28f, FloorRadius), DarkMarble);
        Cover.Add(Sector(1, 9.22f, 9.34f), Brass);
        Inlay.Add(Sector(1, 1.85f, 2.3f), DarkMarble);
        foreach (var degrees in Around(16))
            Inlay.Add(Patch(1, At(degrees - 7f, 2.28f), At(degrees - 4f, 2.85f), At(degrees + 4f, 2.85f), At(degrees + 7f, 2.28f)), DarkMarble);
    }

    private static Prop Door()
    {
        var door = new Prop("Vault Door").Add(Block(new(0f, 2f, -0.35f), new(5.8f, 4f, 0.5f)), (Stone * 0.6f).WithAlpha(1f));
        Face(Lathe(20, (0f, 2.45f), (0.4f, 2.4f), (0.4f, 2.05f), (0.2f, 2f)), Gold);
        Face(Lathe(20, (0.2f, 2f), (0.2f, 1.9f)), Prop.Glowing(Amber, 0.3f));
        Face(Lathe(20, (0.2f, 1.9f), (0.42f, 1.8f), (0.46f, 0f)), new(0.3f, 0.31f, 0.38f));
        Face(Lathe(12, (0.46f, 1.05f), (0.7f, 1.05f), (0.7f, 0.88f), (0.46f, 0.88f)), Gold);
        Face(Lathe(8, (0.46f, 0.42f), (0.8f, 0.34f), (0.8f, 0f)), Gold);
        Face(Lathe(6, (0.8f, 0.22f), (0.98f, 0f)), Prop.Glowing(Amber, 0.45f));
        foreach (var degrees in Around(8))
        {
            Face(Rod(At(degrees, 0.3f, 0.62f), At(degrees, 1.35f, 0.62f), 0.08f), Gold);
            Face(Moved(Block(Vector3.Zero, new(0.85f, 0.3f, 0.3f)), At(degrees + 22.5f, 1.95f, 0.5f), new(0f, -degrees - 22.5f, 0f)),
                new(0.55f, 0.56f, 0.62f));
        }

        return door;

        // The parts are made lying on their back.
        void Face(Mesh form, Color color) => door.Add(Moved(form, new(0f, 2.2f, -0.15f), new(90f, 0f, 0f)), color);
    }

    private Prop Chest()
    {
        var chest = new Prop("Open Chest").Add(Block(new(0f, 0.42f, 0f), new(1.6f, 0.84f, 1f), 1.08f), Wood)
            .Add(Block(new(0f, 0.82f, 0f), new(1.8f, 0.12f, 1.16f)), Gold)
            .AddPair(Block(new(0.55f, 0.42f, 0f), new(0.16f, 0.86f, 1.08f), 1.08f), Gold)
            .Add(Block(new(0f, 0.62f, 0.55f), new(0.26f, 0.32f, 0.1f)), Gold);
        Lid(Block(new(0f, 0.16f, 0.55f), new(1.72f, 0.32f, 1.1f), 0.8f), Wood);
        foreach (var x in (float[])[-0.55f, 0.55f])
            Lid(Block(new(x, 0.16f, 0.55f), new(0.16f, 0.4f, 1.16f), 0.8f), Gold);
        Pile(chest, new(0f, 0.82f, 0f), 0.48f);
        return chest;

        void Lid(Mesh form, Color color) => chest.Add(Moved(form, new(0f, 0.86f, -0.55f), new(-108f, 0f, 0f)), color);
    }

    private Prop Hoard()
    {
        var hoard = new Prop("Heap of Shards");
        Pile(hoard, Vector3.Zero, 1.15f, inParts: true);
        return hoard;
    }

    private void Pile(Prop prop, Vector3 at, float size, bool inParts = false)
    {
        prop.Add(Moved(Lathe(9, (0f, 1.3f), (0.25f, 0.85f), (0.6f, 0.4f), (0.72f, 0f)), at, size: new(size * 1.15f, size, size * 0.85f)),
            OldGold, Gold);
        var (inner, outer) = inParts ? (prop.AddPart("Tall Shards"), prop.AddPart("Low Shards")) : (prop, prop);
        foreach (var (degrees, i) in Around(8, Between(0f, 90f)).Select((degrees, i) => (degrees, i)))
        {
            var away = i == 0 ? 0.05f : Between(0.3f, 0.85f);
            var root = at + At(degrees, away, 0.55f - away * 0.55f) * size;
            (away < 0.5f ? inner : outer).Add(Crystal(size * (0.26f - away * 0.16f), root, root + At(degrees, away * 0.6f, 1.45f - away * 1.1f) * size),
                Prop.Glowing(new(0.5f, 0.16f, 0.08f), 0.15f), Prop.Glowing(new(1f, 0.72f, 0.3f), 0.3f));
        }
    }

    /// <summary>Coins that have run over the floor.</summary>
    private void Spill(float degrees, float reach)
    {
        var middle = At(degrees, 9.7f);
        Cover.Add(Patch(2, OnFloor(Blot(middle, reach * 0.75f, 14))), OldGold);
        for (var i = 0; i < 22 * reach; i++)
        {
            var coin = Vectors.ClampLength(Near(middle, reach * 1.2f), FloorRadius - 0.15f);
            Cover.Add(Patch(3 + i % 2, [.. Around(5).Select(corner => coin + At(corner, 0.085f))]), i % 2 == 0 ? Gold : Brass);
        }
    }
}
