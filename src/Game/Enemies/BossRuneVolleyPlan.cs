using System.Runtime.CompilerServices;

namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// One volley of a boss's runes: up to four lanes over the ground. The first lanes aim at heroes, the others only press the party.
/// It travels with the enemy's action, and to a new host.
/// </summary>
public struct BossRuneVolleyPlan : IEquatable<BossRuneVolleyPlan>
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

    private record struct Target(Vector3 Point, ulong ClientId, HeroRoleId Role, string? UserId);

    private Lanes directions;
    private Targets targets;

    public byte DirectionCount { get; set; }

    /// <summary>How many of the lanes aim at heroes.</summary>
    public byte TargetCount { get; set; }

    public readonly Vector3 GetDirection(int index) => directions[index];

    public void SetDirection(int index, Vector3 value) => directions[index] = value;

    /// <summary>Where the target stood when the volley was planned.</summary>
    public readonly Vector3 GetTargetPoint(int index) => targets[index].Point;

    /// <summary>Whose hero it is, or the largest number when it is no other player's.</summary>
    public readonly ulong GetTargetClientId(int index) => targets[index].ClientId;

    public readonly HeroRoleId GetTargetRole(int index) => targets[index].Role;

    public readonly string GetTargetUserId(int index) => targets[index].UserId ?? "";

    public void SetTarget(int index, Vector3 point, ulong clientId, HeroRoleId role, string? stableUserId)
        => targets[index] = new(point, clientId, role, string.IsNullOrWhiteSpace(stableUserId) ? null : stableUserId);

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

    private static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= 1e-10f;
}
