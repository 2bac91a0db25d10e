#pragma warning disable CS0649 // the boss patterns follow
namespace Pellwicks.Tovrin.Enemies;

// Vevi Vavedi's prism: a sweep of four lanes, and a cage of four turning walls.
public sealed partial class EnemyAgent
{
    private const float SweepLength = 8.8f;
    private const float SweepHalfWidth = 0.58f;
    private const float SweepInnerRadius = 1.35f;
    private const float CageHalfExtent = 3.7f;
    private const float CageWallLength = 6.6f; // shorter than the side, so that the corners stay open
    private const float CageRotationDegrees = 48f;
    private const float EscapeReserve = 0.35f;

    private const int PrismLines = 4;

    private Vector3 bossPrismDirection;

    /// <summary>One of the four lanes of a sweep, from its inner end.</summary>
    public static void PrismSweepLane(Vector3 center, Vector3 baseDirection, int index, out Vector3 origin, out Vector3 direction)
    {
        direction = BossRuneVolleyGeometry.Flatten(baseDirection).Turned(90f * index);
        origin = center + direction * SweepInnerRadius;
    }

    /// <summary>One of the four walls of the cage, at a moment of its warning from 0 to 1.</summary>
    public static void PrismCageWall(
        Vector3 center, Vector3 baseDirection, int index, float progress, out Vector3 origin, out Vector3 direction, out float length)
    {
        var outward = BossRuneVolleyGeometry.Flatten(baseDirection)
            .Turned(90f * index + CageRotationDegrees * Maths.Clamp01(progress));
        direction = outward.Turned(90f);
        length = CageWallLength;
        origin = center + outward * CageHalfExtent - direction * (CageWallLength * 0.5f);
    }

    /// <summary>The nearest of the four places between the lanes of a sweep.</summary>
    /// <param name="quadrant">Where it lies: NE, SE, NW or SW.</param>
    public static Vector3 NearestPrismSweepSafePosition(
        Vector3 center, Vector3 sweepDirection, Vector3 playerPosition, out string quadrant)
    {
        var lane = BossRuneVolleyGeometry.Flatten(sweepDirection);
        var distance = Math.Clamp(Vectors.FlatDistance(center, playerPosition), 3.6f, 4.8f);
        var best = center + lane.Turned(45f) * distance;
        for (var degrees = 135f; degrees < 360f; degrees += 90f)
        {
            var candidate = center + lane.Turned(degrees) * distance;
            if (Vector3.DistanceSquared(candidate, playerPosition) < Vector3.DistanceSquared(best, playerPosition))
                best = candidate;
        }

        quadrant = (best.X >= center.X, best.Z >= center.Z) switch
        {
            (true, true) => "NE",
            (true, false) => "SE",
            (false, true) => "NW",
            _ => "SW",
        };
        return best;
    }

    /// <summary>Where a companion of this role is safe from the prism that the boss warns of now.</summary>
    public bool TryGetPrismSafetyPosition(HeroRoleId role, out Vector3 safetyPosition)
    {
        safetyPosition = default;
        return false;
    }

    /// <summary>A way out when the usual safe place of a sweep lies in a breaking floor.</summary>
    public static bool TrySelectPrismSweepFloorEscape(
        Vector3 center, Vector3 direction, Vector3 preferred, Vector3 current, Vector3 floorCenter, float floorRadius,
        out Vector3 destination)
    {
        destination = preferred;
        var outward = (preferred - center).Flat();
        var danger = floorRadius + 0.9f;
        if (direction.Flat().LengthSquared() < 0.0001f || outward.LengthSquared() < 0.0001f
            || !HostileAttackGeometry.InsideCircle(preferred, floorCenter, danger))
            return false;

        foreach (var candidate in (ReadOnlySpan<Vector3>)[center + Vector3.Normalize(outward) * 0.55f, center])
        {
            if (HostileAttackGeometry.InsideCircle(candidate, floorCenter, danger)
                || !PrismSweepEscapePathClear(center, direction, current, candidate))
                continue;
            destination = candidate;
            return true;
        }

        return false;
    }

    /// <summary>Whether a straight walk stays in the arena and away from all lanes of the sweep.</summary>
    public static bool PrismSweepEscapePathClear(Vector3 center, Vector3 direction, Vector3 current, Vector3 candidate)
    {
        if (direction.Flat().LengthSquared() < 0.0001f || candidate.Length() > TovrinGame.ArenaRadius)
            return false;

        var lane = Vector3.Normalize(direction.Flat());
        for (var i = 0; i < 4; i++, lane = lane.Turned(90f))
            if (HostileAttackGeometry.SegmentIntersectsLine(current, candidate, center + lane * SweepInnerRadius, lane,
                SweepLength - SweepInnerRadius, SweepHalfWidth, EscapeReserve))
                return false;
        return true;
    }
}
