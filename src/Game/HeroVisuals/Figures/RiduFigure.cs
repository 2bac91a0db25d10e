namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Quick and sharp: a hooded dancer with two moon blades and a long scarf.</summary>
internal sealed class RiduFigure : HeroFigure
{
    private static readonly Color Steel = new(0.7f, 0.96f, 1f);
    private static readonly Color Night = new(0.09f, 0.14f, 0.3f);
    private static readonly Color Snow = new(0.92f, 0.97f, 1f);

    private static readonly Mesh Hood = Shapes.Tube("Hood Tip", 14,
        (new(0f, 0.06f, 0.12f), 0.3f), (new(0f, 0.13f, -0.1f), 0.25f), (new(0f, 0.17f, -0.3f), 0.15f), (new(0f, 0.24f, -0.46f), 0.06f),
        (new(0f, 0.33f, -0.56f), 0f));

    private static readonly Mesh Tunic = Shapes.Tube("Tunic", 24,
        (new(0f, -0.4f, 0f), 0.49f), (new(0f, -0.16f, 0f), 0.405f), (new(0f, 0.04f, 0f), 0.378f));

    // An outer edge that swells, and a point beyond the blade's core.
    private static readonly Mesh Edge = Shapes.Plate("Blade Edge", 0.075f, 0.35f, new(-0.03f, 0.1f),
        new(-0.04f, -0.28f), new(-0.15f, -0.06f), new(-0.19f, 0.2f), new(-0.14f, 0.44f), new(0.02f, 0.66f), new(0.075f, 0.4f), new(0.06f, -0.28f));

    public RiduFigure(HeroRoleDefinition role, SceneObject parent) : base(role, parent, new(
        ShoulderWidth: 0.4f, LeftHand: new(-0.35f, 0.1f, 0.2f), RightHand: new(0.35f, 0.1f, 0.2f),
        Speed: 5f, Damping: 0.55f, Bob: 0.075f, Sway: 13f, Waddle: 3f))
    {
        Add(Trunk, "Hips", HeroMeshes.Hips, new(0f, -0.46f, 0f), Vector3.One, Night);
        Add(Trunk, "Tunic", Tunic, Vector3.Zero, Vector3.One, Night);
        Add(Trunk, "Sash", HeroMeshes.Collar, new(0f, 0.05f, 0f), new(0.72f, 0.7f, 0.72f), Snow);
        Add(Trunk, "Scarf", HeroMeshes.Collar, new(0f, 0.6f, 0f), new(0.76f, 1f, 0.76f), Snow);
        AddTail(Trunk, "Scarf", new(-0.13f, 0.6f, -0.36f), new(14f, 12f, -8f), 4, new(0.19f, 0.95f), Snow);
        AddTail(Trunk, "Scarf", new(0.13f, 0.6f, -0.36f), new(10f, -12f, 8f), 4, new(0.17f, 0.8f), role.AccentColor);

        Add(Head, "Hood", Primitive.Sphere, new(0f, 0.94f, -0.05f), new(0.71f, 0.69f, 0.71f), Night);
        Add(Head, "Hood", Hood, new(0f, 0.94f, -0.08f), Vector3.One, Night);
        Add(Head, "Moon Crest", Primitive.Sphere, new(0f, 1.25f, -0.05f), new(0.18f, 0.18f, 0.18f), role.AccentColor);
        Glow(Add(Head, "Moon Crescent Crest", HeroMeshes.Crescent, new(0f, 1.42f, -0.05f), new(0.5f, 0.5f, 0.5f), Steel), 0.5f);
        DressLimbs(role.AccentColor, Night, Night, Snow, 1f);

        AddBlade(Left, "L", -1f);
        AddBlade(Right, "R", 1f);
    }

    protected override void Pose(in FigureMoment now, ref TrunkPose trunk)
    {
        Vector3 left, right;
        if (now.Skill >= 0f) // a whirl of blades
        {
            trunk.Spin = 720f * Maths.SmoothStep(now.Skill);
            trunk.Shift.Y += 0.22f * MathF.Sin(MathF.PI * now.Skill);
            (left, right) = (new(0f, 0f, 50f), new(0f, 0f, -50f));
        }
        else if (now.Attack >= 0f)
            PoseAttack(in now, ref trunk, out left, out right);
        else if (now.Dash >= 0f) // thrown forward, blades behind
        {
            trunk.Turn.X += 34f;
            trunk.Shift += new Vector3(0f, -0.12f, 0.1f);
            trunk.Speed *= 2f;
            (left, right) = (new(-105f, 20f, 0f), new(-105f, -20f, 0f));
        }
        else if (now.Downed > 0f)
            (left, right) = (new Vector3(70f, -20f, 30f) * now.Downed, new Vector3(70f, 20f, -30f) * now.Downed);
        else if (now.IsGuarding) // crossed before the chest
            (left, right) = (new(14f, 0f, -78f), new(14f, 0f, 78f));
        else
        {
            trunk.Turn.X += 12f * now.Movement;
            (left, right) = (new Vector3(-72f, 14f, 0f) * now.Movement, new Vector3(-72f, -14f, 0f) * now.Movement);
        }

        var speed = now.Attack >= 0f || now.Skill >= 0f ? 14f : 5f;
        Left.Aim(left, speed, 0.5f, now.Delta);
        Right.Aim(right, speed, 0.5f, now.Delta);
    }

    /// <summary>A cut from the right, one from the left, then both blades from above.</summary>
    private static void PoseAttack(in FigureMoment now, ref TrunkPose trunk, out Vector3 left, out Vector3 right)
    {
        var swing = Swing(now.Attack, now.Contact);
        var (coil, strike) = (MathF.Max(-swing, 0f), MathF.Max(swing, 0f));
        trunk.Speed = 13f;
        if (now.AttackVariant == 3)
        {
            trunk.Turn.X += -20f * coil + 30f * strike;
            trunk.Shift += new Vector3(0f, 0.12f * coil - 0.08f * strike, 0.12f * strike);
            left = new Vector3(-50f, 0f, 20f) * coil + new Vector3(95f, 25f, -20f) * strike;
            right = left * new Vector3(1f, -1f, -1f);
            return;
        }

        var side = now.AttackVariant == 2 ? -1f : 1f; // whose blade strikes
        trunk.Turn += new Vector3(10f * strike, side * (34f * coil - 44f * strike), 0f);
        trunk.Shift.Z += 0.1f * strike;
        var striking = new Vector3(-40f, 55f * side, -35f * side) * coil + new Vector3(88f, -50f * side, 0f) * strike;
        var resting = new Vector3(-70f, 0f, 0f);
        (left, right) = side > 0f ? (resting, striking) : (striking, resting);
    }

    private void AddBlade(FigureArm arm, string name, float side)
    {
        var roll = -35f * side;
        var place = new Vector3(0.5f * side, 0.38f, 0.18f);
        Add(arm.Hand, $"Twin Blade {name}", Primitive.Cube, place, new(0.1f, 0.78f, 0.12f), Steel, new(0f, 0f, roll));
        Glow(Add(arm.Hand, "Blade Edge", Edge, place, Vector3.One, Steel, side < 0f ? new(0f, 0f, 35f) : new(0f, 180f, 35f)), 0.35f);
        var along = Vector3.Transform(Vectors.Up, Rotations.Euler(0f, 0f, roll));
        Add(arm.Hand, "Blade Guard", Primitive.Sphere, place - along * 0.3f, new(0.26f, 0.08f, 0.17f), Night, new(0f, 0f, roll));
        arm.Tip.Position = Root.TransformPoint(place + along * 0.62f);
    }
}
