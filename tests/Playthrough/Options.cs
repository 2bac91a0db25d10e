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
          --help                                   show this
        """;

    public bool WantsHelp { get; private init; }
    public HeroRoleId Role { get; private init; }
    public ExpeditionDifficultyId Difficulty { get; private init; } = ExpeditionDifficultyId.Standard;
    public int Seed { get; private init; } = 1;
    public int Rooms { get; private init; } = ExpeditionRoomCatalog.TotalRooms;
    public bool IsWatched { get; private init; }
    public string? Pictures { get; private init; }
    public bool HasWindow => IsWatched || Pictures != null;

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
                "--role" => options with { Role = Named<HeroRoleId>() },
                "--difficulty" => options with { Difficulty = Named<ExpeditionDifficultyId>() },
                "--seed" => options with { Seed = Number(int.MaxValue) },
                "--rooms" => options with { Rooms = Number(ExpeditionRoomCatalog.TotalRooms) },
                _ => throw new FormatException($"There is no option \"{option}\"."),
            };

            string Next() => ++i < arguments.Length ? arguments[i] : throw new FormatException($"{option} needs a value.");

            T Named<T>() where T : struct, Enum
                => Next() is var name && Enum.TryParse<T>(name, ignoreCase: true, out var value) && !char.IsDigit(name[0]) ? value : throw Wrong();

            int Number(int most)
                => int.TryParse(Next(), CultureInfo.InvariantCulture, out var number) && number >= 1 && number <= most ? number : throw Wrong();

            FormatException Wrong() => new($"{option} cannot be \"{arguments[i]}\".");
        }

        return options;
    }
}
