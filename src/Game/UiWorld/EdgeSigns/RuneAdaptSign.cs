namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Tells how a boss outside the picture will answer what the party did with its runes.</summary>
internal sealed class RuneAdaptSign(OverlayCanvas canvas, EdgeGuidance edge)
{
    private readonly DangerIndicator sign
        = new(canvas, "Offscreen Boss Rune Adapt", new(0.045f, 0.018f, 0.065f, 0.97f), bar: 9f, isEmphasized: false);

    public void Hide() => sign.Hide();

    public void Update(Camera camera)
    {
        var (sequence, position) = (EnemyAnnouncements.BossRuneAdaptAnnouncementSequence, EnemyAnnouncements.BossRuneAdaptAnnouncementPosition);
        if (sequence <= 0 || !EdgeGuidance.IsOffscreen(camera, position, out var direction))
        {
            Hide();
            return;
        }

        var action = EnemyAnnouncements.BossRuneAdaptAnnouncementAction;
        var summary = EnemyAnnouncements.BossRuneAdaptSummary.AsSpan();
        var cause = (summary.IndexOf('→') is >= 0 and var arrow ? summary[..arrow] : summary).Trim();
        sign.Show(FrameText.Of($"[{EdgeGuidance.ScreenDirectionKorean(direction)}] {cause}\n{CombatHudText.AttackWarning(action, phaseTwo: false)}"),
            canvas.DesktopSize(15, 28), EnemyAnnouncements.BossRuneAdaptColor(action));
        sign.Fit(304f, 560f, 64f);
        sign.Pulse(full: 0.05f, reduced: 0.015f, speed: 8f);
        var (low, high) = canvas.IsMobile ? (310f, 280f) : (96f, 136f);
        edge.PlaceEdgeGuidance(sign.Root, edge.Desired(direction, aside: 76f, new(170f, low), new(170f, high)), direction);
        CombatFeedback.PlayBossRuneAdaptOffscreen(action, position, sequence); // sounds once for each announcement
    }
}
