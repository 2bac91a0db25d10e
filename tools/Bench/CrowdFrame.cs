/*
 * Opens a window, fills its scene with the crowd and reports the medians that FrameTimes finds
 * after its warm-up, with frame times turned from microseconds into milliseconds.
 */
namespace Pellwicks.Tovrin.Bench;

/// <summary>Draws the <see cref="Crowd"/> in a window.</summary>
internal static class CrowdFrame
{
    public static void Measure(Figures figures)
    {
        using var app = PlainWindow.Open("Crowd");
        using var entered = app.Enter();
        app.Scene.Create<Crowd>("Crowd");

        var frame = FrameTimes.Measure(app);
        figures.Add("crowd_draw_calls", frame.DrawCalls, "calls");
        figures.Add("crowd_prepare_ms", frame.PrepareMs, "ms");
        figures.Add("crowd_frame_ms", frame.Microseconds / 1000, "ms");
        figures.Add("crowd_bytes", frame.Bytes, "bytes");
    }
}
