namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// The small vertical moves that a blocked label can make on its lane: towards its natural place or, when it is as near to that as the
/// lane allows (saturated), back towards the lane's middle.
/// </summary>
internal struct CompanionOriginFineCursor
{
    private const int Steps = 4;

    private readonly CompanionLanes lanes;
    private readonly Vector2 basis;
    private readonly float start, target; // above the basis
    private readonly bool isSaturated;
    private Vector2 last, blocked;
    private int step, queries;

    public CompanionOriginFineCursor(CompanionLanes lanes, LanePlace place)
    {
        (this.lanes, basis, start) = (lanes, lanes.Point(place with { Vertical = 0f }), place.Vertical);
        Point = last = blocked = lanes.Point(place);
        var limit = lanes.FineLimit;
        target = Math.Clamp(Math.Clamp(lanes.Point(default).Y - basis.Y, -limit, limit), start - limit, start + limit);
        isSaturated = MathF.Abs(target - start) < CompanionLanes.Tolerance && MathF.Abs(start) > limit - CompanionLanes.Tolerance;
        if (isSaturated)
            target = 0f;
    }

    public Vector2 Point { get; private set; }

    public bool TryNext(out Vector2 candidate)
    {
        while (step < Steps)
        {
            candidate = lanes.Shifted(basis, start + (target - start) * ++step / Steps);
            if (candidate == last)
                continue;
            (blocked, last) = (last, candidate);
            queries++;
            return true;
        }

        candidate = default;
        return false;
    }

    public void Select(Vector2 candidate) => Point = candidate;

    /// <summary>A saturated cursor spends its remaining tries halfway between the selected point and the last blocked one.</summary>
    public bool TryRefinementNext(out Vector2 candidate)
    {
        candidate = (Point + blocked) * 0.5f;
        return isSaturated && queries++ < Steps && candidate != Point && candidate != blocked;
    }

    public void RecordRefinement(Vector2 candidate, bool isClear) => (Point, blocked) = isClear ? (candidate, blocked) : (Point, candidate);
}
