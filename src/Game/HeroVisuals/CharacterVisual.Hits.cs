/*
 * Holds a hero's guard time and the figures about hits and revive protection. ShowGuard is the
 * call that changes something: it raises GuardRemaining, which is public and so can be written
 * from outside as well. The other calls leave all state alone, and the protection aura reads as
 * inactive throughout.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    /// <summary>Seconds for which the hero stands on guard. It counts down by itself.</summary>
    public float GuardRemaining;

    /// <summary>
    /// The properties with a private setter begin at zero and can be changed only by this class, so
    /// outside readers may compare them before and after an event.
    /// </summary>
    public int DirectionalHitPoseMask { get; private set; }
    public int DirectionalHitAnimatorMask { get; private set; }
    public int DirectionalHitAnimatorSamples { get; private set; }
    public int HitStrengthPoseMask { get; private set; }
    public int HitStrengthAnimatorMask { get; private set; }
    public int HitStrengthAnimatorSamples { get; private set; }
    public int GuardedHitReactions { get; private set; }
    public int BaseHitTriggersPlayed { get; private set; }
    public int LightHitPresentations { get; private set; }
    public int HeavyHitPresentations { get; private set; }
    public int ZiduGuardImpactPresentations { get; private set; }
    public float MaximumDirectionalHitAnimatorError { get; private set; }
    public float MaximumHitStrengthAnimatorError { get; private set; }
    public float MaximumLightHitOffset { get; private set; }
    public float MaximumHeavyHitOffset { get; private set; }
    public int SurvivalHitReactionPresentations { get; private set; }
    public int SurvivalHitReactionSeekApplications { get; private set; }
    public int SurvivalHitReactionLateSkipped { get; private set; }
    public float LastSurvivalHitReactionPresentationAge { get; private set; }
    public int ReviveProtectionResultAuraPresentations { get; private set; }
    public int ReviveProtectionResultAuraTimelineSeeks { get; private set; }
    public int ReviveProtectionResultAuraLateSkipped { get; private set; }
    public float LastReviveProtectionResultAuraPresentationAge { get; private set; }
    /// <summary>
    /// This and the six values below are constants without storage: no aura, no warning, and a
    /// fraction of 0.
    /// </summary>
    public bool ReviveProtectionAuraActive => false;
    public bool ReviveProtectionEndingWarningActive => false;
    public int ReviveProtectionAuraPresentations => 0;
    public int ReviveProtectionEndingWarnings => 0;
    public int ReviveProtectionEndingWarningTimelineSeeks => 0;
    public float LastReviveProtectionEndingWarningPresentationAge => 0f;
    public float ReviveProtectionAuraFraction => 0f;

    /// <param name="strength">0.65 to 1.2.</param>
    public void PlayHitReaction(Vector3 sourcePosition, float strength, bool guarded, float presentationAge) { }
    public void FlashDamage() { }
    /// <summary>
    /// The longer time wins, so guards neither add up nor cut each other short: with 0.8 left, a
    /// call for 0.5 keeps 0.8 and a call for 1.2 gives 1.2. A zero or negative duration cannot end
    /// a guard.
    /// </summary>
    public void ShowGuard(float duration) => GuardRemaining = MathF.Max(GuardRemaining, duration);

    public void ShowReviveProtection(float duration) { }
    /// <summary>
    /// False for any remaining time or age, and the result counters above do not move.
    /// </summary>
    public bool PresentReviveProtectionResult(float protectionRemaining, float presentationAge) => false;
}
