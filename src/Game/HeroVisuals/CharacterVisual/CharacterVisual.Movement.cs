/*
 * Turns the wanted speed and direction into walking, and keeps the feet and their effects on the
 * ground. SetMovement steers the Locomotion object, StepMovement advances it, and UpdateGrounding
 * casts a ray down to find the floor and eases the body's height towards it. Footsteps come from
 * marks in a clip through OnAuthoredFootstep, or else from a phase that UpdateFootsteps counts up;
 * the first kind silences the second for a while. ResetMovement must run before the rest, as it
 * creates the Locomotion that they read.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// Walking: how a hero starts, stops and turns, and where its feet are.
public sealed partial class CharacterVisual
{
    private const float SoleDepth = 0.9f; // below the middle of the body

    /// <summary>
    /// Reused in each frame to spare an allocation. Only the entries up to the count returned by
    /// the ray belong to the current frame.
    /// </summary>
    private readonly RayHit[] groundHits = new RayHit[8];

    private Locomotion locomotion = null!; // made anew with each body
    private float footstepPhase;
    private bool rightFootstep;
    private double lastAuthoredFootstepTime;
    private double authoredFootstepSuppressUntil;
    private float soleHeight; // of the standing hero, above its root
    private float groundingOffset;
    private float groundingVelocity;
    /// <summary>
    /// Keeps the last ground found, so footsteps still have a height when the ray finds nothing.
    /// </summary>
    private Vector3 sampledGroundPoint;

    /// <param name="normalizedSpeed">0 stands, 1 runs.</param>
    public void SetMovement(float normalizedSpeed) => SetMovement(normalizedSpeed, Forward);

    public void SetMovement(float normalizedSpeed, Vector3 worldDirection)
    {
        // The lock turns any wish into standing still, and Steer still hears of it, so the hero
        // slows down instead of freezing.
        var amount = movementLockRemaining > 0f ? 0f : Maths.Clamp01(normalizedSpeed);
        var isFree = !action.IsRunning && !dash.IsRunning && !skill.IsRunning && !downed;
        var change = locomotion.Steer(amount, worldDirection, isFree);
        if (change != LocomotionChange.None)
            ShowChange(change);
    }

    /// <summary>Shows no walk for some seconds, whatever the hero wants. 0 lets it walk again.</summary>
    public void StandStill(float seconds) => movementLockRemaining = seconds;

    public void OnAuthoredFootstep(bool right)
    {
        var now = Clock.UnscaledTime;
        // Two marks within 0.055 seconds count as one step, as may happen when blended clips both
        // carry one.
        if (presentationPaused || downed || now - lastAuthoredFootstepTime < 0.055)
            return;
        lastAuthoredFootstepTime = now;
        AuthoredFootstepEvents++;
        // Holds back the counted steps for 0.42 seconds, so that a clip with its own marks is not
        // heard twice. Each new mark extends this.
        authoredFootstepSuppressUntil = now + 0.42;
        footstepPhase = 0f;
        PlayFootstep(right, Owner.TransformDirection(locomotion.LocalDirection));
    }

    private void ResetMovement()
    {
        locomotion = new(Owner, RoleId);
        awaitingLocomotionRecovery = false;
        footstepPhase = 0f;
        // Lies far enough back that a step at clock time 0 is not taken for a repeat.
        lastAuthoredFootstepTime = -10;
        authoredFootstepSuppressUntil = 0;
        groundingOffset = groundingVelocity = 0f;
        sampledGroundPoint = Position - Vectors.Up;
    }

    /// <summary>Models may have a clip for it.</summary>
    private void ShowChange(LocomotionChange change)
    {
        // The direction is set before the trigger, so that the clip chosen by the trigger finds
        // it. The counters below rise only if Trigger reports success.
        if (change == LocomotionChange.Pivot)
            SetParameter(CharacterAnimationContract.PivotDirection, locomotion.PivotDirection);
        if (change == LocomotionChange.Start && Trigger(CharacterAnimationContract.LocomotionStart))
            LocomotionStarts++;
        else if (change == LocomotionChange.Stop && Trigger(CharacterAnimationContract.LocomotionStop))
            LocomotionStops++;
        else if (change == LocomotionChange.Pivot && Trigger(CharacterAnimationContract.Pivot))
            PivotTransitions++;
    }

    private void StepMovement(float dt)
    {
        locomotion.Step(dt);
        var sidestep = locomotion.Sidestep;
        // Only a sideways part above 0.12 or a backward one below -0.12 counts as directional.
        // This affects the counters alone, as the locomotion has already been stepped.
        if (locomotion.Speed <= Locomotion.StartsAbove || (MathF.Abs(sidestep.X) <= 0.12f && sidestep.Y >= -0.12f))
            return;
        DirectionalPoseApplications++;
        MaximumDirectionalPose = MathF.Max(MaximumDirectionalPose, sidestep.Length());
    }

    /// <summary>Lets the feet follow the ground. Without any below, the hero stays as it was.</summary>
    private void UpdateGrounding(float dt)
    {
        var position = Position;
        // Starts 0.8 above the middle and so reaches 2.6 below it, which lets the ray find a step
        // the hero has just walked into.
        var count = Scene.Physics.Raycast(position + Vectors.Up * 0.8f, -Vectors.Up, 3.4f, groundHits);
        var height = float.NegativeInfinity;
        // Takes the highest ground, in whatever order the hits come. Anything more than 0.45 above
        // the middle is passed over, such as a ledge at chest height.
        foreach (ref readonly var hit in groundHits.AsSpan(0, count))
            if (hit.Point.Y > height && hit.Point.Y <= position.Y + 0.45f && IsGround(hit.Collider))
                height = hit.Point.Y;
        if (float.IsNegativeInfinity(height))
            return;

        sampledGroundPoint = position.WithY(height + 0.018f);
        marks?.PlaceOn(position.WithY(height));

        // The soles of the upright hero count. Those of a fallen one would lift him up again.
        var soles = position.Y + soleHeight;
        // With the middle at 1, soles at -0.9 and ground at 0, the soles are at 0.1, the target at
        // 0.018, and the body is to sink by 0.082. The limits stop it from following a deep drop.
        var wanted = Math.Clamp(sampledGroundPoint.Y - soles, -1.5f, 0.45f);
        groundingOffset = Maths.SmoothDamp(groundingOffset, wanted, ref groundingVelocity, 0.075f, dt, 8f);
    }

    /// <summary>Neither the hero's own body is ground, nor is an enemy in which it stands.</summary>
    internal bool IsGround(Collider collider) => !collider.Owner.IsWithin(Owner) && collider.Get<EnemyAgent>() == null;

    private void UpdateFootsteps(float dt)
    {
        if (locomotion.Speed < 0.22f || downed || attack.IsRunning)
        {
            // Keeps at most 0.35 of a step, so the first footfall after a stop or an attack does
            // not come at once.
            footstepPhase = MathF.Min(footstepPhase, 0.35f);
            return;
        }

        if (Clock.UnscaledTime < authoredFootstepSuppressUntil)
            return;
        // The pace grows with speed: at 1 the role's step rate is multiplied by 1.12, at 0.5 by
        // 0.92.
        footstepPhase += dt * locomotion.Profile.StepRate * (0.72f + 0.4f * locomotion.Speed);
        if (footstepPhase < 1f)
            return;
        // Subtracts rather than clears, so 1.1 leaves 0.1 and the rhythm does not drift with the
        // frame rate.
        footstepPhase -= 1f;
        rightFootstep = !rightFootstep;
        PlayFootstep(rightFootstep, locomotion.WorldDirection);
    }

    private void PlayFootstep(bool right, Vector3 direction)
    {
        var place = FootPosition(right);
        CombatFeedback.PlayAt(RoleId switch
        {
            HeroRoleId.Ridu => CombatCue.RiduFootstep,
            HeroRoleId.Zidu => CombatCue.ZiduFootstep,
            _ => CombatCue.NoxFootstep,
        }, place);
        CombatVfx.Footstep(place, direction, VisibilityColor, locomotion.Profile.DustSize);
    }

    private Vector3 FootPosition(bool right)
    {
        var socket = right ? ModelProfile?.RightFootSocket : ModelProfile?.LeftFootSocket;
        // A body without a foot socket gets a guess, 0.18 to either side of the middle. The height
        // is replaced below in both cases, so a lifted foot still raises its dust from the ground.
        var foot = socket.Exists() ? socket.Position : Owner.TransformPoint(new(right ? 0.18f : -0.18f, -1f, 0.06f));
        return foot.WithY(sampledGroundPoint.Y + 0.02f);
    }
}
