using System.Globalization;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>What the playthrough is asked for.</summary>
internal sealed record Options
{
    public const string Help = """
        Plays an expedition by pressing the game's inputs, and ends with a line of JSON.
          --role ridu|zidu|nox                     the hero, ridu without it
          --difficulty story|standard|ascendant    standard without it
          --seed N                                 the seed of the run, 1 without it
          --rooms N                                end after N cleared rooms instead of playing to the end
          --window                                 play in a window, where it can be watched
          --pictures DIR                           write a picture of each named moment
          --worst-frames                           draw every frame in a window, and list those that cost most from the first fight on
          --players 2|3                            a host with --role and its guests, in this process; pictures are a guest's
            --lag MS                               the round trip between them
            --loss PERCENT                         the packets lost, each way
            --fault kill-host|leave-host|cut-guest|restart-guest
            --fault-at SECONDS                     when it happens after the run's start, 20 without it
          --host PLAYERS                           host a party of that size, in real time on the real network
          --join ADDRESS                           join such a party
            --relay URL --relay-fingerprint HEX    meet through a relay: the host prints "room CODE", and that is the address
          --rematch                                the party plays a second run after the first
          --counters                               adds each member's counters of enemies and heroes to the last line
          --help                                   show this
        """;

    public bool WantsHelp { get; private init; }
    public HeroRoleId Role { get; private init; }
    public ExpeditionDifficultyId Difficulty { get; private init; } = ExpeditionDifficultyId.Standard;
    public int Seed { get; private init; } = 1;
    public int Rooms { get; private init; } = ExpeditionRoomCatalog.TotalRooms;
    public bool IsWatched { get; private init; }
    public string? Pictures { get; private init; }
    public bool WantsWorstFrames { get; private init; }

    /// <summary>The size of the party that is hosted, or 1.</summary>
    public int Players { get; private init; } = 1;

    public bool IsRealTime { get; private init; }
    public string? JoinAddress { get; private init; }

    /// <summary>The options that name a relay, as the game takes them. Empty for direct play.</summary>
    public string[] Relay { get; private init; } = [];

    public int LagMs { get; private init; }
    public int LossPercent { get; private init; }
    public FaultKind? Fault { get; private init; }
    public float FaultAt { get; private init; } = 20f;
    public bool HasRematch { get; private init; }
    public bool WantsCounters { get; private init; }

    /// <summary>Where the games' log lines go.</summary>
    public TextWriter Log { get; init; } = TextWriter.Null;

    public bool IsParty => Players > 1 || IsRealTime;
    public bool HasWindow => IsWatched || WantsWorstFrames || Pictures != null;

    /// <exception cref="FormatException">Says in one line which option is wrong.</exception>
    public static Options Read(string[] arguments)
    {
        var options = new Options();
        for (var i = 0; i < arguments.Length; i++)
        {
            var option = arguments[i];
            options = option switch
            {
                "--help" => options with { WantsHelp = true },
                "--window" => options with { IsWatched = true },
                "--pictures" => options with { Pictures = Next() },
                "--worst-frames" => options with { WantsWorstFrames = true },
                "--role" => options with { Role = Named<HeroRoleId>() },
                "--difficulty" => options with { Difficulty = Named<ExpeditionDifficultyId>() },
                "--seed" => options with { Seed = Number(1, int.MaxValue) },
                "--rooms" => options with { Rooms = Number(1, ExpeditionRoomCatalog.TotalRooms) },
                "--players" => options with { Players = Number(2, NetworkSessionLauncher.MaximumPlayers) },
                "--host" => options with { Players = Number(1, NetworkSessionLauncher.MaximumPlayers), IsRealTime = true },
                "--join" => options with { JoinAddress = Next(), IsRealTime = true },
                "--relay" or "--relay-fingerprint" => options with { Relay = [.. options.Relay, option, Next()] },
                "--lag" => options with { LagMs = Number(0, 2000) },
                "--loss" => options with { LossPercent = Number(0, 50) },
                "--fault" => options with { Fault = Named<FaultKind>() },
                "--fault-at" => options with { FaultAt = Number(0f, 1000f) },
                "--counters" => options with { WantsCounters = true },
                "--rematch" => options with { HasRematch = true },
                _ => throw new FormatException($"There is no option \"{option}\"."),
            };

            string Next() => ++i < arguments.Length ? arguments[i] : throw new FormatException($"{option} needs a value.");

            T Named<T>() where T : struct, Enum
                => Next().Replace("-", "") is var name && Enum.TryParse<T>(name, ignoreCase: true, out var value)
                    && !char.IsDigit(name[0]) ? value : throw Wrong();

            T Number<T>(T least, T most) where T : INumber<T>
                => T.TryParse(Next(), CultureInfo.InvariantCulture, out var number) && number >= least && number <= most ? number : throw Wrong();

            FormatException Wrong() => new($"{option} cannot be \"{arguments[i]}\".");
        }

        if ((options.Players == 1 || options.IsRealTime) && options is not { LagMs: 0, LossPercent: 0, Fault: null })
            throw new FormatException("--lag, --loss and --fault need --players.");
        if (options is { Relay: not [], IsRealTime: false })
            throw new FormatException("--relay needs --host or --join.");
        if (options.HasRematch && (!options.IsParty || options.Rooms < ExpeditionRoomCatalog.TotalRooms))
            throw new FormatException("--rematch needs a party that plays to the end.");
        return options;
    }
}
