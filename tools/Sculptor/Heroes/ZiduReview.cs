/*
 * Builds a hero for the review scene: his model, his clips and the state machine that plays them.
 * One flag, fixed at construction, chooses between shield and bare hands in stance, gait, roll and
 * attack. Clips turns stances and gaits into movements through HeroMoves, and the controller finds
 * them by name, so both must use the same names. The roll gets an extra pass that measures the
 * sculpted skin against the ground.
 */
using Pellwicks.Tovrin.HeroVisuals;
using Pellwicks.Tovrin.Review;
using static Pellwicks.Tovrin.Review.ZiduReviewMovement;

namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>Zidu for the review scene, with his shield or with bare hands: a walk, a run, a dash, a roll and a slow attack.</summary>
public sealed class ZiduReview(bool hasShield) : Zidu
{
    /// <summary>
    /// Transitions name their target first, then their source. Between speeds of 2 and 2.2 a walk
    /// stays a walk and a run stays a run, so small changes cause no flicker.
    /// </summary>
    private const string Stand = "Playable Stand", Walk = "Playable Walk";

    public string Path => hasShield ? "Review/ZiduShield" : "Review/Zidu";
    public override (bool Left, bool Right) Holds => (hasShield, false);
    /// <summary>
    /// Without a shield the left arm copies the right one, so both are carried alike.
    /// </summary>
    public override Stance Ready => hasShield ? base.Ready : base.Ready with { Left = base.Ready.Right };
    public override Gait Run => hasShield ? base.Run
        : base.Run with { Carriage = base.Run.Carriage with { Left = base.Run.Carriage.Right }, Swing = new(base.Run.Swing.Y) };

    /// <summary>The clips of walking last as many seconds as their stride has metres. Played at the hero's speed, no foot slides.</summary>
    public AnimationController Controller => new(new() { [MoveSpeedParameter] = ParameterKind.Float },
    [
        new("Base Layer", Stand,
        [
            new(Stand, "Idle", Loops: true), new(Walk, "Walk", Loops: true, MoveSpeedParameter),
            new(PlayableState, "Run", Loops: true, MoveSpeedParameter),
            new(DashState, "Dash", Loops: true), new(RollState, RollClip), new(AttackState, "Attack"),
            new(ZiduShieldPreview.State, "Attack", Loops: true),
        ],
        [
            new(Stand, PlayableState, [$"{MoveSpeedParameter} < 0.05"], Seconds: 0.15f),
            new(Walk, PlayableState, [$"{MoveSpeedParameter} < 2"], Seconds: 0.15f),
            new(Stand, Walk, [$"{MoveSpeedParameter} < 0.05"], Seconds: 0.2f),
            new(PlayableState, Walk, [$"{MoveSpeedParameter} > 2.2"], Seconds: 0.15f),
            new(Walk, Stand, [$"{MoveSpeedParameter} > 0.1"], Seconds: 0.15f),
        ]),
    ]);

    private string RollClip => hasShield ? ShieldRollClip : "Roll";

    public List<Movement> Clips()
    {
        var moves = new HeroMoves(this);
        var walk = new Gait(Ready with { LeftFoot = new(0.24f, 0f, 0f), RightFoot = new(0.24f, 0f, 0f), Shift = new(0f, -0.08f, 0f),
            Hips = new(3f, 0f, 0f), Wind = 0.2f },
            Stride: 1.1f, Contact: 0.6f, Lift: 0.1f, Bounce: 0.02f, Twist: 6f, Swing: new(hasShield ? 5f : 18f, 18f)) { Waddle = 2.5f };
        // Both times are in seconds; impact / seconds gives the fraction of the clip that Push and
        // Punch expect.
        var (seconds, impact) = hasShield ? (ShieldAttackDuration, ShieldImpactTime) : (AttackDuration, AttackImpactTime);
        // The controller scales walk and run by the speed, so they last their stride. The dash
        // state has no speed parameter, so its length is divided by the speed here.
        return
        [
            moves.Idle,
            moves.Clip("Walk", walk.Stride, walk.At, ripples: 1f),
            moves.Clip("Run", Run.Stride, Run.At, ripples: 2f) with { FrameRate = 20f },
            moves.Clip("Dash", Run.Stride / DashSpeed, t => Run.At(t) with { Wind = 1f }, ripples: 1f),
            OnTheGround(moves.Clip(RollClip, RollDuration, Roll)),
            moves.Clip("Attack", seconds, t => hasShield ? Push(t, impact / seconds) : Punch(t, impact / seconds), ripples: 2f),
        ];
    }

    /// <summary>Cloth that trailed behind the roll would sweep through the ground.</summary>
    public override HeroModelNotes Describe(Sculpture body) => base.Describe(body) with { Cloth = null };

    protected override void Shape(Sculpture body)
    {
        // The base goes first, so that the shield's parts are there to be removed.
        base.Shape(body);
        if (!hasShield)
            body.Ornaments.RemoveAll(part => part.Name is ShowcaseShield.PlateName or LeftTip);
    }

    /// <summary>
    /// Impact is a fraction below 0.55, where the held push ends, or the keys lose their order.
    /// With 0.4 he is drawn back at 0.26.
    /// </summary>
    private Stance Push(float t, float impact)
    {
        var drawn = Guard with { Shift = Guard.Shift + new Vector3(0.04f, 0f, -0.1f), Chest = new(2f, -8f, 0f),
            Left = Guard.Left with { Out = -10f, Reach = 0.6f } };
        var pushed = Guard with { Shift = Guard.Shift + new Vector3(0f, -0.04f, 0.16f), Chest = new(12f, 30f, 0f),
            Left = new(-16f, 12f, 0.96f, new(3f, 0f, 0f)), Wind = 0.7f };
        return Stance.At(t, new(0f, Guard), new(impact * 0.65f, drawn), new(impact, pushed, Ease.Strike), new(0.55f, pushed), new(1f, Guard));
    }

    /// <summary>
    /// The chest winds up to 24 degrees and unwinds to -26 as the right arm reaches out. Impact
    /// must stay below 0.52.
    /// </summary>
    private Stance Punch(float t, float impact)
    {
        var drawn = Ready with { Shift = new(0.04f, -0.1f, -0.08f), Hips = new(0f, 18f, 0f), Chest = new(-2f, 24f, 0f),
            Left = new(0f, 24f, 0.7f), Right = new(50f, 50f, 0.45f) };
        var thrown = Ready with
        {
            Shift = new(0f, -0.14f, 0.12f), Hips = new(8f, -14f, 0f), Chest = new(8f, -26f, 0f), Left = new(30f, 70f, 0.55f),
            Right = new(-16f, 6f, 0.98f), Wind = 0.6f,
        };
        return Stance.At(t, new(0f, Ready), new(impact * 0.65f, drawn), new(impact, thrown, Ease.Strike), new(0.52f, thrown), new(1f, Ready));
    }

    /// <summary>He ducks, goes over once as a ball, and comes up out of a squat.</summary>
    private Stance Roll(float t)
    {
        var squat = Ready with { Shift = new(0f, -0.3f, -0.08f), Hips = new(26f, 0f, 0f), Chest = new(24f, 0f, 0f), Head = new(30f, 0f, 0f) };
        Arm hugging = new(0f, 80f, 0.6f);
        // Starts from a new stance, not from Ready, so what isn't set here keeps the defaults of
        // Stance.
        var ball = new Stance
        {
            Shift = new(0f, -0.36f, -0.24f), Hips = new(38f, 0f, 0f), Chest = new(62f, 0f, 0f), Head = new(140f, 0f, 0f), Wrap = 1f,
            Left = hasShield ? new(80f, 50f, 0.5f, new(0f, 90f, 0f)) : hugging, Right = hugging,
            LeftFoot = new(0.24f, 0.1f, -0.1f, 20f), RightFoot = new(0.24f, 0.1f, -0.1f, 20f),
        };
        var stance = Stance.At(t, new(0f, Ready), new(0.12f, squat), new(0.26f, ball), new(0.52f, ball), new(0.7f, squat), new(1f, Ready));
        // RollProgress takes seconds, so t is scaled first; a progress of 0.5 gives 180 degrees.
        var tumble = new Vector3(360f * RollProgress(t * RollDuration), 0f, 0f);
        var middle = new Vector3(0f, 0.6f, 0.1f);
        // The travel makes him turn about his middle, not the origin. At 180 degrees the middle
        // lands at (0, -0.6, -0.1), so the travel is (0, 1.2, 0.2).
        return stance with { Tumble = tumble, Travel = middle - Vector3.Transform(middle, Rotations.Euler(tumble)) };
    }

    /// <summary>Raises or lowers every pose of a movement until its lowest point touches the ground.</summary>
    private Movement OnTheGround(Movement movement)
    {
        var skins = Sculpt().Skins;
        return movement with
        {
            Shape = (pose, t) =>
            {
                // Bend the pose first, because the heights are measured from it.
                movement.Shape(pose, t);
                var heights = Rig.Joints.Select(joint => HeightUnder(joint.Name, pose)).ToArray();
                // Each point blends the heights from its two joints: 0.2 and 0.4 with OfFirst 0.75
                // give 0.25. A lowest point of -0.05 raises the body by 0.05. Min throws if there
                // are no points.
                pose.Shift.Y -= skins.SelectMany(skin => skin.Places.Zip(skin.Joints,
                    (place, weight) => float.Lerp(heights[weight.Second](place), heights[weight.First](place), weight.OfFirst))).Min();
            },
        };
    }

    private Func<Vector3, float> HeightUnder(string joint, Pose pose)
    {
        var origin = Rig.Carry(Vector3.Zero, joint, pose).Y;
        // Relies on Carry being affine: four carried points per joint then give the height of any
        // place. With origin 1 and slope (0.5, 0, 0), the place (2, 0, 0) lies at 2.
        var slope = new Vector3(Rig.Carry(Vector3.UnitX, joint, pose).Y, Rig.Carry(Vector3.UnitY, joint, pose).Y,
            Rig.Carry(Vector3.UnitZ, joint, pose).Y) - new Vector3(origin);
        return place => origin + Vector3.Dot(slope, place);
    }
}
