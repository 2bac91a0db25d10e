/*
 * Turns a reported hit, guard or revive protection into timers, animation parameters and effects.
 * PlayHitReaction takes the age of the event, so that a late report joins the reaction in its
 * middle or is skipped once the reaction would be over. It leaves a push direction, a strength and
 * a running flinch behind, from which the pose is computed in later frames; the fall of a downed
 * hero reads the same direction. Guard time is shared by guarded hits, ShowGuard and the revive
 * protection.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

// Being hit, standing on guard, and the protection after a revive.
public sealed partial class CharacterVisual
{
    private const float ProtectionFullSeconds = 0.7f;

    private Countdown flinch;
    /// <summary>
    /// The strength as shown, after clamping, role scale and guard. It outlives the flinch and is
    /// cleared by ResetHits.
    /// </summary>
    private float hitStrength;
    private float flashRemaining;
    private Vector3 localHitDirection = -Vectors.Forward; // in which the hero is pushed

    /// <summary>Seconds for which the hero stands on guard. It counts down by itself.</summary>
    public float GuardRemaining { get; set; }

    /// <param name="strength">0.65 to 1.2.</param>
    public void PlayHitReaction(Vector3 sourcePosition, float strength, bool guarded, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        LastSurvivalHitReactionPresentationAge = age;
        var reaction = HitReactionProfile.For(RoleId);
        var duration = guarded ? reaction.GuardedDuration : reaction.Duration;
        // Set even for a hit that turns out too late to show, because SetDowned without a source
        // falls in this direction.
        SetPushDirection(sourcePosition);
        // With a role scale of 1, a guarded hit of 1.2 is shown as 0.576, and an unguarded one of
        // 2 as 1.35.
        var strengthShown = Math.Clamp(strength, 0.35f, 1.35f) * reaction.StrengthScale * (guarded ? 0.48f : 1f);
        // Stands before the check for lateness, so the impact on the shield is handed over with
        // its age even if the body no longer reacts.
        if (guarded && RoleId == HeroRoleId.Zidu)
        {
            ZiduGuardImpactPresentations++;
            RoleSkillVfx.PlayZiduGuardImpact(
                this, Owner, Owner.TransformDirection(localHitDirection), VisibilityColor, strengthShown, age);
        }

        if (age >= duration)
        {
            SurvivalHitReactionLateSkipped++;
            return;
        }

        SurvivalHitReactionPresentations++;
        SurvivalHitReactionSeekApplications += age > OnTime ? 1 : 0;
        DirectionalHitPoseMask |= DirectionMask(localHitDirection);
        HitStrengthPoseMask |= HitStrengthBand(strengthShown);
        if (strengthShown < LightHitBelow)
            LightHitPresentations++;
        else
            HeavyHitPresentations++;
        Interrupt(Priority.Hit);
        flinch = new(duration, age);
        hitStrength = strengthShown;
        BeginAction(duration, RoleId.Pick(1f, 0.86f, 1f));
        // Moves the action on to where it would be had the hit arrived at once, in step with the
        // flinch, which was given the same age.
        action.Step(age);
        SetParameter(CharacterAnimationContract.HitDirectionX, localHitDirection.X);
        SetParameter(CharacterAnimationContract.HitDirectionZ, localHitDirection.Z);
        SetParameter(CharacterAnimationContract.HitStrength, hitStrength);
        if (guarded)
        {
            GuardedHitReactions++;
            // Guard shows for at least 0.3 seconds counted from the blow: at an age of 0.1 that
            // leaves 0.2. A longer guard is not cut short.
            GuardRemaining = MathF.Max(GuardRemaining, 0.3f - age);
            return;
        }

        // Only unguarded hits get this far, to the flash and the clip. A hit older than 0.14
        // seconds has no flash left.
        flashRemaining = MathF.Max(0.14f - age, 0f);
        BaseHitTriggersPlayed += Trigger(CharacterAnimationContract.Hit) ? 1 : 0;
        Seek("Hit", CharacterAnimationContract.Hit, age, duration);
    }

    /// <summary>
    /// Replaces the time left and may shorten it, unlike ShowReviveProtection, which only extends
    /// it.
    /// </summary>
    public void ShowGuard(float duration) => GuardRemaining = duration;

    public void ShowReviveProtection(float duration)
    {
        GuardRemaining = MathF.Max(GuardRemaining, duration);
        if (reviveProtectionAura.Exists())
            reviveProtectionAura.SetRemaining(duration, ProtectionFullSeconds);
    }

    /// <summary>
    /// Returns whether any protection was left to show. A remainder of a millisecond or less counts
    /// as over, and then the guard and the aura stay untouched.
    /// </summary>
    public bool PresentReviveProtectionResult(float protectionRemaining, float presentationAge)
    {
        LastReviveProtectionResultAuraPresentationAge = MathF.Max(presentationAge, 0f);
        if (protectionRemaining <= 0.001f)
        {
            ReviveProtectionResultAuraLateSkipped++;
            return false;
        }

        ShowReviveProtection(protectionRemaining);
        ReviveProtectionResultAuraPresentations++;
        if (presentationAge > OnTime)
            ReviveProtectionResultAuraTimelineSeeks++;
        return true;
    }

    private void ResetHits()
    {
        flinch = default;
        hitStrength = flashRemaining = GuardRemaining = 0f;
        localHitDirection = -Vectors.Forward;
    }

    /// <summary>Away from the source, or backwards when that is where the hero stands.</summary>
    private void SetPushDirection(Vector3 source) => localHitDirection = LocalDirection(Position - source, -Forward);
}
