namespace Pellwicks.Tovrin.UiWorld;

/// <summary>The boss's name, state, health and core.</summary>
internal sealed class BossPanel
{
    private const float ChipDelaySeconds = 0.28f; // the lost health stays to be seen
    private const float ChipPerSecond = 0.22f;
    private const float ExposedPulse = 10.5f;

    private static readonly Color CalmColor = new(0.82f, 0.72f, 1f);

    private readonly OverlayCanvas canvas;
    private readonly SweepGuidance sweep;
    private readonly PhaseBanner banner;
    private readonly LocalizedUiText title, action;
    private readonly UiImage fill, chip, core;
    private EnemyAgent? shownBoss;
    private DelayedHealth health;
    private int lastPhase;

    public BossPanel(OverlayCanvas canvas, SweepGuidance sweep)
    {
        (this.canvas, this.sweep, banner) = (canvas, sweep, new(canvas));
        Root = OverlayCanvas.CreatePanel("Boss HUD", canvas.Root, new(0.035f, 0.015f, 0.065f, 0.96f)).Rect;
        Root.Place(OverlayCanvas.TopCenter, Vector2.Zero, new(590f, 80f));
        title = canvas.CreateText("Boss Title", Root, 18, new(1f, 0.66f, 0.8f), TextAlignment.MiddleLeft);
        action = canvas.CreateText("Boss Action", Root, 16, CalmColor, TextAlignment.MiddleLeft);
        action.HorizontalGeometryInset = 4f;
        var track = EncounterColumn.CreateTrack("Boss Health", Root, new(0.08f, 0.02f, 0.1f), 18f, new(556f, 16f));
        chip = OverlayCanvas.CreateFill("Boss Delayed Damage", track, Color.White, 2f);
        fill = OverlayCanvas.CreateFill("Boss Health Fill", track, Color.White, 2f);
        track = EncounterColumn.CreateTrack("Boss Core Exposure", Root, new(0.12f, 0.07f, 0.02f), 7f, new(556f, 6f));
        core = OverlayCanvas.CreateFill("Boss Core Exposure Fill", track, Color.White, 1f);
        canvas.Hud.Register(HudKind.Encounter, Root);
        Hide();
    }

    public UiRect Root { get; }
    public bool IsShown => Root.Owner.ActiveSelf;

    public void Hide()
    {
        Root.Owner.ActiveSelf = false;
        banner.Hide();
    }

    public void Update()
    {
        var boss = canvas.Boss;
        Root.Owner.ActiveSelf = boss != null;
        if (boss == null)
            shownBoss = null;
        else
            Show(boss);
        banner.Update(givesWay: boss is { IsTelegraphingAttack: true });
    }

    private void Show(EnemyAgent boss)
    {
        var fraction = Maths.Clamp01(boss.HealthFraction);
        if (boss != shownBoss)
            (shownBoss, health, lastPhase) = (boss, new(fraction), 1);
        if (boss.BossPhase > lastPhase)
            banner.Show(boss);
        lastPhase = boss.BossPhase;

        health.Update(fraction, ChipDelaySeconds, ChipPerSecond, canvas.Clock.UnscaledDelta);
        (fill.Fill, chip.Fill) = (fraction, health.Delayed);
        (fill.Color, chip.Color) = (boss.BossPhaseColor, Color.Lerp(boss.BossPhaseColor, new(1f, 0.86f, 0.36f), 0.7f));
        title.SetText(CombatHudText.BossPhaseTitle(boss.Kind.KoreanName, boss.BossPhase));
        ShowCore(boss);
        ShowState(boss);
        (title.FontSize, action.FontSize) = (canvas.DesktopSize(18, 32, pixels: 16f), canvas.DesktopSize(16, 28));
        EncounterColumn.LayoutEncounterPanel(Root, title, action, inset: 16f, top: 8f, footer: 36f, minimumHeight: 96f);
    }

    private void ShowCore(EnemyAgent boss)
    {
        core.Fill = boss.IsFinalExecutionActive
            ? Maths.Clamp01(boss.FinalExecutionRemaining / FinalExecution.Duration)
            : boss.WeakPointFraction;
        core.Color = boss.IsWeakPointExposed ? new(1f, 0.86f, 0.28f) : new(0.28f, 0.16f, 0.08f);
        core.Rect.Scale = new(1f, boss.IsWeakPointExposed ? 1f + 0.1f * canvas.Wave(ExposedPulse) : 1f);
    }

    private void ShowState(EnemyAgent boss)
    {
        var warning = boss.IsTelegraphingAttack ? sweep.PresentedBossAttackWarning(boss) : "";
        action.SetText(warning.IsEmpty && boss is { IsFinalExecutionActive: true, FinalExecutionRemaining: > 0f }
            ? CombatHudText.ExecutionState(boss.FinalExecutionRemaining)
            : CombatHudText.BossState(boss.IsWeakPointExposed, boss.WeakPointRemaining, boss.PoiseFraction, !warning.IsEmpty, warning));
        var glow = Maths.Clamp01(0.5f + 0.3f * canvas.Wave(ExposedPulse));
        action.Color = boss.IsTelegraphingAttack ? new(1f, 0.72f, 0.58f)
            : boss.IsWeakPointExposed ? new(1f, 0.72f + 0.28f * glow, 0.18f + 0.82f * glow)
            : CalmColor;
    }
}
