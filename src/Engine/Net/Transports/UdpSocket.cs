using System.Buffers;
using System.Collections.Concurrent;
using System.Net;
using System.Text;
using LiteNetLib;

namespace Tarnu.Engine;

/// <summary>
/// One open port and its connections. LiteNetLib's own threads send, resend, keep alive and receive, so a stalled game loses
/// nobody. They also run the handlers, which only queue: the library's own queue has no bound.
/// </summary>
internal sealed class UdpSocket
{
    private const int MostConnections = 32;
    private const int MostFragments = 128; // enough for the largest packet; a peer must not make us hold more
    private const int MostReasonBytes = 512;
    private const int MostWaitingBytes = 1024 * 1024; // from one peer: what a host sends its guest in a minute
    private const int EventBytes = 100; // what each packet takes up beside its payload
    private const int ResendMs = 100; // the default grows with the library's own round trip, which loss inflates: that held events back for a second
    private const int PingMs = 250; // the library takes over a changed interval only with its pings
    private const int LastSendMs = 40;
    private const int LingerMs = 1500;

    private readonly NetManager library;
    private readonly bool accepts;
    private readonly Dictionary<ulong, NetPeer> peers = [];
    private readonly ConcurrentQueue<(TransportEvent Event, NetPeer Peer, byte[]? Rented)> events = [];
    private readonly ArrayPool<byte> buffers = ArrayPool<byte>.Create(); // the shared one allocates when arrays change threads
    private int connections; // also those whose end still waits to be read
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
        library = new(listener)
        {
            AutoRecycle = true, UnsyncedEvents = true, ReceivePollingTime = 5000, PingInterval = PingMs, MaxFragmentsCount = MostFragments,
        };
    }

    public ushort Port => (ushort)library.LocalPort;

    private static ReadOnlySpan<byte> Key => "\u0006\0Tarnu"u8; // as the library writes a text, which older copies of the game send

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

    /// <summary>
    /// Copies that are sent before an answer can be there bridge a loss sooner. On a thin line, where answers queue, they would clog
    /// it for good.
    /// </summary>
    public void NoteRoundTrip(ulong peer, double seconds)
    {
        if (seconds == 0 || !peers.TryGetValue(peer, out var target))
            return; // nothing was measured yet
        var answers = ((Inbox)target.Tag).Answers;
        answers.Note(seconds);
        target.ResendFixedDelay = answers.IsLineThin && seconds * 1000 > ResendMs ? (float)seconds * 1000 : ResendMs;
    }

    public TransportEvent Poll()
    {
        if (lent != null)
            buffers.Return(lent);
        lent = null;
        while (events.TryDequeue(out var next))
        {
            (var arrival, var peer, lent) = next;
            switch (arrival.Kind)
            {
                case TransportEventKind.Connect:
                    peers[arrival.Peer] = peer;
                    return arrival;
                case TransportEventKind.Data:
                    Interlocked.Add(ref ((Inbox)peer.Tag).WaitingBytes, -SizeOf(lent!));
                    return arrival;
                default:
                    Interlocked.Decrement(ref connections);
                    if (peers.Remove(arrival.Peer) || !accepts) // a host's game may have ended it already
                        return arrival;
                    break;
            }
        }

        return default;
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

    private static int SizeOf(byte[] rented) => rented.Length + EventBytes;

    private void OnRequest(ConnectionRequest request)
    {
        // A host that closes leaves its callers to whoever opens the port next.
        if (accepts && closing == null && connections < MostConnections && request.Data.GetRemainingBytesSpan().SequenceEqual(Key))
            request.Accept();
        else
            request.RejectForce(); // a gentler refusal holds memory for every address that a stranger makes up
    }

    private void OnConnected(NetPeer peer)
    {
        (peer.ResendFixedDelay, peer.ResendRttMultiplier) = (ResendMs, 0);
        var inbox = new Inbox(accepts ? ++lastPeer : NetworkTransport.ServerClientId); // the library reuses its own ids
        peer.Tag = inbox;
        Interlocked.Increment(ref connections);
        events.Enqueue((new(TransportEventKind.Connect, inbox.Id), peer, null));
    }

    private void OnDisconnected(NetPeer peer, DisconnectInfo info)
    {
        var reason = info.Reason switch
        {
            _ when peer.Tag == null => NetworkTransport.ConnectFailed,
            DisconnectReason.RemoteConnectionClose when info.AdditionalData.IsNull => "",
            DisconnectReason.RemoteConnectionClose => Encoding.UTF8.GetString(info.AdditionalData.GetRemainingBytesSpan()),
            _ => NetworkTransport.TimedOut,
        };
        var id = (peer.Tag as Inbox)?.Id ?? NetworkTransport.ServerClientId;
        events.Enqueue((new(TransportEventKind.Disconnect, id, Reason: reason), peer, null));
    }

    private void OnReceived(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        if (peer.ConnectionState != ConnectionState.Connected)
            return; // dismissed, but it does not know yet, or does not care

        var inbox = (Inbox)peer.Tag;
        var payload = reader.GetRemainingBytesSpan();
        var copy = buffers.Rent(payload.Length);
        payload.CopyTo(copy);
        events.Enqueue((new(TransportEventKind.Data, inbox.Id, copy.AsMemory(0, payload.Length)), peer, copy));
        if (Interlocked.Add(ref inbox.WaitingBytes, SizeOf(copy)) > MostWaitingBytes)
            library.DisconnectPeerForce(peer);
    }

    private sealed class Inbox(ulong id)
    {
        public readonly ulong Id = id;
        public readonly AnswerTimes Answers = new();
        public int WaitingBytes;
    }

    private sealed class Quiet : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args) { }
    }
}
