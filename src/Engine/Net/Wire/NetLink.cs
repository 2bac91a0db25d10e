namespace Tarnu.Engine;

/// <summary>The first byte of a message. A packet is a row of messages, each behind its length.</summary>
internal enum NetMessage : byte
{
    Hello, Probe, Call,                                    // a client may send these, and only a call goes both ways
    Welcome, Members, Synchronized, Goodbye, ProbeAnswer,
    Spawn, Values, Placement, Despawn,
}

/// <summary>The way to one peer: collects the messages of a tick into few packets.</summary>
internal sealed class NetLink(NetworkTransport transport, ulong peer)
{
    private const int LengthBytes = 3; // at most, for messages below 2 MB

    private readonly NetBuffer reliable = new();
    private readonly NetBuffer unreliable = new();

    public ulong Peer => peer;

    public void Queue(NetBuffer message, NetDelivery delivery = NetDelivery.Reliable)
    {
        var (packet, limit) = delivery == NetDelivery.Reliable
            ? (reliable, NetworkTransport.LargestReliablePacket)
            : (unreliable, NetworkTransport.LargestUnreliablePacket);
        var size = message.Written.Length + LengthBytes;
        if (size > limit)
            throw new InvalidOperationException($"A message of {size} bytes is too long to be sent {delivery}.");
        if (packet.Written.Length + size > limit)
            Send(packet, delivery);
        packet.WriteCompact((ulong)message.Written.Length).Append(message.Written);
    }

    /// <summary>Sends a message that measures time, and so cannot wait for the tick.</summary>
    public void SendAtOnce(NetBuffer message)
    {
        Queue(message, NetDelivery.Unreliable);
        Send(unreliable, NetDelivery.Unreliable);
        transport.Flush();
    }

    public void Flush()
    {
        Send(unreliable, NetDelivery.Unreliable); // first, so that a state is there before the event that refers to it
        Send(reliable, NetDelivery.Reliable);
    }

    private void Send(NetBuffer packet, NetDelivery delivery)
    {
        if (packet.Written.Length > 0)
            transport.Send(peer, packet.Written, delivery);
        packet.BeginWriting();
    }
}
