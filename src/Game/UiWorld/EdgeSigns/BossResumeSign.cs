namespace Pellwicks.Tovrin.UiWorld;

/// <summary>Counts down until a boss outside the picture attacks again, and keeps pointing at it until the announced attack has run.</summary>
internal sealed class BossResumeSign(OverlayCanvas canvas, EdgeGuidance edge, SweepGuidance sweep)
{
    private const float BossRecoveryHandoffNetworkWait = 0.65f; // for the announced attack to arrive from the host
    private const float BossLift = 1f;

    private static readonly Color ResumeColor = new(0.42f, 1f, 0.86f);

    private readonly DangerIndicator sign = new(canvas, "Offscreen Warden Resume", new(0.018f, 0.052f, 0.065f, 0.97f), bar: 9f, isEmphasized: false);
    private NetworkEnemyAction handoffAction;
    private Vector3 handoffPosition;
    private double handoffUntil; // on the unscaled clock
    private bool hasHandoffStarted;

    /// <summary>The boss whose attack this sign shows, so that it needs no other.</summary>
    public EnemyAgent? ShownAttacker { get; private set; }

    public void Hide()
    {
        sign.Hide();
        (handoffAction, hasHandoffStarted) = (NetworkEnemyAction.None, false);
    }

    public void Update(Camera camera)
    {
        ShownAttacker = null;
        var remaining = EnemyAnnouncements.BossRecoveryResumeGraceRemaining;
        var isCountingDown = EnemyAnnouncements.BossRecoveryResumeAnnouncementSequence > 0 && remaining > 0f;
        if (!(isCountingDown ? TryShowCountdown(camera, remaining) : TryShowHandoff(camera)))
            Hide();
    }

    private bool TryShowCountdown(Camera camera, float remaining)
    {
        handoffPosition = EnemyAnnouncements.BossRecoveryPacingAnnouncementPosition;
        if (!EdgeGuidance.IsOffscreen(camera, handoffPosition, out var direction))
            return false;

        var sector = EdgeGuidance.ScreenDirectionKorean(direction);
        Show(FrameText.Of($"[{sector}] {CombatHudText.BossResumeTitle}\n공격까지 {remaining:0.0}초 · 대열 정비"), ResumeColor);
        sign.Pulse(full: 0.04f, reduced: 0.012f, speed: 10f);
        var (low, high) = canvas.IsMobile ? (310f, 280f) : (96f, 136f);
        edge.PlaceEdgeGuidance(sign.Root, edge.Desired(direction, aside: -76f, new(168f, low), new(168f, high)), direction);
        if (EnemyAnnouncements.BossRecoveryResumeFollowUpAction is var next
            and (NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage))
            handoffAction = next;
        (handoffUntil, hasHandoffStarted) = (canvas.Clock.UnscaledTime + remaining + BossRecoveryHandoffNetworkWait, false);
        return true;
    }

    private bool TryShowHandoff(Camera camera)
    {
        if (handoffAction == NetworkEnemyAction.None || canvas.Clock.UnscaledTime > handoffUntil)
            return false;
        var boss = canvas.Boss;
        var attacker = boss is { IsTelegraphingAttack: true } && boss.CurrentWarningAction == handoffAction ? boss : null;
        if ((hasHandoffStarted && attacker == null)
            || !EdgeGuidance.IsOffscreen(camera, boss != null ? boss.Position + Vectors.Up * BossLift : handoffPosition, out var direction))
            return false;

        var (sector, attack) = (EdgeGuidance.ScreenDirectionKorean(direction), CombatHudText.AttackName(handoffAction, phaseTwo: false));
        if (attacker == null)
        {
            Show(FrameText.Of($"[{sector}] 공격 임박\n{attack} · 대비하세요"), ResumeColor);
        }
        else
        {
            Show(FrameText.Of($"[{sector}] {attack}\n{Advice(attacker)} · {Maths.RoundToInt(attacker.AttackTelegraphProgress * 100f)}%"),
                EnemyAnnouncements.BossRuneAdaptColor(handoffAction));
            (ShownAttacker, hasHandoffStarted) = (attacker, true);
            handoffUntil = canvas.Clock.UnscaledTime + MathF.Max(EnemyAttackCatalog.Get(handoffAction).Windup, 0.2f);
        }

        sign.Pulse(full: 0.05f, reduced: 0.015f, speed: 9f);
        edge.PlaceEdgeGuidance(sign.Root, sign.Root.AnchoredPosition, direction);
        return true;
    }

    private void Show(ReadOnlySpan<char> text, Color color)
    {
        sign.Show(text, canvas.DesktopSize(15, 28), color);
        sign.Fit(304f, 560f, 64f);
    }

    private ReadOnlySpan<char> Advice(EnemyAgent boss) => boss == sweep.Boss && BossPrismSweepSafeMarker.IsInsidePlayableArena(sweep.SafePosition)
        ? CombatHudText.SweepMove(sweep.Quadrant)
        : CombatHudText.AttackCounter(handoffAction, phaseTwo: false);
}
