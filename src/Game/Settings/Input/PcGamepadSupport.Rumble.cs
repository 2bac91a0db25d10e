namespace Pellwicks.Tovrin.Settings;

// One pad at a time rumbles, in short pulses that never cut each other short.
public sealed partial class PcGamepadSupport
{
    private const float ShortestPulse = 0.03f;
    private const float LongestPulse = 0.5f;

    private Gamepad? rumbleDevice;
    private double rumbleEndTime; // of real time: pauses and slow motion don't stretch a pulse

    /// <summary>Lets the active gamepad rumble, if the player wants it to.</summary>
    public static void Pulse(float lowFrequency, float highFrequency, float duration)
    {
        if (!CombatFeedback.HapticsEnabled)
            return;
        RefreshGamepadActivity();
        if (ActiveGamepad is { } pad)
            (Here.Value.Instance ?? App.Current.Scene.First<PcGamepadSupport>())?.StartRumble(pad, lowFrequency, highFrequency, duration);
    }

    private void StartRumble(Gamepad pad, float low, float high, float duration)
    {
        if (!pad.IsUsable)
            return;
        if (rumbleDevice != pad)
            StopRumble();
        rumbleDevice = pad;
        pad.SetMotors(low, high);
        rumbleEndTime = Math.Max(rumbleEndTime, Clock.RealTime + Math.Clamp(duration, ShortestPulse, LongestPulse));
    }

    private void StopRumble()
    {
        var pad = rumbleDevice;
        (rumbleDevice, rumbleEndTime) = (null, 0);
        pad?.SetMotors(0f, 0f);
    }
}
