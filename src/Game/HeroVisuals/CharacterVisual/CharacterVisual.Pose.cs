namespace Pellwicks.Tovrin.HeroVisuals;

// The pose of the whole body and of its limbs, computed anew in every frame from what the hero does.
public sealed partial class CharacterVisual
{
    /// <summary>A model that falls by itself is only led a little: by these parts of the figure's tilt, twist and way.</summary>
    public const float LedTilt = 0.2f, LedTwist = 0.35f, LedTravel = 0.3f;

    private Vector3 basePosition;
    private Vector3 baseScale = Vector3.One;
    private Quaternion baseRotation = Quaternion.Identity;
    private Limb leftArm, rightArm, leftLeg, rightLeg;

    /// <summary>The body is a stand-in, whose limbs the game itself swings.</summary>
    private bool UsesPrototypeRig => figure != null || ModelProfile is { UsePrototypeTint: true };

    private void CaptureRestingPose()
    {
        var root = body!;
        soleHeight = GroundHeight(root.LocalPosition.Y - SoleDepth);
        (basePosition, baseRotation, baseScale) = (root.LocalPosition, root.LocalRotation, root.LocalScale);
        leftArm = new(root, "Arm L");
        rightArm = new(root, "Arm R");
        leftLeg = new(root, "Leg L");
        rightLeg = new(root, "Leg R");
    }

    private void ApplyPose(float dt)
    {
        var standing = 1f - downedBlend;
        var hit = HitEnergy();
        var fall = Maths.SmoothStep(downedBlend);
        var reaction = HitReactionProfile.For(RoleId);
        var moves = animator.Exists(); // its clips walk, breathe and fall by themselves
        var fallOffset = (localDownedDirection * reaction.DownedTravel - Vectors.Up * reaction.DownedDrop) * (moves ? LedTravel * fall : fall);
        if (hitStrength < LightHitBelow)
            MaximumLightHitOffset = MathF.Max(MaximumLightHitOffset, reaction.Travel * hit);
        else
            MaximumHeavyHitOffset = MathF.Max(MaximumHeavyHitOffset, reaction.Travel * hit);
        var (runeOffset, runeTurn) = BossRunePose();
        var rise = groundingOffset + (moves ? 0f : Bob(standing));
        var offset = Vectors.Up * rise + localHitDirection * (reaction.Travel * hit) + fallOffset + runeOffset;
        var turn = (moves ? Quaternion.Identity : Thrust()) * Lean(standing) * Pivot(standing) * StartOrStop(standing) * AttackPlant()
            * HitTurn(in reaction, hit) * runeTurn * Fall(in reaction, fall);
        body!.SetLocal(basePosition + offset, Quaternion.Normalize(baseRotation * turn), pulseRemaining > 0f ? baseScale * 1.08f : baseScale);
        if (!moves && UsesPrototypeRig)
            PoseLimbs();
        if (figure != null)
            AnimateFigure(figure, dt, hit);
    }

    private float Bob(float standing)
    {
        var (rate, height) = movementAmount > 0.01f ? (11f, 0.055f) : (2.6f, 0.025f);
        return MathF.Sin((float)(Clock.Time * rate % Math.Tau)) * height * standing;
    }

    /// <summary>A body that has neither clips nor limbs to swing strikes by turning as a whole.</summary>
    private Quaternion Thrust()
        => attackRemaining > 0f && !UsesPrototypeRig ? Rotations.Euler(0f, 110f - 140f * Maths.Clamp01(AttackProgress), 0f)
            : dashRemaining > 0f ? Rotations.Euler(0f, 0f, -14f)
            : Rotations.Euler(9f * movementAmount, 0f, 0f);

    /// <summary>Into the run, and out of turns and side steps.</summary>
    private Quaternion Lean(float standing)
    {
        var profile = LocomotionProfile.For(RoleId);
        var amount = standing * (actionRemaining > 0f ? 0.28f : 1f);
        return Rotations.Euler(
            amount * (profile.ForwardLean * MathF.Max(localMoveDirection.Z, 0f) * movementAmount + profile.BackwardLean * directionalPose.Y),
            amount * profile.StrafeYaw * directionalPose.X,
            -amount * (profile.TurnLean * turnAmount * movementAmount + profile.StrafeLean * directionalPose.X));
    }

    private Quaternion Pivot(float standing)
    {
        var profile = LocomotionProfile.For(RoleId);
        var yaw = profile.PivotYaw * Arc(pivotRemaining, profile.PivotDuration);
        MaximumPivotYaw = MathF.Max(MaximumPivotYaw, yaw);
        return Rotations.Euler(0f, yaw * pivotDirection * standing, 0f);
    }

    private Quaternion StartOrStop(float standing)
    {
        var profile = LocomotionProfile.For(RoleId);
        var bow = locomotionStartRemaining > 0f
            ? profile.StartLean * Arc(locomotionStartRemaining, profile.StartDuration)
            : -profile.StopLean * Arc(locomotionStopRemaining, profile.StopDuration);
        MaximumBoundaryPitch = MathF.Max(MaximumBoundaryPitch, MathF.Abs(bow));
        return Rotations.Euler(bow * standing, 0f, 0f);
    }

    private Quaternion AttackPlant()
    {
        if (attackPlantRemaining <= 0f)
            return Quaternion.Identity;
        var weight = Maths.SmoothStep(2.2f * Progress(attackPlantRemaining, attackPlantDuration));
        return Rotations.Euler(
            localAttackDirection.Z * (RoleId == HeroRoleId.Zidu ? 5f : 8f) * weight,
            localAttackDirection.X * 5f * weight,
            -localAttackDirection.X * (RoleId == HeroRoleId.Ridu ? 10f : 6f) * weight);
    }

    /// <summary>A push that comes and goes; strong ones swing back once.</summary>
    private float HitEnergy()
    {
        if (hitRemaining <= 0f || downed)
            return 0f;
        var t = Progress(hitRemaining, hitDuration);
        var heavy = Maths.Clamp01((hitStrength - 0.8f) / 0.5f);
        return hitStrength * (MathF.Sin(MathF.PI * t) * (1f - 0.3f * t) + 0.11f * MathF.Sin(MathF.Tau * t) * heavy);
    }

    private Quaternion HitTurn(in HitReactionProfile reaction, float energy) => Rotations.Euler(
        localHitDirection.Z * reaction.Pitch * energy, localHitDirection.X * reaction.Twist * energy, -localHitDirection.X * reaction.Roll * energy);

    private Quaternion Fall(in HitReactionProfile reaction, float amount)
    {
        var (tilt, twist) = animator.Exists() ? (LedTilt * amount, LedTwist * amount) : (amount, amount);
        return Rotations.Euler(
            localDownedDirection.Z * reaction.DownedTilt * tilt, reaction.DownedTwist * twist, -localDownedDirection.X * reaction.DownedTilt * tilt);
    }

    private void PoseLimbs()
    {
        var swing = movementAmount * MathF.Sin(StridePhase) * 32f;
        leftLeg.Turn(swing, 0f, 0f);
        rightLeg.Turn(-swing, 0f, 0f);
        var (left, right) = ArmPose(swing);
        leftArm.Turn(left);
        rightArm.Turn(right);
    }

    /// <summary>Degrees of both arms, by the first thing that the hero does.</summary>
    private (Vector3 Left, Vector3 Right) ArmPose(float swing)
    {
        if (downedBlend > 0f)
        {
            var spread = ByRole(58f, 24f, 42f) * downedBlend;
            return (new(-18f * downedBlend, 0f, spread), new(-18f * downedBlend, 0f, -spread));
        }

        if (reviveChanneling)
        {
            var reach = ByRole(-58f, -42f, -66f);
            return (new(reach, ByRole(-6f, -6f, 8f), ByRole(28f, 18f, 28f)), new(reach - 8f, ByRole(6f, 6f, -14f), ByRole(-28f, -12f, -28f)));
        }

        if (reviveApproaching)
        {
            var near = Maths.SmoothStep(reviveApproachPhase);
            var reach = ByRole(-18f, -11f, -24f);
            return (new(reach * near, 0f, ByRole(16f, 10f, 16f) * near), new((reach - 7f) * near, 0f, -ByRole(16f, 8f, 16f) * near));
        }

        if (attackRemaining > 0f)
            return AttackArms(Arc(attackRemaining, attackDuration));
        if (skillRemaining > 0f)
        {
            var lift = -78f * Arc(skillRemaining, SkillWindow(RoleId));
            return (new(lift, 0f, 28f), new(lift, 0f, -28f));
        }

        if (GuardRemaining > 0f)
            return (new(-28f, 0f, 18f), new(12f, 0f, -10f));

        var breath = 3f * MathF.Sin((float)(Clock.Time * 2.4 % Math.Tau));
        return (new(breath - swing, 0f, 0f), new(swing - breath, 0f, 0f));
    }

    private (Vector3 Left, Vector3 Right) AttackArms(float u) => (RoleId, attackVariant) switch
    {
        (HeroRoleId.Zidu, _) => (new(-72f * u, 0f, 18f), new(-98f * u, 0f, -16f)),
        (HeroRoleId.Ridu, 1) => (new(38f * u, 12f, 12f), new(-112f * u, -18f, -22f)),
        (HeroRoleId.Ridu, 2) => (new(-112f * u, 18f, 22f), new(38f * u, -12f, -12f)),
        (HeroRoleId.Ridu, _) => (new(-118f * u, 28f, 32f), new(-118f * u, -28f, -32f)),
        _ => (new(-28f * u, 0f, 18f), new(-86f * u, 0f, -24f)),
    };

    private void AnimateFigure(HeroFigure figure, float dt, float hit)
    {
        figure.Animate(new()
        {
            Delta = dt,
            Time = (float)(Clock.Time % 3600),
            Stride = StridePhase,
            Movement = movementAmount,
            Turn = turnAmount,
            Attack = attackRemaining > 0f ? AttackProgress : -1f,
            Contact = AttackContact,
            AttackVariant = attackVariant,
            Dash = dashRemaining > 0f ? Progress(dashRemaining, DashDuration(RoleId)) : -1f,
            Skill = skillRemaining > 0f ? Progress(skillRemaining, SkillWindow(RoleId)) : -1f,
            IsGuarding = GuardRemaining > 0f,
            IsReviving = reviveChanneling,
            Hit = localHitDirection * hit,
            Downed = downedBlend,
        });
    }

    private float StridePhase => (float)(Clock.Time * 10 % Math.Tau);

    private float ByRole(float ridu, float zidu, float nox) => ByRole(RoleId, ridu, zidu, nox);

    private static float ByRole(HeroRoleId role, float ridu, float zidu, float nox) => role switch
    {
        HeroRoleId.Ridu => ridu,
        HeroRoleId.Zidu => zidu,
        _ => nox,
    };

    /// <summary>From 0 at the start of a timer to 1 at its end.</summary>
    private static float Progress(float remaining, float duration) => 1f - remaining / MathF.Max(duration, 0.01f);

    /// <summary>Rises to 1 and falls back while a timer runs.</summary>
    private static float Arc(float remaining, float duration)
        => remaining > 0f ? MathF.Sin(MathF.PI * Progress(remaining, duration)) : 0f;

    /// <summary>An arm or a leg, and how it hangs at rest. A model may lack it.</summary>
    private readonly struct Limb(SceneObject body, string name)
    {
        private readonly SceneObject? node = body.Find(name);
        private readonly Quaternion resting = body.Find(name)?.LocalRotation ?? Quaternion.Identity;

        public Vector3? PointAt(Vector3 local) => node?.TransformPoint(local);
        public void Turn(Vector3 degrees) => node?.LocalRotation = resting * Rotations.Euler(degrees);
        public void Turn(float x, float y, float z) => Turn(new(x, y, z));
    }
}
