/*
 * Shows a boss phase's title and subtitle for little more than a second, then hides itself. Show
 * records the start, the duration and the starting place; Update turns the age into opacity and
 * scale, while Layout sizes the box and moves it off the panels. Update therefore has to keep
 * running, and once the banner is hidden only another Show brings it back.
 */
namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Announces a boss's new phase. It comes quickly and stays long enough to be read.</summary>
internal sealed class PhaseBanner
{
    private const float Lift = 118f; // above the middle of the screen
    private const float TextMargin = 24f;

    private readonly OverlayCanvas canvas;
    private readonly UiRect root;
    private readonly UiGroup group;
    private readonly UiImage accent;
    private readonly UiLabel title, subtitle;
    private readonly FreeSpotSearch search = new();
    /// <summary>
    /// Layout refills panels each time; none stays empty, as the search asks for a second list.
    /// </summary>
    private readonly Obstacles panels = [], none = [];
    private double shownAt; // on the unscaled clock
    private float seconds;
    private Vector2 place; // of its middle, from that of the screen

    public PhaseBanner(OverlayCanvas canvas)
    {
        this.canvas = canvas;
        root = OverlayCanvas.CreatePanel("Boss Phase Transition Banner", canvas.Root, new(0.018f, 0.012f, 0.04f, 0.9f)).Rect;
        group = root.Add<UiGroup>();
        accent = OverlayCanvas.CreatePanel("Phase Accent", root, Color.White);
        (accent.Rect.AnchorMin, accent.Rect.AnchorMax) = (Vector2.Zero, new(1f, 0f));
        // With both anchors on the bottom edge, these offsets make a strip 5 units high that
        // follows the banner's width.
        accent.Rect.SetOffsets(Vector2.Zero, new(0f, 5f));
        title = canvas.CreateText("Phase Title", root, 32, Color.White);
        title.IsBold = true;
        subtitle = canvas.CreateText("Phase Subtitle", root, 17, new(0.86f, 0.82f, 1f));
        // Layout takes the width from the texts, so they must not wrap to an earlier width.
        title.Wraps = subtitle.Wraps = false;
        // Urgent alone: with Encounter too, Layout would capture the banner as an obstacle to
        // itself.
        canvas.Hud.Register(HudKind.Urgent, root);
    }

    /// <summary>
    /// A call while a banner is running restarts its time and drops the place found for it.
    /// </summary>
    public void Show(EnemyAgent boss)
    {
        (shownAt, seconds, place) = (canvas.Clock.UnscaledTime, boss.BossPhase == 2 ? 1.2f : 1.45f, new(0f, Lift));
        title.SetText(CombatHudText.BossPhaseTitle(boss.Kind.KoreanName, boss.BossPhase));
        subtitle.Text = CombatHudText.BossPhaseSubtitle(boss.BossPhase);
        (accent.Color, title.Color) = (boss.BossPhaseSecondaryColor, boss.BossPhaseSecondaryColor.Lighten(0.58f));
        root.Owner.ActiveSelf = true;
    }

    public void Hide() => root.Owner.ActiveSelf = false;

    /// <param name="givesWay">A warning needs the player's eyes.</param>
    public void Update(bool givesWay)
    {
        // Subtracted as double and only then narrowed, so a long-running clock costs no precision.
        var age = (float)(canvas.Clock.UnscaledTime - shownAt);
        // Before the first Show seconds is 0, so this hides the banner and the division below is
        // not reached.
        if (givesWay || age >= seconds)
            Hide();
        if (!root.Owner.ActiveSelf)
            return;

        (title.FontSize, subtitle.FontSize) = (canvas.ReadableSize(32, 36, pixels: 16f), canvas.DesktopSize(17, 28));
        Layout();
        var progress = age / seconds;
        // Of 1.2 seconds, the first 0.168 fade in and the last 0.312 fade out.
        group.Opacity = Maths.FadeOut(progress, from: 0.74f) * Maths.SmoothStep(progress / 0.14f);
        root.Scale = new(Maths.SmoothStep(0.94f, 1f, progress / 0.3f));
    }

    /// <summary>As wide as the text, and clear of the panels that reach the middle of a small screen. It stays there when they go.</summary>
    private void Layout()
    {
        var width = MathF.Ceiling(MathF.Max(title.PreferredWidth, subtitle.PreferredWidth));
        title.Rect.Place(OverlayCanvas.TopCenter, new(0f, -13f), new(width, MathF.Max(45f, MathF.Ceiling(title.PreferredHeight))));
        subtitle.Rect.Place(OverlayCanvas.BottomCenter, new(0f, 17f), new(width, MathF.Max(28f, MathF.Ceiling(subtitle.PreferredHeight))));
        var size = new Vector2(width + 2f * TextMargin, title.Rect.Height + 13f + 8f + subtitle.Rect.Height + 17f);
        canvas.Hud.Capture(HudKind.Status | HudKind.Encounter | HudKind.Party, into: panels);
        // The last place is the next preferred one, so a banner that stands free stays put. If no
        // place is free, it is drawn at the old one all the same.
        if (search.TryFindWorldLabelPosition(place, size, canvas.Safe, panels, none, out var free))
            place = free;
        root.Place(OverlayCanvas.Center, place, size);
    }
}
