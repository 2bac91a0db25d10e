/*
 * Each step turns stick or key input into a wish relative to the camera, lets an attack, a dash or
 * plain walking turn that wish into a way, bends or shortens the way at obstacles, and only then
 * moves the actor and the camera with it. Velocity is the state that carries over between steps:
 * walking builds it up, obstacles cut it down, and both the facing and the walk animation are read
 * from it afterwards. Work run through Guard that throws sets Failure and switches the component
 * off, after which Step does nothing. Input follows both the component being on and the window
 * having focus.
 */
using static Pellwicks.Tovrin.Review.ZiduReviewObstacleSweep;

namespace Pellwicks.Tovrin.Review;

/// <summary>
/// Lets an animator walk Zidu through a test set, one dash, roll or attack at a time. It stops itself when the scene or a pose is not
/// what it should be. The game never creates it.
/// </summary>
public sealed partial class ZiduReviewMovement : Component
{
    public const string MoveSpeedParameter = "MoveSpeed";
    public const string PlayableState = "Playable", DashState = "ReviewDash", RollState = "ReviewRoll", AttackState = "ReviewAttack";
    public const string ShieldRollClip = "ShieldRoll";

    private const float DeadZone = 0.12f;
    /// <summary>
    /// Metres per second squared. From rest to RunSpeed takes about 4.86 / 8 = 0.61 s, and back to
    /// rest about 4.86 / 12 = 0.4 s.
    /// </summary>
    private const float Acceleration = 8f, Braking = 12f;
    private const float TurnDegreesPerSecond = 540f;
    /// <summary>
    /// Measured from the world's origin, not from where the actor started.
    /// </summary>
    private const float SetRadius = 20f;
    private const float Still = 0.0001f; // the square of a speed

    private ActionMap input = null!;
    private InputAction move = null!, walk = null!, dash = null!, attack = null!;
    private ReviewBox help = null!;
    private bool isFocused = true;
    /// <summary>
    /// Trails behind Speed so that the walk animation does not jump when a wall stops him at once.
    /// </summary>
    private float animationSpeed;

    public Animator? Actor { get; set; }
    public Camera? ReviewCamera { get; set; }
    public float WalkSpeed { get; set; } = 1.035005f;
    public float RunSpeed { get; set; } = 4.85725f;

    /// <summary>The dash button rolls.</summary>
    public bool RollReview { get; set; }

    public bool AttackReview { get; set; }

    /// <summary>The attack is the shield's, and he neither dashes nor rolls unless that is under review too.</summary>
    public bool ShieldReview { get; set; }

    public bool ShieldRollReview { get; set; }

    /// <summary>The room that he needs to walk with the shield; 0 for the usual.</summary>
    public float ShieldWalkClearanceRadius { get; set; }

    /// <summary>Walls and props.</summary>
    public List<Collider> ReviewObstacles { get; } = [];

    /// <summary>Bodies, which he may come nearer to than to walls.</summary>
    public List<Collider> ReviewBodyObstacles { get; } = [];

    public Vector2 MoveInput { get; private set; }
    public Vector3 Velocity { get; private set; }
    public float Speed => Velocity.Length();
    public bool MovementObstructed { get; private set; }
    public float EnvironmentWalkRadius => ShieldWalkClearanceRadius > 0f ? ShieldWalkClearanceRadius : WalkRadius;

    /// <summary>The message of the error that stopped the review.</summary>
    public string? Failure { get; private set; }

    /// <summary>
    /// The first condition that holds picks the text: being unable to evade hides the roll and dash
    /// wording, and a lack of room at the start hides the note about a roll that was cut short.
    /// </summary>
    public string HelpText => "Zidu 이동 검토 · 최종 아트/전투 아님\nWASD / 방향키 / 패드 왼스틱 · Shift: 걷기\nSpace / 패드 B: "
        + (!CanEvade ? "방패 구르기 미검증 · 비활성" : RollReview ? "구르기 (준비·이동·회복)" : "대시 (달리기 임시 동작)") + "\n"
        + (AttackReview ? $"J / 마우스 왼쪽 / 패드 A: {(ShieldReview ? "방패" : "맨손")} 공격 · 피해 판정 없음\n" : "")
        + $"속도 {Speed:F2} m/s · 대기 {CooldownRemaining:F1}s\n"
        + (RollStartObstructed ? "구르기 공간 부족 · 뒤로 이동해 공간을 확보하세요" : RollHitObstacle ? "장애물에 전진 중단 · 회복 동작 유지" : "");

    /// <summary>
    /// Losing focus also ends a dash under way. Regaining it enables input only while the component
    /// is on, so focus alone cannot wake controls that TurnedOff has disabled.
    /// </summary>
    public void SetInputFocused(bool focused)
    {
        isFocused = focused;
        if (!focused)
            CancelDash();
        if (focused && IsOn)
            input.Enable();
        else
            input.Disable();
    }

    protected override void Created()
    {
        input = new(App.Input, "Zidu isolated review");
        move = input.Add("Move").BindDirections("<Keyboard>/w", "<Keyboard>/s", "<Keyboard>/a", "<Keyboard>/d")
            .BindDirections("<Keyboard>/upArrow", "<Keyboard>/downArrow", "<Keyboard>/leftArrow", "<Keyboard>/rightArrow")
            .Bind("<Gamepad>/leftStick");
        walk = input.Add("Walk").Bind("<Keyboard>/leftShift");
        dash = input.Add("Dash").Bind("<Keyboard>/space").Bind("<Gamepad>/buttonEast");
        attack = input.Add("Attack").Bind("<Keyboard>/j").Bind("<Mouse>/leftButton").Bind("<Gamepad>/buttonSouth");
        help = new(Owner, new(12f, 12f), new(460f, 124f));
    }

    protected override void TurnedOn()
    {
        input.Enable();
        App.Input.DeviceChanged += OnDeviceChanged;
    }

    protected override void FirstRun() => Guard(static review => review.CheckScene()); // ZiduReviewMovement.Clearance.cs

    protected override void Step(float dt)
    {
        if (Failure != null)
            return;
        // Below the dead zone the input counts as none. Above it the length is kept up to 1, so a
        // slight tilt walks slowly, while a length of 1.41 from two keys becomes 1 and is no
        // faster.
        MoveInput = move.Direction.Length() < DeadZone ? Vector2.Zero : Vectors.ClampLength(move.Direction, 1f);
        // Taken from the camera without its tilt, so that looking down does not shorten the step.
        // The cross product with up gives the camera's right.
        var ahead = ReviewCamera!.Forward.Flat().Normalized();
        var desired = (ahead * MoveInput.Y + Vector3.Cross(Vectors.Up, ahead) * MoveInput.X) * (walk.IsHeld ? WalkSpeed : RunSpeed);

        StartActions(desired, dt); // ZiduReviewMovement.Actions.cs
        // Read before the way is worked out: if the dash ends within this step, its last stretch
        // is still tested as an evasion.
        var wasEvading = IsDashing;
        // An attack goes before a dash, and walking happens only when neither is running.
        var way = IsAttacking ? StepAttack(dt) : IsDashing ? StepDash(desired, dt) : StepLocomotion(desired, dt);
        MoveBy(AroundObstacles(way, desired, wasEvading, dt), dt);

        // Comes after the move, so it sees the speed that obstacles left over. During an attack or
        // a dash the value is held, and walking resumes the blend from there.
        if (!IsAttacking && !IsDashing)
            animationSpeed = Maths.MoveTowards(animationSpeed, MathF.Min(Speed, RunSpeed), Braking * dt);
        Actor!.Set(MoveSpeedParameter, animationSpeed);
    }

    protected override void LateStep(float dt)
    {
        if (Failure == null)
            Guard(static review => review.KeepAboveGround());
        help.Text = HelpText;
    }

    protected override void TurnedOff()
    {
        App.Input.DeviceChanged -= OnDeviceChanged;
        CancelDash();
        (dashRemaining, attackRemaining, dashDevice, MoveInput, animationSpeed) = (0f, 0f, null, Vector2.Zero, 0f);
        input.Disable();
        if (Actor.Exists())
            Actor.Set(MoveSpeedParameter, 0f);
    }

    protected override void FocusChanged(bool focused) => SetInputFocused(focused);

    /// <summary>
    /// Runs work that may throw. Failure is set before the component goes off, so the reason is
    /// already there for whatever reacts to that.
    /// </summary>
    private void Guard(Action<ZiduReviewMovement> work)
    {
        try
        {
            work(this);
        }
        catch (Exception fault)
        {
            Failure = fault.Message;
            App.Log.Fault(fault);
            Enabled = false;
        }
    }

    private Vector3 StepLocomotion(Vector3 desired, float dt)
    {
        var before = Velocity;
        // Braking is used only when the wish is slower than the present speed. Turning round at
        // full speed therefore uses the gentler Acceleration.
        Velocity = Vectors.MoveTowards(before, desired, (desired.Length() < Speed ? Braking : Acceleration) * dt);
        // The mean of the old and the new velocity, times the time. From rest with dt 0.1 the
        // speed becomes 0.8 and the way 0.04 m, not 0.08.
        return (before + Velocity) * (0.5f * dt);
    }

    /// <summary>Walking slides along walls; everything else ends at them.</summary>
    private Vector3 AroundObstacles(Vector3 way, Vector3 desired, bool isEvading, float dt)
    {
        var (position, isRolling) = (Actor!.Position, isEvading && RollReview);
        // Rolls and attacks swing limbs or shield beyond the walking capsule, so walls are then
        // tested with RollRadius.
        var needsRoom = isRolling || UsesRollEnvelope || UsesAttackEnvelope;
        bool hitWall;
        if (needsRoom || isEvading)
            way = Constrain(position, way, needsRoom ? RollRadius : EnvironmentWalkRadius, ReviewObstacles, out hitWall);
        else
        {
            var velocity = Velocity;
            way = Slide(position, way, EnvironmentWalkRadius, ReviewObstacles, ref velocity, out hitWall);
            // With a shield clearance set, a wall may leave only velocity that does not lead
            // towards the wish. He then brakes instead of sliding on sideways or back.
            var drifts = ShieldWalkClearanceRadius > 0f && hitWall && Vector3.Dot(velocity, desired) <= 1e-5f;
            Velocity = drifts ? Vectors.MoveTowards(velocity, Vector3.Zero, Braking * dt) : velocity;
        }

        // Bodies are tested second, on the way that walls have left, and without the wider radius
        // for attacks. They never turn him aside, only stop him.
        way = Constrain(position, way, isRolling || UsesRollEnvelope ? RollRadius : WalkRadius, ReviewBodyObstacles, out var hitBody);
        MovementObstructed = hitBody || hitWall;
        // Walking along a wall keeps the velocity that Slide left; a body, or a wall met in a
        // dash, roll or attack, ends it.
        if (hitBody || (hitWall && (needsRoom || isEvading)))
            Velocity = Vector3.Zero;
        if (MovementObstructed && isRolling)
            RollTravelBlocked = RollHitObstacle = true;
        return way;
    }

    private void MoveBy(Vector3 way, float dt)
    {
        var before = Actor!.Position;
        // Flattened first, then pulled back inside the set: a step that would end 20.1 m out ends
        // at 20 m.
        Actor.Position = Vectors.ClampLength((before + way).Flat(), SetRadius);
        // The camera gets the distance really covered, after the clamp, so it keeps its offset at
        // the edge of the set.
        ReviewCamera!.Position += Actor.Position - before;
        // Below 0.01 m/s the velocity gives no usable direction, so he keeps his facing. A half
        // turn takes a third of a second.
        if (Velocity.LengthSquared() > Still)
            Actor.Rotation = Rotations.RotateTowards(Actor.Rotation, Rotations.Look(Velocity), TurnDegreesPerSecond * dt);
    }
}
