namespace Pellwicks.Tovrin.UiWorld;

/// <summary>What has to stay the same for a label to keep its place.</summary>
internal readonly record struct CompanionLabelSetting(
    CharacterVisual? Actor, int Room, int Revision, int FontSize, GameLanguage Language, float Scale);

/// <summary>
/// Finds one label's place, frame after frame. It keeps the place that it had; when that is blocked it moves as little as it can; only
/// without a place to go on from does it scan the lanes above and below its hero, and at last those beside it.
/// </summary>
internal sealed class CompanionLabelPlacement
{
    private const float FollowDistance = 16f; // of the hero on the screen, in one frame
    private const float LongestHandoff = 24f;
    private const int FarthestHandoffLane = 3;
    private const int Columns = 5;
    private const float ColumnGap = 12f;
    private const int FineSteps = 4;
    private const int FramesBetweenReturns = 30; // seldom enough not to flicker

    private CompanionLaneHistory? history;

    // Of the running search.
    private CompanionLanes lanes;
    private CompanionClearance clearance = null!;
    private bool isRescue;
    private float scale;
    private ClearEnds preserved; // a finer place must not cost the label its line

    private readonly record struct CompanionLaneHistory(CompanionLabelSetting Setting, CompanionLanes Lanes, LanePlace Place, long Frame);

    /// <summary>The middle of the label, or null when nothing is free.</summary>
    /// <param name="setting">Null for a label that does not remember its place.</param>
    public Vector2? Find(CompanionLanes around, CompanionClearance obstacles, bool rescue, CompanionLabelSetting? setting, long frame)
    {
        (lanes, clearance, isRescue, scale) = (around, obstacles, rescue, setting?.Scale ?? 1f);
        var kept = history is { } last && last.Frame == frame - 1 && last.Setting == setting && last.Lanes with { Head = lanes.Head } == lanes
            ? Continue(last.Place, moved: Vector2.Distance(last.Lanes.Head, lanes.Head))
            : null;
        var place = kept ?? ScanGrid(mayCreep: setting != null);

        // A label that was pushed far off would stay there for good, and seem to belong to somebody else.
        if (kept is { Lane: > 1 or < -1 } far && frame % FramesBetweenReturns == 0
            && ScanGrid(mayCreep: true) is { Horizontal: 0f } nearer && Math.Abs(nearer.Lane) < Math.Abs(far.Lane))
            place = nearer;
        history = setting != null && place != null && MathF.Abs(place.Value.Horizontal) <= lanes.SideLimit
            ? new(setting.Value, lanes, place.Value, frame)
            : null;
        return place != null ? lanes.Point(place.Value) : null;
    }

    private static float Towards(Vector2 from, Vector2 to) => to.Y >= from.Y ? 1f : -1f;

    private LanePlace? Continue(LanePlace previous, float moved)
    {
        var follows = moved <= FollowDistance;
        var handsOff = moved <= MathF.Min(lanes.Size.Y * 0.5f, LongestHandoff) && Math.Abs(previous.Lane) is > 0 and <= FarthestHandoffLane;
        return !follows && !handsOff ? null
            : IsClear(lanes.Point(previous)) ? previous
            : follows ? FindNearestLane(previous)
            : ShiftOnLane(previous);
    }

    /// <summary>The free lane or side step nearest to the blocked place, and from there as far back towards it as is free.</summary>
    private LanePlace? FindNearestLane(LanePlace previous)
    {
        var search = new CompanionNearestLaneSearch(lanes.Point(previous));
        for (var i = 0; i < CompanionLanes.Count; i++)
            ConsiderLane(ref search, new(CompanionLanes.LaneAt(i)));
        if (!search.Found)
            return null;
        for (var i = 0; i < CompanionLanes.SideCandidates; i++)
            ConsiderLane(ref search, new(previous.Lane, lanes.SideCandidate(i)));

        // What the bisection has left of its tries goes to the corners beside the blocked place.
        var left = FineSteps - Creep(ref search, reach: lanes.FineLimit);
        for (var i = 0; i < left; i++)
        {
            var side = new LanePlace(previous.Lane, lanes.SideCandidate(i));
            var corner = lanes.Shifted(lanes.Point(side) with { Y = search.Preferred.Y },
                Towards(search.Preferred, search.Selected) * lanes.FineLimit);
            ConsiderFine(ref search, corner, side);
        }

        return search.Place;
    }

    /// <summary>After a fast move of the hero the label stays on its lane, and gives way up or down.</summary>
    private LanePlace? ShiftOnLane(LanePlace previous)
    {
        var cursor = new CompanionOriginFineCursor(lanes, previous);
        preserved = EndsAt(lanes.Point(previous)) ?? ClearEnds.None;
        while (cursor.TryNext(out var candidate))
        {
            if (!Passes(candidate))
                continue;
            preserved |= EndsAt(candidate) ?? ClearEnds.None;
            cursor.Select(candidate);
            while (cursor.TryRefinementNext(out var finer))
                cursor.RecordRefinement(finer, Passes(finer));
            return lanes.At(cursor.Point, previous);
        }

        return null;
    }

    /// <summary>The first free lane over the hero, then a column towards the middle of the screen, one away from it, and two more.</summary>
    private LanePlace? ScanGrid(bool mayCreep)
    {
        var step = (lanes.Size.X + ColumnGap) * (lanes.Head.X < 0f ? 1f : -1f);
        for (var column = 0; column < Columns; column++)
            for (var i = 0; i < CompanionLanes.Count; i++)
            {
                var search = new CompanionNearestLaneSearch(lanes.Point(default));
                ConsiderLane(ref search, new(CompanionLanes.LaneAt(i), CompanionLanes.LaneAt(column) * step));
                if (!search.Found)
                    continue;
                if (mayCreep && column == 0 && i > 0)
                    Creep(ref search, reach: MathF.Min(lanes.FineLimit, MathF.Abs(search.Preferred.Y - search.Selected.Y)));
                return search.Place;
            }

        return null;
    }

    /// <summary>Moves the selection towards the preferred point: in even steps, then by bisection. Answers the tries of the latter.</summary>
    private int Creep(ref CompanionNearestLaneSearch search, float reach)
    {
        var (baseline, lane) = (search.Selected, search.Place);
        var direction = Towards(baseline, search.Preferred);
        preserved = EndsAt(baseline) ?? ClearEnds.None;
        for (var step = 1; step <= FineSteps; step++)
            ConsiderFine(ref search, lanes.Shifted(baseline, direction * reach * step / FineSteps), lane);

        var clear = direction * (search.Selected.Y - baseline.Y);
        var blocked = MathF.Min(clear + lanes.FineLimit / FineSteps, MathF.Min(lanes.FineLimit, MathF.Abs(search.Preferred.Y - baseline.Y)));
        var tries = 0;
        for (; tries < FineSteps && clear < blocked; tries++)
        {
            var middle = lanes.Shifted(baseline, direction * (clear + blocked) * 0.5f);
            var advance = direction * (middle.Y - baseline.Y);
            (clear, blocked) = ConsiderFine(ref search, middle, lane) ? (advance, blocked) : (clear, advance);
        }

        return tries;
    }

    private void ConsiderLane(ref CompanionNearestLaneSearch search, LanePlace place)
    {
        if (lanes.Point(place) is var point && IsClear(point))
            search.Consider(point, place);
    }

    private bool ConsiderFine(ref CompanionNearestLaneSearch search, Vector2 point, LanePlace lane)
    {
        var place = lanes.At(point, lane);
        var passes = lanes.IsWithinFineLimit(place.Vertical) && Passes(point);
        if (passes)
            search.Consider(point, place);
        return passes;
    }

    private bool IsClear(Vector2 point) => clearance.IsClear(Rect.FromCenter(point, lanes.Size), isRescue);

    private bool Passes(Vector2 point) => IsClear(point) && ((EndsAt(point) ?? ClearEnds.All) & preserved) == preserved;

    private ClearEnds? EndsAt(Vector2 point) => clearance.EndsOfLeader(lanes.Head, Rect.FromCenter(point, lanes.Size), scale);
}
