/*
 * Shows a hero falling, rising, walking up to a fallen ally and channelling a revive. The setters
 * change the flags, tell the animator and count the changes; StepDowned and StepReviveChannel then
 * carry the state on with time. The downed flag says where the hero is heading and downedBlend how
 * far it has come, from 0 standing to 1 lying, and the pose reads both. Falling ends an approach
 * or a channel, and beginning a channel ends the approach, so these states give way to each other
 * in a fixed order.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// Falling, rising, and helping others up.
public sealed partial class CharacterVisual
{
    private static readonly Color Dust = new(0.35f, 0.22f, 0.18f);

    private const float LandsAt = 0.68f; // of the fall
    /// <summary>
    /// The longest way the light travels from the chest.
    /// </summary>
    private const float ReviveReach = 3f;

    private bool downed;
    private float downedBlend;
    private bool downedLandingPlayed;
    private Vector3 localDownedDirection = -Vectors.Forward;
    private bool reviveApproaching;
    private float reviveApproachPhase;
    private bool reviveChanneling;
    private float reviveChannelPulseRemaining;
    private Vector3 reviveChannelTarget;

    public bool IsReviveChanneling => reviveChanneling;

    public bool IsDowned => downed;

    public static float RiseDuration(HeroRoleId role) => role.Pick(0.38f, 0.58f, 0.48f);

    /// <summary>Falls away from the source, or rises.</summary>
    public void SetDowned(bool value, Vector3 sourcePosition)
    {
        // The source matters only for a fall; when rising it is ignored and the last push stays.
        if (value)
            SetPushDirection(sourcePosition);
        SetDowned(value);
    }

    /// <summary>Falls the way of the last blow, or rises.</summary>
    public void SetDowned(bool value)
    {
        if (value)
        {
            // Done before the check for a repeat, so a hero that is already down cannot keep
            // helping either. The target passed here only fills the parameter, as the channel is
            // being switched off.
            SetReviveApproach(false, 0f);
            SetReviveChannel(false, Position + Forward);
        }

        // A repeated call must not start the fall anew or count it twice.
        if (value == downed)
            return;
        downed = value;
        DownedTransitionsPlayed++;
        SetParameter(CharacterAnimationContract.Downed, value);
        if (!value)
        {
            ShowRise();
            return;
        }

        if (Get<NoxStaffConduit>() is { } conduit)
            conduit.CancelWindup();
        Interrupt(Priority.Fall);
        // A push shorter than 0.1 gives no usable direction, and the hero then falls backwards.
        // Normalizing makes the length of the fall depend on the role alone.
        localDownedDirection = localHitDirection.LengthSquared() > 0.01f ? localHitDirection.Normalized() : -Vectors.Forward;
        DirectionalDownedPoseMask |= DirectionMask(localDownedDirection);
        // Records the largest gap between blow and fall, which is 0 when the push already had a
        // length of 1.
        MaximumDownedDirectionContinuityError = MathF.Max(MaximumDownedDirectionContinuityError,
            Vector3.Distance(localDownedDirection, localHitDirection));
        SetParameter(CharacterAnimationContract.HitDirectionX, localDownedDirection.X);
        SetParameter(CharacterAnimationContract.HitDirectionZ, localDownedDirection.Z);
        locomotion.Speed = 0f;
        // Lets StepDowned play the landing once for this fall.
        downedLandingPlayed = false;
    }

    /// <param name="phase">0 to 1 on the way to the fallen ally.</param>
    public void SetReviveApproach(bool value, float phase)
    {
        // Stands before the check for a change, since the phase moves on in each call while the
        // flag stays true.
        reviveApproachPhase = Maths.Clamp01(phase);
        SetParameter(CharacterAnimationContract.ReviveApproachPhase, reviveApproachPhase);
        if (value == reviveApproaching)
            return;
        reviveApproaching = value;
        SetParameter(CharacterAnimationContract.ReviveApproach, value);
        if (!value)
        {
            ReviveApproachesEnded++;
            return;
        }

        ReviveApproachesStarted++;
        // Joins the clip at the current phase of the walk, so the legs carry on from where they
        // are.
        if (animator.Exists())
            animator.CrossFade("Revive Approach", RoleId == HeroRoleId.Zidu ? 0.12f : 0.08f, time: locomotionPhase);
    }

    public void SetReviveChannel(bool value, Vector3 targetPosition)
    {
        // Target and feet are updated even while the channel is already running, so that they can
        // follow an ally who is moved.
        reviveChannelTarget = targetPosition;
        if (footPlacement.Exists())
            footPlacement.SetReviveChannel(value, targetPosition);
        if (value == reviveChanneling)
            return;
        reviveChanneling = value;
        SetParameter(CharacterAnimationContract.ReviveChannel, value);
        if (!value)
        {
            ReviveChannelsEnded++;
            return;
        }

        ReviveChannelsStarted++;
        SetReviveApproach(false, 1f);
        // With nothing left to wait for, the first pulse comes in the next StepReviveChannel.
        reviveChannelPulseRemaining = 0f;
        locomotion.WantedSpeed = 0f;
        Interrupt(Priority.Action);
    }

    /// <summary>
    /// Resets the fields directly and not through the setters, so no rise is shown and no counter
    /// changes.
    /// </summary>
    private void ResetRevive()
    {
        downed = downedLandingPlayed = reviveApproaching = reviveChanneling = false;
        downedBlend = reviveApproachPhase = reviveChannelPulseRemaining = 0f;
        localDownedDirection = -Vectors.Forward;
    }

    private void StepDowned(float dt)
    {
        var duration = downed ? HitReactionProfile.For(RoleId).DownedDuration : RiseDuration(RoleId);
        // A linear step, so a turn halfway needs only part of the time: from 0.5, a rise of 0.38
        // seconds is over in 0.19.
        downedBlend = Maths.MoveTowards(downedBlend, downed ? 1f : 0f, dt / duration);
        // The landing waits for 68 percent of the fall, so a hero revived before that never shows
        // the impact.
        if (!downed || downedLandingPlayed || downedBlend < LandsAt)
            return;
        downedLandingPlayed = true;
        DownedLandingPresentations++;
        var ground = GroundVfxPosition;
        var isHeavy = RoleId == HeroRoleId.Zidu;
        CombatVfx.Impact(ground + Vectors.Up * 0.08f, Color.Lerp(VisibilityColor, Dust, 0.62f), isHeavy ? 0.72f : 0.52f);
        CombatVfx.Ring(ground, VisibilityColor, isHeavy ? 1.3f : 1f, 0.18f);
        CombatFeedback.PlayAt(CombatCue.DownedImpact, ground);
    }

    private void ShowRise()
    {
        ReviveTransitionsPlayed++;
        ReviveRisePresentations++;
        var ground = GroundVfxPosition;
        CombatVfx.Ring(ground, VisibilityColor.Lighten(0.48f), RoleId == HeroRoleId.Zidu ? 1.45f : 1.15f, 0.22f);
        CombatVfx.Burst(ground + Vectors.Up * 0.45f, VisibilityColor, App.IsMobile ? 3 : 5, 1f);
        CombatFeedback.PlayAt(CombatCue.ReviveRise, ground);
    }

    /// <summary>Light flows from the hands to the fallen ally.</summary>
    private void StepReviveChannel(float dt)
    {
        if (!reviveChanneling)
            return;
        // Cleared in each step, as SetMovement may have asked for speed again since the channel
        // began.
        locomotion.WantedSpeed = 0f;
        reviveChannelPulseRemaining -= dt;
        if (reviveChannelPulseRemaining > 0f)
            return;
        // Starts a full interval without making up for the overshoot, so even a long frame gives
        // just one pulse.
        reviveChannelPulseRemaining = App.IsMobile ? 0.36f : 0.28f;
        ReviveChannelVfxPulses++;

        var chest = Position + Vectors.Up * 0.75f;
        // Ends at the ally when within reach. For one 5 away, the light stops after 3 in the same
        // direction.
        var end = chest + Vectors.ClampLength(reviveChannelTarget - chest, ReviveReach);
        var isHeavy = RoleId == HeroRoleId.Zidu;
        CombatVfx.WeaponTrail(GetHandVfxPosition(true), end, VisibilityColor, isHeavy ? 0.13f : 0.075f, 0.16f);
        // Nox sends light from one hand only.
        if (RoleId != HeroRoleId.Nox)
            CombatVfx.WeaponTrail(GetHandVfxPosition(false), end, VisibilityColor.Lighten(0.35f), isHeavy ? 0.13f : 0.065f, 0.16f);
        CombatVfx.Burst(end, VisibilityColor.Lighten(0.42f), App.IsMobile ? 2 : 3, 0.55f);
    }
}
