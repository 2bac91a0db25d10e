namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// The overlay over the game's view: the boss, announcements, health bars, names, and signs at the edge for what lies outside.
/// It keeps clear of every panel that is registered with it. Each of its subjects has a file of its own.
/// </summary>
public sealed partial class TovrinWorldUi : Component
{
    private static readonly Vector2 TopCenter = new(0.5f, 1f);
    private static readonly Vector2 TopLeft = new(0f, 1f);
    private static readonly Vector2 BottomCenter = new(0.5f, 0f);
    private static readonly Vector2 Center = new(0.5f);
    private static readonly Color Ink = new(0.01f, 0.015f, 0.04f);

    private TovrinGame game = null!;
    private UiRect safeRoot = null!;
    private UiFont? font;
    private UiRect overlayRoot = null!;

    /// <summary>How many pixels a unit of the overlay takes.</summary>
    public float EncounterCanvasScale => MathF.Max(safeRoot.ScaleFactor, 0.1f);

    /// <summary>The overlay shows, and no film of a boss takes its place.</summary>
    public bool IsOverFight => overlayRoot.Owner.IsActive && !game.IsBossPresentationPlaying;

    /// <summary>The elements are drawn in the order in which they are built here.</summary>
    public void Initialize(TovrinGame targetGame, UiRect targetSafeRoot, UiFont? targetFont)
    {
        (game, safeRoot, font) = (targetGame, targetSafeRoot, targetFont);
        overlayRoot = CreateRect("World Overlay", safeRoot);
        overlayRoot.Stretch();
        overlayRoot.Owner.MoveToFirst(); // every other panel is drawn over it
        var group = overlayRoot.Add<UiGroup>();
        (group.IsInteractable, group.CatchesPointer) = (false, false);

        BuildCompanionLeaders();
        BuildAnnouncement();
        BuildAudioSubtitle();
        BuildTargetLabel();
        BuildKillConfirmation();
        BuildBossPhaseBanner();
        BuildEncounterPanels();
        BuildSweepPanel();
        BuildLocalHeroLocator();
        CombatFeedback.EnemyWarningRaised += OnEnemyWarningAudio;
        game.EnemyDefeated += OnEnemyDefeated;
    }

    /// <summary>Every step keeps clear of what the earlier ones have placed in this frame.</summary>
    protected override void LateStep(float dt)
    {
        HandleSpecialistRelicVoteInput();
        overlayRoot.Owner.ActiveSelf = IsFightSeen;
        if (!overlayRoot.Owner.ActiveSelf)
        {
            HideGuidance();
            return;
        }

        if (!game.IsBossPresentationPlaying)
            UpdateBossPrismSweepWorldGuidance();
        UpdateAnnouncement();
        if (game.IsBossPresentationPlaying)
        {
            SuppressCombatHudForFinisher();
            return;
        }

        UpdateBossHud();
        UpdateBossPhaseBanner();
        UpdateObjectiveHud();
        LayoutEncounterText();
        LayoutEncounterHud();
        refreshConnectionNoticeLayout?.Invoke();
        UpdateKillConfirmation();
        UpdateEnemyBars();
        if (!App.IsMobile) // so that the companions' labels can keep clear of it
            PlaceAudioSubtitle();
        UpdateTargetLabel();
        UpdateCompanionLabels();
        if (App.IsMobile)
            PlaceAudioSubtitle();

        BeginEdgeGuidanceLayout();
        PlaceReviveDirection();
        UpdateBossTargetIndicator();
        UpdateBossRuneAdaptOffscreen();
        UpdateBossRecoveryResumeOffscreen();
        UpdateBossRuneLaneGuidance();
        UpdatePartyCommandIndicator();
        UpdateOffscreenThreats();
        UpdateLocalHeroOcclusionLocator();
    }

    protected override void Destroyed()
    {
        CombatFeedback.EnemyWarningRaised -= OnEnemyWarningAudio;
        if (game.Exists())
            game.EnemyDefeated -= OnEnemyDefeated;
    }

    /// <summary>No choice, film or menu lies over the fight.</summary>
    private bool IsFightSeen
        => !game.ChoosingHero && !game.ChoosingRoute && !game.IsRoomTransitioning && !game.IsHeroIntroPlaying && !game.Player.ShowUpgradeChoices
            && !game.IsRunOver && !game.IsRunComplete && !game.IsPaused && NetworkSessionLauncher.Active is not { IsRecoveryInputLocked: true };

    private UiLabel CreateText(string name, UiRect parent, int size, Color color, TextAlignment alignment = TextAlignment.MiddleCenter)
    {
        var label = Widgets.CreateText(name, parent, size, alignment, color);
        label.Font = font;
        return label;
    }

    /// <summary>Text that stands on the fight itself, with a dark rim.</summary>
    private UiLabel CreateRimmedText(string name, int size, float rim, float rimAlpha, bool isBold = false)
    {
        var label = CreateText(name, overlayRoot, size, Color.White);
        label.IsBold = isBold;
        var outline = label.Add<UiOutline>();
        (outline.Color, outline.Offset) = (Ink.WithAlpha(rimAlpha), new(rim, -rim));
        return label;
    }

    private static UiImage CreateFill(string name, UiRect bar, Color color, float inset)
    {
        var fill = CreatePanel(name, bar, color);
        fill.Stretch(inset);
        return fill.Get<UiImage>()!;
    }

    private static void Show(UiRect element, bool isShown) => element.Owner.ActiveSelf = isShown;

    private static void Show(UiPart element, bool isShown) => element.Owner.ActiveSelf = isShown;

    /// <summary>Takes pixels of the screen to the safe area. False for a point that has no place there.</summary>
    private bool TryProject(Vector3 screenPoint, out Vector2 local)
    {
        local = safeRoot.FromScreen(new(screenPoint.X, screenPoint.Y));
        return screenPoint.Z > 0f && Maths.IsFinite(local);
    }

    /// <summary>Keys 1 to 3 and the directional pad vote for a relic, also while a menu hides the overlay.</summary>
    private void HandleSpecialistRelicVoteInput()
    {
        if (NetworkExpeditionState.Active is not { SpecialistRelicVote.Active: true } party)
            return;
        var (keys, pad) = (App.Input.Keyboard, PcGamepadSupport.ActiveGamepad);
        if (keys[Key.Digit1].WasPressed || pad is { Dpad.Left.WasPressed: true })
            party.SubmitSpecialistRelicVote(0);
        else if (keys[Key.Digit2].WasPressed || pad is { Dpad.Up.WasPressed: true })
            party.SubmitSpecialistRelicVote(1);
        else if (keys[Key.Digit3].WasPressed || pad is { Dpad.Right.WasPressed: true })
            party.SubmitSpecialistRelicVote(2);
    }

    /// <summary>Lets go of what must not reappear as it was.</summary>
    private void HideGuidance()
    {
        sweepSafeRouteHintVisibleUntil = 0;
        partyCommandIndicator?.Hide();
        bossTargetIndicator?.Hide();
        bossRuneAdaptIndicator?.Hide();
        bossRecoveryResumeIndicator?.Hide();
        DismissBossPrismSweepSafetyLostHud();
        CancelSweepMarker();
    }
}
