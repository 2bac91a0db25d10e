using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>The spawned objects of one peer.</summary>
internal sealed class NetworkObjects
{
    private readonly List<NetworkObject> inOrder = [];
    private readonly Dictionary<ulong, NetworkObject> byId = [];

    /// <summary>The highest id so far. A message for a lower one that is missing just came late.</summary>
    public ulong LastId { get; private set; }

    /// <summary>In the order of spawning.</summary>
    public ReadOnlySpan<NetworkObject> All => CollectionsMarshal.AsSpan(inOrder);

    public NetworkObject? Find(ulong id) => byId.GetValueOrDefault(id);

    public void Add(NetworkObject spawned)
    {
        inOrder.Add(spawned);
        byId.Add(spawned.Id, spawned);
        LastId = spawned.Id;
    }

    public void Remove(NetworkObject despawned)
    {
        inOrder.Remove(despawned);
        byId.Remove(despawned.Id);
    }

    public void DespawnOwnedBy(ulong clientId)
    {
        foreach (var owned in inOrder.FindAll(candidate => candidate.OwnerClientId == clientId))
            owned.Despawn();
    }

    public void DespawnAll()
    {
        foreach (var spawned in inOrder.ToArray())
            spawned.Despawn();
        LastId = 0;
    }
}
