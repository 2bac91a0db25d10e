namespace Pellwicks.Tovrin.Playthrough;

/// <summary>What the playthrough is asked for.</summary>
internal sealed record Options
{
    public const string Help = """
        Plays the game by pressing its inputs, and ends with a line of JSON.
          --window         play in a window, where it can be watched
          --pictures DIR   open a window and write a picture of each named moment
          --help           show this
        """;

    public bool WantsHelp { get; private init; }
    public bool HasWindow { get; private init; }
    public string? Pictures { get; private init; }

    /// <exception cref="FormatException">Says in one line which option is wrong.</exception>
    public static Options Read(ReadOnlySpan<string> arguments) => arguments switch
    {
        [] => new(),
        ["--help", ..] => new() { WantsHelp = true },
        ["--window", .. var rest] => Read(rest) with { HasWindow = true },
        ["--pictures", var folder, .. var rest] => Read(rest) with { HasWindow = true, Pictures = folder },
        ["--pictures"] => throw new FormatException("--pictures needs a folder."),
        _ => throw new FormatException($"There is no option \"{arguments[0]}\"."),
    };
}
