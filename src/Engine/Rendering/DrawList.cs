namespace Tarnu.Engine;

/// <summary>What instances must share to be drawn by one call.</summary>
internal struct DrawGroup
{
    public GpuMesh Mesh;
    public int Slot;
    public ShaderProgram Program;
    public bool IsMirrored;
    public bool IsWelded;

    public int Count;
    public int Start; // of its record numbers in the instance buffer
    public float Size; // of its largest body
}

/// <summary>
/// Sorts the records of one pass into groups. Groups live on from frame to frame, so that steady play allocates nothing and
/// looks up no programs.
/// </summary>
internal sealed class DrawList
{
    private const int MostGroups = 4096;

    private readonly Dictionary<ulong, int> places = [];
    private DrawGroup[] groups = new DrawGroup[64];
    private int groupCount;
    private (int Group, int Record)[] entries = new (int, int)[1024];
    private int entryCount;
    private int[] order = new int[64];
    private int orderCount;
    private ulong lastKey;
    private int lastPlace = -1;

    /// <summary>The groups to draw. Small bodies come first unless asked otherwise: they spare the large ones behind them many pixels.</summary>
    public ReadOnlySpan<int> Order => order.AsSpan(0, orderCount);

    public ref DrawGroup this[int place] => ref groups[place];

    public void Clear()
    {
        entryCount = 0;
        lastPlace = -1; // its mesh may be freed before the next frame
        if (groupCount > MostGroups)
            Forget();
        for (var i = 0; i < groupCount; i++)
            (groups[i].Count, groups[i].Size) = (0, 0f);
    }

    /// <summary>Drops all groups, because what their keys stand for has changed.</summary>
    public void Forget()
    {
        Array.Clear(groups);
        places.Clear();
        groupCount = 0;
        lastPlace = -1;
    }

    /// <summary>Finds the place of a group, or makes an empty one whose fields the caller must set.</summary>
    public int Place(ulong key, GpuMesh mesh, out bool isNew)
    {
        isNew = false;
        if (lastPlace >= 0 && lastKey == key)
            return lastPlace;
        if (!places.TryGetValue(key, out var place))
        {
            place = groupCount++;
            places.Add(key, place);
            if (place == groups.Length)
                Array.Resize(ref groups, place * 2);
        }

        // The number of a freed mesh may have gone to another one.
        isNew = groups[place].Mesh != mesh;
        groups[place].Mesh = mesh;
        (lastKey, lastPlace) = (key, place);
        return place;
    }

    public void Add(int place, int record, float size)
    {
        if (entryCount == entries.Length)
            Array.Resize(ref entries, entryCount * 2);
        entries[entryCount++] = (place, record);
        ref var group = ref groups[place];
        group.Count++;
        group.Size = MathF.Max(group.Size, size);
    }

    /// <summary>Writes the record numbers group by group and returns how many there are now.</summary>
    public int Write(ref int[] instances, int start, bool largeFirst = false)
    {
        if (instances.Length < start + entryCount)
            Array.Resize(ref instances, Math.Max(start + entryCount, instances.Length * 2));

        orderCount = 0;
        if (order.Length < groupCount)
            order = new int[groups.Length];
        for (var i = 0; i < groupCount; i++)
        {
            ref var group = ref groups[i];
            if (group.Count == 0)
                continue;
            group.Start = start;
            start += group.Count;
            group.Count = 0;
            var at = orderCount++;
            for (; at > 0 && groups[order[at - 1]].Size > group.Size; at--)
                order[at] = order[at - 1];
            order[at] = i;
        }

        if (largeFirst)
            order.AsSpan(0, orderCount).Reverse();

        foreach (var (place, record) in entries.AsSpan(0, entryCount))
        {
            ref var group = ref groups[place];
            instances[group.Start + group.Count++] = record;
        }

        return start;
    }
}
