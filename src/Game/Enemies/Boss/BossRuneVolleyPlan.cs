using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// One volley of a boss's runes: up to four lanes over the ground. The first lanes aim at heroes, the others only press the party.
/// It travels with the enemy's action, and to a new host.
/// </summary>
public struct BossRuneVolleyPlan : IEquatable<BossRuneVolleyPlan>
{
    public const int MaximumDirections = 4;
    public const int MaximumTargets = 3;

    private const int FixedSize = 2 + 12 * (MaximumDirections + MaximumTargets) + (8 + 1 + 4) * MaximumTargets;
    private const int LongestUserId = 61; // bytes

    /// <summary>Room for any volley in bytes.</summary>
    public const int LargestSize = FixedSize + LongestUserId * MaximumTargets;

    [InlineArray(MaximumDirections)]
    private struct Lanes
    {
        private Vector3 first;
    }

    [InlineArray(MaximumTargets)]
    private struct Targets
    {
        private Target first;
    }

    private record struct Target(Vector3 Point, ulong ClientId, HeroRoleId Role, string? UserId);

    private Lanes directions;
    private Targets targets;

    public byte DirectionCount { get; set; }

    /// <summary>How many of the lanes aim at heroes.</summary>
    public byte TargetCount { get; set; }

    // A number beyond the last lane or target means the last one.

    public readonly Vector3 GetDirection(int index) => directions[Slot(index, MaximumDirections)];

    public void SetDirection(int index, Vector3 value) => directions[Slot(index, MaximumDirections)] = value;

    /// <summary>Where the target stood when the volley was planned.</summary>
    public readonly Vector3 GetTargetPoint(int index) => targets[Slot(index, MaximumTargets)].Point;

    /// <summary>Whose hero it is, or the largest number when it is no other player's.</summary>
    public readonly ulong GetTargetClientId(int index) => targets[Slot(index, MaximumTargets)].ClientId;

    public readonly HeroRoleId GetTargetRole(int index) => targets[Slot(index, MaximumTargets)].Role;

    public readonly string GetTargetUserId(int index) => targets[Slot(index, MaximumTargets)].UserId ?? "";

    public void SetTarget(int index, Vector3 point, ulong clientId, HeroRoleId role, string? stableUserId)
        => targets[Slot(index, MaximumTargets)] = new(point, clientId, role, Fitting(stableUserId));

    /// <summary>Writes the volley as it goes over the network, and answers its length.</summary>
    /// <param name="into">At least <see cref="LargestSize"/> long.</param>
    public readonly int Write(Span<byte> into)
    {
        into[0] = DirectionCount;
        into[1] = TargetCount;
        var at = 2;
        foreach (var direction in directions)
            Put(into, direction);
        foreach (var target in targets)
            Put(into, target.Point);
        foreach (var target in targets)
        {
            BinaryPrimitives.WriteUInt64LittleEndian(into[at..], target.ClientId);
            at += 8;
        }

        foreach (var target in targets)
            into[at++] = (byte)target.Role;
        foreach (var target in targets)
        {
            var length = Encoding.UTF8.GetBytes(target.UserId ?? "", into[(at + 4)..]);
            BinaryPrimitives.WriteInt32LittleEndian(into[at..], length);
            at += 4 + length;
        }

        return at;

        void Put(Span<byte> bytes, Vector3 value)
        {
            BinaryPrimitives.WriteSingleLittleEndian(bytes[at..], value.X);
            BinaryPrimitives.WriteSingleLittleEndian(bytes[(at + 4)..], value.Y);
            BinaryPrimitives.WriteSingleLittleEndian(bytes[(at + 8)..], value.Z);
            at += 12;
        }
    }

    /// <summary>
    /// Reads a received volley. False for one that no host writes: cut short, with counts out of range, points that are not finite or
    /// a name that is too long.
    /// </summary>
    /// <param name="length">How many bytes belonged to it.</param>
    public static bool TryRead(ReadOnlySpan<byte> bytes, out BossRuneVolleyPlan plan, out int length)
    {
        plan = default;
        length = 0;
        if (bytes.Length < FixedSize || bytes[0] > MaximumDirections || bytes[1] > MaximumTargets || bytes[1] > bytes[0])
            return false;

        var read = new BossRuneVolleyPlan { DirectionCount = bytes[0], TargetCount = bytes[1] };
        var points = bytes[2..];
        var owners = points[(12 * (MaximumDirections + MaximumTargets))..];
        var roles = owners[(8 * MaximumTargets)..];
        var at = 2 + 12 * (MaximumDirections + MaximumTargets) + 9 * MaximumTargets;
        for (var i = 0; i < MaximumDirections; i++)
        {
            if (!TryGet(points, i, out var direction))
                return false;
            read.SetDirection(i, direction);
        }

        for (var i = 0; i < MaximumTargets; i++)
        {
            if (!TryGet(points, MaximumDirections + i, out var point) || bytes.Length < at + 4)
                return false;
            var textLength = BinaryPrimitives.ReadInt32LittleEndian(bytes[at..]);
            at += 4;
            if (textLength is < 0 or > LongestUserId || bytes.Length < at + textLength)
                return false;
            var role = (HeroRoleId)Math.Min((int)roles[i], HeroRoleCatalog.All.Count - 1);
            var owner = BinaryPrimitives.ReadUInt64LittleEndian(owners[(8 * i)..]);
            read.SetTarget(i, point, owner, role, Encoding.UTF8.GetString(bytes.Slice(at, textLength)));
            at += textLength;
        }

        plan = read;
        length = at;
        return true;

        static bool TryGet(ReadOnlySpan<byte> points, int index, out Vector3 value)
        {
            var from = points[(12 * index)..];
            value = new(BinaryPrimitives.ReadSingleLittleEndian(from), BinaryPrimitives.ReadSingleLittleEndian(from[4..]),
                BinaryPrimitives.ReadSingleLittleEndian(from[8..]));
            return Maths.IsFinite(value);
        }
    }

    public readonly bool Equals(BossRuneVolleyPlan other)
    {
        if (DirectionCount != other.DirectionCount || TargetCount != other.TargetCount)
            return false;
        for (var i = 0; i < MaximumDirections; i++)
            if (!Same(directions[i], other.directions[i]))
                return false;
        for (var i = 0; i < MaximumTargets; i++)
            if (!Same(targets[i].Point, other.targets[i].Point)
                || targets[i] with { Point = default } != other.targets[i] with { Point = default })
                return false;
        return true;
    }

    public override readonly bool Equals(object? other) => other is BossRuneVolleyPlan plan && Equals(plan);

    public override readonly int GetHashCode() => HashCode.Combine(DirectionCount, TargetCount); // the points compare with a tolerance

    public static bool operator ==(BossRuneVolleyPlan a, BossRuneVolleyPlan b) => a.Equals(b);

    public static bool operator !=(BossRuneVolleyPlan a, BossRuneVolleyPlan b) => !a.Equals(b);

    private static int Slot(int index, int count) => (uint)index < (uint)count ? index : count - 1;

    /// <summary>The part of a name that goes over the network: whole letters only.</summary>
    private static string? Fitting(string? userId)
    {
        if (string.IsNullOrWhiteSpace(userId))
            return null;
        while (Encoding.UTF8.GetByteCount(userId) > LongestUserId)
            userId = userId[..^(char.IsLowSurrogate(userId[^1]) ? 2 : 1)];
        return userId;
    }

    private static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= 1e-10f;
}
