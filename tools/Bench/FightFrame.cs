namespace Pellwicks.Tovrin.Bench;

/// <summary>A frame of the real game in the thick of a fight.</summary>
internal static class FightFrame
{
    /// <summary>One hero against a full wave.</summary>
    public static void Measure(Figures figures) => Measure(figures, "fight", boss: null);

    /// <summary>The whole party against a boss in its last phase, which summons its minions.</summary>
    public static void MeasureBoss(Figures figures) => Measure(figures, "boss", EnemyArchetype.RiftWarden);

    /// <summary>The whole party against a full wave, as a machine without a graphics card starts, and with fewer pixels.</summary>
    public static void MeasureInWindow(Figures figures)
    {
        using var app = PlainWindow.Open("Fight");
        using var entered = app.Enter();
        Fight.Begin(app, withParty: true).PlayToTheThick();

        var frame = FrameTimes.Measure(app);
        figures.Add("fight_draw_calls", frame.DrawCalls, "calls");
        figures.Add("fight_prepare_ms", frame.PrepareMs, "ms");
        figures.Add("fight_frame_ms", frame.Microseconds / 1000, "ms");
        figures.Add("fight_drawn_bytes", frame.Bytes, "bytes");

        app.Graphics.RenderScale = 0.75f;
        figures.Add("fight_frame_at_75_percent_ms", FrameTimes.Measure(app).Microseconds / 1000, "ms");
    }

    private static void Measure(Figures figures, string name, EnemyArchetype? boss)
    {
        using var app = new App(new() { FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        var fight = Fight.Begin(app, withParty: boss != null);
        if (boss is { } archetype)
            fight.CallBoss(archetype);
        var frame = FrameTimes.Measure(app);
        figures.Add($"{name}_frame_us", frame.Microseconds, "us");
        figures.Add($"{name}_bytes", frame.Bytes, "bytes");
    }
}
