namespace Pellwicks.Tovrin.UiWorld;

// Stacks the column at the top of the screen, and moves it off the status panel and below what is being announced.
public sealed partial class TovrinWorldUi
{
    private const float ColumnTop = -68f;
    private const float RoomForButtons = 160f; // at the right edge, at least

    private static readonly Vector2 CornerPoint = new(60f, 40f); // lies on the button for the menu

    private KeptRoom noticeRoom; // above the column

    private void LayoutEncounterText()
    {
        (bossTitle.FontSize, bossAction.FontSize, objectiveTitle.FontSize, objectiveStatus.FontSize) = App.IsMobile
            ? (18, 16, 17, 15)
            : (ReadableSize(16f, 18, 32), ReadableSize(14f, 16, 28), ReadableSize(14f, 17, 28), ReadableSize(14f, 15, 28));
        LayoutAudioSubtitle();
        LayoutEncounterPanel(bossPanel, bossTitle, bossAction, inset: 16f, top: 8f, footer: 36f, minimumHeight: 96f);
        LayoutEncounterPanel(objectivePanel, objectiveTitle, objectiveStatus, inset: 14f, top: 7f, footer: 28f, minimumHeight: 86f);
        objectiveProgress.Width = MathF.Max(objectivePanel.Width - 28f, 1f);
    }

    /// <summary>Stacks the two texts, however many lines they take.</summary>
    private static void LayoutEncounterPanel(UiRect panel, UiLabel title, UiLabel detail, float inset, float top, float footer,
        float minimumHeight)
    {
        var width = panel.Width - 2f * inset;
        title.Rect.Width = detail.Rect.Width = width;
        var titleHeight = MathF.Max(25f, MathF.Ceiling(title.PreferredHeight));
        var detailHeight = MathF.Max(24f, MathF.Ceiling(detail.PreferredHeight) + 2f * ((LocalizedUiText)detail).HorizontalGeometryInset);
        title.Rect.Place(TopLeft, new(inset, -top), new(width, titleHeight));
        detail.Rect.Place(TopLeft, new(inset, -top - titleHeight - 2f), new(width, detailHeight));
        panel.Height = MathF.Max(minimumHeight, top + titleHeight + 2f + detailHeight + footer);
    }

    /// <summary>Moves the column off the status panel and below what is being announced.</summary>
    private void LayoutEncounterHud()
    {
        var hasBoss = bossPanel.Owner.ActiveSelf;
        var objectiveTop = hasBoss ? ColumnTop - bossPanel.Height - 18f : ColumnTop;
        var objectiveBottom = objectiveTop - objectivePanel.Height;
        var safe = safeRoot.LocalRect;
        var (x, y) = (0f, 0f);
        var half = (hasBoss ? MathF.Max(bossPanel.Width, objectivePanel.Width) : objectivePanel.Width) * 0.5f;
        var column = Rect.FromMinMax(new(-half - 8f, safe.Max.Y + objectiveBottom - 8f), new(half + 8f, safe.Max.Y - 60f));
        if (TryHudRect(combatStatusHud, out var status) && status.Overlaps(column))
        {
            x = MathF.Max(status.Max.X + 16f + half, 0f);
            if (half + x > LeftOfButtons)
            {
                x = App.IsMobile ? MathF.Min(status.X + half, LeftOfButtons - half) : 0f;
                y = MathF.Min(status.Y - 16f - (safe.Max.Y + ColumnTop), 0f);
            }
        }

        y = MathF.Min(y, -noticeRoom.Keep(IsCombatNotice ? ColumnTop + 18f - LayoutCombatNoticeAnnouncement() : 0f, Clock.UnscaledTime));
        bossPanel.AnchoredPosition = new(x, ColumnTop + y);
        objectivePanel.AnchoredPosition = new(x, objectiveTop + y);
        bossPrismSweepSafetyLostPanel.AnchoredPosition = new(x, objectiveBottom - 24f + y);
    }

    /// <summary>Where the buttons in the upper right corner begin. In a small window they are larger.</summary>
    private float LeftOfButtons
    {
        get
        {
            var corner = safeRoot.LocalRect.Max;
            var left = corner.X - RoomForButtons;
            foreach (var hud in edgeGuidanceHud)
                if (TryHudRect(hud, out var rect) && rect.Contains(corner - CornerPoint))
                    left = MathF.Min(left, rect.X);
            return left;
        }
    }

    /// <summary>Gives a notice of the fight the room between the status panel and the buttons, and returns its lower edge.</summary>
    private float LayoutCombatNoticeAnnouncement()
    {
        if (!App.IsMobile)
            announcement.FontSize = ReadableSize(16f, 22, 32);
        var safe = safeRoot.LocalRect;
        var (left, right, y) = (safe.X + 18f, LeftOfButtons, AnnouncementTop);
        if (TryHudRect(combatStatusHud, out var status))
        {
            left = MathF.Max(left, status.Max.X + 16f);
            if (right - left < 420f)
                (left, y) = (safe.X + 18f, MathF.Min(y, status.Y - safe.Max.Y - 16f));
        }

        var rect = announcement.Rect;
        rect.Width = MathF.Max(right - left, 1f);
        rect.Height = MathF.Max(42f, MathF.Ceiling(announcement.PreferredHeight) + 8f);
        rect.AnchoredPosition = new((left + right) * 0.5f, y);
        return y - rect.Height;
    }
}
