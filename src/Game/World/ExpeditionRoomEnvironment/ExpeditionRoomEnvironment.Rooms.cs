/*
 * Builds a room's set pieces from tinted and glowing primitives. EnterRoom calls Dress when it
 * uses no authored model, after the boss archetype is set, and Dress picks one builder by room
 * type. Builders hang everything under the given root, which EnterRoom destroys at the next room,
 * so they keep no references; only the sanctum also fills the arrival's fields. Create makes the
 * pieces for all of them, and for the portal, the purification and the hero's stage.
 */
namespace Pellwicks.Tovrin.World;

// What makes each room a place of its own. It wears the room's colour.
public sealed partial class ExpeditionRoomEnvironment
{
    private void Dress(SceneObject root, ExpeditionRoomDefinition room)
    {
        switch (room.Type)
        {
            case ExpeditionRoomType.Recovery:
                BuildMoonwell(root, room.Color);
                break;
            case ExpeditionRoomType.Elite:
                BuildTrial(root, room.Color);
                break;
            case ExpeditionRoomType.Treasure:
                BuildVault(root, room.Color);
                break;
            // Has to stand above the plain Boss case, which takes every other boss. The sanctum
            // gets no room colour because it brings its own two.
            case ExpeditionRoomType.Boss when BossArenaArchetype == EnemyArchetype.RiftWarden:
                BuildPrismSanctum(root);
                break;
            case ExpeditionRoomType.Boss:
                BuildThrone(root, room.Color);
                break;
            // Any type not named above, a newly added one included, gets the clash standards.
            default:
                BuildClash(root, room.Color);
                break;
        }
    }

    /// <summary>
    /// Zero or negative glow gives a plain tint. The renderer is returned so that callers can chain
    /// Bob, carve the piece or keep its Owner.
    /// </summary>
    private static MeshRenderer Create(SceneObject parent, Primitive shape, string name, Vector3 position, Vector3 scale, Color color,
        Vector3 euler = default, float glow = 0f)
    {
        var piece = parent.AddShape(shape, name, position, scale, euler);
        if (glow > 0f)
            RuntimeMaterials.ApplyGlow(piece, color, glow);
        else
            RuntimeMaterials.ApplyTint(piece, color);
        CameraOccluder.TryAttach(piece);
        return piece;
    }

    private static void BuildClash(SceneObject root, Color accent)
    {
        // Half of the quarter-turn spacing, so the standards stand between the places that an
        // unshifted ring of four would use.
        foreach (var place in RingPlace.All(4, offset: MathF.PI / 4f))
        {
            var standard = root.AddGroup("Rift Clash Standard", place.At(7.7f), place.ZInward);
            Create(standard, Primitive.Cube, "Battle Standard", new(0f, 1.2f, 0f), new(0.12f, 2.4f, 0.12f), new(0.12f, 0.15f, 0.28f));
            Create(standard, Primitive.Cube, "Standard Rune", new(0f, 1.65f, 0f), new(0.72f, 0.7f, 0.06f), accent, glow: 1.2f);
            standard.AddLamp(new(0f, 1.4f, 0.5f), accent, 4f, range: 5f);
        }
    }

    private static void BuildMoonwell(SceneObject root, Color accent)
    {
        var shrine = root.AddGroup("Moonwell Shrine", new(0f, 0f, 6.5f));
        Create(shrine, Primitive.Cylinder, "Moonwell Basin", new(0f, 0.22f, 0f), new(3.2f, 0.28f, 3.2f), new(0.08f, 0.18f, 0.24f));
        var water = Create(shrine, Primitive.Cylinder, "Moonwell Water", new(0f, 0.48f, 0f), new(2.45f, 0.035f, 2.45f), accent * 0.4f, glow: 1.8f);
        water.Material.Values.SurfaceClass = (float)SurfaceClass.Rune; // light wanders through it
        for (var i = 0; i < 7; i++) // an upright crescent over the well
        {
            // Seven pieces lie about 38.3 degrees apart. The fourth is at 0, the top, 3.6 high;
            // the first, at -115, sits at x -1.9 and height 0.61, below the arch's centre, which
            // makes a crescent and not a half circle.
            var degrees = -115f + 230f * i / 6f; // from its top
            var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
            // Turning by 90 minus the angle lays the long side along the curve: flat at the top,
            // upright at 90 degrees.
            Create(shrine, Primitive.Cube, "Moon Arch", new(2.1f * sin, 1.5f + 2.1f * cos, 0.45f), new(0.22f, 0.8f, 0.22f), accent.Lighten(0.25f),
                new(0f, 0f, 90f - degrees), glow: 1.25f);
        }

        shrine.AddLamp(new(0f, 1.2f, -0.6f), accent, 7f, range: 8f);
    }

    private static void BuildTrial(SceneObject root, Color accent)
    {
        foreach (var place in RingPlace.All(8))
        {
            var obelisk = root.AddGroup("Trial Obelisk", place.At(7.9f), place.ZInward);
            Create(obelisk, Primitive.Cube, "Trial Blade", new(0f, 1.35f, 0f), new(0.34f, 2.7f, 0.55f), new(0.18f, 0.08f, 0.12f),
                new(place.IsEven ? -8f : 8f, 0f, 0f));
            Create(obelisk, Primitive.Cube, "Trial Sigil", new(0f, 1.55f, -0.31f), new(0.48f, 0.7f, 0.06f), accent, glow: 1.65f);
            // Every second obelisk has a lamp, which makes four lights for eight obelisks.
            if (place.IsEven)
                obelisk.AddLamp(new(0f, 1.4f, 0.7f), accent, 4f, range: 5f);
        }
    }

    private static void BuildVault(SceneObject root, Color accent)
    {
        foreach (var place in RingPlace.All(4, offset: MathF.PI / 4f))
        {
            var reliquary = root.AddGroup("Shard Reliquary", place.At(6.9f), place.ZInward);
            Create(reliquary, Primitive.Cube, "Vault Plinth", new(0f, 0.28f, 0f), new(1.7f, 0.55f, 1.25f), new(0.18f, 0.13f, 0.08f));
            Create(reliquary, Primitive.Cube, "Vault Lid", new(0f, 0.72f, 0f), new(1.5f, 0.32f, 1.05f),
                Color.Lerp(accent, new(0.45f, 0.22f, 0.06f), 0.35f));
            // The outer shards stand 0.15 higher than the middle one and lean by 12 degrees. All
            // three share their reliquary's Bob values, which differ from one reliquary to the
            // next.
            for (var i = -1; i <= 1; i++)
                Create(reliquary, Primitive.Cube, "Treasure Rift Shard", new(0.38f * i, 1.25f + 0.15f * Math.Abs(i), 0f),
                        new(0.16f, 0.62f, 0.16f), accent, new(0f, 24f * i, 12f * i), glow: 2f)
                    .Bob(0.1f, 0.8f + 0.1f * place.Index, spin: 18f);
            reliquary.AddLamp(new(0f, 1.7f, 0.5f), accent, 4f, range: 5f);
        }
    }

    private static void BuildThrone(SceneObject root, Color accent)
    {
        var throne = root.AddGroup("Swarm Throne Set", new(0f, 0f, 8.15f));
        Create(throne, Primitive.Cube, "Environment Contact Shadow Throne", new(0f, 0.024f, 1.1f), new(6.4f, 0.008f, 4.2f),
            new(0.018f, 0.012f, 0.035f));
        // Each step rises 0.22 but is 0.35 thick, so neighbours overlap and leave no gap. Widths
        // shrink from 5.4 to 3.15 toward the throne.
        for (var i = 0; i < 4; i++)
            Create(throne, Primitive.Cube, "Throne Step", new(0f, 0.18f + 0.22f * i, 0.48f * i), new(5.4f - 0.75f * i, 0.35f, 1.5f),
                new(0.15f, 0.035f, 0.09f));
        Create(throne, Primitive.Cube, "Swarm Throne", new(0f, 2f, 1.65f), new(2.2f, 3.6f, 1.25f), new(0.2f, 0.025f, 0.08f));
        // Spikes fan outward: the middle one is upright at 4.05, the outermost lean 22 degrees
        // away from it at 3.61.
        for (var i = -2; i <= 2; i++)
            Create(throne, Primitive.Cube, "Throne Crown Spike", new(0.48f * i, 4.05f - 0.22f * Math.Abs(i), 1.65f), new(0.2f, 1.25f, 0.2f), accent,
                new(0f, 0f, -11f * i), glow: 1.8f);
        throne.AddLamp(new(0f, 3.2f, -0.4f), accent, 8f, range: 9f);
    }
}
