/*
 * Carries network traffic over one current UdpSocket, which StartServer opens on Port and
 * StartClient on port 0. Sending, flushing and polling go to that socket and do nothing while
 * there is none. StartClient only begins to look up the address; PollEvent connects once the
 * lookup has ended, so a client must be polled to connect. Shutdown moves the current socket into
 * a closing one, so that a new start need not wait for the old socket to finish.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Tarnu.Engine;

/// <summary>The direct transport over UDP.</summary>
public sealed class UdpTransport : DirectTransport
{
    private UdpSocket? socket;
    private UdpSocket? closing;
    private Task<IPAddress[]>? resolving;

    /// <summary>That of a card which leads on to a router, if there is one: virtual networks mostly don't.</summary>
    public override string NetworkAddress => NetworkInterface.GetAllNetworkInterfaces()
        .Where(static card => card is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
        .Select(static card => card.GetIPProperties())
        .OrderByDescending(static card => card.GatewayAddresses.Count > 0)
        .SelectMany(static card => card.UnicastAddresses, static (_, address) => address.Address)
        .FirstOrDefault(static address => address.AddressFamily == AddressFamily.InterNetwork, IPAddress.Loopback).ToString();

    public override bool StartServer()
    {
        Shutdown();
        closing?.CloseAtOnce(); // it may hold the port
        socket = Open(Port, accepts: true);
        // Port takes the number the socket reports, which tells the caller more than a requested 0
        // would.
        if (socket != null)
            Port = socket.Port;
        return socket != null;
    }

    public override bool StartClient()
    {
        Shutdown();
        socket = Open(port: 0, accepts: false);
        if (socket != null)
            resolving = Resolve(Address);
        return socket != null;
    }

    public override void Send(ulong peer, ReadOnlySpan<byte> payload, NetDelivery delivery) => socket?.Send(peer, payload, delivery);

    public override void Flush() => socket?.Flush();

    public override TransportEvent PollEvent()
    {
        // Result cannot block here, because the pattern tests IsCompleted first.
        if (resolving is { IsCompleted: true, Result: var found })
        {
            resolving = null;
            if (found.Length == 0 || Port == 0)
                return new(TransportEventKind.Disconnect, Reason: ConnectFailed);
            socket!.Connect(new(Array.Find(found, a => a.AddressFamily == AddressFamily.InterNetwork) ?? found[0], Port));
        }

        return socket?.Poll() ?? default;
    }

    public override void NoteRoundTrip(ulong peer, double seconds) => socket?.NoteRoundTrip(peer, seconds);

    public override void DisconnectRemoteClient(ulong peer, string reason) => socket?.Disconnect(peer, reason);

    public override void Shutdown()
    {
        // Forgetting the lookup keeps a late answer for the old address from connecting the next
        // socket.
        resolving = null;
        if (socket == null)
            return;
        // There is room for one closing socket, so an earlier one is cut off before its place is
        // taken.
        closing?.CloseAtOnce();
        (closing, socket) = (socket, null);
        closing.BeginClosing();
    }

    public override string AddressOf(ulong peer) => socket?.AddressOf(peer) ?? "";

    protected internal override void Destroyed()
    {
        Shutdown();
        closing?.WaitUntilClosed(); // the program may end next, and the peers should know
    }

    private UdpSocket? Open(ushort port, bool accepts)
    {
        var opened = UdpSocket.TryOpen(port, accepts, DisconnectTimeoutMs, ConnectRepeatSeconds, ConnectSeconds);
        if (opened == null)
            App.Log.Warning($"UDP port {port} could not be opened. Another program may be using it.");
        return opened;
    }

    /// <summary>The addresses of a name, looked up off the game's thread. None for an unknown name.</summary>
    private static async Task<IPAddress[]> Resolve(string name)
    {
        try
        {
            // A lookup slower than ConnectSeconds ends as a TimeoutException and so as an empty
            // array, which PollEvent reports as ConnectFailed.
            return await Dns.GetHostAddressesAsync(name).WaitAsync(TimeSpan.FromSeconds(ConnectSeconds)).ConfigureAwait(false);
        }
        catch (Exception fault) when (fault is SocketException or ArgumentException or TimeoutException)
        {
            return [];
        }
    }
}
