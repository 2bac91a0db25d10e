using Pellwicks.Tovrin.Bench;

// One small class for each scene that is measured. Names on the command line choose among them: ./bench crowd
(string Name, Action<Figures> Measure)[] scenes =
[
    ("start", StartTime.Measure),
    ("empty", EmptyFrame.Measure),
];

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
        figures.Fail(name, fault.Message);
    }
}

return figures.HasFailed ? 1 : 0;
