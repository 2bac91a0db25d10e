namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatFeedback
{
    public const float SurvivalResultHapticFreshnessWindow = 0.18f;
    public const float LocalBossRuneResultHapticFreshnessWindow = 0.18f;
    public const float ReviveProtectionEndingHapticFreshnessWindow = 0.1f;

    /// <summary>How a pulse feels: two motors in a controller, one strength of 1 to 255 in a phone.</summary>
    public readonly record struct HapticProfile(float LowFrequency, float HighFrequency, float DurationSeconds, int Amplitude)
    {
        public int DurationMilliseconds { get; } = (int)MathF.Round(DurationSeconds * 1000f);

        public static HapticProfile For(CombatHaptic kind) => kind switch
        {
            //                         low    high   time    amplitude
            CombatHaptic.Light => new(0.1f, 0.24f, 0.045f, 52),
            CombatHaptic.Medium => new(0.26f, 0.46f, 0.075f, 104),
            CombatHaptic.Heavy => new(0.62f, 0.4f, 0.115f, 168),
            CombatHaptic.Critical => new(0.86f, 0.7f, 0.16f, 220),
            CombatHaptic.Damage => new(0.42f, 0.72f, 0.105f, 182),
            _ => new(0f, 0f, 0.03f, 1),
        };
    }

    public static void Pulse(CombatHaptic kind) { }

    /// <summary>Pulses only while the event is fresh enough to be felt as one with it.</summary>
    public static bool PlaySurvivalResultHaptic(CombatHaptic kind, float presentationAge) => false;
    public static bool PlayLocalBossRuneResultHaptic(CombatHaptic kind, float presentationAge) => false;
}
