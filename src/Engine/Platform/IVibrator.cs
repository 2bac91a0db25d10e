namespace Tarnu.Engine;

/// <summary>The vibrator service of an Android phone. Any member may throw, as the system behind it does.</summary>
public interface IVibrator
{
    bool HasVibrator { get; }

    /// <summary>The system's API level.</summary>
    int ApiLevel { get; }

    /// <summary>Needs API level 26.</summary>
    /// <param name="amplitude">1 to 255.</param>
    void Vibrate(long milliseconds, int amplitude);

    void Vibrate(long milliseconds);

    /// <summary>The phone's standard buzz, which does not go through the service.</summary>
    void VibrateDefault();
}
