/*
 * Draws a line from each ordinary companion label back to its hero's head, and leaves it out where
 * no clear way is found. It needs the obstacles that PlaceCompanionLabels collected, so it has to
 * run after that in the same frame. For each label it gathers what the line must not cross, tries
 * the straight way and then a few detours of three pieces.
 */
namespace Pellwicks.Tovrin.UiWorld;

// The lines from heroes to their labels: straight where that covers nothing, else around what is in the way.
public sealed partial class TovrinWorldUi
{
    /// <summary>
    /// Four columns on each side of the head.
    /// </summary>
    private const int RouteCandidates = 8;
    private const float RouteStep = 24f; // pixels
    private const float ShortestLeader = 8f; // pixels

    private readonly List<Rect> leaderObstacles = [];

    /// <summary>Runs after the badges of hidden heroes have found their places, and keeps off them.</summary>
    internal void CompleteCompanionRoutes(List<Rect> badges)
    {
        foreach (var label in companionLabels)
        {
            label.HideLeader();
            if (App.IsMobile || label is not { IsShown: true, IsRescue: false } || !TryLeaderEnd(label, out var end))
                continue;
            CollectLeaderObstacles(label, badges);
            DrawLeader(label, end);
        }
    }

    /// <summary>The badge of a hidden hero shows the state too.</summary>
    internal void SuppressMergedCompanionStatus(HeroRoleId role)
    {
        // The role is the index. Calls for help stay, because they carry more than the state.
        if (companionLabels.Count > (int)role && !companionLabels[(int)role].IsRescue)
            companionLabels[(int)role].Hide();
    }

    private bool TryLeaderEnd(CompanionLabel label, out Vector2 end)
    {
        var panel = label.Bounds.Expand(LabelGap);
        // The point of the panel nearest to the head. A head inside the panel gives a distance of
        // zero, and so no line.
        end = Vector2.Clamp(label.Origin, panel.Min, panel.Max);
        return Vector2.Distance(end, label.Origin) * EncounterCanvasScale >= ShortestLeader;
    }

    private void CollectLeaderObstacles(CompanionLabel own, List<Rect> badges)
    {
        leaderObstacles.Clear();
        foreach (var badge in badges)
            leaderObstacles.Add(badge.Expand(HudPadding));
        // A label's own entry is recognised by equal bounds, so the gap has to be the same one
        // with which PlaceCompanionLabel added it. Otherwise the label would block its own line.
        foreach (var obstacle in companionObstacles)
            if (obstacle != own.Bounds.Expand(LabelGap))
                leaderObstacles.Add(obstacle);
        if (TryHudRect(localHeroOcclusionPanel, out var locator))
            leaderObstacles.Add(locator);
    }

    private void DrawLeader(CompanionLabel label, Vector2 end)
    {
        // Keeps the line about two pixels wide on a scaled canvas: a scale of 0.5 gives 4 units, a
        // scale of 1 gives 2.
        var width = Math.Clamp(MathF.Ceiling(2f / EncounterCanvasScale), 2f, 5f);
        var edge = Math.Clamp(MathF.Ceiling(1f / EncounterCanvasScale), 1f, 3f);
        var padding = edge + width * 0.5f + 4f;
        var start = label.Origin;
        if (IsWayFree(start, end, padding))
        {
            label.ShowPiece(0, start, end, width, edge);
            return;
        }

        // On one height the detour would fold back onto the straight way, which is blocked
        // already.
        if (start.Y == end.Y)
            return;
        for (var i = 0; i < RouteCandidates; i++)
        {
            // Tries the near columns first, in turn left and right: -24, 24, -48, 48 and so on up
            // to 96 pixels.
            var x = start.X + (i % 2 == 0 ? -1f : 1f) * (i / 2 + 1) * RouteStep / EncounterCanvasScale;
            var (first, second) = (new Vector2(x, start.Y), new Vector2(x, end.Y));
            if (x == end.X || !IsWayFree(start, first, padding) || !IsWayFree(first, second, padding) || !IsWayFree(second, end, padding))
                continue;
            label.ShowPiece(0, start, first, width, edge);
            label.ShowPiece(1, first, second, width, edge);
            label.ShowPiece(2, second, end, width, edge);
            return;
        }
    }

    /// <summary>
    /// Tests the box around the piece. For a slanting line that is stricter than the line itself.
    /// </summary>
    private bool IsWayFree(Vector2 from, Vector2 to, float padding)
        => IsClear(Rect.FromMinMax(Vector2.Min(from, to), Vector2.Max(from, to)).Expand(padding), leaderObstacles);
}
