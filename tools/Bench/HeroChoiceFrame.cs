namespace Pellwicks.Tovrin.Bench;

/// <summary>A frame of the first screen, with its heroes in pictures of their own.</summary>
internal static class HeroChoiceFrame
{
    public static void MeasureInWindow(Figures figures)
    {
        using var app = PlainWindow.Open("Hero Choice");
        using var entered = app.Enter();
        GameStart.Begin(app);

        var frame = FrameTimes.Measure(app);
        figures.Add("hero_choice_draw_calls", frame.DrawCalls, "calls");
        figures.Add("hero_choice_frame_ms", frame.Microseconds / 1000, "ms");
        figures.Add("hero_choice_drawn_bytes", frame.Bytes, "bytes");
    }
}
