namespace Pellwicks.Tovrin.Settings;

/// <summary>Preference writes that wait until the store takes them all. A later write of a key replaces the earlier one.</summary>
public sealed class SettingsWriteQueue(Action flushAction)
{
    private readonly Action flush = flushAction ?? throw new ArgumentNullException(nameof(flushAction));
    private readonly Dictionary<string, Action> pending = []; // emptied only as a whole, so it keeps the order of entry

    public bool HasPending => PendingCount > 0;
    public int PendingCount => pending.Count;

    /// <summary>The type name of the last failure, empty after a success.</summary>
    public string LastErrorType { get; private set; } = "";

    /// <summary>Queues one key's write and tries everything that waits. False when it has to wait on.</summary>
    public bool Write(string key, Action write)
    {
        if (string.IsNullOrEmpty(key))
            throw new ArgumentException("Setting key required.", nameof(key));
        ArgumentNullException.ThrowIfNull(write);
        pending[key] = write;
        return Retry();
    }

    public bool Retry()
    {
        if (!HasPending)
            return true;
        try
        {
            foreach (var write in pending.Values)
                write();
            flush();
        }
        catch (Exception fault)
        {
            LastErrorType = fault.GetType().Name;
            return false;
        }

        pending.Clear();
        LastErrorType = "";
        return true;
    }
}
