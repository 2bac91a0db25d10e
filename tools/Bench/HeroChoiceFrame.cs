namespace Pellwicks.Tovrin.Bench;

/// <summary>A frame of the first screen, with its heroes in pictures of their own, as machines without a graphics card draw it.</summary>
internal static class HeroChoiceFrame
{
    public static void MeasureInWindow(Figures figures)
    {
        using var app = new App(new() { Title = "Hero Choice", HasWindow = true, FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        GameStart.Begin(app);
        app.Screen.VSync = false;
        app.Graphics.QualityLevel = 0;
        app.Graphics.Samples = 1;
        app.Graphics.RenderScale = 1f;

        var frame = FrameTimes.Measure(app);
        figures.Add("hero_choice_draw_calls", frame.DrawCalls, "calls");
        figures.Add("hero_choice_frame_ms", frame.Microseconds / 1000, "ms");
        figures.Add("hero_choice_drawn_bytes", frame.Bytes, "bytes");
    }
}
