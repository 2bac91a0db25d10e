namespace Tarnu.Engine;

/// <summary>
/// Builds a kind of networked object, the same on every peer. Peers know it by its place in <see cref="NetworkManager.Templates"/>.
/// </summary>
public sealed record NetworkTemplate(string Name, Action<SceneObject> Build);

/// <summary>Makes an object exist on every peer. <see cref="NetworkManager.Instantiate"/> creates one.</summary>
public sealed class NetworkObject : Component
{
    private const int MostVariables = 64; // one bit each

    internal readonly List<NetworkComponent> Parts = [];
    internal readonly List<NetVariable> Variables = [];
    internal readonly List<NetCall> Calls = [];
    internal NetworkManager Manager = null!;
    internal NetworkTransform? Placement;
    internal int Template;

    /// <summary>The variables that were written since they were last sent.</summary>
    internal ulong Unsent;

    private bool isDespawning;

    /// <summary>The same on every peer, and never given twice in a session.</summary>
    public ulong Id { get; internal set; } = NetworkManager.Nobody;

    public ulong OwnerClientId { get; internal set; }
    public bool IsPlayerObject { get; internal set; }

    /// <summary>From the start of the spawn callbacks to the end of the despawn callbacks.</summary>
    public bool IsSpawned { get; private set; }

    internal ulong AllVariables => Variables.Count == MostVariables ? ulong.MaxValue : (1UL << Variables.Count) - 1;

    /// <summary>Host only. Sends the object with its present values, and runs the spawn callbacks before it returns.</summary>
    public void Spawn(ulong ownerClientId = NetworkManager.HostClientId)
    {
        if (IsSpawned || Manager.Host is not { } host)
            throw new InvalidOperationException($"Only a host spawns, and \"{Name}\" only once.");
        OwnerClientId = ownerClientId;
        host.Spawn(this);
    }

    /// <summary>Runs the despawn callbacks and destroys the object. When the host does it, every client follows.</summary>
    public void Despawn()
    {
        if (isDespawning)
            return;
        EndLife();
        Owner.Destroy();
    }

    internal void Collect()
    {
        foreach (var component in Owner.Components)
            if (component is NetworkComponent part)
                part.Join(this);
        if (Variables.Count > MostVariables)
            throw new InvalidOperationException($"\"{Name}\" has more than {MostVariables} variables. Group some in a record.");
        Placement = Get<NetworkTransform>();
    }

    internal void BeginLife()
    {
        IsSpawned = true;
        Manager.Objects.Add(this);
        foreach (var part in Parts)
            if (IsSpawned)
                Scene.Guard(part, static p => p.Spawned());
    }

    internal void WriteValues(NetBuffer wire, ulong which)
    {
        for (; which != 0; which &= which - 1)
            Variables[BitOperations.TrailingZeroCount(which)].Write(wire);
    }

    /// <summary>Takes all values of a message or none. Notices come when all are in place.</summary>
    internal bool ReadValues(NetBuffer wire, ulong which)
    {
        if ((which & ~AllVariables) != 0)
            return false;
        for (var rest = which; rest != 0; rest &= rest - 1)
            Variables[BitOperations.TrailingZeroCount(rest)].Read(wire);
        if (!wire.IsComplete)
            return false;

        for (var rest = which; rest != 0; rest &= rest - 1)
            Variables[BitOperations.TrailingZeroCount(rest)].Accept();
        for (var rest = which; rest != 0 && IsSpawned; rest &= rest - 1)
            Variables[BitOperations.TrailingZeroCount(rest)].Announce();
        return true;
    }

    // An object that is being destroyed is turned off first, while the despawn callbacks can still ask it everything.
    protected internal override void TurnedOff()
    {
        if (Owner.ActiveSelf && Owner.Parent == null)
            EndLife();
    }

    protected internal override void Destroyed() => EndLife();

    private void EndLife()
    {
        if (!IsSpawned || isDespawning)
            return;
        isDespawning = true;
        foreach (var part in Parts)
            Scene.Guard(part, static p => p.Despawned());
        Manager.Host?.AnnounceDespawn(this);
        Manager.Objects.Remove(this);
        IsSpawned = false;
    }
}
