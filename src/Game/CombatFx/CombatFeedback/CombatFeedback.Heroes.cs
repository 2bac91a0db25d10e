/*
 * Turns what happens to heroes into cues, and in two cases into pulses as well. Blows and surface
 * hits without an age go to PlayAt, while events that carry an age go through PlayLate, which
 * starts the clip as far in as the event is old or refuses it. ImpactCue and SurvivalCue choose
 * the cue, and PlayNearHero adds the distances used around heroes. A false result means that
 * nothing was started.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    /// <summary>
    /// PlayLate refuses an event at this age or older, and also once the clip has 0.01 s or less
    /// left. The generated tones for these events are short, so their end comes first: AegisImpact,
    /// 0.34 s long, is over at 0.33 s. The limit decides only for longer files.
    /// </summary>
    public const float SurvivalResultMaximumLateAge = 0.4f;
    public const float ReviveProtectionResultMaximumLateAge = 0.4f;
    public const float ReviveProtectionEndingMaximumLateAge = 0.24f;
    public const float RemoteRoleAttackMaximumLateAge = 0.45f;

    /// <summary>
    /// More positional than the general combat sounds and quieter from afar. By the formula of
    /// ArenaShare, a hero's sound keeps about 0.22 of its level at 12.3, against 0.28.
    /// </summary>
    private const float HeroBlend = 0.9f, HeroNear = 1.6f, HeroFar = 16f;

    /// <summary>What a hero's blow sounds like where it lands.</summary>
    public static void PlayRoleAttackLayer(HeroRoleId role, Vector3 position, int comboStep) => PlayAt(ImpactCue(role, comboStep), position);

    /// <summary>What only this hero's weapon sounds like.</summary>
    public static void PlayRoleAttackAccent(HeroRoleId role, Vector3 position) => PlayAt(role switch
    {
        HeroRoleId.Ridu => CombatCue.RiduAttackAccent,
        HeroRoleId.Zidu => CombatCue.ZiduAttackAccent,
        _ => CombatCue.NoxAttackAccent,
    }, position);

    /// <summary>The blow of another player's hero. False when it is over, or when nothing can sound.</summary>
    public static bool PlayRemoteRoleAttackLayer(HeroRoleId role, Vector3 position, int comboStep,
        float presentationAge) => PlayNearHero(ImpactCue(role, comboStep), position, presentationAge, RemoteRoleAttackMaximumLateAge);

    public static void PlaySurfaceHit(EnemySurfaceType surface, Vector3 position) => PlayAt(EnemySurfaceFeedback.Cue(surface), position);

    public static bool PlaySurvivalResult(NetworkSurvivalOutcome outcome, Vector3 position, float presentationAge)
        => PlayNearHero(SurvivalCue(outcome), position, presentationAge, SurvivalResultMaximumLateAge);

    /// <summary>
    /// The minimum gap counts per cue, not per hero, so two of these within 0.08 s sound once and
    /// the second call gives false.
    /// </summary>
    public static bool PlayReviveProtectionResult(Vector3 position, float presentationAge)
        => PlayNearHero(CombatCue.PartyRally, position, presentationAge, ReviveProtectionResultMaximumLateAge);

    /// <summary>Warns that the guard of a risen hero is about to end.</summary>
    /// <param name="localOwner">The hero is this player's own, who also feels it.</param>
    public static bool PresentReviveProtectionEnding(Vector3 position, bool localOwner, float presentationAge)
    {
        // True means the event was fresh, not that a motor ran: Pulse may still drop it because of
        // the setting or the gap between pulses.
        var isFelt = localOwner && PulseIfFresh(CombatHaptic.Light, presentationAge, ReviveProtectionEndingHapticFreshnessWindow);
        // Kept as a separate step, because joining both calls with || would skip the sound
        // whenever the pulse succeeded. At an age of 0.15 s the pulse is too late, but the tone
        // can still be heard.
        var isHeard = TryGetInstance()?.PlayLate(CombatCue.ReviveGuardEnding, presentationAge, ReviveProtectionEndingMaximumLateAge, null,
            position, CombatBlend, CombatNear, CombatFar) == true;
        return isFelt || isHeard;
    }

    public static void PresentReviveInterruption(NetworkReviveInterruptionReason reason)
    {
        // Without this check None would reach the last arm below and be presented as a hit.
        if (reason == NetworkReviveInterruptionReason.None)
            return;
        var (cue, haptic) = reason switch
        {
            NetworkReviveInterruptionReason.Moved => (CombatCue.ReviveBreakMove, CombatHaptic.Light),
            NetworkReviveInterruptionReason.Action => (CombatCue.ReviveBreakAction, CombatHaptic.Medium),
            _ => (CombatCue.ReviveBreakHit, CombatHaptic.Damage),
        };
        // There is no age here, so the cue is not judged for lateness, and the pulse follows
        // whether or not the cue could sound.
        Play(cue);
        Pulse(haptic);
    }

    /// <summary>
    /// Only Ridu's sound depends on the step: 1 and 2 give the impact, 3 and above the finisher. An
    /// unlisted role sounds like Nox.
    /// </summary>
    private static CombatCue ImpactCue(HeroRoleId role, int comboStep) => role switch
    {
        HeroRoleId.Ridu => comboStep < 3 ? CombatCue.RiduImpact : CombatCue.RiduFinisher,
        HeroRoleId.Zidu => CombatCue.ZiduImpact,
        _ => CombatCue.NoxImpact,
    };

    /// <summary>
    /// Any outcome without its own arm sounds as a plain hit.
    /// </summary>
    private static CombatCue SurvivalCue(NetworkSurvivalOutcome outcome) => outcome switch
    {
        NetworkSurvivalOutcome.Guarded => CombatCue.GuardImpact,
        NetworkSurvivalOutcome.Shielded => CombatCue.AegisImpact,
        NetworkSurvivalOutcome.Dodged => CombatCue.PerfectDodge,
        _ => CombatCue.Hit,
    };

    /// <summary>
    /// The null source lets PlayLate take any free or less important voice. Comparing with true
    /// turns a missing instance into false.
    /// </summary>
    private static bool PlayNearHero(CombatCue cue, Vector3 position, float age, float latest)
        => TryGetInstance()?.PlayLate(cue, age, latest, null, position, HeroBlend, HeroNear, HeroFar) == true;
}
