namespace Pellwicks.Tovrin.Session;

/// <summary>Talking to the party through the relay, while a key is held.</summary>
public sealed class PrivateVoiceChat : Component
{
    /// <summary>The player turned the microphone on.</summary>
    public bool EnabledByUser { get; private set; }

    public bool MutedPlayback { get; private set; }
    public string SelectedDevice => "";
    public string Status => "마이크 꺼짐";

    public void ToggleMicrophone()
    {
    }

    public void NextDevice()
    {
    }

    public void TogglePlayback() => MutedPlayback = !MutedPlayback;
}
