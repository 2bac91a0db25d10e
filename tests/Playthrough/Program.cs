using System.Diagnostics;
using Pellwicks.Tovrin.Playthrough;

Options options;
try
{
    options = Options.Read(args) with { Log = Console.Out };
}
catch (FormatException fault)
{
    Console.Error.WriteLine($"{fault.Message} See --help.");
    return 2;
}

if (options.WantsHelp)
{
    Console.WriteLine(Options.Help);
    return 0;
}

var record = new Record { Role = $"{options.Role}", Difficulty = $"{options.Difficulty}", Seed = options.Seed };
var watch = Stopwatch.StartNew();
var mostSeconds = options.HasWindow || options.IsRealTime ? 1200 : 300; // a machine without a graphics card takes its time to draw

// A frame that never ends would stop every check inside the loop, so the last word has a thread of its own.
using var watchdog = new Timer(_ => Environment.Exit(Close($"It was not done within {mostSeconds} s.")),
    null, TimeSpan.FromSeconds(mostSeconds), Timeout.InfiniteTimeSpan);

try
{
    if (options.IsParty)
        PlayTogether();
    else
        PlayAlone();
}
catch (Exception fault)
{
    if (fault is not (StuckException or NoWindowException))
        Console.Error.WriteLine(fault);
    return Close(fault.Message);
}

return Close(null);

void PlayTogether()
{
    using var party = new PartyPlay(options, record);
    party.Play();
}

void PlayAlone()
{
    var player = Player.Start(new() { FixedStep = 1f / 60f, Seed = 1 }, options, record.Moments);
    using (player.App)
        player.PlayAlone(record);
}

// A lost run is an honest result. Only a game that does not hold is a failure.
int Close(string? problem)
{
    lock (record)
    {
        if (problem != null)
            (record.Result, record.Reason) = ("failed", problem);
        record.RealSeconds = Math.Round(watch.Elapsed.TotalSeconds, 2);
        Console.WriteLine(record);
        return problem == null ? 0 : 1;
    }
}
