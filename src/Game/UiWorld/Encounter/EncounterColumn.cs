namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// The column at the top of the screen: the boss, the goal of the room and the sweep panel. It moves off the status panel and below what
/// is being announced.
/// </summary>
internal sealed class EncounterColumn(OverlayCanvas canvas, SweepGuidance sweep, AnnouncementLine announcement)
{
    private const float Top = -68f;
    private const float Gap = 18f;
    private const float SweepPanelGap = 24f;
    private const float RoomForButtons = 160f; // at the right edge, at least

    private static readonly Vector2 MenuButtonPoint = new(60f, 40f); // from the upper right corner

    private readonly BossPanel boss = new(canvas, sweep);
    private readonly ObjectivePanel objective = new(canvas);
    private readonly SweepPanel sweepPanel = new(canvas, sweep);
    private KeptRoom noticeRoom; // above the column

    /// <summary>Where the buttons in the upper right corner begin. In a small window they are larger.</summary>
    private float LeftOfButtons
    {
        get
        {
            var corner = canvas.Safe.Max;
            var hasButton = canvas.Hud.TryFindOverlap(HudKind.Panel, Rect.FromCenter(corner - MenuButtonPoint, Vector2.Zero), out var button);
            return MathF.Min(corner.X - RoomForButtons, hasButton ? button.X : corner.X);
        }
    }

    /// <summary>Stacks the two texts of a panel, however many lines they take.</summary>
    public static void LayoutEncounterPanel(UiRect panel, UiLabel title, LocalizedUiText detail, float inset, float top, float footer,
        float minimumHeight)
    {
        var (width, topLeft) = (panel.Width - 2f * inset, new Vector2(0f, 1f));
        title.Rect.Width = detail.Rect.Width = width;
        var titleHeight = MathF.Max(25f, MathF.Ceiling(title.PreferredHeight));
        var detailHeight = MathF.Max(24f, MathF.Ceiling(detail.PreferredHeight) + 2f * detail.HorizontalGeometryInset);
        title.Rect.Place(topLeft, new(inset, -top), new(width, titleHeight));
        detail.Rect.Place(topLeft, new(inset, -top - titleHeight - 2f), new(width, detailHeight));
        panel.Height = MathF.Max(minimumHeight, top + titleHeight + 2f + detailHeight + footer);
    }

    /// <summary>The dark track of a bar at the foot of a panel.</summary>
    public static UiRect CreateTrack(string name, UiRect panel, Color color, float y, Vector2 size)
    {
        var track = OverlayCanvas.CreatePanel(name, panel, color).Rect;
        track.Place(OverlayCanvas.BottomCenter, new(0f, y), size);
        return track;
    }

    public void Update()
    {
        boss.Update();
        objective.Update(boss.IsShown);
        sweepPanel.Update();
        Layout();
    }

    public void HideSweepPanel() => sweepPanel.Hide();

    public void Hide()
    {
        boss.Hide();
        objective.Hide();
    }

    private void Layout()
    {
        var objectiveTop = boss.IsShown ? Top - boss.Root.Height - Gap : Top;
        var objectiveBottom = objectiveTop - objective.Root.Height;
        var half = MathF.Max(boss.IsShown ? boss.Root.Width : 0f, objective.Root.Width) * 0.5f;
        var (safe, right, x, y) = (canvas.Safe, LeftOfButtons, 0f, 0f);
        var column = Rect.FromMinMax(new(-half, safe.Max.Y + objectiveBottom), new(half, safe.Max.Y + Top)).Expand(HudRegistry.Padding);
        if (canvas.Hud.TryFindOverlap(HudKind.Status, column, out var status))
        {
            x = MathF.Max(status.Max.X + 16f + half, 0f);
            if (half + x > right)
            {
                x = canvas.IsMobile ? MathF.Min(status.X + half, right - half) : 0f;
                y = MathF.Min(status.Y - 16f - (safe.Max.Y + Top), 0f);
            }
        }

        var needed = announcement.IsCombatNotice ? Top + Gap - announcement.LayoutAsCombatNotice(right) : 0f;
        y = MathF.Min(y, -noticeRoom.Keep(needed, canvas.Clock.UnscaledTime));
        boss.Root.AnchoredPosition = new(x, Top + y);
        objective.Root.AnchoredPosition = new(x, objectiveTop + y);
        sweepPanel.Root.AnchoredPosition = new(x, (objective.IsShown ? objectiveBottom - SweepPanelGap : objectiveTop) + y);
    }
}
