/*
 * Computes where the body and its limbs are in each frame, starting from the resting pose taken by
 * CaptureRestingPose. ApplyPose adds up the offsets of grounding, hit, fall and rune, multiplies
 * the matching turns, and writes the result to the body. A body with an animator gets a weaker
 * fall and no bobbing, since its clips do the rest; a prototype without one has its limbs swung by
 * PoseLimbs, and a HeroFigure is also handed the state for its own animation. Only the lean, the
 * size and the recorded maxima carry over between calls, so each call must get the time passed
 * since the last.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// The pose of the whole body and of its limbs, computed anew in every frame from what the hero does.
public sealed partial class CharacterVisual
{
    /// <summary>A model that falls by itself is only led a little: by these parts of the figure's tilt, twist and way.</summary>
    public const float LedTilt = 0.2f, LedTwist = 0.35f, LedTravel = 0.3f;

    private const float LeanDegreesPerSecond = 80f; // a faster body would fling its head about
    private const float PulseSize = 1.08f; // of a body that acts
    private const float PulsePerSecond = 1f;

    private Vector3 basePosition;
    private Vector3 baseScale = Vector3.One;
    private Quaternion baseRotation = Quaternion.Identity;
    private Quaternion lean = Quaternion.Identity; // in the world, where a turn of the hero does not swing it round
    private float size = 1f;
    /// <summary>
    /// Found by name in the resting body; PoseLimbs turns them for a prototype without an animator.
    /// </summary>
    private Limb leftArm, rightArm, leftLeg, rightLeg;

    /// <summary>The body is a stand-in, whose limbs the game itself swings.</summary>
    private bool UsesPrototypeRig => figure != null || ModelProfile is { UsePrototypeTint: true };

    /// <summary>
    /// Call this once the body is built and placed, but before ApplyPose touches it. Otherwise a
    /// lean or an offset would become part of the resting pose and be added again in each frame.
    /// </summary>
    private void CaptureRestingPose()
    {
        var root = body!;
        // Without a ground anchor the soles are taken to be 0.9 below the body's root.
        soleHeight = GroundHeight(root.LocalPosition.Y - SoleDepth);
        (basePosition, baseRotation, baseScale) = (root.LocalPosition, root.LocalRotation, root.LocalScale);
        (lean, size) = (Quaternion.Identity, 1f);
        leftArm = new(root.Find("Arm L"));
        rightArm = new(root.Find("Arm R"));
        leftLeg = new(root.Find("Leg L"));
        rightLeg = new(root.Find("Leg R"));
    }

    private void ApplyPose(float dt)
    {
        var standing = 1f - downedBlend;
        var hit = HitEnergy();
        var fall = Maths.SmoothStep(downedBlend);
        var reaction = HitReactionProfile.For(RoleId);
        var moves = animator.Exists(); // its clips walk, breathe and fall by themselves
        // At a full fall with a travel of 1, a figure moves by 1 and an animated model by 0.3,
        // because its clip already carries it to the ground.
        var fallOffset = (localDownedDirection * reaction.DownedTravel - Vectors.Up * reaction.DownedDrop) * (moves ? LedTravel * fall : fall);
        if (hitStrength < LightHitBelow)
            MaximumLightHitOffset = MathF.Max(MaximumLightHitOffset, reaction.Travel * hit);
        else
            MaximumHeavyHitOffset = MathF.Max(MaximumHeavyHitOffset, reaction.Travel * hit);
        var (runeOffset, runeTurn) = runePose.Evaluate(downed);
        var rise = groundingOffset + (moves ? 0f : Bob(standing));
        var offset = Vectors.Up * rise + localHitDirection * (reaction.Travel * hit) + fallOffset + runeOffset;
        // The order of the factors matters, since turns do not commute: the fall is applied first
        // and the lean comes outside it, so a lying body is still tilted as a whole.
        var turn = (moves ? Quaternion.Identity : Thrust()) * StepLean(standing, dt)
            * HitTurn(in reaction, hit) * runeTurn * Fall(in reaction, fall);
        // Growing to 1.08 takes 0.08 seconds at this rate, and so does shrinking back once the
        // pulse is over.
        size = Maths.MoveTowards(size, pulseRemaining > 0f ? PulseSize : 1f, PulsePerSecond * dt);
        // Written from the resting values and not from the current ones, so nothing piles up.
        // Normalize keeps the long product a valid rotation.
        body!.SetLocal(basePosition + offset, Quaternion.Normalize(baseRotation * turn), baseScale * size);
        if (!moves && UsesPrototypeRig)
            PoseLimbs();
        if (figure != null)
            AnimateFigure(figure, dt, hit);
    }

    /// <summary>Into the run, a turn or a blow. The body follows what it is to do, and never jumps there.</summary>
    private Quaternion StepLean(float standing, float dt)
    {
        // An action reduces the locomotion's lean to 28 percent, and a fallen hero loses it with
        // the pivot and the bow. The plant of an attack is not scaled by this.
        var wanted = locomotion.Lean(standing * (action.IsRunning ? 0.28f : 1f)) * Pivot(standing) * StartOrStop(standing) * AttackPlant();
        var toHero = Quaternion.Inverse(Rotation);
        // Compares leans in the world and converts back below. If the hero spins round, the body
        // keeps tilting the way it did and then eases over: at 80 degrees a second, a change of 20
        // degrees takes a quarter of a second.
        lean = Rotations.RotateTowards(lean, Rotation * wanted * toHero, LeanDegreesPerSecond * dt);
        return toHero * lean * Rotation;
    }

    private float Bob(float standing)
    {
        var (rate, height) = locomotion.Speed > 0.01f ? (11f, 0.055f) : (2.6f, 0.025f);
        // The remainder is taken before the cast to float, so the sine stays smooth however long
        // the clock has run.
        return MathF.Sin((float)(Clock.Time * rate % Math.Tau)) * height * standing;
    }

    /// <summary>A body that has neither clips nor limbs to swing strikes by turning as a whole.</summary>
    private Quaternion Thrust()
        => attack.IsRunning && !UsesPrototypeRig ? Rotations.Euler(0f, 110f - 140f * Maths.Clamp01(AttackProgress), 0f)
            : dash.IsRunning ? Rotations.Euler(0f, 0f, -14f)
            : Rotations.Euler(9f * locomotion.Speed, 0f, 0f);

    private Quaternion Pivot(float standing)
    {
        var yaw = locomotion.PivotYaw;
        MaximumPivotYaw = MathF.Max(MaximumPivotYaw, yaw);
        return Rotations.Euler(0f, yaw * locomotion.PivotDirection * standing, 0f);
    }

    private Quaternion StartOrStop(float standing)
    {
        var bow = locomotion.Bow;
        MaximumBoundaryPitch = MathF.Max(MaximumBoundaryPitch, MathF.Abs(bow));
        return Rotations.Euler(bow * standing, 0f, 0f);
    }

    private Quaternion AttackPlant()
    {
        if (!attackPlant.IsRunning)
            return Quaternion.Identity;
        // The argument reaches 1 at about 45 percent of the plant, so the body is set well before
        // the attack ends.
        var weight = Maths.SmoothStep(2.2f * attackPlant.Progress);
        return Rotations.Euler(
            localAttackDirection.Z * (RoleId == HeroRoleId.Zidu ? 5f : 8f) * weight,
            localAttackDirection.X * 5f * weight,
            -localAttackDirection.X * (RoleId == HeroRoleId.Ridu ? 10f : 6f) * weight);
    }

    /// <summary>A push that comes and goes; strong ones swing back once.</summary>
    private float HitEnergy()
    {
        // A fallen hero shows no push even while the flinch still runs, so it does not slide about
        // on the ground.
        if (!flinch.IsRunning || downed)
            return 0f;
        var t = flinch.Progress;
        // The second wave begins above a strength of 0.8 and is full at 1.3. It adds in the first
        // half and takes away in the second: at 1.3 the push is about 0.99 after a quarter and
        // 0.57 after three quarters.
        var heavy = Maths.Clamp01((hitStrength - 0.8f) / 0.5f);
        return hitStrength * (MathF.Sin(MathF.PI * t) * (1f - 0.3f * t) + 0.11f * MathF.Sin(MathF.Tau * t) * heavy);
    }

    /// <summary>
    /// For a push straight back only the pitch remains, as twist and roll follow the sideways part.
    /// </summary>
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
        // At full speed the legs swing 32 degrees each way, opposite to each other. At speed 0 the
        // swing is 0 and they hang at rest.
        var swing = locomotion.Speed * MathF.Sin(StridePhase) * 32f;
        leftLeg.Turn(swing, 0f, 0f);
        rightLeg.Turn(-swing, 0f, 0f);
        var (left, right) = ArmPose(swing);
        leftArm.Turn(left);
        rightArm.Turn(right);
    }

    /// <summary>Degrees of both arms, by the first thing that the hero does.</summary>
    private (Vector3 Left, Vector3 Right) ArmPose(float swing)
    {
        // Asks for the blend and not for the downed flag, so a rising hero keeps spreading its
        // arms, less and less, until it stands. A cause further down shows only when all above it
        // are absent.
        if (downedBlend > 0f)
        {
            var spread = RoleId.Pick(58f, 24f, 42f) * downedBlend;
            return (new(-18f * downedBlend, 0f, spread), new(-18f * downedBlend, 0f, -spread));
        }

        if (reviveChanneling)
        {
            var reach = RoleId.Pick(-58f, -42f, -66f);
            return (new(reach, RoleId.Pick(-6f, -6f, 8f), RoleId.Pick(28f, 18f, 28f)),
                new(reach - 8f, RoleId.Pick(6f, 6f, -14f), RoleId.Pick(-28f, -12f, -28f)));
        }

        if (reviveApproaching)
        {
            // Starts from 0, so the arms reach out gradually as the hero nears the ally.
            var near = Maths.SmoothStep(reviveApproachPhase);
            var reach = RoleId.Pick(-18f, -11f, -24f);
            return (new(reach * near, 0f, RoleId.Pick(16f, 10f, 16f) * near),
                new((reach - 7f) * near, 0f, -RoleId.Pick(16f, 8f, 16f) * near));
        }

        if (attack.IsRunning)
            return AttackArms(attack.Arc);
        if (skill.IsRunning)
        {
            var lift = -78f * skill.Arc;
            return (new(lift, 0f, 28f), new(lift, 0f, -28f));
        }

        if (GuardRemaining > 0f)
            return (new(-28f, 0f, 18f), new(12f, 0f, -10f));

        var breath = 3f * MathF.Sin((float)(Clock.Time * 2.4 % Math.Tau));
        // The arms take the opposite sign of the leg on their side, as in a natural walk. When the
        // hero stands only the breath of 3 degrees is left.
        return (new(breath - swing, 0f, 0f), new(swing - breath, 0f, 0f));
    }

    /// <summary>
    /// The variant matters for Ridu alone: 1 strikes with the right arm while the left goes back, 2
    /// mirrors that, and any other value strikes with both. The argument scales the swing, so the
    /// arms return as it falls to 0.
    /// </summary>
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
        // A value of -1 tells the figure that an action is not running, which 0 could not, as that
        // is the progress of one just begun.
        figure.Animate(new()
        {
            Delta = dt,
            Time = (float)(Clock.Time % 3600),
            Stride = StridePhase,
            Movement = locomotion.Speed,
            Turn = locomotion.Turn,
            Attack = attack.IsRunning ? AttackProgress : -1f,
            Contact = AttackContact,
            AttackVariant = attackVariant,
            Dash = dash.IsRunning ? dash.Progress : -1f,
            Skill = skill.IsRunning ? skill.Progress : -1f,
            IsGuarding = GuardRemaining > 0f,
            IsReviving = reviveChanneling,
            Hit = localHitDirection * hit,
            Downed = downedBlend,
        });
    }

    /// <summary>
    /// Ten radians a second, one full swing in about 0.63 seconds. The rate ignores the speed,
    /// which changes only the width of the swing, so the limbs do not jump when the hero speeds up.
    /// </summary>
    private float StridePhase => (float)(Clock.Time * 10 % Math.Tau);
}
