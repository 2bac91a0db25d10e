/*
 * Captures speech while the talk button is held, sends it through the relay and plays what others
 * say. Created starts a looping clip that draws its samples from the mixer. Each Step moves
 * received voice from the relay into the mixer, then either rests or sends what the microphone
 * holds. ToggleMicrophone only gives leave to capture: BeginCapture opens the device in the first
 * step that finds the button held, and EndCapture closes it.
 */
using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin.Session;

/// <summary>
/// Talking to the party through the relay. The microphone is open only while the talk button is held, and no sound is ever stored.
/// </summary>
public sealed class PrivateVoiceChat : Component
{
    public const int Rate = 16000;
    /// <summary>
    /// 3200 samples, or 200 ms. VoiceMixer sizes each speaker's buffer by it, and Transmit treats a
    /// longer backlog as stale.
    /// </summary>
    public const int LongestDelaySamples = Rate / 5;

    /// <summary>
    /// 640 bytes at two bytes a sample make 320 samples, or 20 ms.
    /// </summary>
    private const int FrameSamples = RelayConnection.VoiceBytes / sizeof(short);
    private const int MostFramesSent = 5, MostFramesReceived = 24; // in one step
    private const float SilentMicrophoneSeconds = 2f; // a system that forbids the microphone opens it and gives nothing
    private const float PlaybackVolume = 0.7f;
    private const string Off = "마이크 꺼짐", HoldToTalk = "V / 오른쪽 스틱을 누르며 말하기";

    private readonly VoiceMixer mixer = new();
    private string[] devices = [];
    private int deviceIndex;
    private ISoundCapture? capture;
    private double? awaitsSoundSince;
    private bool isEnabling;

    /// <summary>The player turned the microphone on.</summary>
    public bool EnabledByUser { get; private set; }

    public bool MutedPlayback { get; private set; }
    public string Status { get; private set; } = Off;
    public string SelectedDevice => devices.Length == 0 ? "" : devices[deviceIndex];

    // Typing, a room code for example, never transmits.
    private bool IsTalking => App.HasFocus && !App.Ui.Edited.Exists()
        && (App.Input.Keyboard[Key.V].IsHeld || App.Input.CurrentGamepad is { RightStickPress.IsHeld: true });

    public void ToggleMicrophone()
    {
        // While Enable waits for its frame, EnabledByUser is still false, so isEnabling is what
        // stops a second press from starting it again.
        if (EnabledByUser)
            SwitchOff(Off);
        else if (!isEnabling)
            Run(Enable());
    }

    public void NextDevice()
    {
        // The open capture belongs to the old device. Step opens the new one when the button is
        // held.
        EndCapture();
        devices = App.Audio.Microphones.List();
        // Goes round the fresh list: of three devices, index 2 is followed by 0. The case of no
        // devices avoids a remainder by zero.
        deviceIndex = devices.Length == 0 ? 0 : (deviceIndex + 1) % devices.Length;
    }

    public void TogglePlayback()
    {
        MutedPlayback = !MutedPlayback;
        // Drops what is already buffered, so muting takes effect at once.
        mixer.ClearSpeakers();
    }

    protected override void Created()
    {
        var output = Add<AudioSource>();
        output.Clip = AudioClip.Streamed("Private voice playback (RAM only)", Rate, mixer.ReadOutput);
        (output.Loop, output.Volume, output.Priority) = (true, PlaybackVolume, 0);
        output.Play();
    }

    protected override void Step(float dt)
    {
        if (NetworkSessionLauncher.Active?.PrivateRelay is not { Ready: true } relay)
        {
            mixer.ClearSpeakers();
            Rest("마이크 준비 · 먼저 방에 참가하세요");
            return;
        }

        // Frames are taken while muted too, so no old voice waits in the queue when playback
        // returns.
        for (var i = 0; i < MostFramesReceived && relay.TryVoice(out var speaker, out var pcm); i++)
            if (!MutedPlayback)
                mixer.Push(speaker, pcm, Clock.RealTime);

        if (!EnabledByUser || !IsTalking)
            Rest(HoldToTalk);
        else if ((capture ??= BeginCapture()) is { } microphone)
            Transmit(microphone, relay);
    }

    /// <summary>
    /// Runs on gaining focus as well as on losing it.
    /// </summary>
    protected override void FocusChanged(bool focused) => EndCapture();

    protected override void TurnedOff()
    {
        SwitchOff(Off);
        mixer.ClearSpeakers();
        // If Enable were cut off at its wait, a flag left true would keep ToggleMicrophone from
        // starting it again.
        isEnabling = false;
    }

    /// <summary>Shows its line first: the system may hold the game while it asks the player.</summary>
    private IEnumerator<Wait> Enable()
    {
        (Status, isEnabling) = ("마이크 권한 확인 중…", true);
        yield return Wait.NextFrame;
        EnabledByUser = FindDevices();
        (Status, isEnabling) = (EnabledByUser ? HoldToTalk : "마이크를 찾을 수 없습니다", false);
    }

    private bool FindDevices()
    {
        devices = App.Audio.Microphones.List();
        // The list may have shrunk: index 2 becomes 0 when one device is left. The inner Max keeps
        // the upper bound at 0 for an empty list, since Clamp throws when the maximum is below the
        // minimum.
        deviceIndex = Math.Clamp(deviceIndex, 0, Math.Max(devices.Length - 1, 0));
        return devices.Length > 0;
    }

    private ISoundCapture? BeginCapture()
    {
        awaitsSoundSince = Clock.RealTime;
        try
        {
            if (FindDevices())
                return App.Audio.Microphones.Open(SelectedDevice, Rate);
            SwitchOff("마이크 연결이 끊겼습니다");
        }
        catch (IOException)
        {
            SwitchOff("마이크 사용 불가 · OS 설정 확인");
        }
        catch (NotSupportedException)
        {
            SwitchOff("지원하지 않는 마이크 형식");
        }

        // Each way here has gone through SwitchOff, so Step does not try again until the player
        // turns the microphone back on.
        return null;
    }

    private void Transmit(ISoundCapture microphone, PrivateRelayTransport relay)
    {
        var available = microphone.Available;
        if (available > 0)
            awaitsSoundSince = null;
        // Once sound has come, awaitsSoundSince is null and this comparison is false, so the limit
        // applies to the time from opening to the first samples.
        if (Clock.RealTime - awaitsSoundSince > SilentMicrophoneSeconds)
        {
            SwitchOff("마이크 차단 · OS 권한 확인");
            return;
        }

        Status = "음성 전송 중 · 버튼을 놓으면 중지";
        var isStale = available > LongestDelaySamples; // after a hitch: skipping ahead beats talking late from then on
        Span<short> frame = stackalloc short[FrameSamples];
        // With 700 samples available, two frames are sent and 60 samples stay for a later step.
        // With 3300 the backlog is stale, and ten frames are read and thrown away.
        for (var count = isStale ? available / FrameSamples : Math.Min(available / FrameSamples, MostFramesSent); count > 0; count--)
        {
            microphone.Read(frame);
            if (!isStale)
                relay.SendVoice(MemoryMarshal.AsBytes(frame));
        }
    }

    private void Rest(string status)
    {
        EndCapture();
        // While the microphone is off, the reason that SwitchOff gave stays on show.
        if (EnabledByUser)
            Status = status;
    }

    private void SwitchOff(string status)
    {
        EndCapture();
        (EnabledByUser, Status) = (false, status);
    }

    private void EndCapture()
    {
        capture?.Dispose();
        capture = null;
    }
}
