namespace Tarnu.Engine;

/// <summary>
/// The sound of one running game. Without a device everything plays in silence and ends on time,
/// so that the game's rules are the same.
/// </summary>
public sealed class AudioSystem : IDisposable
{
    private readonly App app;
    private readonly List<Voice> voices = [];
    private readonly Stack<Voice> spare = [];
    private Task<AudioDevice?>? opening; // takes a while, and the game need not wait

    internal AudioSystem(App app)
    {
        this.app = app;
        if (app.Options.HasSound)
            opening = Task.Run(() => AudioDevice.Open(app.Log));
    }

    /// <summary>What mixes and plays the sounds. Tests set one that plays into memory.</summary>
    public AudioDevice? Device { get; set; }

    /// <summary>What the player can speak into. Tests set their own.</summary>
    public IMicrophones Microphones { get => field ??= new SystemMicrophones(); set; }

    /// <summary>The volume of everything, 0 to 1.</summary>
    public float Volume { get; set => field = Maths.Clamp01(value); } = 1f;

    /// <summary>Hands a clip to the device now, so that its first use costs nothing.</summary>
    public void Preload(AudioClip clip) => Device?.Load(clip);

    /// <summary>Whether a clip plays now, from any source. For tests.</summary>
    public bool IsPlaying(AudioClip clip) => voices.Exists(voice => voice.Clip == clip);

    internal Voice Start(AudioSource source, AudioClip clip, float volume, float time, bool isMain)
    {
        var voice = spare.Count > 0 ? spare.Pop() : new();
        (voice.Source, voice.Clip, voice.Volume, voice.Time) = (source, clip, volume, time);
        (voice.IsMain, voice.IsNew, voice.Channel) = (isMain, true, AudioDevice.None);
        voices.Add(voice);
        source.VoiceCount++;
        return voice;
    }

    internal void Seek(Voice voice, float time)
    {
        voice.Time = time;
        voice.IsNew = true;
        Silence(voice);
    }

    internal void Stop(Voice voice) => RemoveAt(voices.IndexOf(voice));

    internal void StopAll(AudioSource source)
    {
        for (var i = voices.Count - 1; i >= 0; i--)
            if (voices[i].Source == source)
                RemoveAt(i);
    }

    internal void Update()
    {
        if (opening is { IsCompleted: true })
        {
            Device ??= opening.Result;
            opening = null;
        }

        Device?.Update(Volume, app.Clock.UnscaledTime);
        if (voices.Count == 0)
            return;

        var ears = app.Scene.First<AudioListener>()?.Owner;
        var place = ears?.Position ?? Vector3.Zero;
        var facing = Quaternion.Inverse(ears?.Rotation ?? Quaternion.Identity);
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            var voice = voices[i];
            if (HasEnded(voice))
                RemoveAt(i);
            else if (Device != null)
                UpdateChannel(voice, Device, Vector3.Transform(voice.Source.Position - place, facing));
        }
    }

    public void Dispose()
    {
        Device ??= opening?.Result;
        Device?.Dispose();
        Device = null;
    }

    /// <summary>Moves the voice on by this frame.</summary>
    private bool HasEnded(Voice voice)
    {
        var length = voice.Clip.Length;
        if (!voice.IsNew)
            voice.Time += app.Clock.UnscaledDelta * AudioDevice.ValidPitch(voice.Source.Pitch);
        voice.IsNew = false;
        if (voice.Time < length)
            return false;
        if (!voice.IsMain || !voice.Source.Loop || length <= 0f)
            return Device?.IsPlaying(voice.Channel) != true; // its last samples may still be on their way
        voice.Time %= length;
        return false;
    }

    /// <summary>Keeps the device's channel as the source and the listener are now.</summary>
    private void UpdateChannel(Voice voice, AudioDevice device, Vector3 offset)
    {
        var source = voice.Source;
        var loops = voice.IsMain && source.Loop;
        if (loops && !device.IsPlaying(voice.Channel))
            Silence(voice); // a device that is lost ends every sound, so the music has to begin again on the next one
        var begins = voice.Channel == AudioDevice.None;
        if (begins && !FindChannel(voice, device))
            return;

        // The direction fades out within the minimum distance: a sound that passes the ears must not jump between them.
        var distance = offset.Length();
        var side = Maths.Clamp01(source.SpatialBlend) * MathF.Min(distance / MathF.Max(source.MinDistance, 0.01f), 1f);
        var direction = Vectors.Forward * (1f - side) + offset.Normalized() * side;
        device.Set(voice.Channel, source.Volume * voice.Volume * source.LoudnessAt(distance), source.Pitch, loops, direction);
        if (begins)
            device.Play(voice.Channel);
    }

    private bool FindChannel(Voice voice, AudioDevice device)
    {
        voice.Channel = device.Claim(voice.Clip, voice.Time);
        if (voice.Channel == AudioDevice.None && LeastImportant(than: voice.Source.Priority) is { } other)
        {
            Silence(other);
            voice.Channel = device.Claim(voice.Clip, voice.Time);
        }

        return voice.Channel != AudioDevice.None;
    }

    private Voice? LeastImportant(int than)
    {
        Voice? found = null;
        foreach (var voice in voices)
            if (voice.Channel != AudioDevice.None && voice.Source.Priority > (found?.Source.Priority ?? than))
                found = voice;
        return found;
    }

    private void Silence(Voice voice)
    {
        Device?.Stop(voice.Channel);
        voice.Channel = AudioDevice.None;
    }

    private void RemoveAt(int index)
    {
        var voice = voices[index];
        voices.RemoveAt(index);
        Silence(voice);
        voice.Source.Ended(voice);
        spare.Push(voice);
    }
}
