namespace Tarnu.Engine;

/// <summary>
/// Plays a sound from where its object is, and any number of further ones over it. What is set here counts at once,
/// also for everything that sounds already. Sounds run in real time, whatever the speed of the game.
/// </summary>
public sealed class AudioSource : Component
{
    private float startAt;
    private Voice? main;
    internal int VoiceCount;

    /// <summary>What <see cref="Play"/> plays.</summary>
    public AudioClip? Clip { get; set; }

    public float Volume { get; set; } = 1f;

    /// <summary>The speed of the sound, which also raises or lowers it.</summary>
    public float Pitch { get; set; } = 1f;

    /// <summary>Begins the main sound anew whenever it ends.</summary>
    public bool Loop { get; set; }

    /// <summary>From 0 (2D, equally loud everywhere) to 1 (3D).</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Up to here the sound is as loud as it gets. At twice the distance it is half as loud.</summary>
    public float MinDistance { get; set; } = 1f;

    /// <summary>From here on the sound gets no quieter.</summary>
    public float MaxDistance { get; set; } = 500f;

    /// <summary>Lower is more important, when more sounds play than the machine can mix.</summary>
    public int Priority { get; set; } = 128;

    /// <summary>Whether the main sound or one played over it still sounds.</summary>
    public bool IsPlaying => VoiceCount > 0;

    /// <summary>Where the main sound is, in seconds. While it is stopped this is where it will begin.</summary>
    public float Time
    {
        get => main != null ? MathF.Min((float)main.Time, main.Clip.Length) : startAt;
        set
        {
            value = Math.Clamp(value, 0f, Clip?.Length ?? 0f);
            if (main != null)
                App.Audio.Seek(main, value);
            else
                startAt = value;
        }
    }

    /// <summary>Plays the main sound; from the start if it sounds already.</summary>
    public void Play()
    {
        if (main != null)
            App.Audio.Stop(main);
        if (Clip != null && IsOn)
            main = App.Audio.Start(this, Clip, 1f, startAt, isMain: true);
        startAt = 0f;
    }

    /// <summary>Plays a sound over everything else that this source plays.</summary>
    /// <param name="volume">Its share of the source's volume.</param>
    public void PlayOneShot(AudioClip clip, float volume = 1f)
    {
        if (IsOn)
            App.Audio.Start(this, clip, volume, 0f, isMain: false);
    }

    /// <summary>Ends the main sound and all others of this source.</summary>
    public void Stop()
    {
        startAt = 0f;
        if (VoiceCount > 0)
            App.Audio.StopAll(this);
    }

    protected internal override void TurnedOff() => Stop();

    internal void Ended(Voice voice)
    {
        VoiceCount--;
        if (voice == main)
            main = null;
    }

    /// <summary>How loud the source is at a distance, 0 to 1.</summary>
    internal float LoudnessAt(float distance)
    {
        float near = MathF.Max(MinDistance, 0.01f), far = MathF.Max(MaxDistance, near);
        return Maths.Lerp(1f, near / Math.Clamp(distance, near, far), SpatialBlend);
    }
}
