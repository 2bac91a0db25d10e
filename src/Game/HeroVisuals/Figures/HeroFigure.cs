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
internal abstract class HeroFigure
{
    protected static readonly Color Porcelain = new(1f, 1f, 1f);

    private static readonly Vector3 Hip = new(0f, -0.42f, 0f);
    private static readonly Vector3 Neck = new(0f, 0.62f, 0f);
    private const float LegWidth = 0.17f; // from the middle to a leg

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
        Left = new(this, "L", new(-build.ShoulderWidth, 0.5f, 0f), build.LeftHand);
        Right = new(this, "R", new(build.ShoulderWidth, 0.5f, 0f), build.RightHand);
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

    public bool HangsArms => Left.HangsDown && Right.HangsDown;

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
        var coiled = contact * 0.5f;
        if (progress < coiled)
            return -Maths.SmoothStep(progress / coiled);
        var strike = Maths.Clamp01((progress - coiled) / (contact - coiled));
        return progress < contact ? -1f + 2f * strike * strike : 1f - Maths.SmoothStep((progress - contact) / (1f - contact));
    }

    /// <summary>A habit that shows now and then while nothing happens: from 0 to 1 over its duration, otherwise 0.</summary>
    protected static float Fidget(in FigureMoment now, float every, float duration)
        => now.Movement > 0.05f ? 0f : Maths.Clamp01(1f - (every - now.Time % every) / duration);

    /// <summary>A point around which parts turn, at a place of the standing body.</summary>
    internal static SceneObject Joint(string name, SceneObject parent, Vector3 place, SceneObject root)
    {
        var joint = parent.Scene.Create(name, parent);
        joint.SetPlacement(root.TransformPoint(place), root.Rotation);
        return joint;
    }

    protected SceneObject Joint(string name, SceneObject parent, Vector3 place) => Joint(name, parent, place, Root);

    /// <summary>Adds a part at a place of the standing body.</summary>
    /// <param name="euler">Degrees.</param>
    protected MeshRenderer Add(SceneObject joint, string name, Mesh mesh, Vector3 place, Vector3 scale, Color color, Vector3 euler = default)
    {
        var part = Root.Scene.CreatePrimitive(Primitive.Cube, name, Root);
        part.SetLocal(place, Rotations.Euler(euler), scale);
        part.SetParent(joint, keepWorldPlacement: true);
        var renderer = part.Get<MeshRenderer>()!;
        renderer.Mesh = mesh;
        RuntimeMaterials.ApplyCharacterTint(renderer, color);
        renderer.Material.Values.HighlightCompression = 0.8f; // a hero stays readable among many lamps
        return renderer;
    }

    /// <summary>Adds clothes that carry their own colours and are made for the standing body.</summary>
    protected void Dress(SceneObject joint, string name, Mesh clothes) => Add(joint, name, clothes, Vector3.Zero, Vector3.One, Color.White);

    /// <inheritdoc cref="Add(SceneObject,string,Mesh,Vector3,Vector3,Color,Vector3)"/>
    protected MeshRenderer Add(SceneObject joint, string name, Primitive shape, Vector3 place, Vector3 scale, Color color, Vector3 euler = default)
        => Add(joint, name, Primitives.MeshOf(shape), place, scale, color, euler);

    /// <summary>Lets a part shine in its own colour and keep its outline.</summary>
    protected static void Glow(MeshRenderer part, float intensity)
    {
        part.Material.Glows = true;
        part.Material.Values.Emission = part.Material.Values.Color * intensity;
    }

    /// <summary>Dresses arms and legs: sleeves with gloves, trousers with boots.</summary>
    protected void DressLimbs(Color sleeve, Color glove, Color boot, float size)
    {
        foreach (var arm in (ReadOnlySpan<FigureArm>)[Left, Right])
        {
            Wear(arm.Shoulder, "Sleeve", HeroMeshes.Sleeve, Vector3.Zero, size * 1.1f, sleeve);
            Wear(arm.Shoulder, "Glove", HeroMeshes.Glove, FigureArm.HandPoint, size * 1.2f, glove);
        }

        foreach (var leg in (ReadOnlySpan<SceneObject>)[LeftLeg, RightLeg])
        {
            Wear(leg, "Leg", HeroMeshes.Leg, Vector3.Zero, size, boot);
        }
    }

    /// <summary>A tail of cloth that hangs from a joint and trails behind.</summary>
    protected void AddTail(SceneObject joint, string name, Vector3 place, Vector3 euler, int segments, Vector2 size, Color color)
    {
        var hook = Joint(name, joint, place);
        hook.LocalRotation = Rotations.Euler(euler);
        tails.Add(new(hook, name, segments, size, color));
    }

    private static void Wear(SceneObject limb, string name, Mesh mesh, Vector3 place, float size, Color color)
    {
        var part = limb.Scene.CreatePrimitive(Primitive.Cube, name, limb);
        part.SetLocal(place, Quaternion.Identity, new(size, 1f, size));
        var renderer = part.Get<MeshRenderer>()!;
        renderer.Mesh = mesh;
        RuntimeMaterials.ApplyCharacterTint(renderer, color);
    }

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
