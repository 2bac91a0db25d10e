namespace Pellwicks.Tovrin.Bench;

/// <summary>A frame of a game without window and without objects: what the loop itself costs.</summary>
internal static class EmptyFrame
{
    public static void Measure(Figures figures)
    {
        using var app = new App(new() { FixedStep = 1f / 60f, Seed = 1 });
        figures.Add("empty_frame_us", FrameTimes.Measure(app).Microseconds, "us");
    }
}
