/*
 * Builds a dancer with two blades and two scarves on HeroFigure's joints, and poses trunk and
 * blades each frame. Pose picks one state, with a skill before an attack before a dash, and hands
 * attacks to PoseAttack. Both write trunk targets for Animate's springs and choose angles for the
 * two hands, which Pose passes to Aim at its end. Spin and twirl skip the springs, so they have to
 * end on whole turns.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Quick and sharp: a hooded dancer with two moon blades and a long scarf.</summary>
internal sealed class RiduFigure : HeroFigure
{
    private static readonly Color Steel = new(0.7f, 0.96f, 1f);
    private static readonly Color Night = new(0.09f, 0.14f, 0.3f);
    private static readonly Color Snow = new(0.8f, 0.88f, 0.93f);

    private static readonly Mesh Hood = Shapes.Tube("Hood Tip", 14,
        (new(0f, 0.06f, 0.12f), 0.3f), (new(0f, 0.13f, -0.1f), 0.25f), (new(0f, 0.17f, -0.3f), 0.15f), (new(0f, 0.24f, -0.46f), 0.06f),
        (new(0f, 0.33f, -0.56f), 0f));

    private static readonly Mesh Tunic = Shapes.Tube("Tunic", 24,
        (new(0f, -0.4f, 0f), 0.49f), (new(0f, -0.16f, 0f), 0.405f), (new(0f, 0.04f, 0f), 0.378f));

    // An outer edge that swells, and a point beyond the blade's core.
    private static readonly Mesh Edge = Shapes.Plate("Blade Edge", 0.075f, 0.35f, new(-0.03f, 0.1f),
        new(-0.04f, -0.28f), new(-0.15f, -0.06f), new(-0.19f, 0.2f), new(-0.14f, 0.44f), new(0.02f, 0.66f), new(0.075f, 0.4f), new(0.06f, -0.28f));

    /// <summary>
    /// Needs Tunic and the colours above it, because static fields are set in written order. The
    /// steel hoop's size of 0.98 gives radius 0.49, which fits the tunic's lowest ring.
    /// </summary>
    private static readonly Mesh Clothes = Shapes.Painted("Ridu's Clothes",
        new(HeroMeshes.Hips, Night, new(0f, -0.46f, 0f), Vector3.One),
        new(Tunic, Night),
        new(HeroMeshes.Hoop, Steel, new(0f, -0.39f, 0f), new(0.98f, 0.9f, 0.98f)),
        new(HeroMeshes.Crescent, Steel, new(0f, 0.27f, 0.37f), new(0.2f, 0.2f, 0.3f), new(0f, 0f, -62f)),
        new(HeroMeshes.Hoop, Snow, new(0f, 0.04f, 0f), new(0.77f, 1.8f, 0.77f)),
        new(HeroMeshes.Hoop, Night, new(0f, 0.27f, 0f), new(0.95f, 1.5f, 0.75f), new(0f, 0f, 38f)),
        new(HeroMeshes.Collar, Snow, new(0f, 0.6f, -0.01f), new(0.7f, 0.85f, 0.72f), new(-6f, 0f, 5f)),
        new(HeroMeshes.Ball, Snow, new(-0.08f, 0.62f, -0.41f), new(0.2f, 0.17f, 0.16f)));

    private static readonly Mesh Headwear = Shapes.Painted("Ridu's Hood",
        new(HeroMeshes.Ball, Night, new(0f, 0.94f, -0.05f), new(0.71f, 0.69f, 0.71f)),
        new(Hood, Night, new(0f, 0.94f, -0.08f), Vector3.One),
        HeroMeshes.Eye(-1f, 0.045f, 0.1f, -16f), HeroMeshes.Eye(1f, 0.045f, 0.1f, -16f));

    public RiduFigure(HeroRoleDefinition role, SceneObject parent) : base(role, parent, new(
        ShoulderWidth: 0.4f, LeftHand: new(-0.35f, 0.1f, 0.2f), RightHand: new(0.35f, 0.1f, 0.2f),
        Speed: 5f, Damping: 0.55f, Bob: 0.075f, Sway: 13f, Waddle: 3f))
    {
        Dress(Trunk, "Robe", Clothes);
        Dress(Head, "Hood", Headwear);
        Add(Head, "Moon Crest", Primitive.Sphere, new(0f, 1.25f, -0.05f), new(0.18f, 0.18f, 0.18f), role.AccentColor);
        Glow(Add(Head, "Moon Crescent", HeroMeshes.Crescent, new(0f, 1.43f, -0.05f), new(0.42f, 0.42f, 0.42f), Steel, new(0f, 0f, -62f)), 0.5f);
        DressLimbs(role.AccentColor, Night, Snow, 1f);
        // ClothTail narrows each fold by another 0.16 of the width: the fifth keeps 0.36 of it,
        // and an eighth would come out negative.
        AddTail(Trunk, "Scarf", new(-0.13f, 0.6f, -0.4f), new(16f, 14f, -8f), 5, new(0.24f, 1.2f), Snow);
        AddTail(Trunk, "Scarf", new(0.06f, 0.6f, -0.4f), new(10f, -12f, 9f), 4, new(0.21f, 0.95f), role.AccentColor);
        AddBlade(Left, "L", -1f);
        AddBlade(Right, "R", 1f);
    }

    protected override void Pose(in FigureMoment now, ref TrunkPose trunk)
    {
        Vector3 left, right;
        var twirl = 0f;
        if (now.Skill >= 0f) // a whirl of blades
        {
            // Ends at two full turns, which looks the same as 0, so the trunk does not jump when
            // the skill is over. Halfway through it has turned 360 degrees.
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
            // Doubles the build's 5 swings a second to 10, so the lean shows within a short dash.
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
            // Begins 4.65 s into each 5.2 s and ends on a full turn, so falling back to 0 cannot
            // be seen. Only the right blade gets it.
            twirl = 360f * Maths.SmoothStep(Fidget(in now, every: 5.2f, duration: 0.55f)); // cannot keep still
            (left, right) = (new Vector3(-72f, 14f, 0f) * now.Movement, new Vector3(-72f, -14f, 0f) * now.Movement);
        }

        // Blades follow much faster during a blow or whirl; at 5 they would reach their pose too
        // late.
        var speed = now.Attack >= 0f || now.Skill >= 0f ? 14f : 5f;
        Left.Aim(left, speed, 0.5f, now.Delta);
        Right.Aim(right, speed, 0.5f, now.Delta, twirl);
    }

    /// <summary>A cut from the right, one from the left, then both blades from above.</summary>
    private static void PoseAttack(in FigureMoment now, ref TrunkPose trunk, out Vector3 left, out Vector3 right)
    {
        // Swing runs from -1 when coiled to 1 at contact. Splitting it by sign lets each pose
        // below fade in and out by itself.
        var swing = Swing(now.Attack, now.Contact);
        var (coil, strike) = (MathF.Max(-swing, 0f), MathF.Max(swing, 0f));
        trunk.Speed = 13f;
        if (now.AttackVariant == 3)
        {
            trunk.Turn.X += -20f * coil + 30f * strike;
            trunk.Shift += new Vector3(0f, 0.12f * coil - 0.08f * strike, 0.12f * strike);
            left = new Vector3(-50f, 0f, 20f) * coil + new Vector3(95f, 25f, -20f) * strike;
            // Mirrors the left hand across the body: pitch stays, the other two angles change
            // sign. At contact the left has (95, 25, -20) and the right (95, -25, 20).
            right = left * new Vector3(1f, -1f, -1f);
            return;
        }

        // Variant 2 strikes with the left blade, any other value that gets here with the right.
        var side = now.AttackVariant == 2 ? -1f : 1f; // whose blade strikes
        // The trunk winds up toward the striking side and unwinds past the middle: for the right
        // blade from 34 degrees to -44, for the left the reverse.
        trunk.Turn += new Vector3(10f * strike, side * (34f * coil - 44f * strike), 0f);
        trunk.Shift.Z += 0.1f * strike;
        var striking = new Vector3(-40f, 55f * side, -35f * side) * coil + new Vector3(88f, -50f * side, 0f) * strike;
        // Not scaled by the swing: the idle blade stays swept back for the whole attack, and the
        // spring in Aim softens the way there.
        var resting = new Vector3(-70f, 0f, 0f);
        (left, right) = side > 0f ? (resting, striking) : (striking, resting);
    }

    private void AddBlade(FigureArm arm, string name, float side)
    {
        var roll = -35f * side;
        var place = new Vector3(0.5f * side, 0.38f, 0.18f);
        Add(arm.Hand, $"Twin Blade {name}", Primitive.Cube, place, new(0.1f, 0.78f, 0.12f), Steel, new(0f, 0f, roll));
        // The edge swells toward its own -x, which is outward on the left. Half a turn around y
        // makes the right one swell outward too.
        Glow(Add(arm.Hand, "Blade Edge", Edge, place, Vector3.One, Steel, side < 0f ? new(0f, 0f, 35f) : new(0f, 180f, 35f)), 0.35f);
        var along = Vector3.Transform(Vectors.Up, Rotations.Euler(0f, 0f, roll));
        // The core reaches 0.39 from its middle and the edge 0.66, so 0.62 lies close to the
        // point. This needs the hand at rest, as it is during construction; later the tip moves
        // with the hand.
        arm.Tip.Position = Root.TransformPoint(place + along * 0.62f);
    }
}
