namespace Pellwicks.Tovrin.Bench;

/// <summary>Draws the <see cref="Crowd"/> in a window, at the level that machines without a graphics card play at.</summary>
internal static class CrowdFrame
{
    public static void Measure(Figures figures)
    {
        using var app = new App(new() { Title = "Crowd", HasWindow = true, FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        app.Screen.VSync = false;
        app.Graphics.QualityLevel = 0;
        app.Graphics.Samples = 1;
        app.Scene.Create<Crowd>("Crowd");

        var frame = FrameTimes.Measure(app);
        figures.Add("crowd_draw_calls", frame.DrawCalls, "calls");
        figures.Add("crowd_prepare_ms", frame.PrepareMs, "ms");
        figures.Add("crowd_frame_ms", frame.Microseconds / 1000, "ms");
        figures.Add("crowd_bytes", frame.Bytes, "bytes");
    }
}
