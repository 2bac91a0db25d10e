namespace Pellwicks.Tovrin.CombatFx;

/// <summary>Shakes the phone itself, as exactly as its system allows. Does nothing on other machines.</summary>
internal static class AndroidVibration
{
    private const int FirstApiLevelWithAmplitude = 26;

    public static void Pulse(int durationMilliseconds, int amplitude)
    {
        if (App.Current.Options.Vibrator is not { } vibrator)
            return;
        try
        {
            if (!vibrator.HasVibrator)
                return;
            if (vibrator.ApiLevel >= FirstApiLevelWithAmplitude)
                vibrator.Vibrate(durationMilliseconds, Math.Clamp(amplitude, 1, 255));
            else
                vibrator.Vibrate(durationMilliseconds);
        }
        catch (Exception fault)
        {
            App.Current.Log.Warning($"[CombatFeedback] Android vibration unavailable: {fault.Message}");
            vibrator.VibrateDefault();
        }
    }
}
