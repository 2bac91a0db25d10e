/*
 * Shows a hero's response to a boss's rune as pose, animation, sparks, trails and a short hold,
 * and tallies what was shown. The three rune reactions first go through TryBeginReaction, which
 * clamps the age, refuses late messages and downed heroes, hands the direction to runePose and
 * spawns the role's accent. Only after that may a reaction read runePose.Reaction, whose remaining
 * time and duration drive the action and the seek into the clip. The same age is then passed on to
 * the contact effects, the authored clip and the hold, so that they agree on how far the reaction
 * has come. The handoff pose and the readability offset go straight to runePose and have no
 * lateness check.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// What a boss's rune did to a hero: staggered it, missed it, or was caught by its guard.
public sealed partial class CharacterVisual
{
    private const float MostReadabilityOffset = 0.92f;

    /// <summary>
    /// The accents and contact effects below blend these into the hero's VisibilityColor, so the
    /// hero's own colour still shows through.
    /// </summary>
    private static readonly Color HitColor = new(1f, 0.2f, 0.06f);
    private static readonly Color DodgeColor = new(0.18f, 0.9f, 1f);
    private static readonly Color GuardColor = new(1f, 0.78f, 0.18f);

    private BossRunePose runePose = new(default); // made anew with each body

    public BossRuneCharacterReaction ActiveBossRuneReaction => runePose.ActiveReaction;

    /// <summary>
    /// Static, so the length can be asked without a hero at hand. The last arm takes the guard and
    /// also any value that is not one of the two named above.
    /// </summary>
    public static float ReactionDuration(HeroRoleId role, BossRuneCharacterReaction reaction) => reaction switch
    {
        BossRuneCharacterReaction.HitStagger => role.Pick(0.48f, 0.62f, 0.48f),
        BossRuneCharacterReaction.DodgeRecovery => role.Pick(0.38f, 0.38f, 0.48f),
        _ => role.Pick(0.58f, 0.46f, 0.46f),
    };

    /// <summary>
    /// Returns false when nothing was shown, because the message was too late or the hero is down.
    /// The common hit reaction runs for every model, and a clip made for the rune is laid over it
    /// where the controller has one.
    /// </summary>
    public bool PlayBossRuneHitStagger(Vector3 sourcePosition, float presentationAge)
    {
        const BossRuneCharacterReaction Reaction = BossRuneCharacterReaction.HitStagger;
        if (!TryBeginReaction(Reaction, sourcePosition, ref presentationAge))
            return false;
        BossRuneHitStaggerPresentations++;
        ShowContactSocket(Reaction, sourcePosition, presentationAge);
        PlayHitReaction(sourcePosition, RoleId == HeroRoleId.Zidu ? 1.28f : 1.05f, guarded: false, 0f);
        // PlayHitReaction has just begun the flinch from its start. Stepping it by the age brings
        // it level with the clip and the effects, which are also given the age.
        flinch.Step(presentationAge);
        if (HasParameter(CharacterAnimationContract.BossRuneHit, ParameterKind.Trigger))
            ResetTriggers(CharacterAnimationContract.Hit); // first, or the plain hit would take over from a stagger that begins in the middle
        // The result is not needed here: a model without this trigger has already shown the plain
        // hit through PlayHitReaction.
        TryShowAuthored(CharacterAnimationContract.BossRuneHit, "Boss Rune Hit", presentationAge);
        HoldImpact(RoleId.Pick(0.052f, 0.046f, 0.046f), presentationAge);
        return true;
    }

    public bool PlayBossRuneDodgeRecovery(Vector3 threatDirection, float presentationAge)
    {
        const BossRuneCharacterReaction Reaction = BossRuneCharacterReaction.DodgeRecovery;
        // The threat comes as a direction, but the shared steps want a point. One unit back along
        // it gives a source from which Position - source is the threat direction again. A
        // direction too short to normalise is replaced by Forward, which puts the source behind
        // the hero.
        var source = Position - (threatDirection.LengthSquared() > 0.001f ? threatDirection.Normalized() : Forward);
        if (!TryBeginReaction(Reaction, source, ref presentationAge))
            return false;
        BossRuneDodgeRecoveryPresentations++;
        ShowContactSocket(Reaction, source, presentationAge);
        Interrupt(Priority.Dash);
        // Remaining is read after TryBeginReaction has given the age to runePose. Read earlier, it
        // would belong to the reaction before this one.
        BeginAction(runePose.Reaction.Remaining, RoleId.Pick(1.05f, 1.05f, 1.18f));
        // The common dash is only the fallback. Setting both triggers would have two movements
        // compete for the same dodge.
        if (!TryShowAuthored(CharacterAnimationContract.BossRuneDodge, "Boss Rune Dodge", presentationAge))
            Trigger(CharacterAnimationContract.Dash);
        HoldImpact(RoleId.Pick(0.014f, 0.014f, 0.018f), presentationAge);
        return true;
    }

    public bool PlayBossRuneInterceptGuard(Vector3 sourcePosition, float presentationAge)
    {
        const BossRuneCharacterReaction Reaction = BossRuneCharacterReaction.InterceptGuard;
        if (!TryBeginReaction(Reaction, sourcePosition, ref presentationAge))
            return false;
        BossRuneInterceptGuardPresentations++;
        Interrupt(Priority.Dash);
        BeginAction(runePose.Reaction.Remaining, RoleId.Pick(1.12f, 1f, 1f));
        // Takes the longer of the two times, so a rune caught near the end of a long guard does
        // not cut that guard short. With 1.0 left and a reaction of 0.46, it stays at 1.0.
        GuardRemaining = MathF.Max(GuardRemaining, runePose.Reaction.Remaining);
        TryShowAuthored(CharacterAnimationContract.BossRuneIntercept, "Boss Rune Intercept", presentationAge);
        ShowContactSocket(Reaction, sourcePosition, presentationAge);
        HoldImpact(RoleId.Pick(0.034f, 0.042f, 0.034f), presentationAge);
        return true;
    }

    /// <summary>Turns to the hero who gave the rune away or took it.</summary>
    public bool PlayBossRuneTargetHandoffPose(bool acquired, Vector3 counterpartPosition)
    {
        // A downed hero keeps its pose, and neither its own counters nor the shared ones move.
        if (downed)
            return false;
        runePose.HandOff(acquired, LocalDirection(counterpartPosition - Position, Forward));
        // Value is an object of a class, so the assignments below change the totals of all heroes
        // and not a copy.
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
        // The height is dropped before the length is limited, so a steep offset does not use up
        // the sideways room. It is then turned into the hero's own space. An offset of 2 along the
        // ground is cut to 0.92.
        var offset = Owner.InverseTransformDirection(Vectors.ClampLength(worldOffset.Flat(), MostReadabilityOffset));
        // A zero or negative duration still gives 0.2, so the step aside is not over at once.
        runePose.StepAside(offset, MathF.Max(duration, 0.2f));
        BossRuneReadabilityPresentations++;
        MaximumBossRuneReadabilityOffset = MathF.Max(MaximumBossRuneReadabilityOffset, offset.Length());
    }

    /// <summary>
    /// Zidu meets the rune with the left weapon, Nox with the right hand and other roles with the
    /// left hand. The arm for Zidu has to stand before the general guard arm, which would otherwise
    /// take its case.
    /// </summary>
    public Vector3 GetBossRuneContactPosition(BossRuneCharacterReaction reaction) => reaction switch
    {
        BossRuneCharacterReaction.HitStagger => HitVfxPosition,
        BossRuneCharacterReaction.DodgeRecovery => PresentationGroundPosition,
        BossRuneCharacterReaction.InterceptGuard when RoleId == HeroRoleId.Zidu => GetWeaponVfxPosition(false),
        BossRuneCharacterReaction.InterceptGuard => GetHandVfxPosition(RoleId == HeroRoleId.Nox),
        _ => CenterVfxPosition,
    };

    /// <summary>
    /// Each maximum is kept by itself, so the three values may come from different calls.
    /// </summary>
    public void RecordBossRuneRoleGlyphReadability(float screenDiameter, float lineWidth, float lodScale)
    {
        MaximumBossRuneRoleGlyphScreenDiameter = MathF.Max(MaximumBossRuneRoleGlyphScreenDiameter, screenDiameter);
        MaximumBossRuneRoleGlyphLineWidth = MathF.Max(MaximumBossRuneRoleGlyphLineWidth, lineWidth);
        MaximumBossRuneRoleGlyphLodScale = MathF.Max(MaximumBossRuneRoleGlyphLodScale, lodScale);
    }

    /// <summary>Refuses late messages and heroes on the ground.</summary>
    private bool TryBeginReaction(BossRuneCharacterReaction reaction, Vector3 source, ref float age)
    {
        // The age is passed by reference, so callers go on with the clamped value. A message that
        // seems to come from the future, say -0.03, counts as 0.
        age = MathF.Max(age, 0f);
        if (downed || age >= BossRunePresentationTiming.MaximumLateAge)
        {
            // Downed heroes are counted here too, so this number is not a measure of lateness
            // alone.
            BossRuneLatePresentationsSkipped++;
            return false;
        }

        LastBossRunePresentationAge = age;
        MaximumBossRunePresentationAge = MathF.Max(MaximumBossRunePresentationAge, age);
        // The direction points from the source to the hero, which is the way the hero is pushed.
        // If both stand on the same spot, the hero is pushed backwards.
        runePose.React(reaction, LocalDirection(Position - source, -Forward), age);
        ShowSocketAccent(reaction, age);
        return true;
    }

    /// <summary>Models may have movements of their own for this.</summary>
    private bool TryShowAuthored(string trigger, string state, float age)
    {
        if (!Trigger(trigger))
            return false;
        // From here on the trigger has been taken, so the result is true even if the seek below is
        // not. Otherwise the dodge would add its fallback dash on top.
        BossRuneAuthoredReactionTriggersPlayed++;
        var duration = runePose.Reaction.Duration;
        if (!Seek(state, trigger, age, duration))
            return true;
        BossRuneAuthoredReactionSeekApplications++;
        // The difference is scaled by the reaction's duration: 0.05 of a clip shown over 0.48
        // counts as 0.024.
        MaximumBossRuneAuthoredReactionSeekError = MathF.Max(MaximumBossRuneAuthoredReactionSeekError,
            MathF.Abs(animator!.TimeOf() - SeekTime(age, duration)) * duration);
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
        if (BossRuneRoleAccentVfx.Spawn(this, RoleId, accent, RoleId.Pick(1.05f, 1.15f, 1.05f), age))
        {
            BossRuneRoleGlyphPresentations++;
            LastBossRuneRoleGlyphPresentationAge = age;
        }

        // Ridu gets a trail on both sides, the left one lighter, and a streak from one weapon to
        // the other. The return keeps the steps for a single weapon from adding a third trail.
        if (RoleId == HeroRoleId.Ridu)
        {
            Trail(right: true, accent, 0.12f, 0.4f);
            Trail(right: false, accent.Lighten(0.28f), 0.12f, 0.4f);
            CombatVfx.WeaponTrail(GetWeaponVfxPosition(false), GetWeaponVfxPosition(true), accent, 0.065f, 0.18f);
            return;
        }

        // Nox carries the accent on the right, other roles on the left. The right side gets the
        // thinner, shorter trail and the smaller impact.
        var right = RoleId == HeroRoleId.Nox;
        var tip = GetWeaponVfxPosition(right);
        Trail(right, accent, right ? 0.14f : 0.2f, right ? 0.4f : 0.48f);
        CombatVfx.WeaponTrail(GetHandVfxPosition(right), tip, accent, right ? 0.085f : 0.13f, 0.2f);
        CombatVfx.Impact(tip, accent, right ? 0.26f : 0.34f);

        // The parameter hides the outer local of the same name, so the side drawn is the one the
        // caller passes. Only trails that really spawned are counted.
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
        // The socket's number is the position of its bit, so its value in the enum must stay below
        // 32 to keep the bits apart.
        BossRuneContactSocketMask |= 1 << (int)socket;
        BossRuneContactSocketPresentations++;

        var way = (contact - source).Flat();
        // Flattened first, so that a high contact point does not tilt the effect. If source and
        // contact lie on one vertical line, Forward stands in, as a zero vector cannot be
        // normalised.
        var away = way.LengthSquared() < 0.001f ? Forward : way.Normalized();
        switch (reaction)
        {
            case BossRuneCharacterReaction.HitStagger:
                CombatVfx.Impact(contact, Color.Lerp(VisibilityColor, HitColor, 0.48f), RoleId.Pick(0.36f, 0.46f, 0.36f),
                    0.18f, age, critical: true);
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
                // The way is level and of length 1, so the cross product is level too and at right
                // angles to it. The streak reaches 0.42 to each side, 0.84 in all, across the way
                // of the dodge.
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
        // Stored before the attempt, so it holds the length asked for even if the hold is then
        // refused.
        LastBossRuneImpactHoldDuration = duration;
        if (TryHold(age, duration))
            BossRuneImpactHolds++;
        else
            BossRuneImpactHoldLateSkips++;
    }

    /// <summary>A direction over the ground as the hero sees it.</summary>
    private Vector3 LocalDirection(Vector3 world, Vector3 otherwise)
    {
        // Height goes before normalising, so a source far above still gives a full-length
        // direction. The fallback is not normalised and has to be a unit vector already. The
        // second Flat drops any height that turning into the owner's space brings in.
        var flat = world.Flat();
        return Owner.InverseTransformDirection(flat.LengthSquared() < 0.001f ? otherwise : flat.Normalized()).Flat();
    }
}
