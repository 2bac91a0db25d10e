namespace Tarnu.Engine;

/// <summary>A sound that can be played any number of times at once. It never changes, so games in one process may share it.</summary>
public sealed class AudioClip
{
    /// <param name="samples">From -1 to 1; with two channels left and right take turns.</param>
    public AudioClip(string name, float[] samples, int rate, int channels = 1)
    {
        if (rate <= 0 || channels is not (1 or 2))
            throw new ArgumentException($"The sound \"{name}\" needs a sample rate and one or two channels.");
        (Name, Samples, Rate, Channels) = (name, samples, rate, channels);
    }

    public string Name { get; }
    public float[] Samples { get; }

    /// <summary>Samples per second and channel.</summary>
    public int Rate { get; }

    /// <summary>Only sounds of one channel have a place; two channels always play to both ears.</summary>
    public int Channels { get; }

    /// <summary>Seconds.</summary>
    public float Length => (float)Samples.Length / Channels / Rate;

    /// <summary>Reads a WAV file of 8, 16, 24 or 32 bits. For use with <see cref="Assets.Load"/>.</summary>
    public static AudioClip FromFile(string path) => WavFile.Read(Path.GetFileNameWithoutExtension(path), File.ReadAllBytes(path));

    public override string ToString() => Name;
}
