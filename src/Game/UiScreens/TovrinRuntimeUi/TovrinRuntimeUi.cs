namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The screen interface: built once in code, then driven every frame by the state of the game, the session and the settings.
/// Each screen has a file of its own; what is shown during a run lies in Run, the testers' tools in Diagnostics.
/// </summary>
public sealed partial class TovrinRuntimeUi : Component
{
    private const int ScreenOrder = 100;

    private bool wasChoosingHero;

    internal TovrinGame Game { get; private set; } = null!;
    internal MobileCombatInput MobileInput { get; private set; } = null!;

    /// <summary>Keeps clear of notches and rounded corners. Every panel lies in it.</summary>
    internal UiRect SafeRoot { get; private set; } = null!;

    /// <summary>The overlay over the game's view, which keeps clear of the panels registered with it.</summary>
    internal TovrinWorldUi WorldUi { get; private set; } = null!;

    internal NetworkSessionLauncher? NetworkSession { get; set; }

    public void Initialize(TovrinGame targetGame, MobileCombatInput targetInput)
    {
        Game = targetGame;
        MobileInput = targetInput;
        Build();
        if (TesterDiagnostics.CanOfferInGameConsent)
            BuildTesterConsent();
        BuildLanguagePicker();
        RefreshScreens(Game.Player); // a dialog may be opened before the first step
    }

    /// <summary>
    /// The order in which the panels are built is the order in which they are drawn. Whatever lies over the fight registers itself with
    /// the overlay, which then keeps its signs off it.
    /// </summary>
    private void Build()
    {
        Owner.GetOrAdd<PcGamepadSupport>();
        BuildLayer();
        Owner.GetOrAdd<ProtectedCharacterLocatorHud>().Initialize(Game, SafeRoot);
        BuildStatusPanel();
        BuildPerfectDodgeRewardPopup();
        BuildPartyPanel();
        WorldUi = Owner.GetOrAdd<TovrinWorldUi>();
        WorldUi.Initialize(Game, SafeRoot, TovrinUiFonts.Body);
        WorldUi.RegisterEdgeGuidanceHud(StatusPanel);
        WorldUi.RegisterCombatStatusHud(StatusPanel);
        WorldUi.RegisterPartyHud(PartyPanel);
        BuildNetworkPanel();
        BuildInternetControls();
        BuildLobbyBrowserPanel();
        BuildInvitePanel();
        BuildPauseButton();
        BuildGuide();
        BuildMobileControls();
        BuildReviveDirectionIndicator();
        BuildHeroPanel();
        BuildCharacterShowcasePanel();
        BuildHubPanel();
        BuildUpgradePanel();
        BuildRoutePanel();
        BuildResultPanel();
        BuildSettingsPanel();
        BuildPausePanel();
        BuildBossRuneResultPopup();
        BuildHeroIntroOverlay();
        BuildRoomTransitionOverlay();
        BuildRecoveryTransitionOverlay();
        BuildControllerConnectionOverlay();
        BuildMenuSelectionMarker();
        BuildControllerDiagnostics();
        foreach (var panel in (ReadOnlySpan<UiRect?>)[
            heroPanel, ShowcasePanel, HubPanel, UpgradePanel, RoutePanel, ResultPanel, settingsBackdrop, pausePanel, pauseBackdrop, quitBackdrop,
            heroIntroPanel, RoomTransitionPanel, RecoveryTransitionPanel, ControllerConnectionPanel])
            if (panel.Exists())
                panel.Owner.ActiveSelf = false;
        WorldUi.RegisterConnectionNoticeHud(ControllerConnectionPanel, LayoutControllerConnectionNotice);
        PcGamepadSupport.GamepadConnectionChanged += HandleGamepadConnectionChanged;
    }

    /// <summary>
    /// The order decides which dialog owns Escape, Start and East: whoever takes the input ends the step, and nothing below hears of it.
    /// </summary>
    protected override void Step(float dt)
    {
        FitToScreen();
        DesktopGraphicsSettings.TickDisplayConfirmation(); // before any dialog: a picture that nobody can see must go by itself
        if (UpdateFontNoticesInput())
            return;
        if (LanguageOptionsVisible)
        {
            UpdateLanguagePicker();
            return;
        }

        if (UpdateTesterConsent())
            return;

        var pad = PcGamepadSupport.PollActiveGamepad();
        UpdateInternetControls();
        RefreshResultPartyState();
        if (SettingsVisible)
            RefreshLocalReportMenu();
        if (UpdateDisplayConfirmation(pad))
            return;
        UpdateControllerConnectionNotice();
        if (quitRequested || HandleTextEntryGamepad(pad))
            return;
        if (QuitConfirmationVisible)
        {
            UpdateQuitConfirmation(pad);
            return;
        }

        if (UpdatePauseMenu(pad) || OpenMenuOnPress() || !Game.Player.Exists())
            return;
        MaintainGamepadFocus();
        if (SettingsVisible)
        {
            UpdateSettingsFocusPresentation();
            UpdateDeadzonePreview();
        }

        if (TovrinInputRouter.IsRebinding)
        {
            UpdateRebindPresentation();
            return;
        }

        if (PcGamepadSupport.IsCombatSuppressed)
            return;
        if (ShowcaseExpeditionConfirming)
        {
            UpdateShowcaseConfirmationInput();
            return;
        }

        UpdateShowcaseGamepadInput();
        if (GoBack(pad))
            return;
        ToggleSetupPanels();
        RefreshScreens(Game.Player);
    }

    protected override void LateStep(float dt)
    {
        UpdateLanguagePicker();
        UpdateFontNoticesLayout();
        if (PauseMenuOpen && !SettingsVisible && HasActiveNetworkSession())
            UpdatePartyPanel(); // again, so that its buttons follow the menu in the same frame
        RefreshPartyPausePresentation();
        UpdateLateReadouts(Game.Player);
        if (ResultBackdrop.Exists())
            ResultBackdrop.Owner.ActiveSelf = Game.IsRunOver || Game.IsRunComplete;
        LayoutControllerConnectionNotice();
        UpdateRecoveryTransitionOverlay();
        UpdateMenuSelectionMarker();
        UpdateControllerDiagnostics();
        ShowFocusOutlines();
    }

    protected override void FocusChanged(bool focused)
    {
        if (!focused)
            DesktopGraphicsSettings.RevertDisplayChange();
        else if (DesktopGraphicsSettings.RefreshDisplayAvailability(force: true))
            RefreshGraphicsLabels();
    }

    protected override void PauseChanged(bool paused)
    {
        if (paused)
            DesktopGraphicsSettings.RevertDisplayChange();
    }

    protected override void TurnedOff()
    {
        OpenReconnectGate();
        DesktopGraphicsSettings.RevertDisplayChange();
    }

    protected override void Destroyed()
    {
        PcGamepadSupport.SetUiCombatBlocked(false);
        PcGamepadSupport.GamepadConnectionChanged -= HandleGamepadConnectionChanged;
        UiScaleSettings.Changed -= ApplyUiScale;
    }

    /// <summary>The button that opens and closes menus: Escape, Start, or what the player chose instead.</summary>
    private static bool MenuPressed() => TovrinInputRouter.PausePressed() || PcGamepadSupport.ActiveGamepad is { Start.WasPressed: true };

    /// <summary>The menu button and the gamepad's East button lead out of a dialog.</summary>
    private static bool BackPressed(Gamepad? pad) => MenuPressed() || pad is { East.WasPressed: true };

    private bool OpenMenuOnPress()
    {
        if (SettingsVisible && ReconnectResumeNeedsNeutral)
            return true;
        if (TovrinInputRouter.IsRebinding || TovrinInputRouter.RebindEndedThisFrame || ShowcaseExpeditionConfirming || !MenuPressed())
            return false;
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        if (SettingsVisible)
            ToggleSettings();
        else
            TogglePauseMenu();
        return true;
    }

    /// <summary>East leads out of the innermost screen.</summary>
    private bool GoBack(Gamepad? pad)
    {
        if (pad is not { East.WasPressed: true })
            return false;
        if (SettingsVisible)
        {
            PcGamepadSupport.SuppressCombatForCurrentFrame();
            ToggleSettings();
            return true;
        }

        if (!Game.ChoosingHero || !(ShowcaseVisible || HubVisible))
            return false;
        if (ShowcaseVisible)
            CloseShowcase();
        else
            CloseHub();
        return true;
    }

    /// <summary>Shows what the game's state asks for. There is no list of open screens: every frame finds out anew.</summary>
    private void RefreshScreens(PlayerHero player)
    {
        var choosing = Game.ChoosingHero;
        if (choosing && !wasChoosingHero)
            BeginHeroChoice();
        wasChoosingHero = choosing;
        if (SettingsVisible)
            RefreshRebindLabels();
        UpdateReadouts(player);
        if (choosing)
            RefreshHeroPanel();
        UpdateHeroIntro(player);
        UpdatePartyPanel();
        UpdateNetworkPanel();
        UpdateInvitePanel();
        UpdateModalPanels(player);
        MaintainGamepadFocus();
        if (SettingsVisible)
            UpdateSettingsFocusPresentation();
    }
}
