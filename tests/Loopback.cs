using System.Net;
using System.Net.Sockets;

namespace Pellwicks.Tovrin.Tests;

/// <summary>Tests with real sockets need the machine's loopback, which a sandbox may withhold.</summary>
public static class Loopback
{
    private static readonly Lazy<string?> Trouble = new(FindTrouble);

    /// <summary>Skips the running test, with the reason, where no connection to this machine can be made.</summary>
    public static void Require() => Assert.SkipWhen(Trouble.Value != null, $"There is no loopback network: {Trouble.Value}");

    private static string? FindTrouble()
    {
        try
        {
            using var listener = new TcpListener(IPAddress.Loopback, 0);
            listener.Start();
            using var stream = new TcpClient(AddressFamily.InterNetwork);
            stream.Connect((IPEndPoint)listener.LocalEndpoint);
            using var datagrams = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            datagrams.Send([0], (IPEndPoint)datagrams.Client.LocalEndPoint!);
            return null;
        }
        catch (SocketException fault)
        {
            return fault.Message;
        }
    }
}
