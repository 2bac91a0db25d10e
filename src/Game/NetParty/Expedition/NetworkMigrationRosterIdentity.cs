/*
 * Builds a comparable name for a party of one to three members. Both factories start from an empty
 * value and feed ids to AddSorted, which keeps them in byte order. The same members therefore give
 * equal records whatever order they came in. Too many, too long or repeated ids are not reported
 * at once but leave a value for which IsValid is false, so check that before comparing.
 */
using System.Text;

namespace Pellwicks.Tovrin.NetParty;

/// <summary>Names a party by its members' user ids, in the order of their UTF-8 bytes, so that peers can tell that they mean the same one.</summary>
public record struct NetworkMigrationRosterIdentity : INetRecord<NetworkMigrationRosterIdentity>
{
    private const int Slots = 3;

    /// <summary>Above 3 when more ids were added than fit.</summary>
    public int Count;

    public FixedText64 UserId0, UserId1, UserId2;

    /// <summary>
    /// Duplicates are caught here, not when they are added: the same id twice gives Count 2 with
    /// UserId0 equal to UserId1.
    /// </summary>
    public readonly bool IsValid => Count is >= 1 and <= Slots && !UserId0.IsEmpty
        && (Count < 2 || (!UserId1.IsEmpty && UserId1 != UserId0))
        && (Count < 3 || (!UserId2.IsEmpty && UserId2 != UserId0 && UserId2 != UserId1));

    public static NetworkMigrationRosterIdentity CaptureActivePlayers()
    {
        var roster = new NetworkMigrationRosterIdentity();
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.UserId != "")
                roster.AddSorted(player.UserId);
        return roster;
    }

    /// <summary>Skips blank ids. One that is too long makes the identity invalid.</summary>
    public static NetworkMigrationRosterIdentity FromUserIds(IEnumerable<string?>? userIds)
    {
        var roster = new NetworkMigrationRosterIdentity();
        foreach (var userId in userIds ?? [])
        {
            if (string.IsNullOrWhiteSpace(userId))
                continue;
            // The limit is in UTF-8 bytes, not characters. An id over it yields Count 4 and no
            // ids, which IsValid rejects.
            if (Encoding.UTF8.GetByteCount(userId) > FixedText64.Capacity)
                return new() { Count = Slots + 1 };
            roster.AddSorted(userId);
        }

        return roster;
    }

    /// <summary>
    /// Adding b and then a gives a, b and an empty slot, because a pushes b one place on.
    /// </summary>
    public void AddSorted(FixedText64 userId)
    {
        if (Count < Slots)
        {
            // The test for Count 0 is needed because an empty slot sorts before any id, so the
            // first one would otherwise land behind it.
            if (Count == 0 || SortsBefore(userId, UserId0))
                (UserId0, UserId1, UserId2) = (userId, UserId0, UserId1);
            else if (Count == 1 || SortsBefore(userId, UserId1))
                (UserId1, UserId2) = (userId, UserId1);
            else
                UserId2 = userId;
        }

        // Goes up even when the slots are full, so a fourth id makes Count 4 and the identity
        // invalid.
        Count++;
    }

    public override readonly string ToString() => $"{Count}:{UserId0}|{UserId1}|{UserId2}";

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref Count);
        wire.Value(ref UserId0);
        wire.Value(ref UserId1);
        wire.Value(ref UserId2);
    }

    /// <summary>
    /// Comparing bytes does not depend on the culture of the machine, so peers arrive at the same
    /// order.
    /// </summary>
    private static bool SortsBefore(FixedText64 first, FixedText64 second)
        => BytesOf(first, stackalloc byte[FixedText64.Capacity]).SequenceCompareTo(BytesOf(second, stackalloc byte[FixedText64.Capacity])) < 0;

    private static Span<byte> BytesOf(FixedText64 text, Span<byte> buffer) => buffer[..Encoding.UTF8.GetBytes(text.ToString(), buffer)];
}
