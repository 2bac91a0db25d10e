/*
 * Builds the boss panel, the goal panel and the banner once, then refills them from the game on
 * each update. UpdateBossHud picks the boss and compares its phase with the last one seen; a rise
 * starts the banner, which UpdateBossPhaseBanner fades and ends by the unscaled clock.
 * UpdateObjectiveHud asks whether the boss panel is active, so it has to run after UpdateBossHud
 * to judge by the present state. The two Build methods come before all of these, because their
 * fields start as null and are used without a check.
 */
namespace Pellwicks.Tovrin.UiWorld;

// The column at the top of the screen: the boss, below it the goal of the room, and the banner of a new phase.
public sealed partial class TovrinWorldUi
{
    private const float ChipDelaySeconds = 0.28f; // the lost health stays to be seen
    private const float ChipPerSecond = 0.22f;
    /// <summary>
    /// Factor on the unscaled time inside the sine of Wave. With the clock in seconds, 10.5 / 2π
    /// gives about 1.7 beats a second.
    /// </summary>
    private const float ExposedPulse = 10.5f;

    private UiRect bossPanel = null!;
    private UiLabel bossTitle = null!;
    private UiLabel bossAction = null!;
    private UiImage bossFill = null!;
    private UiImage bossChip = null!;
    private UiImage bossWeakPointFill = null!;
    private UiRect objectivePanel = null!;
    private UiLabel objectiveTitle = null!;
    private UiLabel objectiveStatus = null!;
    private UiRect objectiveProgress = null!;
    private UiImage objectiveFill = null!;
    private UiRect bossPhaseBanner = null!;
    private UiGroup bossPhaseBannerGroup = null!;
    private UiImage bossPhaseBannerAccent = null!;
    private UiLabel bossPhaseBannerTitle = null!;
    private UiLabel bossPhaseBannerSubtitle = null!;

    /// <summary>
    /// The boss shown by the last update, null while none is found. A change of it restarts the
    /// delayed health and the phase.
    /// </summary>
    private EnemyAgent? bossBarTarget;
    private DelayedHealth bossHealth;
    /// <summary>
    /// The phase seen by the last update. The banner starts when the present phase is above it.
    /// </summary>
    private int lastBossPhase = 1;
    private double bossPhaseBannerStartTime, bossPhaseBannerVisibleUntil; // on the unscaled clock
    /// <summary>
    /// The untranslated status behind localizedObjectiveStatus. It starts as null, so even an empty
    /// first status counts as a change.
    /// </summary>
    private string? lastObjectiveStatusSource;
    private string localizedObjectiveStatus = "";

    /// <summary>
    /// The static lambdas capture nothing: whatever is to change one of these texts has to be part
    /// of the value given to Of.
    /// </summary>
    private readonly Readout<(string Name, int Phase)> bossTitleCopy = new(static boss => CombatHudText.BossPhaseTitle(boss.Name, boss.Phase));
    private readonly Readout<float> executionCopy = new(CombatHudText.ExecutionState);

    /// <summary>
    /// Whether there is a warning is derived from its text, so an empty Warning stands for none.
    /// </summary>
    private readonly Readout<(bool IsExposed, float Remaining, float Poise, string Warning)> bossStateCopy = new(static boss =>
        CombatHudText.BossState(boss.IsExposed, boss.Remaining, boss.Poise, boss.Warning != "", boss.Warning));

    private readonly Readout<(EncounterObjectiveType Type, string Boss)> objectiveTitleCopy = new(static goal =>
        EncounterObjectiveText.Title(goal.Type, goal.Boss));

    public bool BossCombatHudActive => bossPanel.Owner.IsActive;

    /// <summary>The boss's own panel already says that it is to be hunted.</summary>
    public static bool ShouldPresentObjective(EncounterObjectiveType type, string? status, bool bossHudActive)
        => type != EncounterObjectiveType.HuntBoss || !bossHudActive || status?.StartsWith("TRACK AND DEFEAT", StringComparison.Ordinal) != true;

    private void BuildBossPhaseBanner()
    {
        bossPhaseBanner = CreatePanel("Boss Phase Transition Banner", overlayRoot, new(0.018f, 0.012f, 0.04f, 0.9f));
        bossPhaseBanner.Place(Center, new(0f, 118f), new(680f, 108f));
        // One group on the root lets a single Opacity fade accent, title and subtitle together.
        bossPhaseBannerGroup = bossPhaseBanner.Add<UiGroup>();
        var accent = CreatePanel("Phase Accent", bossPhaseBanner, new(1f, 0.2f, 0.42f));
        accent.Place(BottomCenter, Vector2.Zero, new(680f, 5f));
        bossPhaseBannerAccent = accent.Get<UiImage>()!;
        bossPhaseBannerTitle = CreateText("Phase Title", bossPhaseBanner, 32, Color.White);
        bossPhaseBannerTitle.IsBold = true;
        bossPhaseBannerTitle.Rect.Place(TopCenter, new(0f, -13f), new(650f, 45f));
        bossPhaseBannerSubtitle = CreateText("Phase Subtitle", bossPhaseBanner, 17, new(0.86f, 0.82f, 1f));
        bossPhaseBannerSubtitle.Rect.Place(BottomCenter, new(0f, 17f), new(650f, 28f));
        // Starts hidden, which also tells UpdateBossPhaseBanner that there is nothing to animate
        // yet.
        Show(bossPhaseBanner, false);
    }

    private void BuildEncounterPanels()
    {
        bossPanel = CreatePanel("Boss HUD", overlayRoot, new(0.035f, 0.015f, 0.065f, 0.96f));
        // This height is a first value. LayoutEncounterPanel later sets it from the wrapped texts,
        // to at least 96 here and 86 for the goal.
        bossPanel.Place(TopCenter, new(0f, ColumnTop), new(590f, 80f));
        bossTitle = CreateText("Boss Title", bossPanel, 18, new(1f, 0.66f, 0.8f), TextAlignment.MiddleLeft);
        bossAction = CreateText("Boss Action", bossPanel, 16, new(0.82f, 0.72f, 1f), TextAlignment.MiddleLeft);
        ((LocalizedUiText)bossAction).HorizontalGeometryInset = 4f;
        var health = Bar("Boss Health", bossPanel, new(0.08f, 0.02f, 0.1f), 18f, new(556f, 16f));
        // The chip is created before the fill, so the fill lies over it and the part of the health
        // just lost is what shows of the chip.
        bossChip = CreateFill("Boss Delayed Damage", health, new(1f, 0.78f, 0.32f), 2f);
        bossFill = CreateFill("Boss Health Fill", health, new(1f, 0.18f, 0.45f), 2f);
        var core = Bar("Boss Core Exposure", bossPanel, new(0.12f, 0.07f, 0.02f), 7f, new(556f, 6f));
        bossWeakPointFill = CreateFill("Boss Core Exposure Fill", core, new(1f, 0.82f, 0.25f), 1f);
        Show(bossPanel, false);

        objectivePanel = CreatePanel("Encounter Objective", overlayRoot, new(0.018f, 0.035f, 0.075f, 0.94f));
        // Starts at the same height as the boss panel. LayoutEncounterHud moves it below that
        // panel while a boss is shown.
        objectivePanel.Place(TopCenter, new(0f, ColumnTop), new(540f, 62f));
        objectiveTitle = CreateText("Objective Title", objectivePanel, 18, new(0.4f, 0.9f, 1f), TextAlignment.MiddleLeft);
        objectiveTitle.Font = TovrinUiFonts.Emphasis ?? font;
        objectiveStatus = CreateText("Objective Status", objectivePanel, 16, new(0.82f, 0.88f, 1f), TextAlignment.MiddleLeft);
        objectiveStatus.Font = TovrinUiFonts.Body ?? font;
        objectiveProgress = Bar("Objective Progress", objectivePanel, new(0.025f, 0.07f, 0.12f), 9f, new(512f, 12f));
        objectiveFill = CreateFill("Objective Fill", objectiveProgress, new(0.24f, 0.85f, 1f), 1f);

        static UiRect Bar(string name, UiRect panel, Color color, float y, Vector2 size)
        {
            var bar = CreatePanel(name, panel, color);
            // Tied to the bottom edge, so a bar keeps its distance from it when the panel grows
            // for texts of several lines.
            bar.Place(BottomCenter, new(0f, y), size);
            return bar;
        }
    }

    /// <summary>
    /// The first living boss in the order of game.Enemies gets the panel; a second one at the same
    /// time would not be shown.
    /// </summary>
    private EnemyAgent? FindBoss()
    {
        foreach (var enemy in game.Enemies)
            if (enemy.Exists() && enemy.IsBoss)
                return enemy;
        return null;
    }

    private void UpdateBossHud()
    {
        var boss = FindBoss();
        Show(bossPanel, boss != null);
        // Forgetting the target makes the same boss count as new when it is found again: its
        // delayed health starts afresh, and a phase above 1 brings the banner again.
        if (boss == null)
        {
            (bossBarTarget, lastBossPhase) = (null, 1);
            return;
        }

        var health = Maths.Clamp01(boss.HealthFraction);
        // A new boss starts with the delayed part at its own health, not at what the previous boss
        // had left. The phase goes back to 1 before the comparison below, so a boss first seen in
        // phase 3 is announced at once.
        if (boss != bossBarTarget)
            (bossBarTarget, bossHealth, lastBossPhase) = (boss, new(health), 1);
        if (boss.BossPhase > lastBossPhase)
            ShowBossPhaseBanner(boss);
        // Stored even when the phase falls, so a later rise counts again: 3, 1, 2 brings a banner
        // at the 2. A jump from 1 to 3 between two updates brings one banner, for 3.
        lastBossPhase = boss.BossPhase;

        bossHealth.Update(health, ChipDelaySeconds, ChipPerSecond, Clock.UnscaledDelta);
        (bossFill.Fill, bossChip.Fill) = (health, bossHealth.Delayed);
        bossFill.Color = boss.BossPhaseColor;
        // Seven tenths of the way to gold: the lost part stands out from the fill but keeps a tint
        // of the phase.
        bossChip.Color = Color.Lerp(boss.BossPhaseColor, new(1f, 0.86f, 0.36f), 0.7f);
        bossTitle.Text = bossTitleCopy.Of((boss.DisplayName, boss.BossPhase));
        ShowBossCore(boss);
        ShowBossState(boss);
    }

    private void ShowBossCore(EnemyAgent boss)
    {
        // The thin bar has two uses. During the final execution it shows the share of time left,
        // 0.5 at half the duration; otherwise it shows the weak point.
        bossWeakPointFill.Fill = boss.IsFinalExecutionActive
            ? Maths.Clamp01(boss.FinalExecutionRemaining / FinalExecution.Duration)
            : boss.WeakPointFraction;
        bossWeakPointFill.Color = boss.IsWeakPointExposed ? new(1f, 0.86f, 0.28f) : new(0.28f, 0.16f, 0.08f);
        // Stretches the height between 0.9 and 1.1 and leaves the width alone, so the beat does
        // not falsify the length that is read as a value.
        bossWeakPointFill.Rect.Scale = new(1f, boss.IsWeakPointExposed ? 1f + 0.1f * Wave(ExposedPulse) : 1f);
    }

    private void ShowBossState(EnemyAgent boss)
    {
        var warning = boss.IsTelegraphingAttack ? PresentedBossAttackWarning(boss) : "";
        // An attack warning goes before the countdown of the execution, and that before the
        // general state. At zero time left the countdown gives way too, even if the execution is
        // still active.
        bossAction.Text = warning == "" && boss is { IsFinalExecutionActive: true, FinalExecutionRemaining: > 0f }
            ? executionCopy.Of(Readout.Tenths(boss.FinalExecutionRemaining))
            : bossStateCopy.Of((boss.IsWeakPointExposed, Readout.Tenths(boss.WeakPointRemaining), Readout.Percent(boss.PoiseFraction), warning));
        // Swings between 0.2 and 0.8, which moves the green of an exposed boss between about 0.78
        // and 0.94 and the blue between 0.34 and 0.84.
        var glow = Maths.Clamp01(0.5f + 0.3f * Wave(ExposedPulse));
        bossAction.Color = boss.IsTelegraphingAttack ? new(1f, 0.72f, 0.58f)
            : boss.IsWeakPointExposed ? new(1f, 0.72f + 0.28f * glow, 0.18f + 0.82f * glow)
            : new(0.82f, 0.72f, 1f);
    }

    /// <summary>A sine of the time that also runs in a paused game.</summary>
    private float Wave(float speed, float offset = 0f) => (float)Math.Sin(Clock.UnscaledTime * speed + offset);

    /// <summary>What the player has to do about the attack, as far as the marked safe place knows it better.</summary>
    private string PresentedBossAttackWarning(EnemyAgent enemy)
    {
        // The marker speaks for one sweep of one boss. For another action, another source or a
        // marker that is gone, the enemy's own warning stands.
        if (enemy.CurrentWarningAction != NetworkEnemyAction.BossPrismSweep || enemy != bossPrismSweepWorldMarkerSource
            || !bossPrismSweepWorldMarker.Exists())
            return enemy.AttackWarning;
        // Null means that the marker has nothing more urgent to say, and the general warning is
        // used.
        return SweepInstruction(bossPrismSweepWorldMarker) ?? enemy.AttackWarning;
    }

    /// <summary>
    /// The order is the priority: with a floor conflict the player is told of it even when the
    /// arrival is already confirmed.
    /// </summary>
    private static string? SweepInstruction(BossPrismSweepSafeMarker marker)
        => marker.FloorConflict ? CombatHudText.SweepFloorConflict
            : marker.ArrivalConfirmed ? CombatHudText.SweepHoldWarning
            : marker.PlayerInsideSweep ? CombatHudText.SweepInsideWarning
            : null;

    private void ShowBossPhaseBanner(EnemyAgent boss)
    {
        // Both times come from one reading of the clock, so their difference is the full length. A
        // further phase change while the banner is up restarts it.
        bossPhaseBannerStartTime = Clock.UnscaledTime;
        bossPhaseBannerVisibleUntil = bossPhaseBannerStartTime + (boss.BossPhase == 2 ? 1.2f : 1.45f);
        bossPhaseBannerTitle.Text = CombatHudText.BossPhaseTitle(boss.DisplayName, boss.BossPhase);
        bossPhaseBannerSubtitle.Text = CombatHudText.BossPhaseSubtitle(boss.BossPhase);
        bossPhaseBannerAccent.Color = boss.BossPhaseSecondaryColor;
        bossPhaseBannerTitle.Color = boss.BossPhaseSecondaryColor.Lighten(0.58f);
        Show(bossPhaseBanner, true);
    }

    /// <summary>The banner comes quickly, stays to be read, and gives way to any warning.</summary>
    private void UpdateBossPhaseBanner()
    {
        // This also guards the division below: before the first banner both times are 0, while a
        // shown banner has a positive length.
        if (!bossPhaseBanner.Owner.ActiveSelf)
            return;
        // A banner cut short by a warning does not come back afterwards. The target may have been
        // destroyed since UpdateBossHud stored it, hence the check.
        if (Clock.UnscaledTime >= bossPhaseBannerVisibleUntil || bossBarTarget is { IsDestroyed: false, IsTelegraphingAttack: true })
        {
            Show(bossPhaseBanner, false);
            return;
        }

        LayoutBossPhaseBanner();
        var progress = (float)((Clock.UnscaledTime - bossPhaseBannerStartTime) / (bossPhaseBannerVisibleUntil - bossPhaseBannerStartTime));
        // The product of fading out and fading in. For a banner of 1.2 seconds it appears within
        // 0.17, stays full until 0.89 and is gone at the end.
        bossPhaseBannerGroup.Opacity = (1f - Maths.SmoothStep((progress - 0.74f) / 0.26f)) * Maths.SmoothStep(progress / 0.14f);
        bossPhaseBanner.Scale = new(Maths.SmoothStep(0.94f, 1f, progress / 0.3f));
    }

    private void LayoutBossPhaseBanner()
    {
        // Font sizes come first, because the preferred heights below depend on them. At a canvas
        // scale of 0.5 the title gets 16 / 0.5 = 32; at 0.4 it would be 40 and is held at 36.
        bossPhaseBannerTitle.FontSize = ReadableSize(16f, 32, 36);
        bossPhaseBannerSubtitle.FontSize = App.IsMobile ? 17 : ReadableSize(14f, 17, 28);
        var title = MathF.Max(45f, MathF.Ceiling(bossPhaseBannerTitle.PreferredHeight));
        var subtitle = MathF.Max(28f, MathF.Ceiling(bossPhaseBannerSubtitle.PreferredHeight));
        bossPhaseBannerTitle.Rect.Height = title;
        bossPhaseBannerSubtitle.Rect.Height = subtitle;
        // 13 and 17 repeat the offsets given in BuildBossPhaseBanner, and 8 is the gap between the
        // texts; change them together. A title of 90 over a subtitle of 28 gives 156.
        bossPhaseBanner.Height = MathF.Max(108f, title + 13f + 8f + subtitle + 17f);
    }

    /// <summary>The font size that gives a text so many pixels on the screen, between two limits.</summary>
    private int ReadableSize(float pixels, int minimum, int maximum)
        => (int)Math.Clamp(MathF.Ceiling(pixels / EncounterCanvasScale), minimum, maximum);

    private void UpdateObjectiveHud()
    {
        // The rest runs even while the panel is hidden, so it comes back with current texts.
        Show(objectivePanel, ShouldPresentObjective(game.ObjectiveType, game.ObjectiveStatus, BossCombatHudActive));
        var status = game.ObjectiveStatus;
        // Status is looked up again when the source text changes, not on each update.
        if (status != lastObjectiveStatusSource)
            (lastObjectiveStatusSource, localizedObjectiveStatus) = (status, EncounterObjectiveText.Status(status));

        // Sealing rifts in the first wave is worded as a lesson, with a fixed title and its own
        // idle text.
        var isFirstLesson = game.Wave == 1 && game.ObjectiveType == EncounterObjectiveType.SealRifts;
        objectiveTitle.Text = isFirstLesson
            ? EncounterObjectiveText.FirstRoomGoal
            : objectiveTitleCopy.Of((game.ObjectiveType, game.BossDisplayName));
        // Compared with the source text, not the localized one. The idle text ends with the first
        // progress or any other status.
        objectiveStatus.Text = isFirstLesson && game.ObjectiveProgress <= 0f && status == EncounterObjectiveText.FirstSealIdleSource
            ? EncounterObjectiveText.FirstSealIdleStatus
            : localizedObjectiveStatus;
        // The prefix is sought in the source status too, so the match does not depend on the
        // language shown.
        objectiveStatus.Color = game.ObjectiveType == EncounterObjectiveType.HuntBoss
            && status.StartsWith("FLOOR RUPTURE", StringComparison.Ordinal)
            ? AccessibilitySettings.SemanticColor(SemanticColorPurpose.Danger)
            : new(0.82f, 0.88f, 1f);
        objectiveFill.Fill = Maths.Clamp01(game.ObjectiveProgress);
        // A finished goal takes its colour before the second wave does.
        objectiveFill.Color = game.ObjectiveProgress >= 1f ? new(0.3f, 1f, 0.68f)
            : game.Wave == 2 ? new(0.42f, 0.62f, 1f)
            : new(0.24f, 0.85f, 1f);
    }
}
