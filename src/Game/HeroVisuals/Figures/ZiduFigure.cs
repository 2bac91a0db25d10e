namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Heavy and sure: a horned guardian behind a tower shield. Everything he does sways on.</summary>
internal sealed class ZiduFigure : HeroFigure
{
    private static readonly Color Wood = new(0.32f, 0.18f, 0.08f);
    private static readonly Color Bronze = new(0.4f, 0.22f, 0.08f);
    private static readonly Color Iron = new(0.22f, 0.2f, 0.21f);
    private static readonly Color Horn = new(0.94f, 0.88f, 0.72f);
    private static readonly Color Accent = HeroRoleCatalog.Get(HeroRoleId.Zidu).AccentColor;
    private static readonly Vector3 ShieldPlace = new(0f, 0.45f, 0.5f);

    private static readonly Mesh HornShape = Shapes.Tube("Horn", 10,
        (new(0f, 0f, 0f), 0.1f), (new(0.14f, 0.05f, 0f), 0.095f), (new(0.25f, 0.17f, 0.03f), 0.07f), (new(0.28f, 0.32f, 0.08f), 0.035f),
        (new(0.25f, 0.43f, 0.13f), 0f));

    private static readonly Mesh Armor = Shapes.Tube("Armor", 20,
        (new(0f, -0.42f, 0f), 0.53f), (new(0f, -0.12f, 0f), 0.43f), (new(0f, -0.05f, 0f), 0.4f), (new(0f, 0.2f, 0f), 0.42f),
        (new(0f, 0.5f, 0f), 0.43f), (new(0f, 0.66f, 0f), 0.33f));

    private static readonly Vector2[] TowerOutline =
    [
        new(-0.44f, -0.42f), new(-0.5f, 0.1f), new(-0.46f, 0.6f), new(-0.2f, 0.72f), new(0.2f, 0.72f), new(0.46f, 0.6f), new(0.5f, 0.1f),
        new(0.44f, -0.42f), new(0f, -0.72f),
    ];

    private static readonly Mesh Tower = Shapes.Painted("Tower Shield",
        new(Shapes.Plate("Board", 0.16f, 0.8f, Vector2.Zero, TowerOutline), Wood, new(0f, 0.06f, 0.585f),
            Vector3.One), // just before the round shield within it
        new(Shapes.Plate("Frame", 0.09f, 0.95f, Vector2.Zero, TowerOutline), Accent, new(0f, 0.06f, 0.55f), new(1.1f, 1.1f, 1f)));

    private static readonly Mesh Clothes = Shapes.Painted("Zidu's Armor",
        new(HeroMeshes.Hips, Iron, new(0f, -0.46f, 0f), new(1.05f, 1f, 1.05f)),
        new(Armor, Bronze),
        new(HeroMeshes.Hoop, Iron, new(0f, -0.06f, 0f), new(0.88f, 2.6f, 0.88f)),
        new(HeroMeshes.Hoop, Accent, new(0f, -0.41f, 0f), new(1.06f, 1.1f, 1.06f)),
        new(HeroMeshes.Cloth, Accent, new(0f, -0.1f, -0.44f), new(0.3f, 0.42f, 0.3f), new(16f, 0f, 0f)),
        new(HeroMeshes.Collar, Horn, new(0f, 0.64f, -0.02f), new(0.82f, 1.35f, 0.8f)),
        new(HeroMeshes.Ball, Accent, new(-0.53f, 0.6f, 0f), new(0.46f, 0.42f, 0.54f), new(0f, 0f, 18f)),
        new(HeroMeshes.Ball, Accent, new(0.53f, 0.6f, 0f), new(0.46f, 0.42f, 0.54f), new(0f, 0f, -18f)),
        new(HeroMeshes.Hoop, Iron, new(-0.56f, 0.54f, 0f), new(0.48f, 0.9f, 0.56f), new(0f, 0f, 18f)),
        new(HeroMeshes.Hoop, Iron, new(0.56f, 0.54f, 0f), new(0.48f, 0.9f, 0.56f), new(0f, 0f, -18f)));

    private static readonly Mesh Headwear = Shapes.Painted("Zidu's Helmet",
        new(HeroMeshes.Ball, Iron, new(0f, 0.95f, -0.05f), new(0.73f, 0.7f, 0.73f)),
        new(HeroMeshes.Hoop, Accent, new(0f, 0.95f, -0.05f), new(0.74f, 1.3f, 0.72f), new(0f, 0f, 90f)),
        new(HornShape, Horn, new(0.26f, 1.08f, -0.02f), Vector3.One),
        new(HornShape, Horn, new(-0.26f, 1.08f, -0.02f), Vector3.One, new(0f, 180f, 0f)),
        HeroMeshes.Eye(-1f, 0.09f, 0.045f, -10f), HeroMeshes.Eye(1f, 0.09f, 0.045f, -10f));

    private readonly SceneObject shield;
    private readonly Vector3 shieldRest;
    private Spring shieldShift;
    private Spring shieldTurn;

    public ZiduFigure(HeroRoleDefinition role, SceneObject parent) : base(role, parent, new(
        ShoulderWidth: 0.46f, LeftHand: new(-0.36f, 0.3f, 0.36f), RightHand: new(0.56f, 0.1f, 0.12f),
        Speed: 2.6f, Damping: 0.42f, Bob: 0.1f, Sway: 7f, Waddle: 8f))
    {
        Dress(Trunk, "Armor", Clothes);
        Dress(Head, "Helmet", Headwear);
        Add(Trunk, "Shoulder Guard", Primitive.Cube, new(-0.48f, 0.68f, 0f), new(0.26f, 0.18f, 0.42f), Bronze);
        DressLimbs(Bronze, Iron, Bronze, 1.3f);

        shield = Joint("Shield Grip", Trunk, ShieldPlace);
        shieldRest = shield.LocalPosition;
        Dress(shield, "Tower", Tower);
        Add(shield, "Shield", Primitive.Cylinder, ShieldPlace, new(0.65f, 0.15f, 0.65f), Wood, new(90f, 0f, 0f));
        Add(shield, "Shield Boss", Primitive.Cube, new(0f, 0.45f, 0.64f), new(0.18f, 0.5f, 0.1f), role.AccentColor);
        Left.Tip.SetParent(shield);
        Left.Tip.Position = Root.TransformPoint(new(0f, 0.45f, 0.72f));
        Right.Tip.LocalPosition = new(0f, -0.08f, 0.06f);
    }

    protected override void Pose(in FigureMoment now, ref TrunkPose trunk)
    {
        Vector3 shift = default, turn = default;
        var speed = 3.2f;
        if (now.Attack >= 0f) // the whole weight goes into the shield
        {
            var swing = Swing(now.Attack, now.Contact);
            var (coil, strike) = (MathF.Max(-swing, 0f), MathF.Max(swing, 0f));
            trunk.Turn += new Vector3(-12f * coil + 22f * strike, -24f * coil + 18f * strike, 0f);
            trunk.Shift += new Vector3(0f, -0.06f * strike, -0.1f * coil + 0.16f * strike);
            shift = new Vector3(-0.12f, 0.06f, -0.12f) * coil + new Vector3(0f, 0.16f, 0.42f) * strike;
            turn = new Vector3(-22f, -18f, 0f) * coil + new Vector3(-26f, 0f, 0f) * strike;
            speed = trunk.Speed = 10f;
        }
        else if (now.Skill >= 0f) // lifted high, then driven into the ground
        {
            var swing = Swing(now.Skill, 0.4f);
            var (lift, slam) = (MathF.Max(-swing, 0f), MathF.Max(swing, 0f));
            trunk.Turn.X += -18f * lift + 26f * slam;
            trunk.Shift.Y += 0.16f * lift - 0.16f * slam;
            shift = new Vector3(0f, 0.55f, 0f) * lift + new Vector3(0f, -0.22f, 0.22f) * slam;
            turn = new Vector3(-50f, 0f, 0f) * lift + new Vector3(-22f, 0f, 0f) * slam;
            speed = trunk.Speed = 8f;
        }
        else if (now.Dash >= 0f) // a charge behind the shield
        {
            trunk.Turn.X += 24f;
            trunk.Shift.Y -= 0.1f;
            shift = new(0f, -0.04f, 0.16f);
            trunk.Speed *= 2f;
        }
        else if (now.Downed > 0f)
            (shift, turn) = (new Vector3(-0.3f, -0.35f, 0.1f) * now.Downed, new Vector3(30f, -40f, 20f) * now.Downed);
        else if (now.IsGuarding)
        {
            trunk.Turn.X += 10f;
            trunk.Shift.Y -= 0.1f;
            (shift, speed) = (new(0f, 0.1f, 0.12f), 6f);
        }
        else
        {
            var knock = MathF.Sin(MathF.PI * Fidget(in now, every: 7.3f, duration: 0.7f)); // sets the shield down, to be heard
            trunk.Turn.X += 7f * now.Movement + 5f * knock;
            shift = new Vector3(-0.16f, -0.06f, -0.02f) * now.Movement + new Vector3(0f, 0.14f * knock, 0.05f * knock);
            turn = new Vector3(0f, -26f, 6f) * now.Movement;
        }

        shield.LocalPosition = shieldRest + shieldShift.Follow(shift, speed, 0.65f, now.Delta);
        shield.LocalRotation = Rotations.Euler(shieldTurn.Follow(turn, speed, 0.65f, now.Delta));
    }
}
