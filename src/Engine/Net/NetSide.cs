namespace Tarnu.Engine;

/// <summary>What host and client have in common for the length of one session: the border at which packets become messages.</summary>
internal abstract class NetSide(NetworkManager manager, NetworkTransport transport)
{
    private const int MostEventsPerFrame = 4096; // a flood must not hold the frame
    private const int DropsLoggedInFull = 5;
    private const double DropLogSeconds = 10;

    private readonly NetBuffer packet = new();
    private readonly NetBuffer incoming = new();
    private readonly NetBuffer outgoing = new();
    private double nextDropLine;

    /// <summary>Everybody in the session, the host first.</summary>
    public List<ulong> Members { get; } = [];

    public NetworkTransport Transport => transport;
    public int DroppedMessages { get; private set; }
    public bool HasTransportFailed { get; private set; }

    public abstract ulong LocalClientId { get; }
    public abstract double ServerTime { get; }

    protected NetworkManager Manager => manager;
    protected Clock Clock => manager.Clock;

    /// <summary>Starts a message, which must be queued before the next is begun.</summary>
    public NetBuffer Begin(NetMessage kind) => outgoing.BeginWriting().Write(kind);

    public virtual void Receive()
    {
        var hasFailed = false;
        for (var i = 0; i < MostEventsPerFrame && !manager.IsShuttingDown; i++)
        {
            var next = transport.PollEvent();
            if (next.Kind == TransportEventKind.Nothing)
                break;
            if (next.Kind == TransportEventKind.Connect)
                OnConnect(next.Peer);
            else if (next.Kind == TransportEventKind.Data)
                Unpack(next.Peer, next.Payload.Span);
            else if (next.Kind == TransportEventKind.Disconnect)
                OnDisconnect(next.Peer, next.Reason ?? "");
            else
                hasFailed = true; // what came before the failure may still say why
        }

        if (hasFailed && !manager.IsShuttingDown)
        {
            HasTransportFailed = true;
            manager.Shutdown();
        }
    }

    /// <summary>Sends what has gathered since the last tick.</summary>
    public abstract void Tick();

    /// <summary>Tells the game of everybody who is lost with the session.</summary>
    public abstract void AnnounceEnd();

    public abstract double RoundTripTo(ulong clientId);

    protected abstract void OnConnect(ulong peer);

    protected abstract void OnDisconnect(ulong peer, string reason);

    /// <summary>False for a message that must be dropped. It has changed nothing then.</summary>
    protected abstract bool Handle(ulong peer, NetMessage kind, NetBuffer message);

    protected bool HandleCall(NetBuffer message, ulong sender)
    {
        var (id, index) = (message.ReadCompact(), message.Read<byte>());
        if (manager.Objects.Find(id) is not { } target)
            return !message.IsRefused && WasSpawned(id);
        return index < target.Calls.Count && target.Calls[index].Receive(message, sender);
    }

    /// <summary>Messages cross despawns all the time. That is nobody's fault.</summary>
    protected bool WasSpawned(ulong objectId) => objectId > 0 && objectId <= manager.Objects.LastId;

    private void Unpack(ulong peer, ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length > NetworkTransport.LargestReliablePacket)
        {
            Drop(peer, null);
            return;
        }

        packet.BeginReading(bytes);
        while (!packet.IsComplete && !manager.IsShuttingDown)
        {
            if (!packet.TryTake((int)Math.Min(packet.ReadCompact(), int.MaxValue), out var message))
            {
                Drop(peer, null);
                return;
            }

            var kind = incoming.BeginReading(message).Read<NetMessage>();
            try
            {
                if (incoming.IsRefused || !Handle(peer, kind, incoming))
                    Drop(peer, kind);
            }
            catch (Exception fault)
            {
                manager.App.Log.Fault(fault, manager); // of the game's handler; the other messages still count
            }
        }
    }

    private void Drop(ulong peer, NetMessage? kind)
    {
        if (++DroppedMessages > DropsLoggedInFull && Clock.UnscaledTime < nextDropLine)
            return;
        nextDropLine = Clock.UnscaledTime + DropLogSeconds;
        manager.App.Log.Warning($"[Network] dropped={kind?.ToString() ?? "Packet"} peer={peer} count={DroppedMessages}");
    }
}
