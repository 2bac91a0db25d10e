namespace Tarnu.Engine;

/// <summary>
/// A picture that a camera of its own draws, for images of the interface. It is drawn only while one of them shows it.
/// Whoever made it disposes it.
/// </summary>
public sealed class RenderTexture(string name, int width, int height, int samples = 1) : IDisposable
{
    public string Name => name;
    public int Width { get; } = Math.Max(width, 1);
    public int Height { get; } = Math.Max(height, 1);

    /// <summary>Samples for each pixel, as far as the driver goes.</summary>
    public int Samples { get; } = samples;

    public bool IsDisposed { get; private set; }

    /// <summary>Whether it holds a picture yet.</summary>
    public bool IsDrawn => Target is { Framebuffer: not 0 };

    /// <summary>The last frame in which an image showed it.</summary>
    internal long LastShown { get; set; } = -10;

    /// <summary>Its copy in video memory.</summary>
    internal StageTarget? Target { get; set; }

    public void Dispose() => IsDisposed = true; // the graphics system frees the video memory in its next frame
}
