namespace Tarnu.Engine;

/// <summary>What the last frame cost to draw.</summary>
public struct FrameStatistics
{
    public int DrawCalls;

    /// <summary>Material slots that were seen.</summary>
    public int Records;

    public int Triangles;

    /// <summary>Processor time of our own code from the scene to the OpenGL calls, without the time inside them.</summary>
    public double PrepareMs;

    /// <summary>From the first look at the scene to the last OpenGL call. A driver may go on working after it.</summary>
    public double FrameMs;

    /// <summary>
    /// The graphics card's own time for the scene of an earlier frame, or 0 when none has become known since the last one. It is
    /// measured while <see cref="GraphicsSystem.TimesScene"/> is set, and ends before the window, which may wait for the display.
    /// </summary>
    public double SceneMs;
}
