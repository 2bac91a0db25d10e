namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The screen interface: built once in code, then driven every frame by the state of the game, the session and the settings.
/// Each screen has a file of its own; what is shown during a run lies in Run, the testers' tools in Diagnostics.
/// </summary>
public sealed partial class TovrinRuntimeUi : Component
{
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
    }

    /// <summary>The order in which the panels are built is the order in which they are drawn.</summary>
    private void Build()
    {
        var screen = Owner.GetOrAdd<UiScreen>();
        screen.Order = 100;
        screen.ReferenceSize = UiScaleSettings.ReferenceResolution;
        SafeRoot = CreateRect("Safe Area", screen);
        SafeRoot.Stretch();

        Owner.GetOrAdd<ProtectedCharacterLocatorHud>().Initialize(Game, SafeRoot, TovrinUiFonts.Body);
        BuildStatusPanel();
        BuildPerfectDodgeRewardPopup();
        BuildPartyPanel();
        WorldUi = Owner.GetOrAdd<TovrinWorldUi>();
        WorldUi.Initialize(Game, SafeRoot, TovrinUiFonts.Body);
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
    }

    /// <summary>Fits everything to the part of the screen that can be seen.</summary>
    private void ApplySafeArea() { }

    private void ApplyUiScale() { }
}
