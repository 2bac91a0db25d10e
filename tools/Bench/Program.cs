/*
 * Runs the measurements named in the arguments, or the whole list when there are none, in the
 * order of the list and not of the arguments. They share one Figures, whose HasFailed decides
 * between exit codes 0 and 1.
 */
using Pellwicks.Tovrin.Bench;

// One small class for each scene that is measured.
(string Name, Action<Figures> Measure)[] scenes =
[
    ("start", StartTime.Measure),
    ("worst-frames", WorstFrames.Measure),
    ("empty", EmptyFrame.Measure),
    ("crowd", CrowdFrame.Measure),
    ("fight", FightFrame.Measure),
    ("boss", FightFrame.MeasureBoss),
    ("party", PartyFrame.Measure),
    ("hud", HudFrame.Measure),
    ("net", NetTick.Measure),
    ("relay", RelayDelay.Measure),
    ("fight-in-window", FightFrame.MeasureInWindow),
    ("hero-choice-in-window", HeroChoiceFrame.MeasureInWindow),
];

var names = scenes.Select(s => s.Name).ToArray();
// An unknown name ends the run with 2 before anything is measured.
if (args.Except(names).Any())
{
    Console.Error.WriteLine($"Without names everything is measured. There are: {string.Join(", ", names)}.");
    return 2;
}

var figures = new Figures();
foreach (var (name, measure) in scenes)
{
    if (args.Length > 0 && !args.Contains(name))
        continue;
    try
    {
        measure(figures);
    }
    catch (Exception fault)
    {
        // The loop goes on after a fault, so the later scenes still get their figures.
        figures.Fail(name, fault.Message);
    }
}

return figures.HasFailed ? 1 : 0;
