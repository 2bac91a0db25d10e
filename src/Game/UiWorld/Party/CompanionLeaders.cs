namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Decides which status labels get a line to their hero, and keeps the lines off everything that has to be read.</summary>
internal sealed class CompanionLeaders(OverlayCanvas canvas, CompanionLabel[] labels)
{
    private const HudKind Avoided = HudKind.Fixed | HudKind.Caption | HudKind.EnemyBar | HudKind.Subtitle | HudKind.LocalHero;

    private readonly Obstacles obstacles = [];
    private readonly List<(CompanionLabel Label, Vector2 End)> blocked = [];

    /// <summary>Draws the lines, after the badges of hidden heroes have found their places. Straight ones come first.</summary>
    public void Complete(Obstacles badges, List<LineQuad> badgeLines)
    {
        if (canvas.IsMobile)
            return;
        blocked.Clear();
        foreach (var label in labels)
            if (label is { IsShown: true, IsRescue: false }
                && CompanionStatusLeader.TryCompanionLeaderEnd(label.Head, label.Bounds, canvas.Scale, out var end)
                && !TryStraight(label, end, badges, badgeLines))
                blocked.Add((label, end));
        foreach (var (label, end) in blocked)
            Route(label, end, badges, badgeLines);
    }

    private bool TryStraight(CompanionLabel label, Vector2 end, Obstacles badges, List<LineQuad> badgeLines)
    {
        CaptureObstacles(label, badges);
        var box = LeaderLine.Bounds(label.Head, end, LeaderLine.Padding(canvas.Scale));
        if (!canvas.Safe.Encloses(box) || obstacles.Overlap(box))
            return false;
        foreach (var other in badgeLines)
            if (other.Overlaps(new(label.Head, end, LeaderLine.Thickness(canvas.Scale))))
                return false;
        label.Leader.ShowStraight(label.Head, end, label.Role.AccentColor, canvas.Scale);
        return true;
    }

    private void Route(CompanionLabel label, Vector2 end, Obstacles badges, List<LineQuad> badgeLines)
    {
        CaptureObstacles(label, badges);
        obstacles.Add(label.Bounds.Expand(-CompanionLabel.Margin)); // the line may touch its label's rim, where it enters
        foreach (var line in badgeLines)
            obstacles.Add(LeaderLine.Bounds(line.From, line.To, LeaderLine.Padding(canvas.Scale)));
        foreach (var other in labels)
            other.Leader.AddBoundsTo(obstacles);
        label.Leader.ShowRoute(label.Head, end, label.Role.AccentColor, canvas.Scale, canvas.Clock.Frame, canvas.Safe, obstacles);
    }

    private void CaptureObstacles(CompanionLabel own, Obstacles badges)
    {
        canvas.Hud.Capture(Avoided, obstacles);
        foreach (var badge in badges)
            obstacles.Add(badge.Expand(HudRegistry.Padding));
        foreach (var other in labels)
            if (other != own && other.IsShown)
                obstacles.Add(other.Bounds.Expand(CompanionLabel.Margin));
    }
}
