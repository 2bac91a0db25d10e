namespace Tarnu.Engine;

/// <summary>A sound that can be played any number of times at once. It never changes, so games in one process may share it.</summary>
public sealed class AudioClip
{
    /// <param name="samples">From -1 to 1; with two channels left and right are interleaved.</param>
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

    /// <summary>Only mono sounds are positioned in 3D.</summary>
    public int Channels { get; }

    /// <summary>Makes the samples of a streamed sound; null for a stored one.</summary>
    internal Action<Span<float>>? Fill { get; private init; }

    /// <summary>Seconds.</summary>
    public float Length => (float)Samples.Length / Channels / Rate;

    /// <summary>A sound of one channel that is made while it plays, by one source at a time and in a loop.</summary>
    /// <param name="fill">Writes the whole block. It runs on the mixer's thread, where no game is current.</param>
    public static AudioClip Streamed(string name, int rate, Action<Span<float>> fill) => new(name, new float[rate], rate) { Fill = fill };

    /// <summary>Reads a WAV file of 8, 16, 24 or 32 bits. For use with <see cref="Assets.Load"/>.</summary>
    public static AudioClip FromFile(string path) => WavFile.Read(Path.GetFileNameWithoutExtension(path), File.ReadAllBytes(path));

    public override string ToString() => Name;
}
