/*
 * Runs the dash or roll and the attack as countdown timers. StartActions lowers the cooldowns and
 * turns a fresh press into TryDash or TryAttack, which check the conditions, set the timer and
 * blend in the animation. StepDash and StepAttack then use up the time, return the way for the
 * frame, and finish through EndDash or StandUp. StepAttack also raises AttackImpact. RollReview
 * decides whether an evasion is a roll or a dash, and ShieldReview which attack timings hold.
 */
using static Pellwicks.Tovrin.Review.ZiduReviewObstacleSweep;

namespace Pellwicks.Tovrin.Review;

// The dash, the roll and the attack. A press counts once, and none is kept for later.
public sealed partial class ZiduReviewMovement
{
    public const float AttackDuration = 1f, AttackCooldown = 1.2f, AttackImpactTime = 1f / 3f;
    public const float ShieldAttackDuration = 1.2f, ShieldAttackCooldown = 1.5f, ShieldImpactTime = 0.45f;
    /// <summary>
    /// Seconds, except for RollDistance in metres. The travel is spread over 0.1 to 1 s: at 0.55 s
    /// RollProgress is 0.5, which is 1.19 m.
    /// </summary>
    public const float RollDuration = 1.4666667f, RollPrepare = 0.1f, RollTravelEnd = 1f, RollDistance = 2.38f, RollCooldown = 2f;
    /// <summary>
    /// 8.5 m/s for 0.28 s covers 2.38 m, as far as a roll.
    /// </summary>
    public const float DashSpeed = 8.5f, DashDuration = 0.28f, DashCooldown = 1f;

    private const float IntoActionSeconds = 0.08f, OutOfActionSeconds = 0.12f;
    private const float IntoDashShare = 0.06f, OutOfDashShare = 0.1f; // of the clip

    private float attackRemaining;
    private float dashRemaining;
    private InputDevice? dashDevice;

    /// <summary>Told once in each attack, with its number.</summary>
    public event Action<int>? AttackImpact;

    public bool IsAttacking => attackRemaining > 0f;

    /// <summary>A dash or a roll runs.</summary>
    public bool IsDashing => dashRemaining > 0f;

    public float AttackTime => IsAttacking ? CurrentAttackDuration - attackRemaining : 0f;
    public float RollTime => IsDashing && RollReview ? RollDuration - dashRemaining : 0f;
    public float CurrentAttackDuration => ShieldReview ? ShieldAttackDuration : AttackDuration;
    public float CurrentAttackCooldown => ShieldReview ? ShieldAttackCooldown : AttackCooldown;
    public float CurrentImpactTime => ShieldReview ? ShieldImpactTime : AttackImpactTime;
    /// <summary>
    /// This outlasts the timer while the actor is still in the attack's state, so the end of the
    /// animation holds back a dash as well.
    /// </summary>
    public bool UsesAttackEnvelope => AttackReview && Actor.Exists() && (IsAttacking || Actor.StateOf() == AttackState);
    public bool UsesRollEnvelope => RollReview && Actor.Exists() && (IsDashing || Actor.StateOf() == RollState);
    public bool AttackWallSpaceBlocked => Actor.Exists() && Overlaps(Actor.Position, RollRadius + Skin, ReviewObstacles);
    public bool AttackBodySpaceBlocked => Actor.Exists() && Overlaps(Actor.Position, WalkRadius + Skin * 0.5f, ReviewBodyObstacles);
    public bool AttackSpaceBlocked => AttackWallSpaceBlocked || AttackBodySpaceBlocked;
    public int ImpactSequence { get; private set; }
    public int AttackStarts { get; private set; }
    public int DashStarts { get; private set; }
    public float AttackCooldownRemaining { get; private set; }

    /// <summary>Of the dash or the roll.</summary>
    public float CooldownRemaining { get; private set; }

    public bool AttackStartObstructed { get; private set; }
    public bool RollStartObstructed { get; private set; }
    public Vector3 AttackDirection { get; private set; }
    public Vector3 DashDirection { get; private set; }
    public bool RollHitObstacle { get; private set; }

    /// <summary>The roll plays on in place.</summary>
    public bool RollTravelBlocked { get; private set; }

    private bool CanEvade => !ShieldReview || ShieldRollReview;

    /// <summary>How far the stride has come, 0 to 1.</summary>
    private float Phase => Maths.Repeat(Actor!.TimeOf(), 1f);

    /// <summary>
    /// Half open, so successive steps that meet at the marker count it once: 0.32 to 0.34 crosses
    /// 1/3, 0.34 to 0.36 does not.
    /// </summary>
    public static bool CrossesImpact(float before, float after, float marker) => before < marker && after >= marker;

    /// <summary>The part of its way that a roll has gone after some seconds.</summary>
    public static float RollProgress(float time) => Maths.SmoothStep((time - RollPrepare) / (RollTravelEnd - RollPrepare));

    public void CancelDash()
    {
        Velocity = Vector3.Zero;
        // A roll keeps its timer and animation and only stops travelling, while a dash ends at
        // once.
        if (IsDashing && RollReview)
            RollTravelBlocked = true;
        else if (IsDashing && Actor.Exists())
            EndDash();
    }

    private void StartActions(Vector3 desired, float dt)
    {
        // Cooldowns run on without focus; only presses are ignored.
        CooldownRemaining = MathF.Max(CooldownRemaining - dt, 0f);
        AttackCooldownRemaining = MathF.Max(AttackCooldownRemaining - dt, 0f);
        if (!isFocused)
            return;
        var direction = desired.LengthSquared() > Still ? desired.Normalized() : Actor!.Forward;
        // The dash goes first: if it starts, IsDashing refuses an attack pressed in the same
        // frame.
        if (CanEvade && dash.WasPressed)
            TryDash(direction);
        if (AttackReview && attack.WasPressed && !IsAttacking && !IsDashing && !UsesRollEnvelope && AttackCooldownRemaining <= 0f)
            TryAttack(direction);
    }

    private void TryDash(Vector3 direction)
    {
        var isReady = !IsDashing && CooldownRemaining <= 0f;
        // Only a roll that is off cooldown is tested for space. A refused press costs no cooldown.
        RollStartObstructed = RollReview && isReady && (AttackWallSpaceBlocked || Overlaps(Actor!.Position, RollRadius + Skin, ReviewBodyObstacles));
        if (!isReady || RollStartObstructed || UsesAttackEnvelope)
            return;
        (dashRemaining, CooldownRemaining) = RollReview ? (RollDuration, RollCooldown) : (DashDuration, DashCooldown);
        (DashDirection, dashDevice, RollTravelBlocked, RollHitObstacle) = (direction, PressedDevice(dash), false, false);
        DashStarts++;
        if (RollReview)
        {
            Actor!.Owner.Forward = direction;
            Actor.CrossFade(RollState, IntoActionSeconds);
        }
        else
            Actor!.CrossFade(DashState, IntoDashShare * Actor.ClipOf(DashState)!.Length, time: Speed > 0.1f ? Phase : 0f);
    }

    /// <summary>
    /// The cooldown starts with the attack, so 0.2 s of it are left after a plain attack and 0.3 s
    /// after one with the shield.
    /// </summary>
    private void TryAttack(Vector3 direction)
    {
        AttackStartObstructed = AttackSpaceBlocked;
        if (AttackStartObstructed)
            return;
        Actor!.Owner.Forward = AttackDirection = direction;
        (attackRemaining, AttackCooldownRemaining) = (CurrentAttackDuration, CurrentAttackCooldown);
        AttackStarts++;
        Actor.CrossFade(AttackState, IntoActionSeconds);
    }

    private Vector3 StepAttack(float dt)
    {
        Velocity = Vector3.Zero;
        var before = AttackTime;
        attackRemaining = MathF.Max(attackRemaining - dt, 0f);
        // AttackTime falls back to 0 when the timer runs out, so the end is worked out from
        // attackRemaining. Otherwise a frame long enough to finish the attack would lose its
        // impact.
        if (CrossesImpact(before, CurrentAttackDuration - attackRemaining, CurrentImpactTime))
        {
            // Resolve compares its number with ImpactSequence, so this must be set before the
            // event.
            ImpactSequence = AttackStarts;
            AttackImpact?.Invoke(AttackStarts);
        }

        if (!IsAttacking)
            StandUp();
        return Vector3.Zero;
    }

    private Vector3 StepDash(Vector3 desired, float dt)
    {
        var step = MathF.Min(dt, dashRemaining);
        // RollTime depends on dashRemaining, so the way must be measured before the time is taken
        // off.
        var metres = !RollReview ? DashSpeed * step : RollTravelBlocked ? 0f
            : RollDistance * (RollProgress(RollTime + step) - RollProgress(RollTime));
        Velocity = DashDirection * (!RollReview ? DashSpeed : dt > 0f ? metres / dt : 0f);
        dashRemaining -= step;
        if (IsDashing)
            return DashDirection * metres;
        EndDash();
        Velocity = RollReview ? Vector3.Zero : desired;
        // The rest of the frame goes on at the new velocity: with 0.01 s of dash left and a dt of
        // 0.016, the last 0.006 s move at the desired one. After a roll it is zero.
        return DashDirection * metres + Velocity * (dt - step);
    }

    private void EndDash()
    {
        (dashRemaining, dashDevice) = (0f, null);
        if (RollReview)
        {
            StandUp();
            return;
        }

        animationSpeed = RunSpeed;
        // The fade is a tenth of the clip as played at RunSpeed, and Phase carries the stride
        // across.
        Actor!.CrossFade(PlayableState, OutOfDashShare * Actor.ClipOf(PlayableState)!.Length / RunSpeed, time: Phase);
    }

    private void StandUp()
    {
        animationSpeed = 0f;
        Actor!.CrossFade(PlayableState, OutOfActionSeconds);
    }

    private void OnDeviceChanged(InputDevice device, DeviceChange change)
    {
        // Only the device that began the dash counts. Once the dash ends dashDevice is null again,
        // so unplugging it later does nothing.
        if (device == dashDevice && change is DeviceChange.Removed or DeviceChange.Disconnected or DeviceChange.Disabled)
            CancelDash();
    }

    private static InputDevice? PressedDevice(InputAction action)
    {
        foreach (var binding in action.Bindings)
            foreach (var control in binding.Controls)
                if (control is ButtonControl { WasPressed: true })
                    return control.Device;
        return null;
    }
}
