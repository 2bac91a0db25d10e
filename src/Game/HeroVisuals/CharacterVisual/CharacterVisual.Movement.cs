namespace Pellwicks.Tovrin.HeroVisuals;

// Walking: how a hero starts, stops and turns, and where its feet are.
public sealed partial class CharacterVisual
{
    private const float StartsAbove = 0.16f;
    private const float StopsBelow = 0.08f;
    private const float SharpTurn = -0.34f; // of the old direction along the new one
    private const float SoleDepth = 0.9f; // below the middle of the body

    private readonly RayHit[] groundHits = new RayHit[8];

    private float movementAmount;
    private float movementTarget;
    private float turnAmount;
    private float turnTarget;
    private bool inputLocomoting;
    private Vector3 localMoveDirection = Vectors.Forward;
    private Vector3 lastWorldMoveDirection = Vectors.Forward;
    private Vector2 directionalPose; // the part of a walk that goes sideways and backwards
    private float pivotRemaining;
    private float pivotDirection = 1f;
    private float locomotionStartRemaining;
    private float locomotionStopRemaining;
    private float footstepPhase;
    private bool rightFootstep;
    private double lastAuthoredFootstepTime;
    private double authoredFootstepSuppressUntil;
    private float soleHeight; // of the standing hero, above its root
    private float groundingOffset;
    private float groundingVelocity;
    private Vector3 sampledGroundPoint;

    private bool IsSteering => inputLocomoting || movementTarget > StartsAbove;

    /// <param name="normalizedSpeed">0 stands, 1 runs.</param>
    public void SetMovement(float normalizedSpeed) => SetMovement(normalizedSpeed, Forward);

    public void SetMovement(float normalizedSpeed, Vector3 worldDirection)
    {
        var amount = movementLockRemaining > 0f ? 0f : Maths.Clamp01(normalizedSpeed);
        var isFree = actionRemaining <= 0f && dashRemaining <= 0f && skillRemaining <= 0f && !downed;
        if (amount > StartsAbove && !inputLocomoting)
        {
            inputLocomoting = true;
            if (isFree)
                BeginLocomotionBoundary(starting: true);
        }
        else if (amount < StopsBelow && inputLocomoting)
        {
            inputLocomoting = false;
            if (isFree)
                BeginLocomotionBoundary(starting: false);
        }

        turnTarget = 0f;
        var direction = worldDirection.Flat();
        if (direction.LengthSquared() > 0.001f)
        {
            direction = direction.Normalized();
            var local = Owner.InverseTransformDirection(direction).Flat().Normalized();
            if (isFree && amount > StartsAbove && movementTarget > StartsAbove
                && Vector3.Dot(lastWorldMoveDirection, direction) < SharpTurn)
                BeginPivot(Owner.InverseTransformDirection(lastWorldMoveDirection), local);
            lastWorldMoveDirection = direction;
            localMoveDirection = local;
            turnTarget = local.X;
        }

        movementTarget = amount;
    }

    public void OnAuthoredFootstep(bool right)
    {
        var now = Clock.UnscaledTime;
        if (presentationPaused || downed || now - lastAuthoredFootstepTime < 0.055)
            return;
        lastAuthoredFootstepTime = now;
        AuthoredFootstepEvents++;
        authoredFootstepSuppressUntil = now + 0.42;
        footstepPhase = 0f;
        PlayFootstep(right, Owner.TransformDirection(localMoveDirection));
    }

    private void ResetMovement()
    {
        movementAmount = movementTarget = turnAmount = turnTarget = 0f;
        inputLocomoting = awaitingLocomotionRecovery = false;
        localMoveDirection = Vectors.Forward;
        lastWorldMoveDirection = Forward;
        directionalPose = Vector2.Zero;
        pivotRemaining = locomotionStartRemaining = locomotionStopRemaining = 0f;
        pivotDirection = 1f;
        footstepPhase = 0f;
        lastAuthoredFootstepTime = -10;
        authoredFootstepSuppressUntil = 0;
        groundingOffset = groundingVelocity = 0f;
        sampledGroundPoint = Position - Vectors.Up;
    }

    private void BeginLocomotionBoundary(bool starting)
    {
        var profile = LocomotionProfile.For(RoleId);
        locomotionStartRemaining = starting ? profile.StartDuration : 0f;
        locomotionStopRemaining = starting ? 0f : profile.StopDuration;
        if (!Trigger(starting ? CharacterAnimationContract.LocomotionStart : CharacterAnimationContract.LocomotionStop))
            return;
        if (starting)
            LocomotionStarts++;
        else
            LocomotionStops++;
        if (footPlacement.Exists())
            footPlacement.ProbeLocomotionTransition();
    }

    private void BeginPivot(Vector3 previous, Vector3 next)
    {
        var side = previous.Z * next.X - previous.X * next.Z;
        if (MathF.Abs(side) <= 0.05f)
            side = MathF.Abs(turnAmount) > 0.05f ? turnAmount : RoleId == HeroRoleId.Nox ? -1f : 1f;
        pivotDirection = side < 0f ? -1f : 1f;
        pivotRemaining = LocomotionProfile.For(RoleId).PivotDuration;
        Tell(CharacterAnimationContract.PivotDirection, pivotDirection);
        if (!Trigger(CharacterAnimationContract.Pivot))
            return;
        PivotTransitions++;
        if (footPlacement.Exists())
            footPlacement.ProbeLocomotionTransition();
    }

    private void StepMovement(float dt)
    {
        var profile = LocomotionProfile.For(RoleId);
        movementAmount = Maths.MoveTowards(movementAmount, movementTarget,
            dt * (movementTarget > movementAmount ? profile.Acceleration : profile.Deceleration));
        turnAmount = Maths.MoveTowards(turnAmount, turnTarget, dt * profile.TurnResponse);
        var wanted = new Vector2(localMoveDirection.X, MathF.Min(localMoveDirection.Z, 0f)) * movementAmount;
        var way = wanted - directionalPose;
        directionalPose += Vectors.ClampLength(way, dt * profile.DirectionalResponse);
        if (movementAmount <= StartsAbove || (MathF.Abs(directionalPose.X) <= 0.12f && directionalPose.Y >= -0.12f))
            return;
        DirectionalPoseApplications++;
        MaximumDirectionalPose = MathF.Max(MaximumDirectionalPose, directionalPose.Length());
    }

    /// <summary>Lets the feet follow the ground. Without any below, the hero stays as it was.</summary>
    private void UpdateGrounding(float dt)
    {
        var position = Position;
        var count = Scene.Physics.Raycast(position + Vectors.Up * 0.8f, -Vectors.Up, 3.4f, groundHits);
        var height = float.NegativeInfinity;
        foreach (ref readonly var hit in groundHits.AsSpan(0, count))
            if (hit.Point.Y > height && hit.Point.Y <= position.Y + 0.45f && !hit.Collider.Owner.IsWithin(Owner))
                height = hit.Point.Y;
        if (float.IsNegativeInfinity(height))
            return;

        sampledGroundPoint = position.WithY(height + 0.018f);
        if (readabilityFootprint.Exists())
            readabilityFootprint.Position = sampledGroundPoint;
        if (visibilityMarker.Exists())
            visibilityMarker.Position = visibilityMarker.Position.WithY(height + 0.012f);

        // The soles of the upright hero count. Those of a fallen one would lift him up again.
        var soles = position.Y + soleHeight;
        var wanted = Math.Clamp(sampledGroundPoint.Y - soles, -1.5f, 0.45f);
        groundingOffset = Maths.SmoothDamp(groundingOffset, wanted, ref groundingVelocity, 0.075f, dt, 8f);
    }

    private void UpdateFootsteps(float dt)
    {
        if (movementAmount < 0.22f || downed || attackRemaining > 0f)
        {
            footstepPhase = MathF.Min(footstepPhase, 0.35f);
            return;
        }

        if (Clock.UnscaledTime < authoredFootstepSuppressUntil)
            return;
        footstepPhase += dt * LocomotionProfile.For(RoleId).StepRate * (0.72f + 0.4f * movementAmount);
        if (footstepPhase < 1f)
            return;
        footstepPhase -= 1f;
        rightFootstep = !rightFootstep;
        PlayFootstep(rightFootstep, lastWorldMoveDirection);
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
        CombatVfx.Footstep(place, direction, VisibilityColor, LocomotionProfile.For(RoleId).DustSize);
    }

    private Vector3 FootPosition(bool right)
    {
        var socket = right ? ModelProfile?.RightFootSocket : ModelProfile?.LeftFootSocket;
        var foot = socket.Exists() ? socket.Position : Owner.TransformPoint(new(right ? 0.18f : -0.18f, -1f, 0.06f));
        return foot.WithY(sampledGroundPoint.Y + 0.02f);
    }
}
