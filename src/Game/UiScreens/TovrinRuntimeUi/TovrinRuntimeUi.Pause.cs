/*
 * Builds the two corner buttons and the pause menu, and decides what it means to open or close
 * that menu. TogglePauseMenu is the way in and out: in a session it flips a flag, otherwise it
 * asks Game to pause, and then it redraws and settles the focus. RefreshPausePresentation turns
 * the state into what is seen, so a change of state has to be followed by a call to it. Whether
 * the menu is open is not stored in one place but read from three flags through PauseMenuOpen.
 * BuildPausePanel also builds the quit question, and must have run before the first toggle.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The buttons in the corner, and the menu that they open.
public sealed partial class TovrinRuntimeUi
{
    private static readonly Vector2 PausePanelSize = new(460f, 466f);
    private static readonly Color MenuOutlineColor = new(0.64f, 0.9f, 1f);

    private UiButton pauseButton = null!;
    private UiLabel pauseText = null!;
    private UiButton settingsButton = null!;
    private UiRect pauseBackdrop = null!;
    private UiRect pausePanel = null!;
    private UiLabel pauseTitleText = null!;
    private UiButton uiScaleButton = null!;
    private UiLabel uiScaleText = null!;
    private UiButton resumeButton = null!;
    private UiButton pauseSettingsButton = null!;
    private UiButton pauseLeaveButton = null!;
    private UiLabel pauseLeaveText = null!;
    private UiButton pauseQuitButton = null!;
    private UiLabel pauseControlsHintText = null!;
    /// <summary>
    /// What was selected before the menu opened, or null if that was nothing or a corner button. It
    /// is given back once, on closing, and then forgotten.
    /// </summary>
    private UiSelectable? pauseReturnSelection;
    private bool fallbackPauseVisible; // the menu lies over a game that would not stop

    /// <summary>The pause menu shows, whether or not the game stands still.</summary>
    public bool PauseMenuOpen => Game.IsPaused || networkPauseVisible || fallbackPauseVisible;

    /// <summary>Whether other players are in the game, or about to be.</summary>
    public bool HasActiveNetworkSession()
    {
        // The scene is searched only when the remembered launcher is gone. If the search finds
        // none, the pattern below gives false for the null.
        if (!NetworkSession.Exists())
            NetworkSession = Scene.First<NetworkSessionLauncher>();
        // A session that is still connecting or reconnecting counts as well, so a toggle in that
        // time opens the network menu and leaves Game's own pause alone.
        return NetworkSession is { IsRunning: true } or { IsReconnecting: true } or { IsConnectionPending: true };
    }

    public static string PauseNavigationPrompt(bool sessionActive, bool mobile)
    {
        // Touch wins over the session: on a phone the prompt is the same with or without other
        // players.
        if (mobile)
            return "버튼을 터치해 선택  ·  계속하기: 닫기";
        return sessionActive ? "→ 파티 관리  ·  A 선택  ·  B/ESC 뒤로" : "ESC / B / 메뉴: 뒤로  |  ENTER / A: 선택";
    }

    public void TogglePauseMenu()
    {
        // The quit question lies over the menu, so a toggle takes away that one layer only and the
        // menu stays open. Once quitting has been confirmed, CancelQuitGame refuses and the toggle
        // does nothing.
        if (QuitConfirmationVisible)
        {
            CancelQuitGame();
            return;
        }

        // Remembered on opening only. On closing, the selection is a row of the menu itself and
        // would overwrite what has to be given back.
        if (!PauseMenuOpen)
            RememberSelection();
        // The gate is brought up to date before it is read. While it holds, a paused game stays
        // paused, but the press is still kept from the fight.
        UpdateReconnectResumeGate();
        if (Game.IsPaused && ReconnectResumeNeedsNeutral)
        {
            PcGamepadSupport.SuppressCombatForCurrentFrame();
            return;
        }

        if (HasActiveNetworkSession())
        {
            // A half-given confirmation to leave is dropped, so the menu never opens with one
            // still counting.
            networkLeaveConfirmUntil = 0;
            networkPauseVisible = !networkPauseVisible;
        }
        else
        {
            // The session's flag is cleared first, since without a session only Game and the
            // fallback flag may hold the menu open.
            networkPauseVisible = false;
            ToggleLocalPause();
        }

        PcGamepadSupport.SuppressCombatForCurrentFrame();
        // Redrawn before the focus is settled: on closing, the menu is already hidden when the old
        // selection comes back.
        RefreshPausePresentation();
        RestorePauseReturnFocus();
    }

    public void DevelopmentTogglePauseMenu() => TogglePauseMenu();

    /// <summary>
    /// Pauses or resumes through Game, and notes when Game refuses. If the game ran before and
    /// still runs after TogglePause, fallbackPauseVisible becomes true and the menu shows over the
    /// running game. The next toggle then clears only that flag and leaves Game untouched. Resuming
    /// a paused game leaves the flag false, as wasPaused is true.
    /// </summary>
    private void ToggleLocalPause()
    {
        if (fallbackPauseVisible)
        {
            fallbackPauseVisible = false;
            return;
        }

        var wasPaused = Game.IsPaused;
        Game.TogglePause();
        fallbackPauseVisible = !wasPaused && !Game.IsPaused;
    }

    /// <summary>
    /// The pause label gets no text here, because UpdateReadouts writes it according to whether a
    /// menu is open. The layout comes last, as it places both buttons.
    /// </summary>
    private void BuildPauseButton()
    {
        var color = new Color(0.1f, 0.13f, 0.22f, 0.94f);
        pauseButton = CreateButton("Pause", SafeRoot, color, out pauseText);
        pauseButton.Clicked += TogglePauseMenu;
        settingsButton = CreateButton("Settings", SafeRoot, color, out var label);
        label.Text = "설정";
        settingsButton.Clicked += ToggleSettings;
        WorldUi.RegisterEdgeGuidanceHud(pauseButton.Rect);
        WorldUi.RegisterEdgeGuidanceHud(settingsButton.Rect);
        LayoutCornerButtons();
    }

    private void LayoutCornerButtons()
    {
        if (!settingsButton.Exists())
            return;
        // The size is that of both buttons together: 48 and 44 high with a gap of 10 make 102.
        var scale = ReadableScale(new(120f, 102f), smallestFont: 18f, SafeRoot.Size * 0.25f);
        pauseButton.Rect.Place(TopRight, new(-22f, -20f), new(120f, 48f));
        // The 58 is the first button's height of 48 plus the gap of 10, and it grows with the
        // scale. At a scale of 1.5 the second button starts 87 units below the first one's top,
        // which is then 72 high.
        settingsButton.Rect.Place(TopRight, new(-22f, -20f - 58f * scale), new(120f, 44f));
        pauseButton.Rect.Scale = settingsButton.Rect.Scale = new(scale);
    }

    private void ShowCornerButtons()
    {
        var chrome = IsCombatChromeShown;
        pauseButton.Owner.ActiveSelf = chrome && !SettingsVisible;
        // IsCombatChromeShown is false while a hero is chosen, so that screen needs its own
        // condition here, unless the hub or the showcase is open.
        settingsButton.Owner.ActiveSelf = !SettingsVisible && (chrome || (Game.ChoosingHero && !HubVisible && !ShowcaseVisible));
    }

    private void BuildPausePanel()
    {
        pauseBackdrop = CreatePanel("Pause Modal Backdrop", SafeRoot, new(0f, 0f, 0f, 0.65f));
        pauseBackdrop.Stretch();
        pausePanel = CreateDialog("Paused", pauseBackdrop, new(0.025f, 0.03f, 0.08f, 0.98f));
        pausePanel.Place(Center, Vector2.Zero, PausePanelSize);
        pauseTitleText = CreateText("Title", pausePanel, 28, TextAlignment.MiddleCenter, Color.White);
        pauseTitleText.Rect.Place(TopCenter, new(0f, -25f), new(320f, 42f));

        // The label starts empty and is filled by RefreshUiScaleLabel below, which needs the label
        // to exist.
        uiScaleButton = Row("UI Size", "", new(0.14f, 0.3f, 0.36f, 0.96f), y: 326f, height: 44f, UiScaleSettings.Cycle, out uiScaleText);
        resumeButton = Row("Resume", "계속하기", new(0.18f, 0.42f, 0.7f, 0.96f), y: 260f, height: 54f, TogglePauseMenu, out _);
        pauseSettingsButton = Row("Pause Settings", "설정", new(0.2f, 0.24f, 0.4f, 0.96f), y: 194f, height: 48f, ToggleSettings, out _);
        pauseLeaveButton = Row("Pause Leave Expedition", "원정 나가기", new(0.52f, 0.16f, 0.24f, 0.96f), y: 126f, height: 48f,
            RequestNetworkLeaveFromPause, out pauseLeaveText);
        pauseQuitButton = Row("Quit Game", "게임 종료", new(0.58f, 0.2f, 0.24f), y: 50f, height: 54f, RequestQuitGame, out _);
        RefreshUiScaleLabel();

        pauseControlsHintText = CreateText("Pause Controls", pausePanel, 14, TextAlignment.MiddleCenter, new(0.7f, 0.8f, 0.9f));
        (pauseControlsHintText.HasBestFit, pauseControlsHintText.MinFontSize, pauseControlsHintText.MaxFontSize) = (true, 11, 14);
        pauseControlsHintText.Rect.Place(BottomCenter, new(0f, 10f), new(420f, 25f));
        BuildQuitConfirmation();
        UpdatePausePanelCompactScale();

        UiButton Row(string name, string text, Color color, float y, float height, Action action, out UiLabel label)
        {
            var button = CreateButton(name, pausePanel, color, out label);
            label.Text = text;
            button.Rect.Place(BottomCenter, new(0f, y), new(340f, height));
            button.Clicked += action;
            AddFocusOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    private void UpdatePausePanelCompactScale()
    {
        // The panel is centred, so the 44 units taken off the room leave 22 free on each side.
        if (pausePanel.Exists())
            pausePanel.Scale = new(ReadableScale(PausePanelSize, SmallPrint, SafeRoot.Size - new Vector2(44f)));
    }

    private void RefreshUiScaleLabel()
    {
        if (uiScaleText.Exists())
            uiScaleText.Text = "UI 크기 · " + UiScaleSettings.KoreanLabel(UiScaleSettings.Level);
    }

    /// <summary>Runs the open menu. True while it is open: nothing else takes input.</summary>
    private bool UpdatePauseMenu(Gamepad? pad)
    {
        // With the settings open this gives false although the menu is still open, so that the
        // caller can go on to the settings.
        if (!PauseMenuOpen || SettingsVisible)
            return false;
        RefreshPausePresentation();
        if (BackPressed(pad))
            TogglePauseMenu();
        // True also when Back has just closed the menu, so the same press does nothing further in
        // this update.
        return true;
    }

    private void RefreshPausePresentation()
    {
        UpdateNetworkPauseMenu();
        // Settings and the quit question hide the menu without closing it, so PauseMenuOpen alone
        // does not tell what is drawn.
        var isShown = PauseMenuOpen && !SettingsVisible && !QuitConfirmationVisible;
        var wasShown = pauseBackdrop.Owner.ActiveSelf;
        pauseBackdrop.Owner.ActiveSelf = pausePanel.Owner.ActiveSelf = isShown;
        if (isShown)
        {
            pauseBackdrop.Owner.MoveToLast();
            ConfigurePauseNavigation();
            ConfigurePartyPauseNavigation();
            // Resume is selected only when the menu has just appeared or the selection has slipped
            // out of it. UpdatePauseMenu calls this again and again, and without the condition the
            // player could never move off Resume.
            if (!wasShown || !IsInPauseMenu(App.Ui.Selected))
                resumeButton.Select();
        }

        // Set on every call, shown or not, since the fight has to stay blocked behind the settings
        // and the quit question, and be released once all are gone.
        PcGamepadSupport.SetUiCombatBlocked(PauseMenuOpen || SettingsVisible || QuitConfirmationVisible || quitRequested);
    }

    /// <summary>Joins the usable rows into a ring, and closes the gap that a hidden one leaves.</summary>
    private void ConfigurePauseNavigation()
    {
        // Without a usable leave row, settings leads down to quit and quit leads up to settings.
        // The quit row also moves from 50 to 112: it is 54 high, so it then ends at 166, below the
        // settings row that starts at 194.
        var canLeave = IsUsable(pauseLeaveButton);
        var leave = canLeave ? pauseLeaveButton : null;
        SetExplicitNavigation(uiScaleButton, up: pauseQuitButton, down: resumeButton, null, null);
        SetExplicitNavigation(resumeButton, up: uiScaleButton, down: pauseSettingsButton, null, null);
        SetExplicitNavigation(pauseSettingsButton, up: resumeButton, down: leave ?? pauseQuitButton, null, null);
        SetExplicitNavigation(pauseLeaveButton, up: pauseSettingsButton, down: pauseQuitButton, null, null);
        SetExplicitNavigation(pauseQuitButton, up: leave ?? pauseSettingsButton, down: uiScaleButton, null, null);
        pauseQuitButton.Rect.AnchoredPosition = new(0f, canLeave ? 50f : 112f);
    }

    /// <summary>
    /// A selected control that is no longer usable counts as outside, so when the selected leave
    /// row goes away the focus returns to Resume. The party panel belongs to the menu while it is
    /// shown.
    /// </summary>
    private bool IsInPauseMenu(UiSelectable? selected)
        => selected is { IsUsable: true } && (IsInside(selected, pausePanel) || (IsShown(PartyPanel) && IsInside(selected, PartyPanel)));

    /// <summary>
    /// The buttons in the corner are for the mouse. Given back to a gamepad, the next attack would press them.
    /// </summary>
    private void RememberSelection()
    {
        var selected = App.Ui.Selected;
        pauseReturnSelection = selected == pauseButton || selected == settingsButton ? null : selected;
    }

    private void RestorePauseReturnFocus()
    {
        // TogglePauseMenu also comes here after opening, when what is remembered must be kept.
        if (PauseMenuOpen)
            return;
        // If the old control is gone or switched off, nothing is selected, so no hidden row of the
        // menu keeps the focus.
        App.Ui.Selected = pauseReturnSelection is { IsOn: true } ? pauseReturnSelection : null;
        pauseReturnSelection = null;
    }
}
