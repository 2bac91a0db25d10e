namespace Pellwicks.Tovrin.Enemies;

// Vevi Vavedi's prism: a sweep of four lanes, and a cage of four turning walls.
public sealed partial class EnemyAgent
{
    private const float SweepInnerRadius = 1.35f;
    private const float CageHalfExtent = 3.7f;
    private const float CageWallLength = 6.6f; // shorter than the side, so that the corners stay open
    private const float CageRotationDegrees = 48f;
    private const float EscapeReserve = 0.35f;
    internal const float FloorMargin = 0.9f; // kept from a breaking floor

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

    /// <summary>Moves the walls of a cage that is being warned of.</summary>
    public static void TurnCageWarning(List<EnemyAttackTelegraph> walls, Vector3 center, Vector3 baseDirection, float progress)
    {
        for (var i = 0; i < walls.Count; i++)
        {
            PrismCageWall(center, baseDirection, i, progress, out var origin, out var direction, out _);
            walls[i].SetLinePose(origin, direction);
        }
    }

    /// <summary>Where a companion of this role is safe from the prism that the boss warns of now.</summary>
    public bool TryGetPrismSafetyPosition(HeroRoleId role, out Vector3 safetyPosition)
    {
        var (center, direction) = (CurrentPrismCenter, CurrentPrismDirection);
        switch (ActiveWarningAction)
        {
            case NetworkEnemyAction.BossPrismSweep: // between two lanes
                var degrees = role switch { HeroRoleId.Zidu => 45f, HeroRoleId.Nox => -45f, _ => 135f };
                safetyPosition = center + direction.Turned(degrees) * 4.35f;
                return true;
            case NetworkEnemyAction.BossPrismCage: // inside, close to the boss
                var (side, along) = role switch { HeroRoleId.Zidu => (-0.75f, -0.25f), HeroRoleId.Nox => (0.75f, 0.25f), _ => (0f, 0.25f) };
                safetyPosition = center + direction.Turned(90f) * side + direction * along;
                return true;
            default:
                safetyPosition = default;
                return false;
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

        var reach = EnemyAttackReach.Of(NetworkEnemyAction.BossPrismSweep, boss: true, phase: 1); // all phases reach alike
        for (var i = 0; i < PrismLines; i++)
        {
            PrismSweepLane(center, direction, i, out var origin, out var lane);
            if (HostileAttackGeometry.SegmentIntersectsLine(current, candidate, origin, lane, reach.Length, reach.HalfWidth, EscapeReserve))
                return false;
        }
        return true;
    }

    /// <summary>Every pattern and every phase turns the next prism a little further, so that no place stays safe.</summary>
    private Vector3 PrismSweepDirection()
        => BossRuneVolleyGeometry.Flatten(Forward).Turned(bossPatternStep * 17f + (BossPhase - 1) * 11.25f + 22.5f);

    private void LandPrismSweep(in EnemyAttackReach reach, float damage)
    {
        for (var i = 0; i < PrismLines; i++)
        {
            PrismSweepLane(Position, bossPrismDirection, i, out var origin, out var direction);
            Game!.DamagePartyInLine(origin, direction, reach.Length, reach.HalfWidth, damage, NetworkEnemyAction.BossPrismSweep);
            CombatVfx.BossFissure(
                ArenaFloor.Below(origin), direction, reach.Length, 0.783f, new(0.18f, 0.84f, 1f), compactDecoration: true);
        }

        RiftWardenAttackPresentation.PlayResolution(
            NetworkEnemyAction.BossPrismSweep, Position, bossPrismDirection, presentationAge: 0f);
        CombatCameraFeedback.Impulse(0.22f, 0.22f, 2.35f, 0.035f);
    }

    private void LandPrismCage(in EnemyAttackReach reach, float damage)
    {
        for (var i = 0; i < PrismLines; i++)
        {
            PrismCageWall(Position, bossPrismDirection, i, 1f, out var origin, out var direction, out var length);
            Game!.DamagePartyInLine(origin, direction, length, reach.HalfWidth, damage, NetworkEnemyAction.BossPrismCage);
            CombatVfx.BossFissure(ArenaFloor.Below(origin), direction, length, 0.725f, new(0.9f, 0.26f, 1f), compactDecoration: true);
        }

        RiftWardenAttackPresentation.PlayResolution(
            NetworkEnemyAction.BossPrismCage, Position, bossPrismDirection, presentationAge: 0f);
        GroundRing(Position, new(0.28f, 1f, 0.86f), 3.05f, 0.24f);
        CombatCameraFeedback.Impulse(0.25f, 0.26f, 2.5f, 0.04f);
    }
}
