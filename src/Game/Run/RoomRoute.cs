using System.Collections;

namespace Pellwicks.Tovrin.Run;

/// <summary>The rooms that a run has visited, the first one first. A value, so that comparing and copying it allocates nothing.</summary>
public readonly record struct RoomRoute : IReadOnlyList<ExpeditionRoomType>
{
    private const int BitsPerRoom = 4;

    private int Rooms { get; init; }

    public int Count { get; private init; }

    public ExpeditionRoomType this[int index] => (uint)index < (uint)Count
        ? (ExpeditionRoomType)(Rooms >> index * BitsPerRoom & (1 << BitsPerRoom) - 1)
        : throw new ArgumentOutOfRangeException(nameof(index));

    public RoomRoute Then(ExpeditionRoomType room) => new() { Rooms = Rooms | (int)room << Count * BitsPerRoom, Count = Count + 1 };

    public IEnumerator<ExpeditionRoomType> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return this[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
