namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// Sets a model's feet by the way that its hero really covers. A clip fits one speed straight ahead; this also fits a slow walk,
/// a blessing of speed, a step sideways or back, and walking during an attack.
/// </summary>
[RunOrder(205)] // after foot placement has shifted the model, before the cloth follows it
public sealed class StridingLegs : Component
{
    private const float StridesAbove = 0.3f; // metres a second
    private const float TeleportDistance = 1.2f; // in one frame
    private const float FastestShare = 1.6f; // of the run's speed: a lunge is too quick for steps
    private const float VelocityRate = 30f, WeightPerSecond = 10f, TurnDegreesPerSecond = 600f;
    private const float LongestContact = 0.6f; // of the cycle, as in a walk
    private const float BacksBeyond = 105f; // degrees between facing and moving
    private const float HipShare = 0.55f; // of the legs' turn

    /// <summary>How the model runs at its role's full speed.</summary>
    /// <param name="Stride">Metres of one cycle.</param>
    /// <param name="Contact">The part of the cycle for which a foot is on the ground.</param>
    /// <param name="Lift">Metres that a foot is raised.</param>
    /// <param name="Apart">Metres from the middle to either foot.</param>
    public sealed record Steps(float Stride, float Contact, float Lift, float Apart, FootShape Foot);

    private CharacterVisual hero = null!;
    private Animator animator = null!;
    private HeroSkeleton skeleton = null!;
    private Steps run = null!;
    private float runSpeed;
    private Vector3 lastPosition, velocity;
    private float phase, cyclesPerSecond = 1f;
    private bool isFree;
    private float weight;
    private float turnDegrees; // of the legs, from where the hero faces

    /// <summary>The hero's speed over the ground as a part of its full speed; 0 while the clip keeps the legs.</summary>
    public float Pace => IsStriding ? MathF.Min(velocity.Length() / runSpeed, 1f) : 0f;

    /// <summary>The clip has lost the legs, or not got them back yet.</summary>
    public bool SetsFeet => weight > 0f;

    private bool IsStriding => isFree && velocity.Length() > StridesAbove;

    public void Initialize(CharacterVisual hero, Animator animator, HeroSkeleton skeleton, Steps run)
    {
        (this.hero, this.animator, this.skeleton, this.run) = (hero, animator, skeleton, run);
        (runSpeed, lastPosition) = (HeroRoleCatalog.Get(hero.RoleId).MoveSpeed, hero.Position);
    }

    /// <param name="phase">Of the run's cycle. The right foot comes down at 0.</param>
    /// <param name="isFree">False while a clip needs the legs, as in a dash or a fall.</param>
    public void SetCycle(float phase, float cyclesPerSecond, bool isFree)
        => (this.phase, this.cyclesPerSecond, this.isFree) = (phase, cyclesPerSecond, isFree);

    protected override void LateStep(float dt)
    {
        var way = (hero.Position - lastPosition).Flat();
        lastPosition = hero.Position;
        if (!animator.HasPlayed)
            return; // a held model keeps its pose
        var measured = way.Length() > TeleportDistance ? Vector3.Zero : Vectors.ClampLength(way / dt, FastestShare * runSpeed);
        velocity = isFree ? Vector3.Lerp(velocity, measured, Maths.ShareOfWay(VelocityRate, dt)) : Vector3.Zero;
        weight = Maths.MoveTowards(weight, IsStriding ? 1f : 0f, WeightPerSecond * dt);
        if (weight <= 0f)
            return;

        var local = hero.Owner.InverseTransformDirection(velocity);
        var degrees = MathF.Atan2(local.X, local.Z) * Maths.RadiansToDegrees;
        var backs = MathF.Abs(degrees) > BacksBeyond;
        turnDegrees = Maths.MoveTowards(turnDegrees, backs ? degrees - MathF.CopySign(180f, degrees) : degrees, TurnDegreesPerSecond * dt);
        TurnHips();

        // The legs reach no farther than in the run, so a longer stride keeps the foot down for less of the cycle.
        var stride = MathF.Max(velocity.Length(), StridesAbove) / cyclesPerSecond;
        var contact = MathF.Min(run.Contact * run.Stride / stride, LongestContact);
        var effort = Maths.Lerp(0.25f, 1f, velocity.Length() / runSpeed);
        var roll = backs ? 0.4f * effort : effort;
        SetFoot(skeleton.RightLeg, run.Apart, Footfall.At(phase, stride, contact, run.Lift * effort, roll));
        SetFoot(skeleton.LeftLeg, -run.Apart, Footfall.At(phase + 0.5f, stride, contact, run.Lift * effort, roll));
    }

    /// <summary>The hips follow the legs, and the chest stays with the aim.</summary>
    private void TurnHips()
    {
        var (hips, chest) = (skeleton.LeftLeg.Upper.Parent!, skeleton.Chest.Rotation);
        hips.Rotation = Rotations.Euler(0f, HipShare * turnDegrees * weight, 0f) * hips.Rotation;
        skeleton.Chest.Rotation = chest;
    }

    private void SetFoot(JointChain leg, float aside, Footfall step)
    {
        var heading = hero.Rotation * Rotations.Euler(0f, turnDegrees, 0f);
        var ankle = hero.GroundVfxPosition + velocity.Normalized() * step.Ahead
            + Vector3.Transform(new Vector3(aside, step.Up, 0f) + run.Foot.AnkleAt(step.Heel), heading);
        var turn = Rotations.Slerp(leg.End.Rotation, heading * Rotations.Euler(step.Heel, 0f, 0f), weight);
        leg.Reach(Vector3.Lerp(leg.End.Position, ankle, weight));
        leg.End.Rotation = turn;
    }
}
