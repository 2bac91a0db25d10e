namespace Pellwicks.Tovrin.Bench;

/// <summary>
/// What the interface adds to a frame in a full fight, in a window: its steps, and its drawing until everything is with the driver.
/// </summary>
internal static class HudFrame
{
    public static void Measure(Figures figures)
    {
        figures.Add("hud_ms", FullFightMs(), "ms");
        figures.Add("hud_bytes", QuietBytes(), "bytes");
    }

    private static double FullFightMs()
    {
        using var app = PlainWindow.Open("Interface");
        using var entered = app.Enter();
        Fight.Begin(app, withParty: true, withInterface: true).PlayToTheThick();

        var drawing = FrameTimes.Measure(app).InterfaceMs;
        app.IsDrawing = false;
        var steps = FrameTimes.Measure(app).Microseconds;
        app.Scene.First<TovrinRuntimeUi>()!.Owner.ActiveSelf = false;
        var others = FrameTimes.Measure(app).Microseconds;
        return drawing + Math.Max(steps - others, 0) / 1000;
    }

    /// <summary>A hero that stands in an empty room: every text is there, and none changes.</summary>
    private static double QuietBytes()
    {
        using var app = new App(new() { FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        Fight.Begin(app, withInterface: true).Rest();
        return FrameTimes.Measure(app).Bytes;
    }
}
