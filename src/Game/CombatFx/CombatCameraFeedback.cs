namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// Shakes, zooms and frames the fight, and holds it still for the length of a heavy blow. It only remembers what began when: the camera
/// asks for the rest. Everything runs in real time and as far as the player wants motion; the fade of a recovery always shows.
/// </summary>
public sealed class CombatCameraFeedback : Component
{
    private const float ZoomRecovery = 11f; // degrees per second
    private const float BossWeight = 0.52f, SpecialistWeight = 0.34f, DefeatWeight = 0.62f;
    private const float DefeatZoom = 5.2f;
    private const float DefeatSeconds = 1.65f;

    private sealed class Shared
    {
        public CombatCameraFeedback? Instance;
    }

    /// <summary>A span of real time in which something swells and ebbs.</summary>
    private readonly record struct Swell(double Start, double End)
    {
        public bool IsOn(double now) => now < End;

        /// <summary>0 to 1 and back.</summary>
        public float At(double now)
            => IsOn(now) ? MathF.Sin(Maths.Clamp01((float)((now - Start) / Math.Max(End - Start, 0.01))) * MathF.PI) : 0f;
    }

    private static readonly PerApp<Shared> State = new();

    private float shakeMagnitude, shakeDuration, zoomKick;
    private double shakeEnd, hitStopEnd;
    private bool ownsHitStop;
    private Swell phaseFocus, arrivalFocus, defeatFocus, recoveryFade;
    private float phaseZoom, arrivalZoom, arrivalWeight, recoveryPeak;
    private Vector3 arrivalPosition, defeatPosition;

    /// <summary>Without one nothing shakes.</summary>
    public TovrinGame? Game;

    public static bool BossArrivalFocusActive => Shown is { } shown && shown.arrivalFocus.IsOn(shown.Now);
    public static bool SpecialistArrivalFocusActive => BossArrivalFocusActive && Shown!.arrivalWeight < BossWeight;
    public static bool BossDefeatFocusActive => Shown is { } shown && shown.defeatFocus.IsOn(shown.Now);

    /// <summary>How much of the picture a recovery hides, 0 to 1.</summary>
    public static float RecoveryFadeAlpha => Shown is { } shown ? shown.recoveryPeak * shown.recoveryFade.At(shown.Now) : 0f;

    /// <summary>Degrees to take from the field of view.</summary>
    public float ZoomKick
    {
        get
        {
            var now = Now;
            var focus = MathF.Max(arrivalZoom * arrivalFocus.At(now), DefeatZoom * defeatFocus.At(now)) * Motion;
            return MathF.Max(MathF.Max(zoomKick, phaseZoom * phaseFocus.At(now)), focus);
        }
    }

    private static float Motion => AccessibilitySettings.MotionScale;
    private static CombatCameraFeedback? Shown => State.Value.Instance is { IsDestroyed: false } shown ? shown : null;
    private double Now => Clock.UnscaledTime;

    private bool CanMove => Game.Exists() && !Game.IsActionHeld && Motion > 0f;

    /// <param name="shake">Metres.</param>
    /// <param name="zoom">Degrees of view.</param>
    /// <param name="hitStop">Seconds for which heroes and enemies stand still.</param>
    public static void Impulse(float shake, float duration, float zoom, float hitStop)
        => Find()?.Apply(shake, duration, zoom, hitStop, age: 0f);

    /// <summary>False when it comes too late to show.</summary>
    public static bool PlaySurvivalResult(float shake, float duration, float zoom, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (duration <= age)
            return false;
        Find()?.Apply(shake, duration, zoom, hitStop: 0f, age);
        return true;
    }

    /// <inheritdoc cref="PlaySurvivalResult"/>
    public static bool PlayBossRuneResult(bool hit, bool dodged, bool intercepted, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        if (age >= BossRunePresentationTiming.MaximumLateAge)
            return false;
        if (intercepted)
            Find()?.Apply(0.1f, 0.46f, 0.9f, 0f, age);
        else if (dodged)
            Find()?.Apply(0.045f, 0.42f, 0.45f, 0f, age);
        else if (hit)
            Find()?.Apply(0.15f, 0.5f, 1.3f, 0.018f, age);
        return hit || dodged || intercepted;
    }

    public static void PlayBossPhaseFocus(int phase)
    {
        if (Find() is not { CanMove: true } shown)
            return;
        var (seconds, zoom) = phase <= 2 ? (0.72f, 3.6f) : (0.88f, 4.6f);
        shown.phaseFocus = shown.From(seconds);
        shown.phaseZoom = Motion * zoom * (shown.App.IsMobile ? 0.78f : 1f);
    }

    public static void PlayBossArrivalFocus(Vector3 position, float duration)
        => Find()?.FocusArrival(position, duration, BossWeight, 4.4f, 3.432f);

    public static void PlaySpecialistArrivalFocus(Vector3 position, float duration)
        => Find()?.FocusArrival(position, duration, SpecialistWeight, 2.25f, 1.845f);

    public static void PlayBossDefeatFocus(Vector3 position)
    {
        if (Find() is not { } shown || Motion <= 0f)
            return;
        shown.defeatPosition = position;
        shown.defeatFocus = shown.From(DefeatSeconds);
    }

    public static void PlayHostRecoveryTransition(HostRecoveryTransitionStage stage)
    {
        if (stage == HostRecoveryTransitionStage.None || Find() is not { } shown)
            return;
        shown.recoveryFade = shown.From(stage >= HostRecoveryTransitionStage.Complete ? 0.72f : 0.48f);
        shown.recoveryPeak = stage switch
        {
            HostRecoveryTransitionStage.Synchronizing => 0.72f,
            HostRecoveryTransitionStage.WaitingForHost or HostRecoveryTransitionStage.BecomingHost => 0.5f,
            HostRecoveryTransitionStage.Reconnecting => 0.38f,
            HostRecoveryTransitionStage.Restoring => 0.3f,
            HostRecoveryTransitionStage.Complete => 0.44f,
            _ => 0.82f,
        };
    }

    /// <summary>Ends everything at once: for a new run, and for players who switch motion off.</summary>
    public static void ResetEffects() => Shown?.Clear();

    /// <summary>Where a boss arrives, and how far the camera should look there.</summary>
    public bool TryGetBossArrivalFocus(out Vector3 position, out float weight)
    {
        position = arrivalPosition;
        weight = Motion * arrivalWeight * arrivalFocus.At(Now);
        return arrivalFocus.IsOn(Now);
    }

    /// <summary>Where a boss fell, and how far the camera should look there.</summary>
    public bool TryGetBossDefeatFocus(out Vector3 position, out float weight)
    {
        position = defeatPosition;
        weight = Motion * DefeatWeight * defeatFocus.At(Now);
        return defeatFocus.IsOn(Now);
    }

    /// <summary>This frame's shake, along the camera's own axes.</summary>
    public Vector3 GetPositionOffset(SceneObject camera)
    {
        var left = (float)(shakeEnd - Now);
        if (left <= 0f)
            return Vector3.Zero;
        var swing = Now * 73;
        var strength = shakeMagnitude * Maths.Clamp01(left / shakeDuration);
        return camera.Right * ((float)Math.Sin(1.13 * swing) * strength) + camera.Up * ((float)Math.Cos(1.71 * swing) * strength * 0.72f);
    }

    protected override void Created() => State.Value.Instance = this;

    protected override void Step(float dt)
    {
        zoomKick = Maths.MoveTowards(zoomKick, 0f, ZoomRecovery * Clock.UnscaledDelta);
        if (ownsHitStop && Now >= hitStopEnd)
            ReleaseHitStop();
    }

    protected override void TurnedOff() => Clear();

    protected override void Destroyed()
    {
        if (State.Value.Instance == this)
            State.Value.Instance = null;
    }

    private static CombatCameraFeedback? Find()
    {
        var shared = State.Value;
        if (!shared.Instance.Exists())
            shared.Instance = App.Current.Scene.First<CombatCameraFeedback>();
        return shared.Instance;
    }

    private Swell From(float seconds) => new(Now, Now + seconds);

    /// <summary>Blows never add up: of several at once the strongest shake and zoom and the latest end count.</summary>
    /// <param name="age">Seconds since the blow, whose beginning is then left out.</param>
    private void Apply(float shake, float duration, float zoom, float hitStop, float age)
    {
        if (!CanMove)
            return;
        if (Now >= shakeEnd)
            shakeMagnitude = 0f;
        var remaining = duration - age;
        if (remaining <= 0f)
            return;

        var scale = Motion * (App.IsMobile ? 0.68f : 1f);
        shakeMagnitude = MathF.Max(shakeMagnitude, scale * shake);
        shakeDuration = MathF.Max(duration, 0.01f);
        shakeEnd = Math.Max(shakeEnd, Now + remaining);
        zoomKick = MathF.Max(zoomKick, scale * zoom - ZoomRecovery * age);

        var hold = Motion * hitStop - age;
        if (hold <= 0f)
            return;
        hitStopEnd = Math.Max(hitStopEnd, Now + hold);
        ownsHitStop = true;
        CharacterVisual.SetCombatPresentationPaused(true);
        EnemyVisual.SetCombatPresentationPaused(true);
    }

    private void FocusArrival(Vector3 position, float duration, float weight, float zoom, float mobileZoom)
    {
        if (Motion <= 0f)
            return;
        (arrivalPosition, arrivalWeight, arrivalZoom) = (position, weight, App.IsMobile ? mobileZoom : zoom);
        arrivalFocus = From(MathF.Max(duration, 0.5f));
    }

    private void Clear()
    {
        shakeMagnitude = zoomKick = phaseZoom = arrivalZoom = arrivalWeight = recoveryPeak = 0f;
        shakeEnd = hitStopEnd = 0;
        phaseFocus = arrivalFocus = defeatFocus = recoveryFade = default;
        if (ownsHitStop)
            ReleaseHitStop();
    }

    private void ReleaseHitStop()
    {
        ownsHitStop = false;
        CharacterVisual.SetCombatPresentationPaused(false);
        EnemyVisual.SetCombatPresentationPaused(false);
    }
}
