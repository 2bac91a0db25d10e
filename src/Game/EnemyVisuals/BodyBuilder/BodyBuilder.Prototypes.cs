/*
 * Assembles an enemy's body from tinted capsules, spheres, cubes and cylinders, with one recipe
 * for each of seven bodies, picked by BuildPrototype. The recipes put parts straight on the model
 * through AddPart, hang arms and legs on unscaled joints through AddLimb, and gather what should
 * turn by itself under a NewOrbit point, which also enters the shared orbits list. Every body
 * faces +Z, has its left at negative X and names its parts Head, Arm L and Arm R, so code that
 * looks for those names finds them in each. The warden adds armour through AddWardenPlate and ties
 * its face to its head.
 */
using static Tarnu.Engine.Primitive;

namespace Pellwicks.Tovrin.EnemyVisuals;

// Bodies built from simple shapes, for the kinds that have no model. They stand at the height at which their author
// drew them, and are put on the floor afterwards.
internal sealed partial class BodyBuilder
{
    /// <summary>
    /// Adds the parts to the model without removing any, so it belongs on a model that has no body
    /// yet; a second call would lay another body over the first.
    /// </summary>
    public void BuildPrototype(EnemyArchetype archetype)
    {
        switch (archetype)
        {
            case EnemyArchetype.Chaser: BuildChaser(); break;
            case EnemyArchetype.RuneCaster: BuildRuneCaster(); break;
            case EnemyArchetype.MoonwellCorruptor: BuildMoonwellCorruptor(); break;
            case EnemyArchetype.VaultCustodian: BuildVaultCustodian(); break;
            case EnemyArchetype.TrialChampion: BuildTrialChampion(); break;
            case EnemyArchetype.RiftWarden: BuildRiftWarden(); break;
            // Every archetype not named above gets the heart's body, so a new one shows up as a
            // heart until it has a case here.
            default: BuildSwarmHeart(); break;
        }
    }

    private void BuildChaser()
    {
        Color skin = new(0.47f, 0.16f, 0.72f), horn = new(0.22f, 0.08f, 0.34f), claw = new(0.95f, 0.28f, 0.82f), leg = new(0.13f, 0.06f, 0.22f);
        AddPart(Capsule, "Torso", new(0f, 0.82f, 0f), new(0.64f, 0.7f, 0.5f), skin);
        AddPart(Sphere, "Head", new(0f, 1.58f, 0.02f), new(0.54f, 0.46f, 0.5f), new(0.16f, 0.06f, 0.25f));
        AddPart(Cube, "Mask", new(0f, 1.57f, 0.29f), new(0.44f, 0.28f, 0.09f), new(0.93f, 0.67f, 1f));
        // The eye must stay in front of the mask. On unit cubes the mask's front lies at 0.29 +
        // 0.045 = 0.335 and the eye's back at 0.35 - 0.0125 = 0.3375, so making the mask thicker
        // would swallow it. The other bodies layer their faces in the same way.
        AddPart(Cube, "Mask Eye", new(0f, 1.59f, 0.35f), new(0.25f, 0.055f, 0.025f), new(1f, 0.16f, 0.72f));
        AddPart(Cube, "Horn L", new(-0.23f, 1.91f, 0f), new(0.12f, 0.42f, 0.12f), horn, new(0f, 0f, -22f));
        AddPart(Cube, "Horn R", new(0.23f, 1.91f, 0f), new(0.12f, 0.42f, 0.12f), horn, new(0f, 0f, 22f));
        var leftArm = AddLimb("Arm L", new(-0.47f, 1.05f, 0.02f), new(0.2f, 0.72f, 0.2f), skin, new(12f, 0f, -12f));
        var rightArm = AddLimb("Arm R", new(0.47f, 1.05f, 0.02f), new(0.2f, 0.72f, 0.2f), skin, new(12f, 0f, 12f));
        // Placed in the arm joint's space, not the body's: before the arm's tilt the claw hangs at
        // 1.05 - 0.43 = 0.62 above the model's origin. Being the joint's child, it swings with the
        // arm.
        AddPart(Cube, "Claw L", new(-0.13f, -0.43f, 0.06f), new(0.32f, 0.36f, 0.18f), claw, new(18f, 0f, 0f), leftArm);
        AddPart(Cube, "Claw R", new(0.13f, -0.43f, 0.06f), new(0.32f, 0.36f, 0.18f), claw, new(18f, 0f, 0f), rightArm);
        AddLimb("Leg L", new(-0.22f, 0.32f, 0f), new(0.24f, 0.7f, 0.28f), leg);
        AddLimb("Leg R", new(0.22f, 0.32f, 0f), new(0.24f, 0.7f, 0.28f), leg);
    }

    private void BuildRuneCaster()
    {
        var robe = new Color(0.76f, 0.19f, 0.58f);
        // The robe's cylinder takes the place of legs, as it does for the corruptor and the
        // warden, so these three have no Leg L or Leg R.
        AddPart(Cylinder, "Rune Robe", new(0f, 0.56f, 0f), new(0.68f, 0.7f, 0.68f), new(0.2f, 0.04f, 0.3f));
        AddPart(Capsule, "Torso", new(0f, 1.05f, 0f), new(0.54f, 0.58f, 0.46f), robe);
        AddPart(Sphere, "Head", new(0f, 1.68f, 0f), new(0.44f), new(0.12f, 0.03f, 0.2f));
        AddPart(Cube, "Rune Mask", new(0f, 1.67f, 0.25f), new(0.37f, 0.29f, 0.08f), new(1f, 0.63f, 0.86f));
        AddPart(Sphere, "Rune Eye", new(0f, 1.69f, 0.31f), new(0.1f), new(0.62f, 0.94f, 1f));
        AddLimb("Arm L", new(-0.44f, 1.17f, 0f), new(0.15f, 0.65f, 0.17f), robe, new(-30f, 0f, -30f));
        AddLimb("Arm R", new(0.44f, 1.17f, 0f), new(0.15f, 0.65f, 0.17f), robe, new(-30f, 0f, 30f));
        var halo = NewOrbit("Rune Halo", new(0f, 1.28f, 0f));
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI * 0.5f);
            // Height follows the same sine as Z, so the ring is a tilted plane rather than a
            // zigzag: shard 1 stands in front at +0.18, shard 3 behind at -0.18, and shards 0 and
            // 2 at the sides are level. The tilt travels round as the halo turns.
            AddPart(Cube, "Rune Shard", new(0.82f * cos, 0.18f * sin, 0.82f * sin), new(0.14f, 0.4f, 0.12f), new(0.72f, 0.73f, 1f),
                new(25f, 90f * i, 35f), halo);
        }
    }

    private void BuildMoonwellCorruptor()
    {
        var well = new Color(0.12f, 0.72f, 0.45f);
        AddPart(Cylinder, "Torn Moon Robe", new(0f, 0.58f, 0f), new(0.82f, 0.78f, 0.82f), new(0.16f, 0.035f, 0.28f));
        AddPart(Capsule, "Corruptor Torso", new(0f, 1.13f, 0f), new(0.62f, 0.66f, 0.54f), well);
        AddPart(Sphere, "Head", new(0f, 1.85f, 0f), new(0.5f, 0.47f, 0.5f), new(0.04f, 0.18f, 0.15f));
        AddPart(Cube, "Broken Crescent Mask", new(0f, 1.85f, 0.29f), new(0.44f, 0.32f, 0.08f), new(0.65f, 1f, 0.78f), new(0f, 0f, -12f));
        AddPart(Sphere, "Corrupt Eye", new(0.1f, 1.87f, 0.35f), new(0.1f), new(1f, 0.18f, 0.7f));
        AddLimb("Arm L", new(-0.52f, 1.22f, 0f), new(0.18f, 0.75f, 0.2f), well, new(-35f, 0f, -34f));
        AddLimb("Arm R", new(0.52f, 1.22f, 0f), new(0.18f, 0.75f, 0.2f), well, new(-35f, 0f, 34f));
        var halo = NewOrbit("Corrupted Moon Halo", new(0f, 1.42f, 0f));
        for (var i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5f);
            // Droplets stand 72 degrees apart. Heights and colours alternate by index, but the
            // count is odd, so droplets 4 and 0 are neighbours that are both low and green.
            AddPart(Sphere, "Moonwell Droplet", new(1.02f * cos, i % 2 == 0 ? 0f : 0.2f, 1.02f * sin), new(0.16f),
                i % 2 == 0 ? well : new(0.75f, 0.2f, 1f), parent: halo);
        }
    }

    private void BuildVaultCustodian()
    {
        Color iron = new(0.18f, 0.16f, 0.24f), gold = new(0.86f, 0.54f, 0.12f);
        AddPart(Cube, "Vault Body", new(0f, 0.92f, 0f), new(0.9f, 1.12f, 0.72f), iron);
        AddPart(Sphere, "Head", new(0f, 1.82f, 0f), new(0.62f, 0.5f, 0.56f), new(0.11f, 0.1f, 0.16f));
        AddPart(Cube, "Keyhole Mask", new(0f, 1.8f, 0.34f), new(0.46f, 0.38f, 0.1f), gold);
        AddPart(Cube, "Key Eye", new(0f, 1.84f, 0.41f), new(0.1f, 0.24f, 0.04f), Color.White);
        var leftArm = AddLimb("Arm L", new(-0.68f, 1.08f, 0f), new(0.3f, 0.9f, 0.34f), iron, new(6f, 0f, -12f));
        var rightArm = AddLimb("Arm R", new(0.68f, 1.08f, 0f), new(0.3f, 0.9f, 0.34f), iron, new(6f, 0f, 12f));
        // Arm joints have unit scale, so the hammer keeps these sizes as written. Before the arm's
        // tilt it sits at 1.08 - 0.54 = 0.54, a little forward of the arm.
        AddPart(Cube, "Vault Hammer L", new(0f, -0.54f, 0.08f), new(0.52f, 0.28f, 0.42f), gold, parent: leftArm);
        AddPart(Cube, "Vault Hammer R", new(0f, -0.54f, 0.08f), new(0.52f, 0.28f, 0.42f), gold, parent: rightArm);
        AddLimb("Leg L", new(-0.29f, 0.25f, 0f), new(0.34f, 0.72f, 0.4f), iron);
        AddLimb("Leg R", new(0.29f, 0.25f, 0f), new(0.34f, 0.72f, 0.4f), iron);
    }

    private void BuildTrialChampion()
    {
        Color armour = new(0.25f, 0.045f, 0.06f), ember = new(0.88f, 0.16f, 0.08f), steel = new(1f, 0.68f, 0.22f);
        AddPart(Capsule, "Champion Torso", new(0f, 0.95f, 0f), new(0.76f, 0.88f, 0.64f), armour);
        AddPart(Sphere, "Head", new(0f, 1.78f, 0f), new(0.56f, 0.5f, 0.52f), new(0.12f, 0.025f, 0.04f));
        AddPart(Cube, "Trial Mask", new(0f, 1.77f, 0.32f), new(0.5f, 0.35f, 0.09f), new(1f, 0.55f, 0.2f));
        AddPart(Cube, "Trial Visor", new(0f, 1.79f, 0.39f), new(0.32f, 0.07f, 0.035f), Color.White);
        var leftArm = AddLimb("Arm L", new(-0.58f, 1.15f, 0f), new(0.24f, 0.82f, 0.26f), ember, new(-8f, 0f, -18f));
        var rightArm = AddLimb("Arm R", new(0.58f, 1.15f, 0f), new(0.24f, 0.82f, 0.26f), ember, new(-8f, 0f, 18f));
        AddPart(Cube, "Blade L", new(0f, -0.68f, 0.16f), new(0.12f, 0.86f, 0.16f), steel, new(18f, 0f, 0f), leftArm);
        AddPart(Cube, "Blade R", new(0f, -0.68f, 0.16f), new(0.12f, 0.86f, 0.16f), steel, new(18f, 0f, 0f), rightArm);
        AddLimb("Leg L", new(-0.25f, 0.28f, 0f), new(0.28f, 0.76f, 0.34f), armour);
        AddLimb("Leg R", new(0.25f, 0.28f, 0f), new(0.28f, 0.76f, 0.34f), armour);
        var crest = NewOrbit("Trial Crest", new(0f, 1.52f, 0f));
        // Sets three blades in a row from back to front, not in a ring: Z runs -0.28, 0, 0.28
        // while the roll runs -18, 0, 18 degrees. The middle blade stands upright on the axis
        // about which the crest turns.
        for (var i = 0; i < 3; i++)
            AddPart(Cube, "Crest Blade", new(0f, 0.25f, 0.28f * i - 0.28f), new(0.1f, 0.52f, 0.1f), ember, new(0f, 0f, 18f * i - 18f), crest);
    }

    private void BuildSwarmHeart()
    {
        Color flesh = new(0.78f, 0.08f, 0.27f), leg = new(0.23f, 0.025f, 0.12f);
        AddPart(Capsule, "Heart Torso", new(0f, 0.8f, 0f), new(0.8f, 0.85f, 0.72f), flesh);
        AddPart(Sphere, "Heart Core", new(0f, 1.02f, 0.58f), new(0.42f), new(1f, 0.24f, 0.52f));
        AddPart(Sphere, "Head", new(0f, 1.72f, 0.02f), new(0.66f, 0.56f, 0.62f), new(0.25f, 0.025f, 0.11f));
        AddPart(Cube, "Crown Mask", new(0f, 1.69f, 0.36f), new(0.54f, 0.32f, 0.1f), new(1f, 0.55f, 0.67f));
        AddPart(Cube, "Crown Eye", new(0f, 1.72f, 0.43f), new(0.3f, 0.07f, 0.03f), Color.White);
        AddLimb("Arm L", new(-0.65f, 1.13f, 0f), new(0.3f, 0.9f, 0.32f), flesh, new(8f, 0f, -18f));
        AddLimb("Arm R", new(0.65f, 1.13f, 0f), new(0.3f, 0.9f, 0.32f), flesh, new(8f, 0f, 18f));
        AddLimb("Leg L", new(-0.3f, 0.25f, 0f), new(0.32f, 0.72f, 0.4f), leg);
        AddLimb("Leg R", new(0.3f, 0.25f, 0f), new(0.32f, 0.72f, 0.4f), leg);
        var crown = NewOrbit("Heart Crown", new(0f, 1.35f, 0f));
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 3f);
            // Shards stand 60 degrees apart and alternate between two heights, 0.15 for even ones
            // and 0.33 for odd. The count is even, so the zigzag closes without two equal
            // neighbours; an odd count would break it.
            AddPart(Cube, "Crown Shard", new(0.92f * cos, i % 2 == 0 ? 0.15f : 0.33f, 0.92f * sin), new(0.16f, 0.62f, 0.16f),
                new(0.58f, 0.12f, 0.88f), new(20f, 60f * i, 0f), crown);
        }
    }

    private void BuildRiftWarden()
    {
        Color night = new(0.12f, 0.16f, 0.28f), mantle = new(0.045f, 0.2f, 0.34f), prism = new(0.18f, 0.78f, 1f);
        AddPart(Cylinder, "Warden Mantle", new(0f, 0.58f, 0f), new(0.92f, 0.82f, 0.92f), night);
        AddPart(Capsule, "Warden Torso", new(0f, 1.08f, 0f), new(0.78f, 0.8f, 0.68f), mantle);
        AddPart(Sphere, "Heart Core", new(0f, 1.14f, 0.62f), new(0.4f), prism);
        // Kept in a variable because the mask, the eye and both crests are moved onto it, so that
        // they follow the head. It must therefore be made before them.
        var head = AddPart(Sphere, "Head", new(0f, 1.86f, 0f), new(0.62f, 0.52f, 0.58f), night);
        // The plate is first placed in the body's space and only then handed to the head. Given
        // the head as parent from the start, its numbers would be read in the head's space and
        // squeezed by the head's uneven scale.
        MoveTo(head, AddWardenPlate("Prism Mask", new(0f, 1.84f, 0.36f), new(0.46f, 0.46f, 0.16f), new(0.67f, 0.7f, 0.65f), new(0f, 0f, 45f)));
        MoveTo(head, AddWardenPlate("Prism Eye Socket", new(0f, 1.87f, 0.47f), new(0.34f, 0.105f, 0.045f), night));
        // Only just clear of the socket: the socket's front lies at 0.47 + 0.0225 = 0.4925, the
        // eye's at 0.5 + 0.0125 = 0.5125.
        MoveTo(head, AddWardenPlate("Prism Eye", new(0f, 1.88f, 0.5f), new(0.25f, 0.025f, 0.025f), prism));
        var leftArm = AddLimb("Arm L", new(-0.7f, 1.2f, 0f), new(0.28f, 0.9f, 0.3f), night, new(-12f, 0f, -24f));
        var rightArm = AddLimb("Arm R", new(0.7f, 1.2f, 0f), new(0.28f, 0.9f, 0.3f), night, new(-12f, 0f, 24f));
        // Needs the head and this side's arm, since it hangs pieces on both; the sign must match
        // the arm that is passed.
        AddWardenSide(head, leftArm, -1f);
        AddWardenSide(head, rightArm, 1f);
        AddPart(Cube, "Prism Blade L", new(0f, -0.62f, 0.12f), new(0.13f, 0.86f, 0.18f), prism, new(18f, 0f, 0f), leftArm);
        AddPart(Cube, "Prism Blade R", new(0f, -0.62f, 0.12f), new(0.13f, 0.86f, 0.18f), prism, new(18f, 0f, 0f), rightArm);
        var crown = NewOrbit("Heart Crown", new(0f, 2.48f, 0f));
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI * 0.5f);
            // All four prisms share one height; only colour alternates, blue on the X axis and
            // violet on the Z axis. At radius 0.76 this crown stays inside the ring of radius 1.02
            // that the second phase adds at about the same height.
            AddPart(Cube, "Cardinal Prism", new(0.76f * cos, 0.12f, 0.76f * sin), new(0.12f, 0.28f, 0.12f),
                i % 2 == 0 ? prism : new(0.55f, 0.3f, 1f), new(25f, 90f * i, 45f), crown);
        }
    }

    /// <summary>The armour on one side of the warden.</summary>
    /// <param name="side">-1 left, 1 right.</param>
    private void AddWardenSide(SceneObject head, SceneObject arm, float side)
    {
        // Night, pale and the split mantle's blue repeat colours written out in BuildRiftWarden;
        // change both places together or the armour and the body will no longer match.
        Color night = new(0.12f, 0.16f, 0.28f), bronze = new(0.46f, 0.29f, 0.12f), pale = new(0.67f, 0.7f, 0.65f);
        AddWardenPlate("Warden Shoulder Guard", new(0f, 0.34f, 0f), new(0.5f, 0.32f, 0.54f), bronze, new(0f, 0f, 12f * side), arm);
        AddWardenPlate("Warden Shoulder Inset", new(0f, 0.37f, 0.25f), new(0.35f, 0.18f, 0.055f), pale, parent: arm);
        AddWardenPlate("Warden Gauntlet", new(0f, -0.26f, 0.055f), new(0.38f, 0.4f, 0.4f), bronze, parent: arm);
        AddWardenPlate("Warden Gauntlet Inset", new(0f, -0.26f, 0.27f), new(0.22f, 0.25f, 0.06f), night, parent: arm);
        AddWardenPlate("Warden Breastplate", new(0.24f * side, 1.34f, 0.32f), new(0.3f, 0.52f, 0.18f), bronze, new(0f, 18f * side, 15f * side));
        AddWardenPlate("Warden Split Mantle", new(0.3f * side, 0.49f, 0.37f), new(0.35f, 0.78f, 0.18f), new(0.045f, 0.2f, 0.34f),
            new(-8f, 12f * side, 9f * side));
        AddWardenPlate("Warden Mantle Hem", new(0.35f * side, 0.12f, 0.41f), new(0.36f, 0.09f, 0.2f), bronze, new(-8f, 12f * side, 9f * side));
        // The crest is measured from the body, then moved to the head, as the mask was.
        MoveTo(head, AddWardenPlate("Warden Mask Crest", new(0.25f * side, 2.1f, 0.21f), new(0.12f, 0.53f, 0.14f), bronze,
            new(-12f, 0f, -18f * side)));
    }

    /// <summary>Adds a joint that turns, with the limb that hangs on it.</summary>
    private SceneObject AddLimb(string partName, Vector3 position, Vector3 scale, Color color, Vector3 rotation = default)
    {
        var joint = model.Scene.Create(partName, model);
        // Size goes to the mesh alone. With a scale on the joint, whatever hangs on it, such as
        // claws, hammers or blades, would be stretched along with the limb.
        joint.SetLocal(position, Rotations.Euler(rotation), Vector3.One);
        // Sits at the joint's own origin, so turning the joint turns the capsule about that point.
        AddPart(Capsule, partName + " Mesh", Vector3.Zero, scale, color, parent: joint);
        return joint;
    }

    /// <summary>Adds a plate of armour. Some are worn metal, the others cloth and crystal.</summary>
    private SceneObject AddWardenPlate(string partName, Vector3 position, Vector3 scale, Color color, Vector3 rotation = default,
        SceneObject? parent = null)
    {
        var plate = AddPart(Cube, partName, position, scale, color, rotation, parent);
        var renderer = plate.Get<MeshRenderer>()!;
        renderer.Mesh = EnvironmentGeometryMeshes.BeveledBox;
        // The name decides the finish, and case counts: Warden Shoulder Guard becomes metal,
        // Warden Shoulder Inset does not. Renaming a plate can therefore change how it looks.
        var isMetal = partName.Contains("Guard") || partName.Contains("Breastplate") || partName.Contains("Hem") || partName.Contains("Crest");
        // Set after AddPart, which gives the colour alone; these values then make metal shinier
        // and the rest duller.
        renderer.Material.Values.Metallic = isMetal ? 0.68f : 0.12f;
        renderer.Material.Values.Smoothness = isMetal ? 0.56f : 0.32f;
        return plate;
    }

    /// <summary>
    /// Changes the parent without moving the part in the world, so coordinates given in the body's
    /// space stay valid.
    /// </summary>
    private static void MoveTo(SceneObject parent, SceneObject part) => part.SetParent(parent, keepWorldPlacement: true);
}
