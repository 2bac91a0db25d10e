namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The line from a companion's head to its label: straight, or a route of three pieces around what is in the way.</summary>
internal sealed class CompanionStatusLeader(UiRect layer)
{
    private const int RouteCandidates = 8;
    private const float RouteStep = 24f; // pixels
    private const float Shortest = 8f; // pixels
    private const float Opacity = 0.92f;

    private readonly LeaderLine[] pieces = [new("Companion Leader", layer), new("Companion Leader", layer), new("Companion Leader", layer)];
    private (int Candidate, long Frame, float Scale) route; // tried first in the next frame, so that the line does not flip sides

    /// <summary>Where the line meets the label. False when the label is too near to need one.</summary>
    public static bool TryCompanionLeaderEnd(Vector2 head, Rect label, float scale, out Vector2 end)
    {
        var panel = label.Expand(CompanionLabel.Margin);
        end = Vector2.Clamp(head, panel.Min, panel.Max);
        return Vector2.Distance(end, head) * scale >= Shortest;
    }

    public void Hide()
    {
        foreach (var piece in pieces)
            piece.Hide();
    }

    public void AddBoundsTo(Obstacles obstacles)
    {
        foreach (var piece in pieces)
            if (piece.IsShown)
                obstacles.Add(piece.ClearanceBounds);
    }

    public void ShowStraight(Vector2 head, Vector2 end, Color color, float scale) => pieces[0].Show(head, end, color.WithAlpha(Opacity), scale);

    /// <summary>Leads sideways from the head, then up or down, then into the label; left and right in turn, ever farther out.</summary>
    public void ShowRoute(Vector2 head, Vector2 end, Color color, float scale, long frame, Rect room, Obstacles obstacles)
    {
        var padding = LeaderLine.Padding(scale);
        if (head.Y == end.Y || (route.Frame == frame - 1 && route.Scale == scale && TryShow(route.Candidate)))
            return;
        for (var candidate = 0; candidate < RouteCandidates; candidate++)
            if (TryShow(candidate))
                return;

        bool TryShow(int candidate)
        {
            var x = head.X + (candidate % 2 == 0 ? -1f : 1f) * (candidate / 2 + 1) * RouteStep / scale;
            ReadOnlySpan<Vector2> corners = [head, head with { X = x }, end with { X = x }, end];
            for (var i = 0; i < pieces.Length; i++)
                if (x == end.X || (LeaderLine.Bounds(corners[i], corners[i + 1], padding) is var box
                    && (!room.Encloses(box) || obstacles.Overlap(box))))
                    return false;
            for (var i = 0; i < pieces.Length; i++)
                pieces[i].Show(corners[i], corners[i + 1], color.WithAlpha(Opacity), scale);
            route = (candidate, frame, scale);
            return true;
        }
    }
}
