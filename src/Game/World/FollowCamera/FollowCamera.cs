namespace Pellwicks.Tovrin.World;

/// <summary>
/// The camera of the game: keeps the party and what threatens it in the picture. It lives in real time, so it settles while the
/// game is paused, and it moves before anything that is projected to the screen.
/// </summary>
[RunOrder(-100)]
public sealed partial class FollowCamera : Component
{
    /// <summary>From what the camera looks at to the camera itself.</summary>
    public static readonly Vector3 CombatOffset = new(0f, 8.2f, -9.2f);

    private const float RestingFieldOfView = 50f;
    private const float CombatLookHeight = 0.8f;
    private const float ZoomOut = 0.2f; // how much farther the camera stands when it sees most
    private const float MostZoomedOutAt = 7f; // degrees above the resting view

    private Camera? attachedCamera;
    private CombatCameraFeedback? combatFeedback;
    private TovrinGame? game;

    // Where the camera would stand without any shaking.
    private Vector3 basePosition;
    private Quaternion baseRotation = Quaternion.Identity;
    private bool basePoseInitialized;

    private Vector3 previousTargetPosition;
    private Vector3 smoothedTargetVelocity;
    private bool targetSampleInitialized;

    /// <summary>The hero whom the camera follows.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The field of view, before a blow's kick.</summary>
    public float AdaptiveFieldOfView { get; private set; } = RestingFieldOfView;

    /// <summary>How far the camera looks beside the hero.</summary>
    public Vector3 CompositionOffset { get; private set; }

    protected override void Created() => attachedCamera = Get<Camera>();

    protected override void FirstRun()
    {
        combatFeedback = Get<CombatCameraFeedback>(); // added after the camera
        game = Scene.First<TovrinGame>();
    }

    protected override void LateStep(float dt)
    {
        if (!Target.Exists())
            return;

        var hero = Target.Position;
        if (IsInRoomTransition)
            StepRoomTransition(hero); // FollowCamera.Transition.cs
        else if (introRemaining > 0f)
            StepHeroIntro(hero); // FollowCamera.Intro.cs
        else
            StepCombat(hero, Clock.UnscaledDelta);
        CameraOcclusionVisibility.Refresh(Position);
    }

    private void StepCombat(Vector3 hero, float dt)
    {
        UpdateTargetVelocity(hero, dt);
        var wanted = EvaluateCombatFraming(hero); // FollowCamera.Framing.cs
        UpdateReviveReturnFraming(ref wanted, dt);
        UpdateBossRuneResultFraming(ref wanted, hero, dt);
        FollowFraming(in wanted, dt);

        var focus = FocusOn(hero + CompositionOffset);
        var zoom = 1f + ZoomOut * Maths.Clamp01((AdaptiveFieldOfView - RestingFieldOfView) / MostZoomedOutAt);
        FollowFocus(focus, focus + CombatOffset * new Vector3(1f, zoom, zoom), dt);
        Owner.SetPlacement(basePosition, baseRotation);

        var kick = 0f;
        if (combatFeedback.Exists())
        {
            Position += combatFeedback.GetPositionOffset(Owner);
            kick = combatFeedback.ZoomKick;
        }

        if (!attachedCamera.Exists())
            return;
        var share = AccessibilitySettings.MotionLevel == MotionFeedbackLevel.Off ? 1f : 10f * dt;
        attachedCamera.FieldOfView = Maths.Lerp(attachedCamera.FieldOfView, AdaptiveFieldOfView - kick, share);
    }

    private void UpdateTargetVelocity(Vector3 hero, float dt)
    {
        if (targetSampleInitialized)
        {
            dt = MathF.Max(dt, 0.001f);
            var velocity = Vectors.ClampLength((hero - previousTargetPosition).Flat() / dt, 9f);
            smoothedTargetVelocity = Vectors.Lerp(smoothedTargetVelocity, velocity, Maths.ShareOfWay(6.5f, dt));
        }

        previousTargetPosition = hero;
        targetSampleInitialized = true;
    }

    /// <summary>Bosses that arrive or fall draw the look away from the party.</summary>
    private Vector3 FocusOn(Vector3 focus)
    {
        if (!combatFeedback.Exists())
            return focus;
        if (combatFeedback.TryGetBossArrivalFocus(out var arrival, out var weight))
            focus = Vectors.Lerp(focus, arrival, weight);
        if (combatFeedback.TryGetBossDefeatFocus(out var defeat, out weight))
            focus = Vectors.Lerp(focus, defeat, weight);
        return focus;
    }

    private void FollowFocus(Vector3 focus, Vector3 wantedPosition, float dt)
    {
        var lookPoint = focus + Vectors.Up * CombatLookHeight;
        if (!basePoseInitialized)
        {
            basePosition = wantedPosition;
            baseRotation = Rotations.Look(lookPoint - basePosition);
            basePoseInitialized = true;
        }

        var (moveRate, turnRate) = AccessibilitySettings.MotionLevel == MotionFeedbackLevel.Reduced ? (3.8f, 4.2f) : (5.8f, 7.2f);
        basePosition = Vectors.Lerp(basePosition, wantedPosition, Maths.ShareOfWay(moveRate, dt));
        baseRotation = Rotations.Slerp(baseRotation, Rotations.Look(lookPoint - basePosition), Maths.ShareOfWay(turnRate, dt));
    }

    /// <summary>Lets the fight begin from wherever a cinematic has left the camera.</summary>
    private void CaptureBasePose(Vector3 hero)
    {
        (basePosition, baseRotation, basePoseInitialized) = (Position, Rotation, true);
        (previousTargetPosition, targetSampleInitialized) = (hero, true);
        smoothedTargetVelocity = Vector3.Zero;
    }

    private void SetFieldOfView(float degrees)
    {
        if (attachedCamera.Exists())
            attachedCamera.FieldOfView = degrees;
    }
}
