/*
 * Accepts the attack, hit, survival and revive events of heroes without acting on them, and holds
 * public age limits in seconds for such events. Methods with a result return false or 0.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    /// <summary>
    /// Wider than the 0.18 of SurvivalResultHapticFreshnessWindow: an age of 0.3 lies within this
    /// limit but outside that window.
    /// </summary>
    public const float SurvivalResultMaximumLateAge = 0.4f;
    public const float ReviveProtectionResultMaximumLateAge = 0.4f;
    /// <summary>
    /// Likewise wider than its haptic window, which is 0.1.
    /// </summary>
    public const float ReviveProtectionEndingMaximumLateAge = 0.24f;
    public const float RemoteRoleAttackMaximumLateAge = 0.45f;

    public static void PlayRoleAttackLayer(HeroRoleId role, Vector3 position, int comboStep) { }
    public static void PlayRoleAttackAccent(HeroRoleId role, Vector3 position) { }

    public static bool PlayRemoteRoleAttackLayer(HeroRoleId role, Vector3 position, int comboStep,
        float presentationAge) => false;

    public static void PlaySurfaceHit(EnemySurfaceType surface, Vector3 position) { }

    public static bool PlaySurvivalResult(NetworkSurvivalOutcome outcome, Vector3 position, float presentationAge)
        => false;

    public static float SurvivalResultAudioLifetime(NetworkSurvivalOutcome outcome) => 0f;
    public static bool PlayReviveProtectionResult(Vector3 position, float presentationAge) => false;

    public static bool PresentReviveProtectionEnding(Vector3 position, bool localOwner, float presentationAge)
        => false;

    public static void PresentReviveInterruption(NetworkReviveInterruptionReason reason) { }
}
