namespace Pellwicks.Tovrin.Enemies;

/// <summary>Vevi Vavedi's prism, a sweep of four lanes or a cage of four turning walls: where it hits, and where it is safe.</summary>
public static class PrismGeometry
{
    public const int Lines = 4;
    public const float FloorMargin = 0.9f; // kept from a breaking floor

    private const float SweepInnerRadius = 1.35f;
    private const float CageHalfExtent = 3.7f;
    private const float CageWallLength = 6.6f; // shorter than the side, so that the corners stay open
    private const float CageRotationDegrees = 48f;
    private const float FirstTurnDegrees = 22.5f;
    private const float TurnDegreesPerPattern = 17f;
    private const float TurnDegreesPerPhase = 11.25f;
    private const float NearestSafeDistance = 3.6f;
    private const float FarthestSafeDistance = 4.8f;
    private const float CompanionSafeDistance = 4.35f;
    private const float InnerEscapeRadius = 0.55f;
    private const float EscapeReserve = 0.35f;

    /// <summary>Every pattern and every phase turns the next prism a little further, so that no place stays safe.</summary>
    public static Vector3 PrismSweepDirection(Vector3 facing, int patternStep, int phase)
        => BossRuneVolleyGeometry.Flatten(facing)
            .Turned(patternStep * TurnDegreesPerPattern + (phase - 1) * TurnDegreesPerPhase + FirstTurnDegrees);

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

    /// <summary>One of the four safe places between the lanes of a sweep, about as far from the boss as the player is.</summary>
    public static Vector3 SweepSafePosition(Vector3 center, Vector3 sweepDirection, Vector3 playerPosition, int index)
        => center + BossRuneVolleyGeometry.Flatten(sweepDirection).Turned(45f + 90f * index)
            * Math.Clamp(Vectors.FlatDistance(center, playerPosition), NearestSafeDistance, FarthestSafeDistance);

    /// <summary>The index of the <see cref="SweepSafePosition"/> that is nearest to the player.</summary>
    public static int NearestSweepSafeIndex(Vector3 center, Vector3 sweepDirection, Vector3 playerPosition)
    {
        var nearest = 0;
        for (var i = 1; i < Lines; i++)
            if (DistanceTo(i) < DistanceTo(nearest))
                nearest = i;
        return nearest;

        float DistanceTo(int index) => Vector3.Distance(SweepSafePosition(center, sweepDirection, playerPosition, index), playerPosition);
    }

    /// <summary>On which side of the middle a place lies.</summary>
    public static string QuadrantOf(Vector3 place, Vector3 center) => (place.X >= center.X, place.Z >= center.Z) switch
    {
        (true, true) => "NE",
        (true, false) => "SE",
        (false, true) => "NW",
        _ => "SW",
    };

    /// <summary>Where a companion of this role is safe. Null when the attack is no prism.</summary>
    public static Vector3? SafetyPosition(NetworkEnemyAction attack, Vector3 center, Vector3 direction, HeroRoleId role)
    {
        switch (attack)
        {
            case NetworkEnemyAction.BossPrismSweep: // between two lanes
                var degrees = role switch { HeroRoleId.Zidu => 45f, HeroRoleId.Nox => -45f, _ => 135f };
                return center + direction.Turned(degrees) * CompanionSafeDistance;
            case NetworkEnemyAction.BossPrismCage: // inside, close to the boss
                var (side, along) = role switch { HeroRoleId.Zidu => (-0.75f, -0.25f), HeroRoleId.Nox => (0.75f, 0.25f), _ => (0f, 0.25f) };
                return center + direction.Turned(90f) * side + direction * along;
            default:
                return null;
        }
    }

    /// <summary>A way out when the usual safe place of a sweep lies in a breaking floor.</summary>
    public static bool TrySelectPrismSweepFloorEscape(
        Vector3 center, Vector3 direction, Vector3 preferred, Vector3 current, Vector3 floorCenter, float floorRadius,
        out Vector3 destination)
    {
        destination = preferred;
        var outward = (preferred - center).Flat();
        var danger = floorRadius + FloorMargin;
        if (direction.Flat().LengthSquared() < 0.0001f || outward.LengthSquared() < 0.0001f
            || !HostileAttackGeometry.InsideCircle(preferred, floorCenter, danger))
            return false;

        foreach (var candidate in (ReadOnlySpan<Vector3>)[center + Vector3.Normalize(outward) * InnerEscapeRadius, center])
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

        var reach = EnemyAttackCatalog.Get(NetworkEnemyAction.BossPrismSweep).Reach(phase: 1); // all phases reach alike
        for (var i = 0; i < Lines; i++)
        {
            PrismSweepLane(center, direction, i, out var origin, out var lane);
            if (HostileAttackGeometry.SegmentIntersectsLine(current, candidate, origin, lane, reach.Length, reach.HalfWidth, EscapeReserve))
                return false;
        }
        return true;
    }
}
