using System.Runtime.CompilerServices;

namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// One volley of a boss's runes: up to four lanes over the ground. The first lanes aim at heroes, the others only press the party.
/// It travels with the enemy's action, and to a new host.
/// </summary>
public struct BossRuneVolleyPlan : INetRecord<BossRuneVolleyPlan>
{
    public const int MaximumDirections = 4;
    public const int MaximumTargets = 3;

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

    private record struct Target
    {
        public Vector3 Point;
        public ulong ClientId;
        public byte Role;
        public FixedText64 UserId;
    }

    public byte DirectionCount;

    /// <summary>How many of the lanes aim at heroes.</summary>
    public byte TargetCount;

    private Lanes directions;
    private Targets targets;

    [UnscopedRef]
    public readonly ReadOnlySpan<Vector3> Directions => directions[..DirectionCount];

    // A number beyond the last lane or target means the last one.

    public readonly Vector3 GetDirection(int index) => directions[Slot(index, MaximumDirections)];

    public void SetDirection(int index, Vector3 value) => directions[Slot(index, MaximumDirections)] = value;

    /// <summary>Where the target stood when the volley was planned.</summary>
    public readonly Vector3 GetTargetPoint(int index) => targets[Slot(index, MaximumTargets)].Point;

    /// <summary>Whose hero it is, or the largest number when it is no other player's.</summary>
    public readonly ulong GetTargetClientId(int index) => targets[Slot(index, MaximumTargets)].ClientId;

    public readonly HeroRoleId GetTargetRole(int index) => WireRole.Clamped(targets[Slot(index, MaximumTargets)].Role);

    public readonly string GetTargetUserId(int index) => targets[Slot(index, MaximumTargets)].UserId.ToString();

    public void SetTarget(int index, Vector3 point, ulong clientId, HeroRoleId role, string? stableUserId)
        => targets[Slot(index, MaximumTargets)] = new()
        {
            Point = point, ClientId = clientId, Role = (byte)role, UserId = string.IsNullOrWhiteSpace(stableUserId) ? null : stableUserId,
        };

    /// <summary>Whether a lane aims at this player's hero.</summary>
    public readonly bool AimsAt(ulong clientId)
    {
        for (var i = 0; i < TargetCount; i++)
            if (GetTargetClientId(i) == clientId)
                return true;
        return false;
    }

    public void Serialize(NetBuffer wire)
    {
        wire.Value(ref DirectionCount);
        wire.Value(ref TargetCount);
        wire.Require(DirectionCount <= MaximumDirections && TargetCount <= MaximumTargets && TargetCount <= DirectionCount);
        foreach (ref var direction in directions)
            wire.Value(ref direction);
        foreach (ref var target in targets)
            wire.Value(ref target.Point);
        foreach (ref var target in targets)
            wire.Value(ref target.ClientId);
        foreach (ref var target in targets)
            wire.Value(ref target.Role);
        foreach (ref var target in targets)
            wire.Value(ref target.UserId);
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

    private static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= 1e-10f;
}
