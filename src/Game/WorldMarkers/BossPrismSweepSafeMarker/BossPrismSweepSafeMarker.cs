/*
 * Guides the local hero to a place between the beams of a prism sweep and reports whether he has
 * arrived, left again or is blocked. A caller gets the place from ResolveSafePosition and passes
 * it to Present or Refresh, which judges hazards and arrival, plays the feedback and then draws.
 * LateStep keeps the marker pulsing between refreshes and closes it once they stop or the boss no
 * longer warns of the sweep. All ways of ending go through CompletePresentation, which also keeps
 * the shared count right.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>
/// The place where a prism sweep does no harm to the local hero, and the way there. Whoever shows it refreshes it in every frame;
/// left alone it ends by itself.
/// </summary>
public sealed partial class BossPrismSweepSafeMarker : Component
{
    private const float RouteSwitchAdvantage = 0.45f; // metres by which another place must be nearer
    /// <summary>
    /// Leaving takes a longer distance than arriving, so a hero at the edge does not flicker
    /// between the two. At 1.2 metres he counts as arrived only if he already was.
    /// </summary>
    private const float ArrivalEnterRadius = 1.05f, ArrivalExitRadius = 1.35f;
    /// <summary>
    /// How long the marker outlives its last Refresh.
    /// </summary>
    private const float RefreshSeconds = 0.2f;
    private const float DepartureWarningSeconds = 0.38f;

    /// <summary>
    /// Held once per app and shared by its markers: how many are shown, and the place last
    /// refreshed by any of them.
    /// </summary>
    private sealed class Shared
    {
        public int Active;
        public Vector3 SafePosition;
    }

    private static readonly PerApp<Shared> State = new();

    private EnemyAgent? source;
    private double visibleUntil, departureWarningUntil;
    private int route = -1; // the chosen place between two beams, or -1
    /// <summary>
    /// Stays set after the hero leaves, until CompletePresentation clears it; SafetyLost needs it
    /// to tell leaving from never having arrived.
    /// </summary>
    private bool hasArrivedOnce;

    public static int ActiveCount => State.Value.Active;
    public static Vector3 LastSafePosition => State.Value.SafePosition;

    /// <summary>The place lies on another danger, or the way there does.</summary>
    public bool FloorConflict { get; private set; }

    /// <summary>The place lies outside the arena.</summary>
    public bool ArenaConflict { get; private set; }

    public bool ArrivalConfirmed { get; private set; }
    public bool PlayerInsideSweep { get; private set; }
    public bool GuidanceBlocked => FloorConflict || ArenaConflict;
    public bool Active => root.ActiveSelf;

    /// <summary>The hero stood on the place and has left it.</summary>
    public bool SafetyLost => Active && hasArrivedOnce && !ArrivalConfirmed && !GuidanceBlocked;

    /// <summary>
    /// Measured on the flat from the world's origin; the rim itself still counts as inside.
    /// </summary>
    public static bool IsInsidePlayableArena(Vector3 position) => position.Flat().Length() <= TovrinGame.ArenaRadius;

    public void Configure(EnemyAgent target) => source = target;

    /// <summary>The place for a hero. While the marker is shown it stays between the same two beams, unless another is clearly nearer.</summary>
    /// <param name="quadrant">"NE", "SE", "NW" or "SW".</param>
    public Vector3 ResolveSafePosition(Vector3 center, Vector3 direction, Vector3 playerPosition, out string quadrant)
    {
        // A hidden marker has no choice to hold on to, so its first place is simply the nearest.
        if (!Active)
            route = -1;
        var nearest = PrismGeometry.NearestSweepSafeIndex(center, direction, playerPosition);
        // With the current place 4.0 metres away and the nearest 3.7, the gain of 0.3 is too small
        // and the route stays; at 3.5 the gain is 0.5 and it switches. This keeps the arrow from
        // jumping when the hero stands midway.
        if (route < 0 || DistanceTo(route) - DistanceTo(nearest) >= RouteSwitchAdvantage)
            route = nearest;

        var place = Candidate(route);
        quadrant = PrismGeometry.QuadrantOf(place, center);
        return place;

        // Worked out anew from the present centre and direction, so the place can move while its
        // index stays the same.
        Vector3 Candidate(int index) => PrismGeometry.SweepSafePosition(center, direction, playerPosition, index);

        float DistanceTo(int index) => Vector3.Distance(Candidate(index), playerPosition);
    }

    public void Present(Vector3 safePosition, Vector3 playerPosition)
    {
        // Only the step from hidden to shown is counted; presenting a marker that is already up is
        // a plain Refresh.
        if (!Active)
        {
            root.ActiveSelf = true;
            State.Value.Active++;
        }

        Refresh(safePosition, playerPosition);
    }

    public void Refresh(Vector3 safePosition, Vector3 playerPosition)
    {
        visibleUntil = Clock.UnscaledTime + RefreshSeconds;
        // Without a living source or game there is no conflict. The hazard is widened by the floor
        // margin before it is tested. Both conflicts must be known before arrival is judged below.
        FloorConflict = source.Exists() && source.Game.Exists() && source.Game.TryGetBossFloorHazard(out var center, out var radius, out _)
            && MeetsHazard(center, radius + PrismGeometry.FloorMargin, safePosition, playerPosition);
        ArenaConflict = !IsInsidePlayableArena(safePosition);
        PlayerInsideSweep = source.Exists() && source.Game.Exists() && source.Game.Player is { IsDestroyed: false, IsDefeated: false }
            && IsInsideSweep(source.CurrentPrismCenter, source.CurrentPrismDirection, playerPosition);

        var wasThere = ArrivalConfirmed;
        var reach = wasThere ? ArrivalExitRadius : ArrivalEnterRadius;
        var distance = Vectors.FlatDistance(playerPosition, safePosition);
        // The limits differ at the edge too: exactly 1.05 arrives, exactly 1.35 leaves.
        ArrivalConfirmed = !GuidanceBlocked && (wasThere ? distance < reach : distance <= reach);
        // Arrival that ends because the place became blocked gives no lost-safety warning; only
        // walking away does.
        if (wasThere && !ArrivalConfirmed && !GuidanceBlocked)
        {
            departureWarningUntil = Clock.UnscaledTime + DepartureWarningSeconds;
            CombatVfx.PrismSweepSafetyLost(safePosition);
            CombatFeedback.PlayPrismSweepSafetyLost(safePosition);
        }
        else if (!wasThere && ArrivalConfirmed)
        {
            hasArrivedOnce = true;
            CombatVfx.PrismSweepSafeArrival(safePosition);
            CombatFeedback.PlayPrismSweepSafeArrival(safePosition);
        }

        State.Value.SafePosition = safePosition;
        DrawRoute(safePosition, playerPosition);
        Paint();
    }

    public void Cancel() => CompletePresentation();

    /// <summary>
    /// Can be called repeatedly. The flags are cleared even when the marker is hidden, but the
    /// count goes down only if it was shown, so it cannot be lowered twice for one showing.
    /// </summary>
    public void CompletePresentation()
    {
        ArrivalConfirmed = hasArrivedOnce = FloorConflict = ArenaConflict = PlayerInsideSweep = false;
        route = -1;
        departureWarningUntil = 0;
        if (!Active)
            return;
        root.ActiveSelf = false;
        State.Value.Active--;
    }

    protected override void LateStep(float dt)
    {
        if (!Active)
            return;
        // The sweep must still be the boss's current warning, so the marker goes as soon as that
        // changes, even within the refresh time.
        if (source is { IsDestroyed: false, CurrentWarningAction: NetworkEnemyAction.BossPrismSweep } && Clock.UnscaledTime <= visibleUntil)
            Paint();
        else
            CompletePresentation();
    }

    protected override void TurnedOff() => CompletePresentation();

    /// <summary>
    /// Tests both ends and the line between them, as a way can cross the circle while the hero and
    /// the place are both outside it.
    /// </summary>
    private static bool MeetsHazard(Vector3 center, float radius, Vector3 safe, Vector3 player)
        => HostileAttackGeometry.InsideCircle(safe, center, radius) || HostileAttackGeometry.InsideCircle(player, center, radius)
            || HostileAttackGeometry.SegmentHitProgress(player.Flat(), safe.Flat(), center.Flat(), radius, out _);

    /// <summary>
    /// Being in one lane is enough; the loop stops at the first that holds the position.
    /// </summary>
    private static bool IsInsideSweep(Vector3 center, Vector3 direction, Vector3 position)
    {
        var reach = EnemyAttackCatalog.Get(NetworkEnemyAction.BossPrismSweep).Reach(phase: 1); // all phases reach alike
        for (var i = 0; i < PrismGeometry.Lines; i++)
        {
            PrismGeometry.PrismSweepLane(center, direction, i, out var origin, out var lane);
            if (HostileAttackGeometry.InsideLine(position, origin, lane, reach.Length, reach.HalfWidth))
                return true;
        }

        return false;
    }
}
