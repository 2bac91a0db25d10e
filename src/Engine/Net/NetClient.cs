/*
 * Takes a client from connecting to a running copy of the host's session. Once connected it sends
 * Hello with the payload; Welcome brings its id and starts the clock, and Synchronized completes
 * the joining. Receive moves the clock, takes in messages through Handle and shows placements
 * slightly in the past, while Tick sends probes and flushes the queue. Failures and goodbyes end
 * in Lose, which shuts the manager down.
 */
namespace Tarnu.Engine;

/// <summary>A client's side of a session: asks to be admitted, then mirrors the host's objects and clock.</summary>
internal sealed class NetClient(NetworkManager manager, NetworkTransport transport) : NetSide(manager, transport)
{
    /// <summary>
    /// Counted from Hello until Synchronized, so it covers the arrival of the first objects as well
    /// as the host's answer.
    /// </summary>
    private const double ApprovalSeconds = 10;
    private const int QuickProbes = 6; // the first ones leave with every tick
    private const double ProbeSeconds = 0.25;
    private const double ShownTicksLate = 2.5; // room for one lost placement

    private readonly NetLink link = new(transport, NetworkTransport.ServerClientId);
    private readonly ServerClock clock = new();
    /// <summary>
    /// Nobody until Welcome arrives; IsWelcome rests on this.
    /// </summary>
    private ulong clientId = NetworkManager.Nobody;
    /// <summary>
    /// Null until Hello is queued. It starts the time limit, and answers to probes from before it
    /// are refused.
    /// </summary>
    private double? askedAt;
    private double nextProbe;
    private double shownTime; // the moment of the host's clock at which placements are shown

    public override ulong LocalClientId => clientId;
    public override double ServerTime => clock.Now;

    /// <summary>Admitted, and in possession of every object.</summary>
    public bool IsSynchronized { get; private set; }

    private bool IsWelcome => clientId != NetworkManager.Nobody;

    public override void Receive()
    {
        // The clock moves before messages are read, because HandlePlacement uses the shown time
        // computed from it.
        if (IsWelcome)
            clock.Advance(Clock.UnscaledTime, Clock.UnscaledDelta);
        // The maximum keeps shown time from running backwards when the clock is corrected. With
        // ticks of 0.05 seconds, the fixed part of the delay is 0.125 seconds, on top of the
        // travel time.
        shownTime = Math.Max(shownTime, clock.Now - clock.Travel - ShownTicksLate * Manager.TickSeconds);
        base.Receive();
        // While askedAt is null the comparison is false, so waiting for the connection itself does
        // not count.
        if (!IsSynchronized && Clock.UnscaledTime - askedAt > ApprovalSeconds)
            Lose(NetworkTransport.TimedOut);
        foreach (var spawned in Manager.Objects.All)
            spawned.Placement?.Show(shownTime);
    }

    public override void Tick()
    {
        // Sending a probe does not tell the clock, so the quick phase lasts until clock.Probes
        // itself reaches the limit.
        if (IsWelcome && (clock.Probes < QuickProbes || Clock.UnscaledTime >= nextProbe))
        {
            nextProbe = Clock.UnscaledTime + ProbeSeconds;
            // Unreliable, because a probe that was sent again after a loss would measure the
            // waiting too.
            Queue(Begin(NetMessage.Probe).Write(Clock.RealTime).Write((float)clock.RoundTrip), NetDelivery.Unreliable);
        }

        // Flushing comes last so that the probe leaves in the same tick.
        link.Flush();
    }

    public override void AnnounceEnd() => Manager.AnnounceDisconnected(clientId);

    public override double RoundTripTo(ulong clientId) => clientId == NetworkManager.HostClientId ? clock.RoundTrip : 0;

    public void Queue(NetBuffer message, NetDelivery delivery = NetDelivery.Reliable) => link.Queue(message, delivery);

    protected override void OnConnect(ulong peer)
    {
        // Hello is sent only once, and a repeated connect does not restart the time limit.
        if (askedAt != null)
            return;
        askedAt = Clock.UnscaledTime;
        Queue(Begin(NetMessage.Hello).Write(Manager.ProtocolVersion).Append(Manager.ConnectionPayload));
    }

    protected override void OnDisconnect(ulong peer, string reason) => Lose(reason);

    /// <summary>
    /// The order of the cases matters. Goodbye may be a refusal, and a placement may overtake the
    /// reliable messages, so both are taken before Welcome. Welcome counts once, and everything
    /// below the guard needs it. False reports a message that is malformed or out of turn.
    /// </summary>
    protected override bool Handle(ulong peer, NetMessage kind, NetBuffer message) => kind switch
    {
        NetMessage.Goodbye => HandleGoodbye(message),
        NetMessage.Placement => HandlePlacement(message),
        NetMessage.Welcome => !IsWelcome && HandleWelcome(message),
        _ when !IsWelcome => false,
        NetMessage.Members => HandleMembers(message),
        NetMessage.Synchronized => HandleSynchronized(message),
        NetMessage.ProbeAnswer => HandleProbeAnswer(message),
        NetMessage.Spawn => HandleSpawn(message),
        NetMessage.Values => HandleValues(message),
        NetMessage.Despawn => HandleDespawn(message),
        NetMessage.Call => HandleCall(message, NetworkManager.HostClientId),
        _ => false,
    };

    private bool HandleGoodbye(NetBuffer message)
    {
        var reason = message.Read<FixedText512>();
        if (message.IsComplete)
            Lose(reason.ToString());
        return message.IsComplete;
    }

    private bool HandleWelcome(NetBuffer message)
    {
        var (id, hostTime) = (message.Read<ulong>(), message.Read<double>());
        // Neither reserved id can be a client's; Nobody would also leave IsWelcome false.
        if (!message.IsComplete || id is NetworkManager.HostClientId or NetworkManager.Nobody)
            return false;
        clientId = id;
        clock.Start(hostTime, Clock.RealTime);
        return true;
    }

    private bool HandleMembers(NetBuffer message)
    {
        // The message is nothing but ids of 8 bytes, so 24 bytes are three members and 20 are
        // refused. The check comes first so that a bad message leaves the old list intact.
        if (message.Unread.Length % sizeof(ulong) != 0)
            return false;
        Members.Clear();
        while (!message.IsComplete)
            Members.Add(message.Read<ulong>());
        return true;
    }

    private bool HandleSynchronized(NetBuffer message)
    {
        if (IsSynchronized || !message.IsComplete)
            return false;
        // Set before the announcement, so that listeners already see it as true.
        IsSynchronized = true;
        Manager.AnnounceConnected(clientId);
        return true;
    }

    private bool HandleProbeAnswer(NetBuffer message)
    {
        var (sentAt, hostTime, hostWait) = (message.Read<double>(), message.Read<double>(), message.Read<float>());
        // The sending time must lie between Hello and now, and the host's wait cannot be negative.
        // Nothing else reaches the clock.
        if (!message.IsComplete || sentAt < askedAt || sentAt > Clock.RealTime || hostWait < 0f)
            return false;
        clock.Measure(sentAt, hostTime, hostWait, Clock.RealTime);
        Transport.NoteRoundTrip(NetworkTransport.ServerClientId, clock.RoundTrip);
        return true;
    }

    /// <summary>
    /// Ids must rise from spawn to spawn, which also refuses duplicates. The template is a position
    /// in Manager.Templates, so host and client need the same list in the same order.
    /// </summary>
    private bool HandleSpawn(NetBuffer message)
    {
        var (id, template, owner, isPlayer) = (message.ReadCompact(), message.Read<byte>(), message.ReadCompact(), message.Read<bool>());
        var (position, rotation) = (message.Read<Vector3>(), message.Read<Quaternion>());
        if (message.IsRefused || id <= Manager.Objects.LastId || id == NetworkManager.Nobody || template >= Manager.Templates.Count)
            return false;

        // Identity, teleports and values are filled in before BeginLife, so the object starts with
        // its full state. Teleports are read before the values because they come first in the
        // message.
        var replica = Manager.Instantiate(Manager.Templates[template], position, rotation);
        (replica.Id, replica.OwnerClientId, replica.IsPlayerObject) = (id, owner, isPlayer);
        replica.Placement?.SerializeTeleports(message);
        if (!replica.ReadValues(message, replica.AllVariables))
        {
            // The half-read replica is removed without ever beginning its life.
            replica.Owner.Destroy();
            return false;
        }

        replica.BeginLife();
        return true;
    }

    private bool HandleValues(NetBuffer message)
    {
        var (id, which) = (message.ReadCompact(), message.ReadCompact());
        // Values for an object that is already gone are accepted and dropped; an id that was never
        // spawned is an error.
        return !message.IsRefused && (Manager.Objects.Find(id)?.ReadValues(message, which) ?? WasSpawned(id));
    }

    // Placements are unreliable, and may overtake the spawn of their object.
    private bool HandlePlacement(NetBuffer message) => Manager.Objects.Find(message.ReadCompact()) is { } target
        ? target.Placement?.Receive(message, shownTime) ?? false
        : !message.IsRefused;

    private bool HandleDespawn(NetBuffer message)
    {
        var id = message.ReadCompact();
        if (!message.IsComplete || !WasSpawned(id))
            return false;
        // An object that has already gone is no error, so a second despawn does nothing.
        Manager.Objects.Find(id)?.Despawn();
        return true;
    }

    private void Lose(string reason)
    {
        // Keeps the first reason when another loss is reported during shutdown.
        if (Manager.IsShuttingDown)
            return;
        // Set before Shutdown, so that it can be read while the session ends.
        Manager.DisconnectReason = reason;
        Manager.Shutdown();
    }
}
