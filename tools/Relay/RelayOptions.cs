/*
 * Turns the command line into an immutable record, beginning with the defaults and replacing one
 * value for each pair of name and value. When an option is repeated, the last one counts. Wrong
 * input ends in a FormatException, which Main reports with exit code 2.
 */
namespace Pellwicks.Tovrin.Relay;

internal sealed record RelayOptions
{
    public int Port { get; private init; } = 7443;
    public string Name { get; private init; } = "localhost";
    public string? CertificateFile { get; private init; }
    public string? KeyFile { get; private init; }

    public string DataFolder { get; private init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Tarnu", "TovrinRelay");

    /// <exception cref="FormatException">Says which option is wrong.</exception>
    public static RelayOptions Read(string[] arguments)
    {
        var options = new RelayOptions();
        foreach (var pair in arguments.Chunk(2))
        {
            // A name without a value at the end is a chunk of one, which matches no pair and
            // throws. So does port 70000, since ushort ends at 65535.
            options = pair switch
            {
                ["--port", var text] when ushort.TryParse(text, out var port) => options with { Port = port },
                ["--name", var name] when Uri.CheckHostName(name) != UriHostNameType.Unknown => options with { Name = name },
                ["--data", { Length: > 0 } folder] => options with { DataFolder = folder },
                ["--certificate", { Length: > 0 } file] => options with { CertificateFile = file },
                ["--key", { Length: > 0 } file] => options with { KeyFile = file },
                _ => throw new FormatException($"\"{string.Join(' ', pair)}\" is not an option with a valid value."),
            };
        }

        // True when both are missing or both are given.
        return (options.CertificateFile == null) == (options.KeyFile == null)
            ? options
            : throw new FormatException("--certificate and --key go together.");
    }
}
