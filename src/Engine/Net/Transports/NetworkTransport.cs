namespace Tarnu.Engine;

public enum NetDelivery
{
    /// <summary>Arrives once, in order.</summary>
    Reliable,

    /// <summary>May be lost, but never arrives after a later one.</summary>
    Unreliable,
}

public enum TransportEventKind { Nothing, Connect, Data, Disconnect, Failure }

/// <param name="Peer">Whom it concerns. For a client that is always the host.</param>
/// <param name="Payload">Of data. Valid until the next poll.</param>
/// <param name="Reason">Of a disconnect, where the transport knows one.</param>
public readonly record struct TransportEvent(
    TransportEventKind Kind, ulong Peer = 0, ReadOnlyMemory<byte> Payload = default, string? Reason = null);

/// <summary>Carries packets between a host and its clients. Only <see cref="NetworkManager"/> calls it, on the game's thread.</summary>
public abstract class NetworkTransport : Component
{
    /// <summary>The peer under which a client knows its host.</summary>
    public const ulong ServerClientId = 0;

    public const int LargestReliablePacket = 64 * 1024;
    public const int LargestUnreliablePacket = 1000;

    /// <summary>The reason of a connection that fell silent.</summary>
    public const string TimedOut = "Timeout";

    /// <summary>The reason of a connection that never came about.</summary>
    public const string ConnectFailed = "Connection attempt failed";

    /// <summary>False, with a line in the log, when it cannot listen. Every client then arrives as a connect event.</summary>
    public abstract bool StartServer();

    /// <summary>Begins to connect, without waiting. A connect, a disconnect or a failure follows.</summary>
    public abstract bool StartClient();

    /// <summary>Copies a packet, which is never empty. One for a peer that has gone is ignored.</summary>
    public abstract void Send(ulong peer, ReadOnlySpan<byte> payload, NetDelivery delivery);

    /// <summary>Nothing more is to be sent for now.</summary>
    public virtual void Flush() { }

    public abstract TransportEvent PollEvent();

    /// <summary>Tells a transport that resends by itself how long a peer's answer takes just now.</summary>
    public virtual void NoteRoundTrip(ulong peer, double seconds) { }

    /// <summary>
    /// Ends a client's connection. The reason was already sent as a reliable packet; a transport that may lose that when it
    /// disconnects passes it on by itself. No event needs to follow.
    /// </summary>
    public abstract void DisconnectRemoteClient(ulong peer, string reason);

    /// <summary>Ends every connection and tells the peers. It can be started again at once. Harmless when idle.</summary>
    public abstract void Shutdown();

    /// <summary>The address from which a peer talks, without its port, or "" where that is hidden.</summary>
    public virtual string AddressOf(ulong peer) => "";

    protected internal override void Destroyed() => Shutdown();
}
