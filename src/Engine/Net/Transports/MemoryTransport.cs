/*
 * Joins a host and its clients within one process, each connection being a pair of End objects
 * that point at each other, one in each transport's list. StartServer registers the transport
 * under its port, and a client's Knock looks it up there by address and port and adds an End to
 * both lists. Send puts a copy of the payload into a queue of the other side's End, and that
 * side's own PollEvent hands it out once it is due, one event a call. Created must have run before
 * any of this, since it sets the machine and the clock.
 */
namespace Tarnu.Engine;

/// <summary>The direct transport on a <see cref="MemoryLine"/>. It only queues, and every wait is on the receiver's clock.</summary>
public sealed class MemoryTransport : DirectTransport
{
    private const double ResendSeconds = 0.1;

    private readonly List<End> ends = [];
    /// <summary>
    /// The port it is registered under, which Shutdown frees even if Port has been set anew since.
    /// </summary>
    private ushort? listeningOn;
    /// <summary>
    /// Raised before use, so the first client is 1 and none gets the host's 0. Shutdown leaves it,
    /// so no id comes back.
    /// </summary>
    private ulong lastPeer;
    private double? connectingSince;
    private double nextKnock;
    private byte[]? lent; // the payload of the last event

    public override string NetworkAddress => Machine.Address;

    // Kept at hand, because the other side of a connection asks for them while its own game is the current one.
    private MemoryMachine Machine { get; set; } = null!;
    private Clock OwnClock { get; set; } = null!;

    private double Now => OwnClock.UnscaledTime;

    public override bool StartServer()
    {
        Shutdown();
        if (!Machine.Listeners.TryAdd(Port, this))
        {
            App.Log.Warning($"Port {Port} is taken.");
            return false;
        }

        listeningOn = Port;
        return true;
    }

    public override bool StartClient()
    {
        Shutdown();
        connectingSince = nextKnock = Now;
        return true;
    }

    public override void Send(ulong peer, ReadOnlySpan<byte> payload, NetDelivery delivery)
    {
        if (Find(peer) is not { Other: { IsClosed: false } other } end)
            return;
        // Counted before the loss is drawn, so a lost packet counts too.
        other.Transport.Machine.BytesReceived += payload.Length;
        // A reliable packet is queued even while the line is cut, and comes out if the cut ends
        // before a time-out.
        if (delivery == NetDelivery.Unreliable && (end.IsCut || Machine.Line.LosesPacket()))
            return;

        var copy = Machine.Line.Buffers.Rent(payload.Length);
        payload.CopyTo(copy);
        other.Deliver(new(TransportEventKind.Data, other.Peer, copy.AsMemory(0, payload.Length)), delivery, copy);
    }

    public override TransportEvent PollEvent()
    {
        if (lent != null)
            Machine.Line.Buffers.Return(lent);
        lent = null;

        // Checked before knocking: with knocks 0.5 s apart from 0 s on, the eleventh at 5 s is the
        // last.
        if (connectingSince is { } since && Now - since >= ConnectSeconds)
        {
            connectingSince = null;
            return new(TransportEventKind.Disconnect, Reason: ConnectFailed);
        }

        if (connectingSince != null && Now >= nextKnock)
            Knock();

        foreach (var end in ends)
        {
            var next = end.Next(out lent);
            // Close changes the list that this loop walks, which works only because the return
            // below leaves the loop at once.
            if (next.Kind == TransportEventKind.Disconnect)
                Close(end, tell: false);
            if (next.Kind != TransportEventKind.Nothing)
                return next;
        }

        return default;
    }

    public override void DisconnectRemoteClient(ulong peer, string reason)
    {
        if (Find(peer) is { } end)
            Close(end, tell: true);
    }

    public override void Shutdown()
    {
        while (ends.Count > 0)
            Close(ends[^1], tell: true);
        if (listeningOn is { } port)
            Machine.Listeners.Remove(port);
        (listeningOn, connectingSince) = (null, null);
    }

    public override string AddressOf(ulong peer) => Find(peer)?.Other.Transport.Machine.Address ?? "";

    protected internal override void Created() => (Machine, OwnClock) = (App.Options.Machine!, Clock);

    private void Knock()
    {
        // Set before the checks, so that a failed knock is repeated after the same wait as a lost
        // one.
        nextKnock = Now + ConnectRepeatSeconds;
        if (Machine.IsCut || Machine.Line.Find(Address, Machine) is not { IsCut: false } target
            || !target.Listeners.TryGetValue(Port, out var host) || Machine.Line.LosesPacket())
            return;

        connectingSince = null;
        var (near, far) = (new End(this, ServerClientId), new End(host, ++host.lastPeer));
        (near.Other, far.Other) = (far, near);
        ends.Add(near);
        host.ends.Add(far);
        far.Deliver(new(TransportEventKind.Connect, far.Peer), NetDelivery.Reliable);
        // With a round trip of 0.1 s the host hears of the connection after 0.05 s and the client
        // after 0.1 s.
        near.Deliver(new(TransportEventKind.Connect), NetDelivery.Reliable, ways: 2);
    }

    private End? Find(ulong peer)
    {
        foreach (var end in ends)
            if (end.Peer == peer)
                return end;
        return null;
    }

    private void Close(End end, bool tell)
    {
        ends.Remove(end);
        end.IsClosed = true;
        // The disconnect queues behind reliable packets already sent, so those are read first.
        // Without it the other side stops reading its queues and waits for its time-out.
        if (tell && !end.IsCut)
            end.Other.Deliver(new(TransportEventKind.Disconnect, end.Other.Peer), NetDelivery.Reliable);
        else
            end.Other.IsAbandoned = true;
    }

    /// <summary>One side of a connection, with what is under way to it.</summary>
    private sealed class End(MemoryTransport transport, ulong peer)
    {
        private readonly Queue<(double Due, TransportEvent Event, byte[]? Rented)> reliable = [];
        private readonly Queue<(double Due, TransportEvent Event, byte[]? Rented)> unreliable = [];
        private double lastHeard = transport.Now;

        public End Other = null!;
        public bool IsClosed;

        /// <summary>The other side has gone without disconnecting; only the time-out will show it.</summary>
        public bool IsAbandoned;

        public MemoryTransport Transport => transport;
        public ulong Peer => peer;
        public bool IsCut => transport.Machine.IsCut || Other.Transport.Machine.IsCut;

        public void Deliver(TransportEvent arrival, NetDelivery delivery, byte[]? rented = null, int ways = 1)
        {
            var line = transport.Machine.Line;
            var due = transport.Now + ways * line.RoundTripSeconds / 2;
            // Two losses in a row add 0.2 s. Loss must stay below 1, or this would never end.
            while (delivery == NetDelivery.Reliable && line.LosesPacket())
                due += ResendSeconds;
            (delivery == NetDelivery.Reliable ? reliable : unreliable).Enqueue((due, arrival, rented));
        }

        public TransportEvent Next(out byte[]? rented)
        {
            rented = null;
            if (IsCut || IsAbandoned)
            {
                var isLost = transport.Now - lastHeard >= transport.DisconnectTimeoutMs / 1000.0;
                return isLost ? new(TransportEventKind.Disconnect, peer, Reason: TimedOut) : default;
            }

            // Each poll of an intact line counts as hearing the peer, so one that merely sends
            // nothing never times out.
            lastHeard = transport.Now;
            // Only the heads are compared, so a late reliable packet holds up those behind it but
            // no unreliable ones. An empty queue counts as due at the end of time.
            var queue = DueOf(unreliable) <= DueOf(reliable) ? unreliable : reliable;
            if (DueOf(queue) > transport.Now)
                return default;
            (_, var arrival, rented) = queue.Dequeue();
            return arrival;
        }

        private static double DueOf(Queue<(double Due, TransportEvent, byte[]?)> queue)
            => queue.TryPeek(out var first) ? first.Due : double.MaxValue;
    }
}
