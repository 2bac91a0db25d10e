namespace Pellwicks.Tovrin.CombatFx;

// What the player's hands feel. Pulses need no sound: they work from the first frame on.
public sealed partial class CombatFeedback
{
    public const float SurvivalResultHapticFreshnessWindow = 0.18f;
    public const float LocalBossRuneResultHapticFreshnessWindow = 0.18f;
    public const float ReviveProtectionEndingHapticFreshnessWindow = 0.1f;

    private const float ShortestHapticGap = 0.035f; // of several pulses at once only the first is felt

    private sealed partial class Shared
    {
        public double LastHapticTime = double.NegativeInfinity;
    }

    /// <summary>How a pulse feels: in the two motors of a controller, from 0 to 1, and in the one of a phone, from 1 to 255.</summary>
    public readonly record struct HapticProfile(float LowFrequency, float HighFrequency, float DurationSeconds, int Amplitude)
    {
        public int DurationMilliseconds => Maths.RoundToInt(DurationSeconds * 1000f);

        public static HapticProfile For(CombatHaptic kind) => kind switch
        {
            //                         low    high   seconds  phone
            CombatHaptic.Light => new(0.1f, 0.24f, 0.045f, 52),
            CombatHaptic.Medium => new(0.26f, 0.46f, 0.075f, 104),
            CombatHaptic.Heavy => new(0.62f, 0.4f, 0.115f, 168),
            CombatHaptic.Critical => new(0.86f, 0.7f, 0.16f, 220),
            CombatHaptic.Damage => new(0.42f, 0.72f, 0.105f, 182),
            _ => new(0f, 0f, 0.03f, 1),
        };
    }

    public static void Pulse(CombatHaptic kind)
    {
        var shared = State.Value;
        var now = App.Current.Clock.RealTime;
        if (kind == CombatHaptic.None || !shared.Haptics || now - shared.LastHapticTime < ShortestHapticGap)
            return;
        shared.LastHapticTime = now;
        var profile = HapticProfile.For(kind);
        PcGamepadSupport.Pulse(profile.LowFrequency, profile.HighFrequency, profile.DurationSeconds);
        AndroidVibration.Pulse(profile.DurationMilliseconds, profile.Amplitude);
    }

    /// <summary>Pulses only while the event is fresh enough to be felt as one with it.</summary>
    public static bool PlaySurvivalResultHaptic(CombatHaptic kind, float presentationAge)
        => PulseIfFresh(kind, presentationAge, SurvivalResultHapticFreshnessWindow);

    /// <inheritdoc cref="PlaySurvivalResultHaptic"/>
    public static bool PlayLocalBossRuneResultHaptic(CombatHaptic kind, float presentationAge)
        => PulseIfFresh(kind, presentationAge, LocalBossRuneResultHapticFreshnessWindow);

    private static bool PulseIfFresh(CombatHaptic kind, float age, float window)
    {
        if (age >= window)
            return false;
        Pulse(kind);
        return true;
    }
}
