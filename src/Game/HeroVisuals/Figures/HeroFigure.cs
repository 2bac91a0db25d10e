namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What makes a body move like nobody else's.</summary>
/// <param name="ShoulderWidth">From the middle to a shoulder.</param>
/// <param name="LeftHand">Where the hand is while the hero stands.</param>
/// <param name="Speed">How quickly the body answers, in swings a second.</param>
/// <param name="Damping">1 never swings on, 0 never rests.</param>
/// <param name="Bob">Metres that the body rises in every step.</param>
/// <param name="Sway">Degrees that the shoulders turn against the hips in every step.</param>
/// <param name="Waddle">Degrees that the body leans over the leg that carries it.</param>
internal readonly record struct FigureBuild(
    float ShoulderWidth, Vector3 LeftHand, Vector3 RightHand, float Speed, float Damping, float Bob, float Sway, float Waddle);

/// <summary>
/// The body of a hero, built from simple shapes around a few joints. The hero's pose moves its limbs; what follows from that is
/// told here: a trunk that coils before a blow, weapons that lead and overshoot, cloth that trails.
/// </summary>
internal abstract partial class HeroFigure
{
    /// <summary>The part of the way to the blow in which the weapon draws back.</summary>
    public const float CoilPart = 0.5f;

    private const float LegWidth = 0.17f; // from the middle to a leg

    private static readonly Vector3 Hip = new(0f, -0.42f, 0f);
    private static readonly Vector3 Neck = new(0f, 0.62f, 0f);

    private readonly FigureBuild build;
    private readonly List<ClothTail> tails = [];
    private Spring trunkTurn;
    private Spring trunkShift;
    private Spring headTurn;
    private Vector3 lastPosition;

    protected HeroFigure(HeroRoleDefinition role, SceneObject parent, in FigureBuild build)
    {
        this.build = build;
        Root = parent.Scene.Create($"{role.DisplayName} 3D Blockout", parent);
        Trunk = Joint("Trunk", Root, Hip);
        Head = Joint("Head", Trunk, Neck);
        Left = NewArm("L", new(-build.ShoulderWidth, 0.5f, 0f), build.LeftHand);
        Right = NewArm("R", new(build.ShoulderWidth, 0.5f, 0f), build.RightHand);
        LeftLeg = Joint("Leg L", Root, Hip - Vectors.Right * LegWidth);
        RightLeg = Joint("Leg R", Root, Hip + Vectors.Right * LegWidth);
        lastPosition = Root.Position;

        Add(Trunk, "Body", Primitive.Capsule, new(0f, 0.1f, 0f), new(0.72f, 0.95f, 0.72f), role.AccentColor);
        Add(Head, "Mask", Primitive.Sphere, new(0f, 0.92f, 0.05f), new(0.62f, 0.62f, 0.62f), Porcelain);
        Glow(Add(Head, "Mask Visor", Primitive.Cube, new(0f, 0.94f, 0.33f), new(0.42f, 0.16f, 0.08f), role.AccentColor), 0.9f);
    }

    /// <summary>The top of the body. Its position and rotation belong to the hero's pose.</summary>
    public SceneObject Root { get; }

    /// <summary>Everything above the hips, except for the legs.</summary>
    public SceneObject Trunk { get; }

    protected SceneObject Head { get; }
    protected FigureArm Left { get; }
    protected FigureArm Right { get; }
    protected SceneObject LeftLeg { get; }
    protected SceneObject RightLeg { get; }

    public static HeroFigure Build(HeroRoleDefinition role, SceneObject parent) => role.Id switch
    {
        HeroRoleId.Ridu => new RiduFigure(role, parent),
        HeroRoleId.Zidu => new ZiduFigure(role, parent),
        _ => new NoxFigure(role, parent),
    };

    /// <summary>Neither hand is raised above its shoulder.</summary>
    public bool HangsArms => Left.HangsDown && Right.HangsDown;

    public Vector3 HandPosition(bool right) => (right ? Right : Left).Hand.Position;

    /// <summary>The tip of the weapon in that hand.</summary>
    public Vector3 WeaponTip(bool right) => (right ? Right : Left).Tip.Position;

    /// <summary>Moves everything that follows from the pose of the limbs.</summary>
    public void Animate(in FigureMoment now)
    {
        var trunk = new TrunkPose { Speed = build.Speed, Damping = build.Damping };
        Walk(in now, ref trunk);
        Pose(in now, ref trunk);
        var turn = trunkTurn.Follow(trunk.Turn, trunk.Speed, trunk.Damping, now.Delta);
        var shift = trunkShift.Follow(trunk.Shift, trunk.Speed, trunk.Damping, now.Delta);
        Trunk.LocalPosition = Hip + shift;
        Trunk.LocalRotation = Rotations.Euler(turn.X, turn.Y + trunk.Spin, turn.Z);

        // The head looks where the hero goes, and balances the trunk a little later.
        var look = new Vector3(-0.55f * turn.X, 18f * now.Turn * now.Movement - 0.6f * turn.Y, -0.5f * turn.Z);
        Head.LocalRotation = Rotations.Euler(headTurn.Follow(look, build.Speed * 0.8f, build.Damping, now.Delta));

        var position = Root.Position;
        var velocity = now.Delta > 0f ? Vectors.ClampLength((position - lastPosition) / now.Delta, 16f) : Vector3.Zero;
        lastPosition = position;
        velocity = Root.InverseTransformDirection(velocity);
        foreach (var tail in tails)
            tail.Follow(velocity, in now);
    }

    /// <summary>Stands for a picture: upright, or bowed after a defeat.</summary>
    public void PosePortrait(bool subdued)
    {
        Trunk.LocalPosition = Hip;
        Trunk.LocalRotation = Rotations.Euler(subdued ? 8f : -2f, 0f, 0f);
        Head.LocalRotation = Rotations.Euler(subdued ? 18f : -3f, 0f, 0f);
    }

    /// <summary>Steps, breath, and what a push or a fallen ally does to the back.</summary>
    private void Walk(in FigureMoment now, ref TrunkPose trunk)
    {
        var (stride, passing) = MathF.SinCos(now.Stride);
        var (standing, moving) = ((1f - now.Movement) * (1f - now.Downed), now.Movement * (1f - now.Downed));
        trunk.Shift.Y = (MathF.Abs(passing) - 0.4f) * build.Bob * moving + MathF.Sin(now.Time * 2.2f) * 0.012f * standing;
        trunk.Turn = new(
            now.Hit.Z * 16f + MathF.Sin(now.Time * 2.2f + 0.6f) * 1.2f * standing,
            stride * build.Sway * moving,
            now.Hit.X * -16f + passing * build.Waddle * moving);
        if (!now.IsReviving)
            return;
        trunk.Turn.X += 24f;
        trunk.Shift += new Vector3(0f, -0.1f, 0.06f);
    }

    /// <summary>Poses what the hands hold, and says how the trunk wants to stand.</summary>
    protected abstract void Pose(in FigureMoment now, ref TrunkPose trunk);

    /// <summary>-1 coiled before a blow, 1 when it lands, then slowly back to 0.</summary>
    protected static float Swing(float progress, float contact)
    {
        if (progress < 0f)
            return 0f;
        var coiled = contact * CoilPart;
        if (progress < coiled)
            return -Maths.SmoothStep(progress / coiled);
        var strike = Maths.Clamp01((progress - coiled) / (contact - coiled));
        return progress < contact ? -1f + 2f * strike * strike : 1f - Maths.SmoothStep((progress - contact) / (1f - contact));
    }

    /// <summary>A habit that shows now and then while nothing happens: from 0 to 1 over its duration, otherwise 0.</summary>
    protected static float Fidget(in FigureMoment now, float every, float duration)
        => now.Movement > 0.05f ? 0f : Maths.Clamp01(1f - (every - now.Time % every) / duration);

    /// <summary>How the trunk wants to stand, and how quickly it gets there.</summary>
    protected struct TrunkPose
    {
        /// <summary>Degrees: forward, to the right, and to the left side.</summary>
        public Vector3 Turn;

        public Vector3 Shift;

        /// <summary>Degrees of a whirl, taken at once.</summary>
        public float Spin;

        public float Speed;
        public float Damping;
    }
}
