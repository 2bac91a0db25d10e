namespace Tarnu.Engine;

internal enum NetRoute { OwnerToHost, AnyoneToHost, HostToOwner, HostToClients }

/// <summary>What an object needs of its remote calls, whatever they carry.</summary>
public abstract class NetCall
{
    internal byte Index;

    /// <summary>False when the sender may not make this call, or its arguments are not acceptable.</summary>
    internal abstract bool Receive(NetBuffer wire, ulong sender);
}

/// <summary>A remote call. Its argument is one plain value or one record.</summary>
public sealed class NetCall<T> : NetCall where T : struct
{
    private readonly NetworkComponent component;
    private readonly NetRoute route;
    private readonly NetDelivery delivery;
    private readonly Action<T, ulong> handler;

    internal NetCall(NetworkComponent component, NetRoute route, NetDelivery delivery, Action<T, ulong> handler)
        => (this.component, this.route, this.delivery, this.handler) = (component, route, delivery, handler);

    private bool GoesToHost => route is NetRoute.OwnerToHost or NetRoute.AnyoneToHost;

    /// <summary>Leaves with the next tick. A call of the host to itself runs at once.</summary>
    public void Send(T arguments)
    {
        if (component.NetworkObject is not { IsSpawned: true, Manager: var manager } target)
        {
            component.App.Log.Error($"A remote call of {component.GetType().Name} was dropped: the object is not spawned.");
            return;
        }

        if (!MayBeSentBy(manager.LocalClientId))
            throw new InvalidOperationException($"This peer may not make a call {route} on \"{target.Name}\".");

        if (manager.Host is not { } host)
        {
            manager.Client!.Queue(Write(manager.Client, arguments), delivery);
        }
        else if (GoesToHost || (route == NetRoute.HostToOwner && component.IsOwner))
        {
            handler(arguments, NetworkManager.HostClientId);
        }
        else
        {
            if (delivery == NetDelivery.Reliable)
                host.SendValues(target); // the handler finds what was written before the call
            host.Queue(Write(host, arguments), delivery, only: route == NetRoute.HostToOwner ? target.OwnerClientId : null);
        }
    }

    internal override bool Receive(NetBuffer wire, ulong sender)
    {
        var arguments = wire.Read<T>();
        var isForThisPeer = GoesToHost ? component.IsServer : route == NetRoute.HostToClients || component.IsOwner;
        if (!wire.IsComplete || !isForThisPeer || !MayBeSentBy(sender))
            return false;
        handler(arguments, sender);
        return true;
    }

    private bool MayBeSentBy(ulong clientId) => route switch
    {
        NetRoute.AnyoneToHost => true,
        NetRoute.OwnerToHost => clientId == component.OwnerClientId,
        _ => clientId == NetworkManager.HostClientId,
    };

    private NetBuffer Write(NetSide side, T arguments)
        => side.Begin(NetMessage.Call).WriteCompact(component.NetworkObjectId).Write(Index).Write(arguments);
}
