/*
 * Answers questions about boss effects with fixed values: the counters, ages and errors read 0,
 * and BossRuneResult is false whatever it is given. The effect methods have empty bodies, so
 * calling them changes none of these readings. Code that waits for a counter to rise or for a true
 * result would wait without end.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    public static int BossRuneHitResults => 0;
    public static int BossRuneDodgeResults => 0;
    public static int BossRuneInterceptResults => 0;
    public static int BossRuneElevatedResults => 0;
    public static int BossRuneLateResultsSkipped => 0;
    public static int LastBossRuneVfxSeekApplications => 0;
    public static int PrismSweepSafeArrivalPresentations => 0;
    public static int PrismSweepSafetyLostPresentations => 0;
    public static float LastBossRuneResultPresentationAge => 0f;
    public static float MaximumBossRuneResultPresentationAge => 0f;
    public static float LastBossRuneVfxSeekError => 0f;
    /// <summary>
    /// The default is the zero vector, which looks the same as a position at the world's origin.
    /// </summary>
    public static Vector3 LastPrismSweepSafeArrivalPosition => default;
    public static Vector3 LastPrismSweepSafetyLostPosition => default;

    public static void WardenCoreAccent(Vector3 position, Color color, float presentationAge = 0f) { }

    /// <summary>Cracks the ground along a lane.</summary>
    public static void BossFissure(Vector3 origin, Vector3 direction, float length, float width, Color color,
        bool compactDecoration = false, float presentationAge = 0f) { }

    /// <summary>How a boss rune ended. False when there is nothing to show, or no longer.</summary>
    public static bool BossRuneResult(Vector3 position, Color roleColor, bool hit, bool dodged, bool intercepted,
        float presentationAge = 0f) => false;

    public static void PrismSweepSafeArrival(Vector3 position) { }
    public static void PrismSweepSafetyLost(Vector3 position) { }
}
