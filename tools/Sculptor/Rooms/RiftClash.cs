/*
 * Furnishes the combat room. Furnish lays the floor with LayCompass, puts up banners, ledges and
 * burning braziers, sets the great sword in the gate, and then strews twelve heaps of wreckage
 * along the rim. Banner and GiantSword return props that Put and PutInBay place, while LayCompass
 * and Wreck add straight to the room's Inlay, Cover and Clutter. The swords of both sizes come
 * from Furniture.Sword.
 */
using static Pellwicks.Tovrin.Sculptor.Rooms.Flats;
using static Pellwicks.Tovrin.Sculptor.Forms;
using static Pellwicks.Tovrin.Sculptor.Rooms.Furniture;

namespace Pellwicks.Tovrin.Sculptor.Rooms;

/// <summary>The parade ground on which the temple's guard fell: torn banners, fires that still burn, a giant's sword in the gate.</summary>
public sealed class RiftClash : Room
{
    private static readonly Color Stone = new(0.42f, 0.4f, 0.37f);
    private static readonly Color Sand = new(0.37f, 0.335f, 0.28f);
    private static readonly Color Slate = new(0.24f, 0.24f, 0.255f);
    private static readonly Color Cloth = new(0.14f, 0.32f, 0.66f);
    private static readonly Color Gold = new(0.62f, 0.47f, 0.22f);
    private static readonly Color Steel = new(0.42f, 0.49f, 0.58f);
    private static readonly Color Wood = new(0.33f, 0.22f, 0.15f);
    private static readonly Color Fire = new(1f, 0.6f, 0.28f);

    public override ExpeditionRoomType Type => ExpeditionRoomType.Combat;
    public override Color StoneLight => new(0.8f, 0.74f, 0.72f);

    protected override void Furnish()
    {
        LayCompass();
        Prop banner = Banner(), brazier = Brazier(Stone), flame = Flame();
        foreach (var degrees in (float[])[-7f, 53f, 143f])
            PutInBay(banner, degrees, Stone);
        Put(banner, At(113f, 10.9f), Inward(113f), 0.9f);
        foreach (var degrees in (float[])[23f, 173f])
            Ledge(degrees, Stone);
        foreach (var place in (Vector3[])[At(23f, 10.7f), At(173f, 10.7f), At(78f, 10.35f), At(120f, 10.35f)])
        {
            Put(brazier, place, 0f);
            // 1.3 is the height of the brazier's rim, so the two must change together.
            Put(flame, place.WithY(1.3f), Between(0f, 360f));
            Lamp(place * 0.95f + Vectors.Up * 2.1f, Fire, 7f, 7f);
        }

        Put(GiantSword(), Gate, 172f);
        foreach (var degrees in Around(12, 23f))
            Wreck(degrees);
    }

    private void LayCompass()
    {
        foreach (var (degrees, i) in Around(8, 90f).Select((degrees, i) => (degrees, i)))
        {
            // Long and short points alternate every 45 degrees. Each has a light and a dark half
            // along the line from root to tip, which makes it look raised. The side corners, 22.5
            // degrees off, meet those of the neighbours.
            var (tip, root) = (At(degrees, i % 2 == 0 ? 6.5f : 4.9f), At(degrees, 1.85f));
            Inlay.Add(Patch(0, root, At(degrees - 22.5f, 2.6f), tip), Sand).Add(Patch(0, root, At(degrees + 22.5f, 2.6f), tip), Slate);
        }

        foreach (var degrees in Around(48))
            Inlay.Add(Patch(0, At(degrees, 9.26f), At(degrees + 3.75f, 8.6f), At(degrees + 7.5f, 9.26f)), Varied(Sand));
        Inlay.Add(Sector(0, 9.26f, FloorRadius), Slate);

        // Where something heavy came down.
        foreach (var (degrees, radius) in ((float, float)[])[(40f, 6.4f), (152f, 5.6f), (236f, 7f), (318f, 6f), (104f, 8f)])
        {
            // The cracks on layer 2 cover the dark patch on layer 1. They start from the mark's
            // own angle, so the marks are not all turned alike.
            var middle = At(degrees, radius);
            Cover.Add(Patch(1, Blot(middle, 0.42f, 7)), new Color(0.19f, 0.18f, 0.18f));
            foreach (var way in Around(6, degrees))
                Cover.Add(Vein(2, Wander(middle, way, Between(0.8f, 1.7f), 4, 35f), 0.13f), new Color(0.14f, 0.13f, 0.14f));
            for (var i = 0; i < 7; i++)
                Clutter.Add(Rock(Near(middle, 1f), Between(0.05f, 0.1f)), Varied(Stone));
        }
    }

    private Prop Banner()
    {
        var banner = new Prop("Torn Banner")
            .Add(Block(new(0f, 0.2f, 0f), new(0.7f, 0.4f, 0.7f), 0.7f), Stone)
            .Add(Rod(Vector3.Zero, new(0f, 4f, 0f), 0.07f, 5), Wood)
            .Add(Rod(new(-0.9f, 3.55f, 0.09f), new(0.9f, 3.55f, 0.09f), 0.055f), Gold)
            .Add(Gem(new(0f, 4.2f, 0f), 0.13f, 0.6f, 4), Gold);

        // Strips of cloth, each torn off at another length.
        float[] lengths = [2.5f, 2.1f, 2.7f, 1.8f, 2.3f, 1.5f];
        for (var i = 0; i < lengths.Length; i++)
        {
            var x = -0.65f + 0.26f * i;
            // Here t runs down the strip. Drift and wave grow from 0, so the top stays in line
            // under the bar, and the width of 0 at t = 1 makes a torn point. The longest strip
            // ends at 3.5 - 2.7 = 0.8.
            var slices = ((float[])[0f, 0.3f, 0.6f, 0.85f, 1f]).Select(t => new Slice(
                x + 0.14f * t * t, 3.5f - lengths[i] * t, 0.14f + 0.1f * t * MathF.Sin(x * 5f + t * 4f), t < 1f ? 0.17f : 0f, t < 1f ? 0.03f : 0f));
            banner.Add(Cut(Loft(4, [.. slices])), Prop.Glowing((Cloth * 0.7f).WithAlpha(1f), 0.12f), Prop.Glowing(i is 0 or 5 ? Gold : Cloth, 0.2f));
        }

        // The emblem must stay in front of the cloth. At its middle height, 2.75, no strip is more
        // than half way down, so the wave adds at most 0.05 to their 0.14, less than 0.24.
        return banner.Add(Moved(Plate(0.05f, Vector2.Zero, new(0f, 0.5f), new(0.1f, 0.1f), new(0.36f, 0f),
            new(0.1f, -0.1f), new(0f, -0.5f), new(-0.1f, -0.1f),
            new(-0.36f, 0f), new(-0.1f, 0.1f)), new(0f, 2.75f, 0.24f)), Prop.Glowing(Gold, 0.25f));
    }

    private Prop GiantSword()
    {
        var sword = new Prop("Giant's Sword");
        // The point is 1.3 under the floor, and the guard comes out at about 0.76 * 5.6 - 1.3 =
        // 2.96. Every piece gets the same move, or the sword would fall apart.
        foreach (var (form, isBlade) in Sword())
            sword.Add(Moved(form, new(0.1f, -1.3f, 0.5f), new(6f, 0f, 9f), new(7.4f, 5.6f, 7.4f)), isBlade ? Steel : Gold);
        foreach (var degrees in Around(9))
            sword.Add(Rock(At(degrees, Between(0.5f, 0.9f)) + Vectors.Forward * 0.4f, Between(0.3f, 0.5f)), Varied(Stone));
        return sword;
    }

    /// <summary>Fallen masonry, and the weapons of those who held it.</summary>
    private void Wreck(float degrees)
    {
        for (var i = 0; i < 7; i++)
            Clutter.Add(Rock(At(degrees + Between(-11f, 11f), Between(9.7f, 10.5f), -0.05f), Between(0.12f, 0.36f)), Varied(Stone, 0.2f));
        // The profile lies around height 0, so the turn by 84 degrees tips the drum about its
        // middle. With a radius of about 0.3 and its middle at 0.14, it is partly sunk. The zero
        // radii close its ends.
        var drum = Lathe(9, (-0.45f, 0f), (-0.45f, 0.33f), (0.45f, 0.3f), (0.5f, 0f));
        Clutter.Add(Moved(drum, At(degrees + Between(-7f, 7f), 10.3f, 0.14f), new(84f, -degrees + Between(-30f, 30f), 0f)), Varied(Stone));
        // Place and lean are drawn once for the whole sword, so blade and hilt stay together. The
        // point is 0.15 under the floor, so it looks stuck in.
        var (place, lean) = (At(degrees + Between(-9f, 9f), 9.75f, -0.15f), new Vector3(Between(-20f, 20f), Between(0f, 180f), Between(-20f, 20f)));
        foreach (var (form, isBlade) in Sword())
            Clutter.Add(Moved(form, place, lean, new(1.15f)), isBlade ? Steel : Gold);
    }
}
