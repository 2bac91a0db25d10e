/*
 * Builds a floating mage on the joints that HeroFigure has made, then tells each frame how trunk
 * and staff want to stand. The constructor hangs clothes, cloak, staff and shards on those joints
 * and places both weapon tips. Animate calls Pose after Walk, so Pose adds to a trunk that already
 * steps and breathes. Its trunk targets go back to Animate's springs, the staff goes through the
 * spring in Right.Aim, and the shard orbit is turned directly.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Light as smoke: a rune mage who hardly touches the ground. Shards circle him, and the staff does the work.</summary>
internal sealed class NoxFigure : HeroFigure
{
    private const int Shards = 3;

    private static readonly Color Staff = new(0.28f, 0.08f, 0.42f);
    private static readonly Color Mantle = new(0.18f, 0.05f, 0.3f);
    private static readonly Color Velvet = new(0.38f, 0.17f, 0.62f);
    private static readonly Color Gold = new(0.93f, 0.74f, 0.36f);

    /// <summary>
    /// The radius drops from 0.53 to 0.34 within a height of 0.06, which makes a brim; after that z
    /// falls to -0.46, so the tip bends backwards and closes at radius 0.
    /// </summary>
    private static readonly Mesh Hat = Shapes.Tube("Hood", 18,
        (new(0f, -0.03f, 0f), 0.52f), (new(0f, 0f, 0f), 0.53f), (new(0f, 0.06f, 0f), 0.34f), (new(0f, 0.2f, -0.02f), 0.27f),
        (new(0f, 0.36f, -0.08f), 0.17f), (new(0f, 0.48f, -0.2f), 0.1f), (new(0f, 0.52f, -0.34f), 0.05f), (new(0f, 0.47f, -0.46f), 0f));

    private static readonly Mesh Robe = Shapes.Tube("Robe", 24,
        (new(0f, -0.74f, 0f), 0.55f), (new(0f, -0.5f, 0f), 0.46f), (new(0f, -0.1f, 0f), 0.385f), (new(0f, 0.16f, 0f), 0.375f));

    private static readonly Mesh Capelet = Shapes.Tube("Capelet", 22,
        (new(0f, 0.2f, 0f), 0.56f), (new(0f, 0.36f, 0f), 0.49f), (new(0f, 0.54f, 0f), 0.4f), (new(0f, 0.62f, 0f), 0.375f));

    /// <summary>
    /// Static fields are set in the order they are written, so the colours, Robe and Capelet must
    /// stay above this one. A hoop has diameter 1: size 1.12 gives radius 0.56, that of the
    /// capelet's lowest ring.
    /// </summary>
    private static readonly Mesh Clothes = Shapes.Painted("Nox's Robe",
        new(Robe, Mantle),
        new(HeroMeshes.Hoop, Gold, new(0f, 0.05f, 0f), new(0.77f, 1.6f, 0.77f)),
        new(Capelet, Velvet),
        new(HeroMeshes.Hoop, Gold, new(0f, 0.21f, 0f), new(1.12f, 1.1f, 1.12f)),
        new(Primitives.MeshOf(Primitive.Cube), Gold, new(-0.44f, -0.12f, 0.16f), new(0.12f, 0.27f, 0.21f), new(0f, -62f, -8f)),
        new(Primitives.MeshOf(Primitive.Cube), Porcelain, new(-0.45f, -0.12f, 0.165f), new(0.14f, 0.24f, 0.18f), new(0f, -62f, -8f)));

    private static readonly Mesh Headwear = Shapes.Painted("Nox's Hat",
        new(HeroMeshes.Ball, Mantle, new(0f, 0.94f, -0.05f), new(0.7f, 0.69f, 0.7f)),
        new(Hat, Velvet, new(0f, 1.12f, -0.05f), Vector3.One, new(-6f, 0f, 0f)),
        new(HeroMeshes.Hoop, Gold, new(0f, 1.2f, -0.06f), new(0.66f, 1.5f, 0.66f), new(-6f, 0f, 0f)),
        new(HeroMeshes.Crescent, Gold, new(0f, 1.42f, 0.17f), new(0.17f, 0.17f, 0.3f), new(-24f, 0f, -62f)),
        HeroMeshes.Eye(-1f, 0.06f, 0.075f, 0f), HeroMeshes.Eye(1f, 0.06f, 0.075f, 0f));

    private readonly SceneObject orbit;

    public NoxFigure(HeroRoleDefinition role, SceneObject parent) : base(role, parent, new(
        ShoulderWidth: 0.38f, LeftHand: new(-0.42f, 0.1f, 0.14f), RightHand: new(0.39f, 0.05f, 0.1f),
        Speed: 1.9f, Damping: 0.6f, Bob: 0.03f, Sway: 5f, Waddle: 2f))
    {
        Dress(Trunk, "Robe", Clothes);
        Dress(Head, "Hat", Headwear);
        // Size 1.1 gives radius 0.55, the same as the robe's lowest ring. It is a part of its own
        // because it glows and takes the role's accent colour, while Clothes has fixed colours.
        Glow(Add(Trunk, "Hem", HeroMeshes.Hoop, new(0f, -0.73f, 0f), new(1.1f, 1f, 1.1f), role.AccentColor), 0.7f);
        Add(Trunk, "Rune Mantle", Primitive.Cylinder, new(0f, 0.16f, -0.1f), new(0.78f, 0.72f, 0.4f), Mantle);
        AddTail(Trunk, "Cloak", new(0f, 0.6f, -0.34f), new(6f, 0f, 0f), 4, new(0.66f, 1.15f), Staff);
        DressLimbs(Staff, Porcelain, Staff, 0.95f);

        var tilt = new Vector3(0f, 0f, -18f);
        Add(Right.Hand, "Rune Staff", Primitive.Cube, new(0.48f, 0.42f, 0.05f), new(0.08f, 0.96f, 0.08f), Staff, tilt);
        Glow(Add(Right.Hand, "Rune Orb", Primitive.Sphere, new(0.64f, 0.91f, 0.05f), new(0.22f, 0.22f, 0.22f), role.AccentColor), 1.4f);
        Add(Right.Hand, "Staff Crescent", HeroMeshes.Crescent, new(0.64f, 0.93f, 0.05f), new(0.5f, 0.5f, 0.5f), Gold, tilt);
        // Shares the orb's place, so move both together. It is set while the hand is still at
        // rest; as a child of the hand, the tip then follows Aim.
        Right.Tip.Position = Root.TransformPoint(new(0.64f, 0.91f, 0.05f));
        Left.Tip.LocalPosition = new(0f, -0.08f, 0.06f);

        orbit = Joint("Shard Orbit", Trunk, new(0f, 0.75f, 0f));
        foreach (var place in RingPlace.All(Shards))
            Glow(Add(orbit, "Rune Shard", Primitive.Cube, place.At(0.78f, 0.75f + 0.1f * place.Index), new(0.09f, 0.09f, 0.09f),
                role.AccentColor, new(45f, 0f, 35f)), 1.1f);
    }

    protected override void Pose(in FigureMoment now, ref TrunkPose trunk)
    {
        // Hovers 0.02 to 0.1 above the walking height, and loses that lift as Downed nears 1.
        trunk.Shift.Y += (0.06f + 0.04f * MathF.Sin(now.Time * 1.9f)) * (1f - now.Downed);
        var (staff, speed) = (Vector3.Zero, 3f);
        if (now.Attack >= 0f || now.Skill >= 0f) // the staff draws back, then points the way
        {
            // A skill takes 0.5 as its contact: coiled at 0.25, blow at 0.5, at rest again at 1.
            // Swing is one signed number, so coil and strike are never both above 0.
            var swing = now.Attack >= 0f ? Swing(now.Attack, now.Contact) : Swing(now.Skill, 0.5f);
            var (coil, strike) = (MathF.Max(-swing, 0f), MathF.Max(swing, 0f));
            var effort = now.Attack >= 0f ? 1f : 1.5f;
            // At the blow an attack leans the trunk by 12 degrees and turns it by 22; a skill
            // makes that 18 and 33. The staff's own angles are not scaled.
            trunk.Turn += new Vector3(-10f * coil + 12f * strike, 20f * coil - 22f * strike, 0f) * effort;
            trunk.Shift += new Vector3(0f, 0.1f * coil, 0.06f * strike) * effort;
            staff = new Vector3(-35f, 0f, -10f) * coil + new Vector3(72f, 12f, 18f) * strike;
            // The build's 1.9 swings a second would lag behind the blow. Animate makes a new
            // TrunkPose each frame, so the faster speed ends with the attack.
            speed = trunk.Speed = 9f;
        }
        else if (now.Dash >= 0f)
        {
            trunk.Turn.X += 26f;
            trunk.Shift.Y += 0.16f;
            staff = new(-60f, 0f, 0f);
        }
        else if (now.Downed > 0f)
            staff = new Vector3(60f, 0f, -50f) * now.Downed;
        else if (now.IsGuarding)
            staff = new(12f, 0f, 62f);
        else
        {
            // Starts 5.9 s into each 8.1 s, peaks at 7 s and is back at 0 when the cycle restarts,
            // so nothing jumps.
            var dream = MathF.Sin(MathF.PI * Fidget(in now, every: 8.1f, duration: 2.2f)); // drifts off, and wakes
            trunk.Shift.Y += 0.12f * dream;
            trunk.Turn += new Vector3(14f * now.Movement - 7f * dream, 0f, 6f * dream);
            staff = new Vector3(-32f, 0f, 10f) * now.Movement;
        }

        Right.Aim(staff, speed, 0.45f, now.Delta);
        orbit.LocalRotation = Rotations.Euler(8f, now.Time * 55f, 0f);
    }
}
