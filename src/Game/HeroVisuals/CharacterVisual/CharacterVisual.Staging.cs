/*
 * Puts a hero into set poses for its introduction, the line-up and the result. The Play methods
 * return the hero to idle, start whatever the pose needs, then raise a counter and set the role's
 * bit in a shared record; the Ready properties read such results back. SetResultPortrait instead
 * freezes the hero: its flag makes Step return at once, so it has to clear the timers and apply
 * pose and materials itself. Configure clears that flag, and ResultPortraitReady checks the
 * outcome on the objects themselves.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// Poses for the hero's introduction, the choice of the party and the result.
public sealed partial class CharacterVisual
{
    /// <summary>
    /// Has to match the number of effects that each branch of ShowIntroSignature starts, four in
    /// all three. The method records this number and doesn't count, so a change to a branch needs a
    /// change here.
    /// </summary>
    private const int IntroSignatureParts = 4;

    /// <summary>
    /// While this is set, Step does nothing, so no timer, pose or colour moves on by itself. The
    /// field below means something only as long as this one is true.
    /// </summary>
    private bool resultPortrait;
    private bool resultPortraitSubdued;

    /// <summary>
    /// The count alone would not do: once Configure has given the hero another role, a pose played
    /// for the earlier one no longer counts.
    /// </summary>
    public bool HeroIntroPoseReady => HeroIntroPosePresentations > 0 && LastHeroIntroPoseRole == RoleId;

    public bool HeroIntroSignatureVfxReady => HeroIntroSignatureVfxPresentations > 0 && LastHeroIntroSignatureVfxParts >= 3
        && (HeroIntroSignatureVfxRoleMask & RoleBit) != 0;

    public bool LineupSelectionPoseReady => LineupSelectionPosePresentations > 0 && LastLineupSelectionPoseRole == RoleId;
    public bool LineupCompanionIdleReady => LineupCompanionIdlePresentations > 0;

    /// <summary>Metres from the ground to the top of the head.</summary>
    public float PresentationHeight => MathF.Max(PresentationHeadPosition.Y - PresentationGroundPosition.Y, 0.8f);

    /// <summary>
    /// One bit for each role, so a mask gathers roles and a repeat changes nothing: id 2 gives 4.
    /// Ids have to stay below 32, because the shift wraps and 32 would give the bit of 0.
    /// </summary>
    private int RoleBit => 1 << (int)RoleId;

    public void PlayHeroIntroPose()
    {
        PlayIdle();
        PlaySignatureMove();
        Trigger(CharacterAnimationContract.Salute);
        ShowIntroSignature();
        LastHeroIntroPoseRole = RoleId;
        HeroIntroPosePresentations++;
        Shared.Value.Intro |= RoleBit;
    }

    public void PlayHeroIntroCompanionIdle()
    {
        PlayIdle();
        HeroIntroCompanionIdlePresentations++;
        Shared.Value.IntroIdle |= RoleBit;
    }

    public void PlayLineupSelectionPose()
    {
        PlayIdle();
        // CountTimers runs this down, so the guard's colour and the wider footprint last 0.62
        // seconds, not counting the frames in which the hero is held.
        if (RoleId == HeroRoleId.Zidu)
            GuardRemaining = 0.62f;
        PlaySignatureMove();
        LastLineupSelectionPoseRole = RoleId;
        LineupSelectionPosePresentations++;
        Shared.Value.Lineup |= RoleBit;
    }

    public void PlayLineupCompanionIdle()
    {
        PlayIdle();
        LineupCompanionIdlePresentations++;
        Shared.Value.LineupIdle |= RoleBit;
    }

    /// <summary>Stands still for a picture, without any marks on the ground, until the body is built anew.</summary>
    /// <param name="subdued">The bowed pose of a defeat.</param>
    public void SetResultPortrait(bool subdued)
    {
        if (!body.Exists() || (resultPortrait && resultPortraitSubdued == subdued))
            return;
        (resultPortrait, resultPortraitSubdued) = (true, subdued);
        // This also drops the highlight of a hidden hero, which ShowMaterials below would
        // otherwise keep in the picture. The mastery aura isn't covered by it and needs its own
        // switch.
        SetGroundIndicatorsVisible(false);
        marks?.MasteryAura?.ActiveSelf = false;
        PlayIdle();
        // Step no longer counts these down, so the rest of a run, a guard or a flash would stay in
        // the picture. They have to be zero before the pose and the colours are applied.
        locomotion.Speed = locomotion.Turn = downedBlend = GuardRemaining = flashRemaining = 0f;
        ApplyPose(0f);
        ShowMaterials();
        if (figure != null)
            figure.PosePortrait(subdued);
        else if (animator.Exists())
            PoseModelPortrait(animator, subdued);
    }

    /// <summary>Stops the model in the first moment of its pose.</summary>
    private void PoseModelPortrait(Animator animator, bool subdued)
    {
        foreach (var (name, kind) in animator.Controller.Parameters)
            if (kind != ParameterKind.Integer)
                animator.Set(name, 0f);
        // Layer 0 plays the portrait; the layers above it would blend their own moves into it.
        for (var layer = 1; layer < animator.Controller.Layers.Length; layer++)
            animator.SetWeight(layer, 0f);
        animator.Play(PortraitState(animator, subdued));
        // The animator runs for one frame to bring the bones into the pose and is then switched
        // off, or it would overwrite the turns made below.
        animator.Advance(1f / 60f);
        animator.Enabled = false;
        if (footPlacement.Exists())
            footPlacement.Enabled = false;
        if (ModelProfile?.Skeleton is not { } skeleton)
            return;
        skeleton.Chest.Rotate(subdued ? 8f : -2f, 0f, 0f);
        skeleton.Head.Rotate(subdued ? 18f : -3f, 0f, 0f);
        if (RoleId != HeroRoleId.Nox)
            return;

        // The arm without a staff hangs beside the body, farther forward when he is proud.
        var arm = skeleton.LeftArm;
        var across = skeleton.ToTheLeft;
        // The upper arm goes first, because the next line reads joint positions that this turn
        // moves. With unit vectors, 0.18 sideways for 1 down is about 10 degrees from the
        // vertical, and 0.28 about 16.
        JointChain.Turn(arm.Upper, arm.Lower.Position - arm.Upper.Position, across * (subdued ? 0.18f : 0.28f) - Vectors.Up);
        JointChain.Turn(arm.Lower, arm.End.Position - arm.Lower.Position, across * 0.12f - Vectors.Up + Forward * (subdued ? 0.14f : 0.38f));
    }

    /// <summary>
    /// A hero without an aura or an animator passes those parts. A controller that lacks the
    /// portrait state passes on Idle, since playing and checking both ask PortraitState.
    /// </summary>
    public bool ResultPortraitReady(bool subdued) => resultPortrait && resultPortraitSubdued == subdued && GroundIndicatorsHidden
        && marks?.MasteryAura is not { IsActive: true } && ResultPortraitArmsReady()
        && (!animator.Exists() || (!animator.Enabled && animator.StateOf() == PortraitState(animator, subdued)));

    /// <summary>The arms don't stand out like those of a puppet.</summary>
    public bool ResultPortraitArmsReady()
    {
        if (figure != null)
            return figure.HangsArms;
        // Without a skeleton there is nothing to measure, so such a model never counts as ready.
        if (ModelProfile?.Skeleton is not { LeftArm: var left, RightArm: var right } skeleton)
            return false;
        // One arm is enough here, either bent by more than 20 degrees or hanging: at a height of
        // 1.8 its end must be more than 0.144 below its upper joint.
        if (RoleId != HeroRoleId.Nox)
            return Hangs(left, 0.08f) || Hangs(right, 0.08f) || left.Bend > 20f || right.Bend > 20f;
        // Measured leftwards from the middle between the shoulders. At a height of 1.8 the arm
        // must reach more than 0.216 out and 0.324 down.
        var outward = Vector3.Dot(left.End.Position - (left.Upper.Position + right.Upper.Position) * 0.5f, skeleton.ToTheLeft);
        return Hangs(left, 0.18f) && outward > PresentationHeight * 0.12f;

        bool Hangs(JointChain arm, float ofHeight) => arm.Upper.Position.Y - arm.End.Position.Y > PresentationHeight * ofHeight;
    }

    /// <summary>The move that nobody else has.</summary>
    public void PlaySignatureMove()
    {
        switch (RoleId)
        {
            case HeroRoleId.Ridu:
                PlayDash(cancelledAttack: false, 0f);
                break;
            case HeroRoleId.Zidu:
                PlaySkill(0f);
                break;
            // Nox comes here, as does any role without a case of its own.
            default:
                PlayAttack(3, 0f);
                break;
        }
    }

    private static string PortraitState(Animator animator, bool subdued)
    {
        var state = subdued ? CharacterAnimationContract.SubduedState : CharacterAnimationContract.ProudState;
        return animator.HasState(state) ? state : "Idle";
    }

    private void ShowIntroSignature()
    {
        Vector3 ring = GroundVfxPosition + Vectors.Up * 0.035f, center = CenterVfxPosition, right = Owner.Right;
        var tint = VisibilityColor.Lighten(0.18f);
        var sparks = App.IsMobile ? 3 : 5;
        switch (RoleId)
        {
            case HeroRoleId.Ridu:
                // The two trails start 0.72 behind the centre on opposite sides and cross about
                // 0.31 behind it.
                var back = center - Forward * 0.72f;
                CombatVfx.WeaponTrail(back - right * 0.24f, center + right * 0.18f, tint, 0.085f, 0.72f);
                CombatVfx.WeaponTrail(back + right * 0.24f, center - right * 0.18f, VisibilityColor, 0.065f, 0.62f);
                CombatVfx.Ring(ring, tint, 0.92f, 0.68f, critical: true);
                CombatVfx.Burst(center - Forward * 0.18f, VisibilityColor, sparks, 0.72f, 0.62f, critical: true);
                break;
            case HeroRoleId.Zidu:
                var shield = GetWeaponVfxPosition(false);
                CombatVfx.Impact(shield, Color.Lerp(tint, new(1f, 0.72f, 0.2f), 0.35f), 0.72f, 0.68f, critical: true);
                CombatVfx.Ring(ring, VisibilityColor, 1.38f, 0.78f, critical: true);
                // Lifted by 0.055, so that the two rings don't lie in one plane.
                CombatVfx.Ring(ring + Vectors.Up * 0.055f, Color.White, 0.72f, 0.62f, critical: true);
                CombatVfx.Burst(shield, tint, sparks, 0.88f, 0.66f, critical: true);
                break;
            default:
                var front = center + Forward * 0.28f;
                CombatVfx.Ring(ring, VisibilityColor, 1.08f, 0.88f, critical: true);
                CombatVfx.Ring(ring + Vectors.Up * 0.075f, tint, 0.58f, 0.76f, critical: true);
                CombatVfx.WeaponTrail(front - right * 0.48f, front + right * 0.48f, tint, 0.07f, 0.78f);
                CombatVfx.Burst(front, VisibilityColor, sparks, 0.82f, 0.72f, critical: true);
                break;
        }

        LastHeroIntroSignatureVfxParts = IntroSignatureParts;
        HeroIntroSignatureVfxPresentations++;
        Shared.Value.IntroSignature |= RoleBit;
    }
}
