using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>
/// A game's part in a session of one host and its clients. Messages are received before the steps of a frame, and sent after
/// its late steps, once a tick. Every query is safe while no session runs.
/// </summary>
public sealed class NetworkManager : Component
{
    public const ulong HostClientId = 0;

    /// <summary>The client id, or object id, that names nobody.</summary>
    public const ulong Nobody = ulong.MaxValue;

    internal readonly NetworkObjects Objects = new();

    private NetSide? side;
    private double nextTick;
    private bool isEnding;

    /// <summary>The host hears of every approved client, itself included; a client of its own arrival, once it has every object.</summary>
    public event Action<ulong>? ClientConnected;

    /// <summary>
    /// The host hears of every approved client that has gone; a client of its own end, a failed join included, while the objects
    /// are still there. <see cref="DisconnectReason"/> is set before.
    /// </summary>
    public event Action<ulong>? ClientDisconnected;

    /// <summary>The session has ended because its transport broke. Comes after the disconnect callbacks.</summary>
    public event Action? TransportFailed;

    /// <summary>The running game's manager.</summary>
    public static NetworkManager? Active => App.Current.Scene.First<NetworkManager>();

    public NetworkTransport? Transport { get; set; }

    /// <summary>Every kind of object that can be spawned, in the same order on every peer.</summary>
    public IReadOnlyList<NetworkTemplate> Templates { get; set; } = [];

    /// <summary>The one of <see cref="Templates"/> that is spawned for every approved client.</summary>
    public NetworkTemplate? PlayerTemplate { get; set; }

    public ushort ProtocolVersion { get; set; }

    /// <summary>What a client of another <see cref="ProtocolVersion"/> is told.</summary>
    public string ProtocolMismatchReason { get; set; } = "PROTOCOL_MISMATCH";

    public int TickRate { get; set; } = 30;

    /// <summary>What this peer shows when it asks to join.</summary>
    public byte[] ConnectionPayload { get; set; } = [];

    public Func<ApprovalRequest, ConnectionApproval> Approve { get; set; } = _ => ConnectionApproval.Admit();

    /// <summary>Hosting, joining or joined, until a shutdown is over.</summary>
    public bool IsListening => side != null;

    public bool IsHost => side is NetHost;

    /// <summary>Hosting, or admitted and in possession of every object.</summary>
    public bool IsConnected => side is NetHost or NetClient { IsSynchronized: true };

    public bool IsShuttingDown { get; private set; }

    /// <summary><see cref="Nobody"/> until approved. No id is given twice in a session.</summary>
    public ulong LocalClientId => side?.LocalClientId ?? Nobody;

    /// <summary>On every peer, the host's included.</summary>
    public ReadOnlySpan<ulong> ConnectedClientIds => CollectionsMarshal.AsSpan(side?.Members);

    /// <summary>Clients that have connected and have no answer yet, the one that is asking included.</summary>
    public int AwaitingApproval => Host?.AwaitingApproval ?? 0;

    /// <summary>Why the last connection ended: the host's words, one of the transport's reasons, or "" when the peer just closed.</summary>
    public string DisconnectReason { get; internal set; } = "";

    /// <summary>Seconds on the host's real-time clock, fixed within a frame; 0 without a session. A client's estimate never runs backwards.</summary>
    public double ServerTime => side?.ServerTime ?? 0;

    /// <summary>Messages of this session that were refused at the border.</summary>
    public int DroppedMessages => side?.DroppedMessages ?? 0;

    public NetworkObject? LocalPlayerObject => PlayerObjectOf(LocalClientId);

    internal NetHost? Host => side as NetHost;
    internal NetClient? Client => side as NetClient;
    internal double TickSeconds => 1.0 / TickRate;

    /// <summary>The host's own approval, player object and connect callback all happen inside this call.</summary>
    public bool StartHost()
    {
        if (IsListening || !Transport.Exists() || !Transport.StartServer())
            return false;
        Begin(new NetHost(this, Transport));
        Host!.AdmitItself();
        return true;
    }

    /// <summary>One of the two client callbacks tells how it went.</summary>
    public bool StartClient()
    {
        if (IsListening || !Transport.Exists() || !Transport.StartClient())
            return false;
        Begin(new NetClient(this, Transport));
        return true;
    }

    /// <summary>Sends what is queued, tells the peers and despawns. Safe inside any handler: it is over by the next frame's steps.</summary>
    public void Shutdown() => IsShuttingDown = IsListening;

    /// <summary>Host only. The client's objects are despawned, and the disconnect callback runs, before this returns.</summary>
    public void DisconnectClient(ulong clientId, string reason) => Host?.Disconnect(clientId, reason);

    /// <summary>The last measured round trip from the host to a client, or from a client to the host; 0 when there is none.</summary>
    public float RoundTripMs(ulong clientId) => (float)(side?.RoundTripTo(clientId) ?? 0) * 1000f;

    /// <summary>A client's address as the host sees it, or "".</summary>
    public string AddressOf(ulong clientId) => Host?.AddressOf(clientId) ?? "";

    public NetworkObject? FindObject(ulong objectId) => Objects.Find(objectId);

    public NetworkObject? PlayerObjectOf(ulong clientId)
    {
        foreach (var spawned in Objects.All)
            if (spawned.IsPlayerObject && spawned.OwnerClientId == clientId)
                return spawned;
        return null;
    }

    /// <summary>Builds an object on this peer alone. Write its first values, then spawn it.</summary>
    public NetworkObject Instantiate(NetworkTemplate template, Vector3 position = default, Quaternion? rotation = null)
    {
        var index = 0;
        while (index < Templates.Count && Templates[index] != template)
            index++;
        if (index == Templates.Count)
            throw new InvalidOperationException($"Add \"{template.Name}\" to the manager's templates.");

        var created = Scene.Create<NetworkObject>(template.Name);
        (created.Manager, created.Template) = (this, index);
        created.Owner.SetPlacement(position, rotation ?? Quaternion.Identity);
        template.Build(created.Owner);
        created.Collect();
        return created;
    }

    internal void Receive()
    {
        if (!IsShuttingDown)
            side?.Receive();
        if (IsShuttingDown)
            End();
    }

    internal void Send()
    {
        const double Leeway = 0.002; // frames of half a tick must not miss every other one by a hair

        if (IsShuttingDown)
        {
            End();
        }
        else if (side != null && Clock.UnscaledTime + Leeway >= nextTick)
        {
            nextTick = Math.Max(nextTick + TickSeconds, Clock.UnscaledTime);
            side.Tick();
            side.Transport.Flush();
        }
    }

    internal void AnnounceConnected(ulong clientId) => Scene.Guard(this, _ => ClientConnected?.Invoke(clientId));

    internal void AnnounceDisconnected(ulong clientId) => Scene.Guard(this, _ => ClientDisconnected?.Invoke(clientId));

    // Notifies the peers, so that they need not wait for a time-out. The game's own callbacks no longer run.
    protected internal override void Quitting() => Destroyed();

    protected internal override void Destroyed()
    {
        (ClientDisconnected, TransportFailed) = (null, null);
        Shutdown();
        End();
    }

    private void Begin(NetSide started) => (side, DisconnectReason, nextTick) = (started, "", Clock.UnscaledTime);

    private void End()
    {
        if (side is not { } ending || isEnding)
            return;
        isEnding = true;
        ending.Tick();
        ending.Transport.Shutdown();
        ending.AnnounceEnd();
        Objects.DespawnAll();
        (side, IsShuttingDown, isEnding) = (null, false, false);
        if (ending.HasTransportFailed)
            Scene.Guard(this, static manager => manager.TransportFailed?.Invoke());
    }
}
