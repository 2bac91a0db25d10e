namespace Tarnu.Engine;

/// <summary>A transport whose clients reach their host by address and port.</summary>
public abstract class DirectTransport : NetworkTransport
{
    protected const double ConnectRepeatSeconds = 0.5;
    protected const double ConnectSeconds = 5.5;

    /// <summary>The host's address or name, for a client. A host listens on all of its addresses.</summary>
    public string Address { get; set; } = "127.0.0.1";

    /// <summary>Where others in the local network find this machine.</summary>
    public abstract string NetworkAddress { get; }

    /// <summary>A host that asks for port 0 finds here the free one that it got.</summary>
    public ushort Port { get; set; }

    /// <summary>After this much silence a connection counts as lost.</summary>
    public int DisconnectTimeoutMs { get; set; } = 6000;

    /// <summary>Finds or adds the direct transport of an object: over UDP, or in memory for a game that is on such a line.</summary>
    public static DirectTransport On(SceneObject target) => target.Scene.App.Options.Machine == null
        ? target.GetOrAdd<UdpTransport>()
        : target.GetOrAdd<MemoryTransport>();
}
