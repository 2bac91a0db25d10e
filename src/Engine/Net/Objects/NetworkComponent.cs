namespace Tarnu.Engine;

/// <summary>
/// A component of a networked object that shares variables and calls with its copies on the other peers. Declare variables
/// as field initialisers, all in one file, and calls in the constructor: their order is their identity.
/// </summary>
public abstract class NetworkComponent : Component
{
    // Field initialisers cannot reach their instance. They run just before this constructor, which collects what they made.
    [ThreadStatic] private static List<NetVariable>? declared;

    private readonly List<NetVariable> variables = declared ?? [];
    private readonly List<NetCall> calls = [];

    protected NetworkComponent() => declared = null;

    /// <summary>Null until the template has built the object, and for a component that was added without one.</summary>
    public NetworkObject? NetworkObject { get; private set; }

    public bool IsSpawned => NetworkObject is { IsSpawned: true };
    public ulong NetworkObjectId => NetworkObject?.Id ?? NetworkManager.Nobody;
    public ulong OwnerClientId => NetworkObject?.OwnerClientId ?? NetworkManager.HostClientId;

    /// <summary>Spawned, and this peer is the host.</summary>
    public bool IsServer => IsSpawned && Manager!.IsHost;

    /// <summary>Spawned, and this peer owns it.</summary>
    public bool IsOwner => IsSpawned && Manager!.LocalClientId == OwnerClientId;

    /// <inheritdoc cref="NetworkManager.ServerTime"/>
    public double ServerTime => Manager?.ServerTime ?? 0;

    /// <inheritdoc cref="NetworkObject"/>
    public NetworkManager? Manager => NetworkObject?.Manager;

    /// <summary>Seconds since a moment on the host's clock, never below 0.</summary>
    public float AgeOf(double serverTime) => (float)Math.Max(ServerTime - serverTime, 0);

    /// <summary>Seconds until a moment on the host's clock, never below 0. Without a session nothing remains.</summary>
    public float ServerRemaining(double expiry) => IsSpawned ? (float)Math.Max(expiry - ServerTime, 0) : 0f;

    /// <summary>On every peer, with the host's values and placement in place. Calls are allowed.</summary>
    protected internal virtual void Spawned() { }

    /// <summary>On every peer, before the object is destroyed. Owner, values and placement are intact.</summary>
    protected internal virtual void Despawned() { }

    /// <summary>A value that the host writes and everybody reads. Clients get the last value of each tick.</summary>
    protected static NetVariable<T> Variable<T>(T initial = default) where T : struct => Declare(new NetVariable<T>(initial, isEvent: false));

    /// <summary>A variable of which clients get every value, also one that is overwritten within its tick.</summary>
    protected static NetVariable<T> EventVariable<T>() where T : struct => Declare(new NetVariable<T>(default, isEvent: true));

    /// <summary>A call that only the object's owner can make.</summary>
    protected NetCall<T> OwnerToHost<T>(Action<T> handler, NetDelivery delivery = NetDelivery.Reliable) where T : struct
        => Declare<T>(NetRoute.OwnerToHost, delivery, (arguments, _) => handler(arguments));

    /// <summary>A call that every peer can make. The handler also learns the sender's client id.</summary>
    protected NetCall<T> AnyoneToHost<T>(Action<T, ulong> handler, NetDelivery delivery = NetDelivery.Reliable) where T : struct
        => Declare(NetRoute.AnyoneToHost, delivery, handler);

    protected NetCall<T> HostToOwner<T>(Action<T> handler) where T : struct
        => Declare<T>(NetRoute.HostToOwner, NetDelivery.Reliable, (arguments, _) => handler(arguments));

    /// <summary>A call to every client but the host itself.</summary>
    protected NetCall<T> HostToClients<T>(Action<T> handler) where T : struct
        => Declare<T>(NetRoute.HostToClients, NetDelivery.Reliable, (arguments, _) => handler(arguments));

    internal void Join(NetworkObject target)
    {
        NetworkObject = target;
        target.Parts.Add(this);
        foreach (var variable in variables)
        {
            (variable.Object, variable.Bit) = (target, 1UL << target.Variables.Count);
            target.Variables.Add(variable);
        }

        foreach (var call in calls)
        {
            call.Index = (byte)target.Calls.Count;
            target.Calls.Add(call);
        }
    }

    private static NetVariable<T> Declare<T>(NetVariable<T> variable) where T : struct
    {
        (declared ??= []).Add(variable);
        return variable;
    }

    private NetCall<T> Declare<T>(NetRoute route, NetDelivery delivery, Action<T, ulong> handler) where T : struct
    {
        var call = new NetCall<T>(this, route, delivery, handler);
        calls.Add(call);
        return call;
    }
}
