/*
 * Runs the host's end of a session, from a peer's first packet to its removal. The inherited
 * Receive polls the transport and calls OnConnect, Handle and OnDisconnect; a Hello then leads
 * through the manager's Approve to either Admit or Dismiss, and Forget cleans up after every kind
 * of departure. Changed values gather on the objects until Tick queues them and flushes each link.
 * Two lists carry the state: connections holds remote peers, approved or not, while Members holds
 * approved ids, the host's included. Messages share one outgoing buffer, so each must be queued
 * before the next is begun.
 */
namespace Tarnu.Engine;

/// <summary>The host's side of a session: admits clients, and tells them of every object.</summary>
internal sealed class NetHost(NetworkManager manager, NetworkTransport transport) : NetSide(manager, transport)
{
    private const double HelloSeconds = 6;

    /// <summary>
    /// The host has no entry here, so a lookup of its id finds nothing: its round trip is 0, its
    /// address "", and Disconnect ignores it.
    /// </summary>
    private readonly List<Connection> connections = [];
    /// <summary>
    /// Raised before use, so the first remote client gets 1 and 0 stays the host's. A refused
    /// client uses up its id too.
    /// </summary>
    private ulong lastClientId;
    private bool isApprovingItself;

    public override ulong LocalClientId => NetworkManager.HostClientId;
    public override double ServerTime => Clock.UnscaledTime;
    public int AwaitingApproval => isApprovingItself ? 1 : connections.Count(connection => !connection.IsApproved);

    /// <summary>The host is its own first client. It is asked like any other, but cannot be refused.</summary>
    public void AdmitItself()
    {
        isApprovingItself = true;
        var approval = Manager.Approve(new(LocalClientId, Manager.ConnectionPayload));
        isApprovingItself = false;
        // Only the placement in the approval is used. The host must be a member before its player
        // spawns, so that spawn handlers find it in the list.
        Members.Add(LocalClientId);
        SpawnPlayer(LocalClientId, approval);
        Manager.AnnounceConnected(LocalClientId);
    }

    public override void Receive()
    {
        // Events come first, so a Hello that is already waiting still counts before the deadline
        // is checked.
        base.Receive();
        // Backwards, because Dismiss removes the entry at i. A peer that connected at 10.0 and is
        // still unapproved goes in the first pass after 16.0.
        for (var i = connections.Count - 1; i >= 0; i--)
            if (connections[i] is { IsApproved: false } silent && Clock.UnscaledTime - silent.Since > HelloSeconds)
                Dismiss(silent, NetworkTransport.TimedOut);
    }

    public override void Tick()
    {
        foreach (var spawned in Manager.Objects.All)
        {
            SendValues(spawned);
            spawned.Placement?.Tick(this);
        }

        foreach (var connection in connections)
            connection.Link.Flush();
    }

    public override void AnnounceEnd()
    {
        // Emptied first, so that whatever the callbacks send or disconnect finds no remote peer.
        // The host, first in Members, is announced last.
        connections.Clear();
        for (var i = Members.Count - 1; i >= 0; i--)
            Manager.AnnounceDisconnected(Members[i]);
    }

    public override double RoundTripTo(ulong clientId) => OfClient(clientId)?.RoundTrip ?? 0;

    public string AddressOf(ulong clientId) => OfClient(clientId) is { } connection ? Transport.AddressOf(connection.Link.Peer) : "";

    public void Disconnect(ulong clientId, string reason)
    {
        if (OfClient(clientId) is { } connection)
            Dismiss(connection, reason);
    }

    /// <summary>To every approved client, or to only one.</summary>
    public void Queue(NetBuffer message, NetDelivery delivery = NetDelivery.Reliable, ulong? only = null)
    {
        // An unapproved connection is skipped even when it is named by only.
        foreach (var connection in connections)
            if (connection.IsApproved && (only == null || only == connection.ClientId))
                connection.Link.Queue(message, delivery);
    }

    public void Spawn(NetworkObject target)
    {
        target.Id = Manager.Objects.LastId + 1;
        // Queued before the object's life begins, so that whatever it sends from then on is queued
        // behind its spawn.
        Queue(WriteSpawn(target));
        target.BeginLife();
    }

    public void SendValues(NetworkObject target)
    {
        if (target.Unsent == 0)
            return;
        // The mask tells the reader which values follow: changes to the variables with bits 1 and
        // 4 give 5. It is cleared only after both uses.
        var message = Begin(NetMessage.Values).WriteCompact(target.Id).WriteCompact(target.Unsent);
        target.WriteValues(message, target.Unsent);
        target.Unsent = 0;
        Queue(message);
    }

    public void AnnounceDespawn(NetworkObject target)
    {
        // The last changes go ahead of the despawn, while clients still have the object to apply
        // them to.
        SendValues(target);
        Queue(Begin(NetMessage.Despawn).WriteCompact(target.Id));
    }

    protected override void OnConnect(ulong peer)
    {
        OnDisconnect(peer, ""); // a transport that gives an id again has lost its last holder
        connections.Add(new(new(Transport, peer), ++lastClientId, Clock.UnscaledTime));
    }

    protected override void OnDisconnect(ulong peer, string reason)
    {
        if (OfPeer(peer) is { } connection)
            Forget(connection, reason == NetworkTransport.TimedOut ? reason : ""); // a client's own words are of no interest
    }

    /// <summary>
    /// False makes the caller count and log a drop. That meets a second Hello from a member, and a
    /// probe or call from a peer not yet approved.
    /// </summary>
    protected override bool Handle(ulong peer, NetMessage kind, NetBuffer message) => (OfPeer(peer), kind) switch
    {
        (null, _) => true, // it was dismissed while this was under way
        ({ IsApproved: false } asking, NetMessage.Hello) => HandleHello(asking, message),
        ({ IsApproved: true } member, NetMessage.Probe) => HandleProbe(member, message),
        ({ IsApproved: true } member, NetMessage.Call) => HandleCall(message, member.ClientId),
        _ => false,
    };

    private bool HandleHello(Connection asking, NetBuffer message)
    {
        var version = message.Read<ushort>();
        if (message.IsRefused)
            return false;

        // On another version the payload is never shown to Approve. A refusal still returns true,
        // since the message itself was well formed.
        var approval = version == Manager.ProtocolVersion
            ? Manager.Approve(new(asking.ClientId, message.Unread.ToArray()))
            : ConnectionApproval.Refuse(Manager.ProtocolMismatchReason);
        if (approval.Approved)
            Admit(asking, approval);
        else
            Dismiss(asking, approval.Reason);
        return true;
    }

    private bool HandleProbe(Connection member, NetBuffer message)
    {
        var (sentAt, roundTrip) = (message.Read<double>(), message.Read<float>());
        if (!message.IsComplete || roundTrip < 0f)
            return false;
        if (member.ProbedAt == Clock.UnscaledTime)
            return true; // every answer is a packet: thousands of probes in one would overflow the transport's queue
        (member.RoundTrip, member.ProbedAt) = (roundTrip, Clock.UnscaledTime);
        Transport.NoteRoundTrip(member.Link.Peer, roundTrip);
        // The last frame's length plus the time gone in this one: 0.016 and 0.003 give 0.019. The
        // answer skips the queue, so no wait for a tick is added.
        var wait = Clock.UnscaledDelta + (float)(Clock.RealTime - Clock.UnscaledTime);
        member.Link.SendAtOnce(Begin(NetMessage.ProbeAnswer).Write(sentAt).Write(Clock.RealTime).Write(wait));
        return true;
    }

    private void Admit(Connection joining, ConnectionApproval approval)
    {
        foreach (var spawned in Manager.Objects.All)
            SendValues(spawned); // to the others; the newcomer gets them with the spawns

        // From here Queue reaches the newcomer. Any earlier, and it would get values for objects
        // whose spawns it has not seen.
        joining.IsApproved = true;
        Members.Add(joining.ClientId);
        joining.Link.Queue(Begin(NetMessage.Welcome).Write(joining.ClientId).Write(ServerTime));
        SendMembers();
        // Must precede SpawnPlayer, which queues the new player to every approved client;
        // afterwards, this loop would send that object to the newcomer twice.
        foreach (var spawned in Manager.Objects.All)
            joining.Link.Queue(WriteSpawn(spawned));
        SpawnPlayer(joining.ClientId, approval);
        // Behind the player's spawn, so that the client has its own object too when it counts as
        // synchronized.
        joining.Link.Queue(Begin(NetMessage.Synchronized));
        Manager.AnnounceConnected(joining.ClientId);
    }

    private void SpawnPlayer(ulong clientId, ConnectionApproval approval)
    {
        if (Manager.PlayerTemplate is not { } template)
            return;
        var player = Manager.Instantiate(template, approval.Position, approval.Rotation);
        // Set before Spawn, because the spawn message carries it.
        player.IsPlayerObject = true;
        player.Spawn(clientId);
    }

    private void Dismiss(Connection connection, string reason)
    {
        connection.Link.Queue(Begin(NetMessage.Goodbye).Write(new FixedText512(reason)));
        // No later tick flushes this link, as Forget takes it off the list.
        connection.Link.Flush();
        Transport.DisconnectRemoteClient(connection.Link.Peer, reason);
        Forget(connection, reason);
    }

    private void Forget(Connection connection, string reason)
    {
        // Removed first, so that the despawns and the new member list are queued only to those who
        // remain.
        connections.Remove(connection);
        // Never approved: it owns no player and was never announced, so DisconnectReason stays as
        // it was and no callback runs.
        if (!Members.Remove(connection.ClientId))
            return;
        Manager.DisconnectReason = reason;
        Manager.Objects.DespawnOwnedBy(connection.ClientId);
        SendMembers();
        Manager.AnnounceDisconnected(connection.ClientId);
    }

    private void SendMembers()
    {
        var message = Begin(NetMessage.Members);
        foreach (var id in Members)
            message.Write(id);
        Queue(message);
    }

    private NetBuffer WriteSpawn(NetworkObject target)
    {
        // The template travels as its index in the manager's list, in one byte, which is why peers
        // need the same order.
        var message = Begin(NetMessage.Spawn).WriteCompact(target.Id).Write((byte)target.Template)
            .WriteCompact(target.OwnerClientId).Write(target.IsPlayerObject).Write(target.Position).Write(target.Rotation);
        target.Placement?.SerializeTeleports(message);
        // All variables, not just the unsent ones, since the receiver knows nothing of earlier
        // changes.
        target.WriteValues(message, target.AllVariables);
        return message;
    }

    private Connection? OfPeer(ulong peer)
    {
        foreach (var connection in connections)
            if (connection.Link.Peer == peer)
                return connection;
        return null;
    }

    private Connection? OfClient(ulong clientId)
    {
        foreach (var connection in connections)
            if (connection.ClientId == clientId)
                return connection;
        return null;
    }

    /// <summary>
    /// A record compares by value, but the unique ClientId keeps Remove from hitting another entry.
    /// </summary>
    private sealed record Connection(NetLink Link, ulong ClientId, double Since)
    {
        public bool IsApproved { get; set; }

        /// <summary>As the client has measured it.</summary>
        public float RoundTrip { get; set; }

        /// <summary>The frame in which it was last answered.</summary>
        public double? ProbedAt { get; set; }
    }
}
