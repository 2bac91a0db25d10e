namespace Pellwicks.Tovrin.Bench;

/// <summary>A frame of the real game without a window, in the thick of a fight.</summary>
internal static class FightFrame
{
    public static void Measure(Figures figures) => Measure(figures, "fight", boss: null);

    public static void MeasureBoss(Figures figures) => Measure(figures, "boss", EnemyArchetype.RiftWarden);

    private static void Measure(Figures figures, string name, EnemyArchetype? boss)
    {
        using var app = new App(new() { FixedStep = 1f / 60f, Seed = 1 });
        using var entered = app.Enter();
        var fight = Fight.Begin(app);
        if (boss is { } archetype)
            fight.CallBoss(archetype);
        var frame = FrameTimes.Measure(app);
        figures.Add($"{name}_frame_us", frame.Microseconds, "us");
        figures.Add($"{name}_bytes", frame.Bytes, "bytes");
    }
}
