namespace Tarnu.Engine;

/// <summary>What an object needs of its variables, whatever they hold.</summary>
public abstract class NetVariable
{
    internal NetworkObject? Object;
    internal ulong Bit;

    internal abstract void Write(NetBuffer wire);

    /// <summary>Reads a value aside. It counts only when the whole message has proved good.</summary>
    internal abstract void Read(NetBuffer wire);

    internal abstract void Accept();

    internal abstract void Announce();
}

/// <summary>A value that the host writes and every peer reads.</summary>
public sealed class NetVariable<T> : NetVariable where T : struct
{
    private readonly bool isEvent;
    private T current;
    private T aside; // what was just read; once that is accepted, the value before it

    internal NetVariable(T initial, bool isEvent) => (current, this.isEvent) = (initial, isEvent);

    /// <summary>With the previous and the current value, on every peer. The host is told inside the write.</summary>
    public event Action<T, T>? Changed;

    /// <summary>An equal write changes nothing. One before the spawn travels with it and raises no notice.</summary>
    public T Value
    {
        get => current;
        set
        {
            if (Object is not { IsSpawned: true } spawned)
            {
                current = value;
                return;
            }

            if (spawned.Manager.Host is not { } host)
                throw new InvalidOperationException($"Only the host writes the variables of \"{spawned.Name}\". Ask it with a call.");
            if (EqualityComparer<T>.Default.Equals(current, value))
                return;

            if (isEvent && (spawned.Unsent & Bit) != 0)
                host.SendValues(spawned);
            var previous = current;
            current = value;
            spawned.Unsent |= Bit;
            Changed?.Invoke(previous, value);
        }
    }

    internal override void Write(NetBuffer wire) => wire.Value(ref current);

    internal override void Read(NetBuffer wire) => aside = wire.Read<T>();

    internal override void Accept() => (current, aside) = (aside, current);

    internal override void Announce()
    {
        try
        {
            if (!EqualityComparer<T>.Default.Equals(aside, current))
                Changed?.Invoke(aside, current);
        }
        catch (Exception fault)
        {
            Object!.App.Log.Fault(fault, Object);
        }
    }
}
