using System.Buffers;
using System.Net;
using System.Text;
using LiteNetLib;

namespace Tarnu.Engine;

/// <summary>
/// One open port and its connections. LiteNetLib's own threads send, resend and keep alive, so a stalled game loses nobody.
/// Its handlers only queue: an exception in one would lose the rest of the batch.
/// </summary>
internal sealed class UdpSocket
{
    private const string Key = "Tarnu";
    private const int MostConnections = 32;
    private const int MostFragments = 128; // enough for the largest packet; a peer must not make us hold more
    private const int MostReasonBytes = 512;
    private const int ResendMs = 100; // the default grows with the measured round trip, and held events back for a second
    private const int LastSendMs = 40;
    private const int LingerMs = 1500;

    private readonly NetManager library;
    private readonly bool accepts;
    private readonly Dictionary<ulong, NetPeer> peers = [];
    private readonly Queue<(TransportEvent Event, byte[]? Rented)> events = [];
    private ulong lastPeer;
    private byte[]? lent; // the payload of the last event
    private Task? closing;
    private volatile bool isHurried;

    static UdpSocket() => NetDebug.Logger = new Quiet(); // garbage from strangers would print

    private UdpSocket(bool accepts)
    {
        this.accepts = accepts;
        var listener = new EventBasedNetListener();
        listener.ConnectionRequestEvent += OnRequest;
        listener.PeerConnectedEvent += OnConnected;
        listener.PeerDisconnectedEvent += OnDisconnected;
        listener.NetworkReceiveEvent += OnReceived;
        library = new(listener) { AutoRecycle = true, ReceivePollingTime = 5000, MaxFragmentsCount = MostFragments };
    }

    public ushort Port => (ushort)library.LocalPort;

    public static UdpSocket? TryOpen(ushort port, bool accepts, int timeoutMs, double repeatSeconds, double connectSeconds)
    {
        var socket = new UdpSocket(accepts);
        socket.library.DisconnectTimeout = timeoutMs;
        socket.library.ReconnectDelay = (int)(repeatSeconds * 1000);
        socket.library.MaxConnectAttempts = (int)(connectSeconds / repeatSeconds) - 1;
        return socket.library.Start(port) ? socket : null;
    }

    public void Connect(IPEndPoint host) => library.Connect(host, Key);

    public void Send(ulong peer, ReadOnlySpan<byte> payload, NetDelivery delivery)
    {
        if (peers.TryGetValue(peer, out var target))
            target.Send(payload, delivery == NetDelivery.Reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Sequenced);
    }

    public void Flush() => library.TriggerUpdate();

    public TransportEvent Poll()
    {
        if (lent != null)
            ArrayPool<byte>.Shared.Return(lent);
        if (events.Count == 0)
            library.PollEvents();
        events.TryDequeue(out var next);
        lent = next.Rented;
        return next.Event;
    }

    /// <summary>The reason goes with the disconnect, which is repeated until confirmed. A reliable packet before it often is lost.</summary>
    public void Disconnect(ulong peer, string reason)
    {
        if (peers.Remove(peer, out var target))
            target.Disconnect(Encoding.UTF8.GetBytes(FixedText.Fit(reason, MostReasonBytes) ?? ""));
    }

    public string AddressOf(ulong peer)
        => !peers.TryGetValue(peer, out var found) ? ""
            : (found.Address.IsIPv4MappedToIPv6 ? found.Address.MapToIPv4() : found.Address).ToString();

    /// <summary>Sends what is queued, disconnects and lingers until the peers have confirmed, all off the game's thread.</summary>
    public void BeginClosing() => closing = Task.Factory.StartNew(() =>
    {
        Flush();
        if (peers.Count > 0)
            SpinWait.SpinUntil(() => isHurried, LastSendMs);
        library.DisconnectAll();
        SpinWait.SpinUntil(() => isHurried || library.GetPeersCount(ConnectionState.ShutdownRequested) == 0, LingerMs);
        library.Stop();
    }, TaskCreationOptions.LongRunning);

    public void WaitUntilClosed() => closing?.Wait();

    public void CloseAtOnce()
    {
        isHurried = true;
        WaitUntilClosed();
    }

    private void OnRequest(ConnectionRequest request)
    {
        if (accepts && library.ConnectedPeersCount < MostConnections)
            request.AcceptIfKey(Key);
        else
            request.RejectForce();
    }

    private void OnConnected(NetPeer peer)
    {
        (peer.ResendFixedDelay, peer.ResendRttMultiplier) = (ResendMs, 0);
        var id = accepts ? ++lastPeer : NetworkTransport.ServerClientId; // the library reuses its own ids
        peer.Tag = id;
        peers[id] = peer;
        events.Enqueue((new(TransportEventKind.Connect, id), null));
    }

    private void OnDisconnected(NetPeer peer, DisconnectInfo info)
    {
        var id = peer.Tag as ulong? ?? NetworkTransport.ServerClientId;
        if (!peers.Remove(id) && accepts)
            return;

        var reason = info.Reason switch
        {
            _ when peer.Tag == null => NetworkTransport.ConnectFailed,
            DisconnectReason.RemoteConnectionClose when info.AdditionalData.IsNull => "",
            DisconnectReason.RemoteConnectionClose => Encoding.UTF8.GetString(info.AdditionalData.GetRemainingBytesSpan()),
            _ => NetworkTransport.TimedOut,
        };
        events.Enqueue((new(TransportEventKind.Disconnect, id, Reason: reason), null));
    }

    private void OnReceived(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        if (peer.Tag is not ulong id)
            return;
        var payload = reader.GetRemainingBytesSpan();
        var copy = ArrayPool<byte>.Shared.Rent(payload.Length);
        payload.CopyTo(copy);
        events.Enqueue((new(TransportEventKind.Data, id, copy.AsMemory(0, payload.Length)), copy));
    }

    private sealed class Quiet : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args) { }
    }
}
