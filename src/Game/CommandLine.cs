/*
 * Turns the program's arguments into one immutable record. Read starts from the defaults and, for
 * each option it keeps, replaces the record with a changed copy, so a repeated option takes its
 * last value. Options that other code reads are checked or skipped here but leave no trace in the
 * record. The first wrong argument ends the reading with a FormatException, even after --help.
 */
using System.Globalization;

namespace Pellwicks.Tovrin;

/// <summary>What can be asked of the program when it starts. Parts of the game read their own "-tovrin..." options.</summary>
public sealed record CommandLine
{
    /// <summary>
    /// The indentation of the closing quotes is cut from each line, so no line of the text may
    /// start left of them.
    /// </summary>
    public static readonly string Help = $"""
        Tovrin {NetworkSessionLauncher.GameVersion}
          --size WIDTHxHEIGHT   play in a window of this size, whatever the settings say
          --relay URL           play internet rooms through this relay (wss://...)
          --report-server HOST  where error reports go, if the player agrees to send them
          --relay-fingerprint HEX, --report-server-fingerprint HEX
                                trust only the certificate with this SHA-256 fingerprint
          --data FOLDER         keep saves and settings there; a second copy on one machine needs its own to be another player
          --fixed-step          let every frame last 1/60 s of the game's time, however long it takes; for self-tests
          --seconds N           end after N seconds
          --picture FILE        write the last picture to a PNG file
          --help                show this
        """;

    public bool WantsHelp { get; private init; }
    /// <summary>
    /// Tells a size that was asked for from the default width and height, which are set either way.
    /// </summary>
    public bool HasSize { get; private init; }
    public bool HasFixedStep { get; private init; }
    public int Width { get; private init; } = 1280;
    public int Height { get; private init; } = 720;
    public double Seconds { get; private init; } = double.PositiveInfinity;
    public string? Picture { get; private init; }
    /// <summary>
    /// A full path, so a later change of the current directory does not move it.
    /// </summary>
    public string? DataFolder { get; private init; }

    /// <exception cref="FormatException">Says which option is wrong, in one line for the player.</exception>
    public static CommandLine Read(string[] arguments)
    {
        var line = new CommandLine();
        for (var i = 0; i < arguments.Length; i++)
        {
            var option = arguments[i];
            // Next moves i past the value, so an arm must call it once for each value it takes.
            // The "-tovrin" arm skips a single argument: a value standing apart from its option
            // would be read as an option itself.
            line = option switch
            {
                "--help" or "-h" => line with { WantsHelp = true },
                "--fixed-step" => line with { HasFixedStep = true },
                "--seconds" => line with { Seconds = Number(Next()) },
                "--picture" => line with { Picture = Next() },
                "--data" => line with { DataFolder = Next() is not "" and var folder ? Path.GetFullPath(folder) : throw Wrong("") },
                "--size" => WithSize(Next()),
                _ when ServerSetting.IsOption(option) && Next() != "" => line, // read by whoever connects
                _ when option.StartsWith("-tovrin", StringComparison.Ordinal) => line,
                _ => throw new FormatException($"There is no option \"{option}\"."),
            };

            string Next() => ++i < arguments.Length ? arguments[i] : throw new FormatException($"{option} needs a value.");

            // NaN fails the comparison with zero and is refused like a negative number; 0 passes.
            double Number(string text)
                => double.TryParse(text, CultureInfo.InvariantCulture, out var number) && number >= 0 ? number : throw Wrong(text);

            // "1920x1080" gives two parts within the ranges. "1920" gives one part and "100x1080"
            // is too narrow, so both are refused.
            CommandLine WithSize(string text)
                => text.Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height)
                    && width is >= 320 and <= 16384 && height is >= 180 and <= 16384
                    ? line with { HasSize = true, Width = width, Height = height }
                    : throw Wrong(text);

            FormatException Wrong(string text) => new($"{option} cannot be \"{text}\".");
        }

        return line;
    }
}
