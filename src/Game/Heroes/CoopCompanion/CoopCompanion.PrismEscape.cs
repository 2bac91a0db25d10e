/*
 * Finds the place to run to while a boss warns of its prism. Step asks TryGetBossHazardPosition in
 * each step, and the first living boss that offers a safe place decides. For a sweep,
 * UpdatePrismEscape may put a detour around a breaking floor in place of the boss's own choice.
 */
namespace Pellwicks.Tovrin.Heroes;

// Running from a boss's prism.
public sealed partial class CoopCompanion
{
    /// <summary>A way out of a sweep whose safe place lies on a breaking floor. It holds while neither of them changes.</summary>
    private readonly record struct PrismEscape(
        EnemyAgent Boss, int Warning, int FloorSequence, Vector3 Center, Vector3 Direction, Vector3 Destination);

    /// <summary>
    /// Null means that the boss's own place holds. Step reads it too, and doesn't push the
    /// companion away from others while a route is set.
    /// </summary>
    private PrismEscape? prismEscape;

    /// <summary>Where to run, while a boss warns of its prism.</summary>
    private bool TryGetBossHazardPosition(TovrinGame game, out Vector3 position)
    {
        position = default;
        foreach (var boss in game.Enemies)
        {
            if (!boss.IsAlive() || !boss.IsBoss || !boss.TryGetPrismSafetyPosition(Role.Id, out position))
                continue;
            if (boss.CurrentWarningAction == NetworkEnemyAction.BossPrismSweep)
                UpdatePrismEscape(game, boss, position);
            else
                prismEscape = null;
            position = prismEscape?.Destination ?? position;
            return true;
        }

        prismEscape = null;
        return false;
    }

    private void UpdatePrismEscape(TovrinGame game, EnemyAgent boss, Vector3 preferred)
    {
        var hasFloor = game.TryGetBossFloorHazard(out var floorCenter, out var floorRadius, out var floorSequence);
        var (center, direction) = (boss.CurrentPrismCenter, boss.CurrentPrismDirection);
        // A kept route stays as long as boss, warning and prism are the same, the way from here is
        // clear, and the floor either is gone or has the same number and doesn't cover the
        // destination.
        if (prismEscape is { } kept && kept.Boss == boss && kept.Warning == boss.CurrentWarningPresentationRevision
            && IsSame(kept.Center, center) && IsSame(kept.Direction, direction)
            && (!hasFloor || kept.FloorSequence == floorSequence
                && !HostileAttackGeometry.InsideCircle(kept.Destination, floorCenter, floorRadius + PrismGeometry.FloorMargin))
            && PrismGeometry.PrismSweepEscapePathClear(center, direction, Position, kept.Destination))
            return;

        // Without a floor, or when no detour is found, the route is null and the caller falls back
        // to the preferred place.
        prismEscape = hasFloor && PrismGeometry.TrySelectPrismSweepFloorEscape(
                center, direction, preferred, Position, floorCenter, floorRadius, out var destination)
            ? new(boss, boss.CurrentWarningPresentationRevision, floorSequence, center, direction, destination)
            : null;
    }

    /// <summary>
    /// Allows for rounding: points less than 0.00001 apart count as equal.
    /// </summary>
    private static bool IsSame(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;
}
