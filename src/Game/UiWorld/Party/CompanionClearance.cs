namespace Pellwicks.Tovrin.UiWorld;

/// <summary>What the two ends of a label's line keep clear of.</summary>
[Flags]
internal enum ClearEnds
{
    None = 0,
    Text = 1,
    Fixed = 2,
    Guide = 4,
    HealthBars = 8,
    All = Text | Fixed | Guide | HealthBars,
}

/// <summary>What a companion's label must not cover, measured once a frame for the many places that a search tries.</summary>
internal sealed class CompanionClearance
{
    public Obstacles Fixed { get; } = [];
    public Obstacles Subtitle { get; } = [];
    public Obstacles Guide { get; } = [];
    public Obstacles Caption { get; } = [];
    public Obstacles HealthBars { get; } = [];

    /// <summary>The player's hero, and those who have a label.</summary>
    public Obstacles Bodies { get; } = [];

    /// <summary>The labels that have found their place in this frame.</summary>
    public Obstacles Placed { get; } = [];

    public void Capture(HudRegistry hud, bool keepsOffSubtitle)
    {
        hud.Capture(HudKind.Fixed, Fixed);
        hud.Capture(keepsOffSubtitle ? HudKind.Subtitle : 0, Subtitle);
        hud.Capture(HudKind.Guide, Guide);
        hud.Capture(HudKind.Caption, Caption);
        hud.Capture(HudKind.EnemyBar, HealthBars);
        Bodies.Clear();
        Placed.Clear();
    }

    /// <param name="isRescue">A call for help may cover what comes and goes.</param>
    public bool IsClear(Rect label, bool isRescue)
    {
        var (panel, reserved) = (label.Expand(CompanionLabel.Margin), label.Expand(HudRegistry.Padding));
        return !Placed.Overlap(panel) && !Fixed.Overlap(panel) && !Bodies.Overlap(label)
            && (isRescue || !(Subtitle.Overlap(reserved) || Guide.Overlap(reserved) || Caption.Overlap(panel) || HealthBars.Overlap(panel)));
    }

    /// <summary>Null when the label stands so near the head that it needs no line.</summary>
    public ClearEnds? EndsOfLeader(Vector2 head, Rect label, float scale)
    {
        if (!CompanionStatusLeader.TryCompanionLeaderEnd(head, label, scale, out var end))
            return null;
        var padding = LeaderLine.Padding(scale);
        var (from, to) = (LeaderLine.Bounds(head, head, padding), LeaderLine.Bounds(end, end, padding));
        return (Unless(Caption, ClearEnds.Text) & Unless(Subtitle, ClearEnds.Text)) | Unless(Fixed, ClearEnds.Fixed) | Unless(Guide, ClearEnds.Guide)
            | Unless(HealthBars, ClearEnds.HealthBars);

        ClearEnds Unless(Obstacles obstacles, ClearEnds kind) => obstacles.Overlap(from) || obstacles.Overlap(to) ? ClearEnds.None : kind;
    }
}
