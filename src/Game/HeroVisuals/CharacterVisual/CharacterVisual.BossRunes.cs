namespace Pellwicks.Tovrin.HeroVisuals;

// What a boss's rune did to a hero: staggered it, missed it, or was caught by its guard.
public sealed partial class CharacterVisual
{
    private const float MostReadabilityOffset = 0.92f;

    private static readonly Color HitColor = new(1f, 0.2f, 0.06f);
    private static readonly Color DodgeColor = new(0.18f, 0.9f, 1f);
    private static readonly Color GuardColor = new(1f, 0.78f, 0.18f);

    private BossRuneCharacterReaction bossRuneReaction;
    private float bossRuneReactionRemaining;
    private float bossRuneReactionDuration;
    private Vector3 localBossRuneDirection = Vectors.Forward; // from the rune to the hero
    private bool bossRuneHandoffAcquired;
    private float bossRuneHandoffRemaining;
    private float bossRuneHandoffDuration;
    private Vector3 localBossRuneHandoffDirection = Vectors.Forward;
    private float bossRuneReadabilityRemaining;
    private float bossRuneReadabilityDuration;
    private Vector3 localBossRuneReadabilityOffset;

    public BossRuneCharacterReaction ActiveBossRuneReaction
        => bossRuneReactionRemaining > 0f ? bossRuneReaction : BossRuneCharacterReaction.None;

    public static float ReactionDuration(HeroRoleId role, BossRuneCharacterReaction reaction) => reaction switch
    {
        BossRuneCharacterReaction.HitStagger => ByRole(role, 0.48f, 0.62f, 0.48f),
        BossRuneCharacterReaction.DodgeRecovery => ByRole(role, 0.38f, 0.38f, 0.48f),
        _ => ByRole(role, 0.58f, 0.46f, 0.46f),
    };

    public bool PlayBossRuneHitStagger(Vector3 sourcePosition, float presentationAge)
    {
        const BossRuneCharacterReaction Reaction = BossRuneCharacterReaction.HitStagger;
        if (!TryBeginReaction(Reaction, sourcePosition, ref presentationAge))
            return false;
        BossRuneHitStaggerPresentations++;
        ShowContactSocket(Reaction, sourcePosition, presentationAge);
        PlayHitReaction(sourcePosition, RoleId == HeroRoleId.Zidu ? 1.28f : 1.05f, guarded: false, 0f);
        hitRemaining = MathF.Max(hitRemaining - presentationAge, 0f);
        if (Knows(CharacterAnimationContract.BossRuneHit, ParameterKind.Trigger))
            ResetTriggers(CharacterAnimationContract.Hit); // first, or the plain hit would take over from a stagger that begins in the middle
        TryShowAuthored(CharacterAnimationContract.BossRuneHit, "Boss Rune Hit", presentationAge);
        HoldImpact(ByRole(0.052f, 0.046f, 0.046f), presentationAge);
        return true;
    }

    public bool PlayBossRuneDodgeRecovery(Vector3 threatDirection, float presentationAge)
    {
        const BossRuneCharacterReaction Reaction = BossRuneCharacterReaction.DodgeRecovery;
        var source = Position - (threatDirection.LengthSquared() > 0.001f ? threatDirection.Normalized() : Forward);
        if (!TryBeginReaction(Reaction, source, ref presentationAge))
            return false;
        BossRuneDodgeRecoveryPresentations++;
        ShowContactSocket(Reaction, source, presentationAge);
        Interrupt(Priority.Dash);
        BeginAction(bossRuneReactionRemaining, ByRole(1.05f, 1.05f, 1.18f));
        if (!TryShowAuthored(CharacterAnimationContract.BossRuneDodge, "Boss Rune Dodge", presentationAge))
            Trigger(CharacterAnimationContract.Dash);
        HoldImpact(ByRole(0.014f, 0.014f, 0.018f), presentationAge);
        return true;
    }

    public bool PlayBossRuneInterceptGuard(Vector3 sourcePosition, float presentationAge)
    {
        const BossRuneCharacterReaction Reaction = BossRuneCharacterReaction.InterceptGuard;
        if (!TryBeginReaction(Reaction, sourcePosition, ref presentationAge))
            return false;
        BossRuneInterceptGuardPresentations++;
        Interrupt(Priority.Dash);
        BeginAction(bossRuneReactionRemaining, ByRole(1.12f, 1f, 1f));
        GuardRemaining = MathF.Max(GuardRemaining, bossRuneReactionRemaining);
        TryShowAuthored(CharacterAnimationContract.BossRuneIntercept, "Boss Rune Intercept", presentationAge);
        ShowContactSocket(Reaction, sourcePosition, presentationAge);
        HoldImpact(ByRole(0.034f, 0.042f, 0.034f), presentationAge);
        return true;
    }

    /// <summary>Turns to the hero who gave the rune away or took it.</summary>
    public bool PlayBossRuneTargetHandoffPose(bool acquired, Vector3 counterpartPosition)
    {
        if (downed)
            return false;
        localBossRuneHandoffDirection = LocalDirection(counterpartPosition - Position, Forward);
        bossRuneHandoffAcquired = acquired;
        bossRuneHandoffRemaining = bossRuneHandoffDuration = acquired ? ByRole(0.38f, 0.46f, 0.38f) : 0.3f;
        var all = Shared.Value;
        if (acquired)
        {
            BossRuneTargetAcquirePosePresentations++;
            (all.Acquires, all.AcquireRoles) = (all.Acquires + 1, all.AcquireRoles | RoleBit);
        }
        else
        {
            BossRuneTargetReleasePosePresentations++;
            (all.Releases, all.ReleaseRoles) = (all.Releases + 1, all.ReleaseRoles | RoleBit);
        }

        return true;
    }

    /// <summary>Moves the body aside for a moment, so that the rune stays in sight.</summary>
    public void ShowBossRuneReadabilityOffset(Vector3 worldOffset, float duration)
    {
        localBossRuneReadabilityOffset = Owner.InverseTransformDirection(Vectors.ClampLength(worldOffset.Flat(), MostReadabilityOffset));
        bossRuneReadabilityDuration = bossRuneReadabilityRemaining = MathF.Max(duration, 0.2f);
        BossRuneReadabilityPresentations++;
        MaximumBossRuneReadabilityOffset = MathF.Max(MaximumBossRuneReadabilityOffset, localBossRuneReadabilityOffset.Length());
    }

    public Vector3 GetBossRuneContactPosition(BossRuneCharacterReaction reaction) => reaction switch
    {
        BossRuneCharacterReaction.HitStagger => HitVfxPosition,
        BossRuneCharacterReaction.DodgeRecovery => PresentationGroundPosition,
        BossRuneCharacterReaction.InterceptGuard when RoleId == HeroRoleId.Zidu => GetWeaponVfxPosition(false),
        BossRuneCharacterReaction.InterceptGuard => GetHandVfxPosition(RoleId == HeroRoleId.Nox),
        _ => CenterVfxPosition,
    };

    public void RecordBossRuneRoleGlyphReadability(float screenDiameter, float lineWidth, float lodScale)
    {
        MaximumBossRuneRoleGlyphScreenDiameter = MathF.Max(MaximumBossRuneRoleGlyphScreenDiameter, screenDiameter);
        MaximumBossRuneRoleGlyphLineWidth = MathF.Max(MaximumBossRuneRoleGlyphLineWidth, lineWidth);
        MaximumBossRuneRoleGlyphLodScale = MathF.Max(MaximumBossRuneRoleGlyphLodScale, lodScale);
    }

    private void ResetBossRunes()
    {
        bossRuneReaction = BossRuneCharacterReaction.None;
        bossRuneReactionRemaining = bossRuneHandoffRemaining = bossRuneReadabilityRemaining = 0f;
    }

    /// <summary>Refuses late messages and heroes on the ground.</summary>
    private bool TryBeginReaction(BossRuneCharacterReaction reaction, Vector3 source, ref float age)
    {
        age = MathF.Max(age, 0f);
        if (downed || age >= BossRunePresentationTiming.MaximumLateAge)
        {
            BossRuneLatePresentationsSkipped++;
            return false;
        }

        LastBossRunePresentationAge = age;
        MaximumBossRunePresentationAge = MathF.Max(MaximumBossRunePresentationAge, age);
        localBossRuneDirection = LocalDirection(Position - source, -Forward);
        bossRuneReaction = reaction;
        bossRuneReactionDuration = ReactionDuration(RoleId, reaction);
        bossRuneReactionRemaining = MathF.Max(bossRuneReactionDuration - age, 0f);
        ShowSocketAccent(reaction, age);
        return true;
    }

    /// <summary>Models may have movements of their own for this.</summary>
    private bool TryShowAuthored(string trigger, string state, float age)
    {
        if (!Trigger(trigger))
            return false;
        BossRuneAuthoredReactionTriggersPlayed++;
        if (!Seek(state, trigger, age, bossRuneReactionDuration))
            return true;
        BossRuneAuthoredReactionSeekApplications++;
        MaximumBossRuneAuthoredReactionSeekError = MathF.Max(MaximumBossRuneAuthoredReactionSeekError,
            MathF.Abs(animator!.TimeOf() - SeekTime(age, bossRuneReactionDuration)) * bossRuneReactionDuration);
        return true;
    }

    /// <summary>The role's own sign, and light along its weapons.</summary>
    private void ShowSocketAccent(BossRuneCharacterReaction reaction, float age)
    {
        BossRuneSocketAccentPresentations++;
        var accent = reaction switch
        {
            BossRuneCharacterReaction.HitStagger => Color.Lerp(VisibilityColor, HitColor, 0.42f),
            BossRuneCharacterReaction.DodgeRecovery => Color.Lerp(VisibilityColor, DodgeColor, 0.52f),
            _ => Color.Lerp(VisibilityColor, GuardColor, 0.34f),
        };
        if (BossRuneRoleAccentVfx.Spawn(this, RoleId, accent, ByRole(1.05f, 1.15f, 1.05f), age))
        {
            BossRuneRoleGlyphPresentations++;
            LastBossRuneRoleGlyphPresentationAge = age;
        }

        if (RoleId == HeroRoleId.Ridu)
        {
            Trail(right: true, accent, 0.12f, 0.4f);
            Trail(right: false, accent.Lighten(0.28f), 0.12f, 0.4f);
            CombatVfx.WeaponTrail(GetWeaponVfxPosition(false), GetWeaponVfxPosition(true), accent, 0.065f, 0.18f);
            return;
        }

        var right = RoleId == HeroRoleId.Nox;
        var tip = GetWeaponVfxPosition(right);
        Trail(right, accent, right ? 0.14f : 0.2f, right ? 0.4f : 0.48f);
        CombatVfx.WeaponTrail(GetHandVfxPosition(right), tip, accent, right ? 0.085f : 0.13f, 0.2f);
        CombatVfx.Impact(tip, accent, right ? 0.26f : 0.34f);

        void Trail(bool right, Color color, float width, float seconds)
        {
            if (WeaponMotionTrail.Spawn(this, right, color, width, seconds, CombatVfxPriority.Critical))
                BossRuneSocketTrailPresentations++;
        }
    }

    private void ShowContactSocket(BossRuneCharacterReaction reaction, Vector3 source, float age)
    {
        var contact = GetBossRuneContactPosition(reaction);
        var socket = reaction switch
        {
            BossRuneCharacterReaction.HitStagger => BossRuneContactSocket.Body,
            BossRuneCharacterReaction.InterceptGuard => BossRuneContactSocket.Guard,
            _ => BossRuneContactSocket.DodgeEcho,
        };
        (LastBossRuneContactSocket, LastBossRuneContactPosition) = (socket, contact);
        BossRuneContactSocketMask |= 1 << (int)socket;
        BossRuneContactSocketPresentations++;

        var way = (contact - source).Flat();
        var away = way.LengthSquared() < 0.001f ? Forward : way.Normalized();
        switch (reaction)
        {
            case BossRuneCharacterReaction.HitStagger:
                CombatVfx.Impact(contact, Color.Lerp(VisibilityColor, HitColor, 0.48f), ByRole(0.36f, 0.46f, 0.36f), 0.18f, age, critical: true);
                break;
            case BossRuneCharacterReaction.InterceptGuard when RoleId == HeroRoleId.Zidu:
                ZiduGuardImpactPresentations++;
                RoleSkillVfx.PlayZiduGuardImpact(this, Owner, away, VisibilityColor, 1f, age);
                break;
            case BossRuneCharacterReaction.InterceptGuard:
                CombatVfx.Impact(contact, VisibilityColor.Lighten(0.58f), 0.34f, 0.16f, age, critical: true);
                CombatVfx.WeaponTrail(contact - Owner.Right * 0.3f, contact + Owner.Right * 0.3f, VisibilityColor, 0.07f, 0.16f, age);
                break;
            default:
                var side = Vector3.Cross(Vectors.Up, away).Normalized() * 0.42f;
                var echo = contact + Vectors.Up * 0.08f;
                CombatVfx.WeaponTrail(echo - side, echo + side, Color.Lerp(VisibilityColor, DodgeColor, 0.5f), 0.065f, 0.18f, age);
                if (RoleId == HeroRoleId.Nox && DashAfterimage.Spawn(Position, Rotation, role!, age))
                    BossRuneDodgeAfterimagePresentations++;
                break;
        }
    }

    private void HoldImpact(float duration, float age)
    {
        LastBossRuneImpactHoldDuration = duration;
        if (TryHold(age, duration))
            BossRuneImpactHolds++;
        else
            BossRuneImpactHoldLateSkips++;
    }

    /// <summary>What the reaction, the turn to the other hero and the step aside do to the body.</summary>
    private (Vector3 Offset, Quaternion Turn) BossRunePose()
    {
        var (offset, turn) = ReactionPose();
        var handoff = downed ? 0f : Arc(bossRuneHandoffRemaining, bossRuneHandoffDuration);
        if (handoff > 0f)
        {
            var way = localBossRuneHandoffDirection;
            var weight = ByRole(1f, 1.12f, 0.88f) * handoff;
            var step = bossRuneHandoffAcquired
                ? (Vectors.Up * -0.045f - way * 0.035f) * weight
                : way * (0.025f * 0.55f * weight);
            MaximumBossRuneTargetHandoffPose = MathF.Max(MaximumBossRuneTargetHandoffPose, step.Length());
            offset += step;
            turn *= bossRuneHandoffAcquired
                ? Rotations.Euler(6f * weight, 9f * way.X * handoff, -8f * way.X * handoff)
                : Rotations.Euler(-3f * weight, -5f * way.X * handoff, -8f * 0.55f * way.X * handoff);
        }

        if (bossRuneReadabilityRemaining > 0f)
        {
            var progress = Progress(bossRuneReadabilityRemaining, bossRuneReadabilityDuration);
            offset += localBossRuneReadabilityOffset
                * ((0.38f - 0.38f * Maths.SmoothStep(progress)) * Maths.SmoothStep(progress / 0.04f));
        }

        return (offset, turn);
    }

    private (Vector3 Offset, Quaternion Turn) ReactionPose()
    {
        var amount = downed ? 0f : Arc(bossRuneReactionRemaining, bossRuneReactionDuration);
        var way = localBossRuneDirection;
        switch (amount > 0f ? bossRuneReaction : BossRuneCharacterReaction.None)
        {
            case BossRuneCharacterReaction.HitStagger:
                amount *= ByRole(0.72f, 1f, 0.72f);
                return (way * (0.075f * amount), Rotations.Euler(7f * way.Z * amount, 0f, -10f * way.X * amount));
            case BossRuneCharacterReaction.DodgeRecovery:
                amount *= ByRole(0.72f, 0.72f, 1f);
                var side = MathF.Abs(way.X) > 0.15f ? MathF.Sign(way.X) : RoleId == HeroRoleId.Nox ? -1f : 1f;
                return (new Vector3(0.11f * side, -0.06f, -0.035f) * amount,
                    Rotations.Euler(-8f * amount, 13f * side * amount, -14f * side * amount));
            case BossRuneCharacterReaction.InterceptGuard:
                amount *= ByRole(1f, 0.75f, 0.75f);
                return ((way * 0.055f - Vectors.Up * 0.045f) * amount,
                    Rotations.Euler(-9f * way.Z * amount, -8f * way.X * amount, 7f * way.X * amount));
            default:
                return (Vector3.Zero, Quaternion.Identity);
        }
    }

    /// <summary>A direction over the ground as the hero sees it.</summary>
    private Vector3 LocalDirection(Vector3 world, Vector3 otherwise)
    {
        var flat = world.Flat();
        return Owner.InverseTransformDirection(flat.LengthSquared() < 0.001f ? otherwise : flat.Normalized()).Flat();
    }
}
