/*
 * Starts the relay from the command line and keeps it up until a stop signal. The arguments become
 * options, the options decide whether a certificate is loaded or made, and the server listens with
 * it. One line on standard output then gives the start options for the players' games. The exit
 * code is 0 after help or a normal end, 2 for wrong arguments and 1 for a start that fails in a
 * foreseen way.
 */
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Pellwicks.Tovrin.Relay;

internal static class Program
{
    private const string Help = """
        Passes the messages of internet rooms between their players, and prints the options that they start the game with.
          --port N             listen on this port, 7443 without it; 0 takes a free one
          --name HOST          the name or address under which players reach this machine, localhost without it
          --data DIR           where the certificate that is made at the first start is kept
          --certificate FILE   use this certificate instead (PEM, with its chain)
          --key FILE           its key (PEM)
          --help               show this
        """;

    private static async Task<int> Main(string[] arguments)
    {
        // Looked for before the options are read, as Read takes names with values and would refuse
        // a lone --help.
        if (arguments.Contains("--help"))
        {
            Console.WriteLine(Help);
            return 0;
        }

        try
        {
            var options = RelayOptions.Read(arguments);
            var certificate = options is { CertificateFile: { } file, KeyFile: { } key }
                ? RelayCertificate.Load(file, key)
                : RelayCertificate.LoadOrCreate(options.DataFolder, options.Name);
            await using var server = await RelayServer.StartAsync(address: null, options.Port, certificate);
            // Comes after the start, because with port 0 the real port is known only then.
            Console.WriteLine($"--relay {server.UrlFor(options.Name)} --relay-fingerprint {certificate.Fingerprint}");
            await server.WaitForStopSignalAsync();
            return 0;
        }
        catch (FormatException fault)
        {
            Console.Error.WriteLine($"{fault.Message} See --help.");
            return 2;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or CryptographicException
            or NotSupportedException or SocketException)
        {
            Console.Error.WriteLine($"The relay cannot start: {fault.Message}");
            return 1;
        }
    }
}
