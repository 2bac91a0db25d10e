namespace Tarnu.Engine;

/// <summary>The devices that can capture sound.</summary>
public interface IMicrophones
{
    /// <summary>Their names, as they are now.</summary>
    string[] List();

    /// <summary>Begins to capture one channel, of which the last second is kept.</summary>
    /// <exception cref="IOException">The device is gone, in use or forbidden.</exception>
    /// <exception cref="NotSupportedException">It cannot capture in this format.</exception>
    ISoundCapture Open(string name, int rate);
}

/// <summary>An open microphone. It captures until it is disposed.</summary>
public interface ISoundCapture : IDisposable
{
    /// <summary>Samples that were captured and not read yet.</summary>
    int Available { get; }

    /// <summary>Takes the oldest samples; no more than are available.</summary>
    void Read(Span<short> samples);
}
