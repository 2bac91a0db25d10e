namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Shakes, zooms and frames the fight, and holds it still for the length of a heavy blow.</summary>
public sealed class CombatCameraFeedback : Component
{
    public TovrinGame? Game;

    public static int BossPhaseFocusSequence => 0;
    public static int BossArrivalFocusSequence => 0;
    public static int SpecialistArrivalFocusSequence => 0;
    public static int RecoveryTransitionSequence => 0;
    public static int RecoveryTransitionStageMask => 0;
    public static bool BossPhaseFocusActive => false;
    public static bool BossArrivalFocusActive => false;
    public static bool SpecialistArrivalFocusActive => false;
    public static bool BossDefeatFocusActive => false;
    public static float RecoveryFadeAlpha => 0f;

    /// <summary>Degrees to take from the field of view.</summary>
    public float ZoomKick => 0f;

    /// <param name="shake">Metres.</param>
    /// <param name="zoom">Degrees of view.</param>
    /// <param name="hitStop">Seconds for which heroes and enemies stand still.</param>
    public static void Impulse(float shake, float duration, float zoom, float hitStop) { }
    public static bool PlaySurvivalResult(float shake, float duration, float zoom, float presentationAge) => false;
    public static bool PlayBossRuneResult(bool hit, bool dodged, bool intercepted, float presentationAge) => false;
    public static void PlayBossPhaseFocus(int phase) { }
    public static void PlayBossArrivalFocus(Vector3 position, float duration) { }
    public static void PlaySpecialistArrivalFocus(Vector3 position, float duration) { }
    public static void PlayBossDefeatFocus(Vector3 position) { }
    public static void PlayHostRecoveryTransition(HostRecoveryTransitionStage stage) { }
    public static void ResetEffects() { }

    public bool TryGetBossArrivalFocus(out Vector3 position, out float weight)
    {
        position = default;
        weight = 0f;
        return false;
    }

    public bool TryGetBossDefeatFocus(out Vector3 position, out float weight)
    {
        position = default;
        weight = 0f;
        return false;
    }

    /// <summary>This frame's shake, along the camera's own axes.</summary>
    public Vector3 GetPositionOffset(SceneObject camera) => Vector3.Zero;
}
