namespace Pellwicks.Tovrin.UiScreens;

/// <summary>The menu over the game. It stops a game that is played alone; a session goes on behind it.</summary>
public sealed partial class PauseMenu : ScreenPanel
{
    private static readonly Vector2 PausePanelSize = new(460f, 466f);

    private readonly UiRect pausePanel;
    private readonly UiLabel pauseTitleText;
    private readonly UiButton uiScaleButton;
    private readonly UiLabel uiScaleText;
    private readonly UiButton resumeButton;
    private readonly UiButton pauseSettingsButton;
    private readonly UiButton pauseLeaveButton;
    private readonly UiLabel pauseLeaveText;
    private readonly UiButton pauseQuitButton;
    private readonly UiLabel pauseControlsHintText;
    private UiSelectable? pauseReturnSelection;
    private bool fallbackPauseVisible; // the menu lies over a game that would not stop

    public PauseMenu(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Pause Modal Backdrop", SafeRoot, new(0f, 0f, 0f, 0.65f));
        Root.Stretch();
        pausePanel = CreateDialog("Paused", Root, new(0.025f, 0.03f, 0.08f, 0.98f));
        pausePanel.Size = PausePanelSize;
        pauseTitleText = CreateText("Title", pausePanel, 28, TextAlignment.MiddleCenter, Color.White);
        pauseTitleText.Rect.Place(TopCenter, new(0f, -25f), new(320f, 42f));

        uiScaleButton = Row("UI Size", "", new(0.14f, 0.3f, 0.36f, 0.96f), y: 326f, height: 44f, UiScaleSettings.Cycle, out uiScaleText);
        resumeButton = Row("Resume", "계속하기", new(0.18f, 0.42f, 0.7f, 0.96f), y: 260f, height: 54f, Toggle, out _);
        pauseSettingsButton = Row("Pause Settings", "설정", new(0.2f, 0.24f, 0.4f, 0.96f), y: 194f, height: 48f,
            () => Ui.Settings.Toggle(), out _);
        pauseLeaveButton = Row("Pause Leave Expedition", "원정 나가기", new(0.52f, 0.16f, 0.24f, 0.96f), y: 126f, height: 48f,
            RequestNetworkLeaveFromPause, out pauseLeaveText);
        pauseLeaveButton.TakesDoubleClicks = false; // the second click is the answer to a question that has to be read
        DimWhenDisabled.Apply(pauseLeaveButton, pauseLeaveText);
        pauseQuitButton = Row("Quit Game", "게임 종료", new(0.58f, 0.2f, 0.24f), y: 50f, height: 54f, () => Ui.Quit.RequestQuitGame(), out _);

        pauseControlsHintText = CreateText("Pause Controls", pausePanel, 14, TextAlignment.MiddleCenter, new(0.7f, 0.8f, 0.9f));
        (pauseControlsHintText.HasBestFit, pauseControlsHintText.MinFontSize, pauseControlsHintText.MaxFontSize) = (true, 11, 14);
        pauseControlsHintText.Rect.Place(BottomCenter, new(0f, 10f), new(420f, 25f));
        Root.Owner.ActiveSelf = false;

        UiButton Row(string name, string text, Color color, float y, float height, Action action, out UiLabel label)
        {
            var button = CreateButton(name, pausePanel, color, out label);
            label.Text = text;
            button.Rect.Place(BottomCenter, new(0f, y), new(340f, height));
            button.Clicked += action;
            Ui.Focus.AddOutline(button, MenuOutlineColor, width: 3f);
            return button;
        }
    }

    /// <summary>The pause menu shows, whether or not the game stands still.</summary>
    public bool IsOpen => Game.IsPaused || networkPauseVisible || fallbackPauseVisible;

    public override bool HoldsFocus => IsOpen;
    public override UiSelectable? DefaultControl => resumeButton;

    public static string PauseNavigationPrompt(bool sessionActive, bool mobile)
    {
        if (mobile)
            return "버튼을 터치해 선택  ·  계속하기: 닫기";
        return sessionActive ? "→ 파티 관리  ·  A 선택  ·  B/ESC 뒤로" : "ESC / B / 메뉴: 뒤로  |  ENTER / A: 선택";
    }

    public void Toggle()
    {
        if (Ui.Quit.IsOpen)
        {
            Ui.Quit.CancelQuitGame();
            return;
        }

        if (!IsOpen)
            RememberSelection();
        Ui.ControllerNotice.UpdateReconnectResumeGate();
        if (Game.IsPaused && Ui.ControllerNotice.ReconnectResumeNeedsNeutral)
        {
            PcGamepadSupport.SuppressCombatForCurrentFrame();
            return;
        }

        if (Game.IsInSession)
        {
            // The menu may have been opened before the session began: an invite is accepted from it.
            (networkPauseVisible, fallbackPauseVisible, networkLeaveConfirmUntil) = (!IsOpen, false, 0);
        }
        else
        {
            networkPauseVisible = false;
            ToggleLocalPause();
        }

        PcGamepadSupport.SuppressCombatForCurrentFrame();
        Refresh();
        RestorePauseReturnFocus();
    }

    /// <summary>Lays a panel over the open menu's backdrop, where its buttons can be used, and else where it belongs.</summary>
    public void TakeIn(UiRect panel, UiRect place) => panel.Owner.SetParent((IsShown(Root) ? Root : place).Owner);

    public void SelectQuit() => pauseQuitButton.Select();

    public override bool Accepts(UiSelectable? selected)
        => IsUsable(selected)
            && (IsInside(selected, Root) || IsInside(selected, Ui.Invite.Root));

    public override void Layout() => uiScaleText.Text = "UI 크기 · " + UiScaleSettings.KoreanLabel(UiScaleSettings.Level);

    /// <summary>A menu that was opened over the introduction or between rooms stops the fight as it begins.</summary>
    public override void Watch()
    {
        if (!fallbackPauseVisible || !Game.IsFightOn || Game.IsInSession)
            return;
        Game.TogglePause();
        fallbackPauseVisible = !Game.IsPaused;
    }

    /// <summary>The open menu takes all input. The menu button opens it.</summary>
    public override bool TakeInput(Gamepad? pad)
    {
        if (Ui.Settings.IsOpen)
            return false;
        if (IsOpen)
        {
            if (BackPressed(pad))
                Toggle();
            return true;
        }

        if (TovrinInputRouter.RebindEndedThisFrame || !MenuPressed())
            return false;
        Toggle();
        return true;
    }

    public override void Refresh()
    {
        UpdateNetworkPauseMenu();
        var isShown = IsOpen && !Ui.Settings.IsOpen && !Ui.Quit.IsOpen;
        var wasShown = Root.Owner.ActiveSelf;
        Root.Owner.ActiveSelf = pausePanel.Owner.ActiveSelf = isShown;
        if (isShown)
        {
            ConfigurePauseNavigation();
            if (!wasShown)
                resumeButton.Select();
        }

        PcGamepadSupport.SetUiCombatBlocked(IsOpen || Ui.Settings.IsOpen || Ui.Quit.IsOpen || Ui.Quit.IsQuitting);
    }

    public override void LateRefresh()
    {
        if (IsShown(Root))
            Fit(pausePanel, SmallPrint, SideMargin, SideMargin, Ui.Party.Root, Ui.InternetRoom.Root);
    }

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
    /// Joins the usable rows into a ring, and closes the gap that a hidden one leaves. An invite lies above, the party and its room to the right.
    /// </summary>
    private void ConfigurePauseNavigation()
    {
        var canLeave = IsUsable(pauseLeaveButton);
        var leave = canLeave ? pauseLeaveButton : null;
        var (invite, party) = (Ui.Invite.FirstControl, Ui.Party.FirstControl);
        var room = Ui.InternetRoom.FirstControl ?? party;
        SetExplicitNavigation(uiScaleButton, up: invite ?? pauseQuitButton, down: resumeButton, null, party);
        SetExplicitNavigation(resumeButton, up: uiScaleButton, down: pauseSettingsButton, null, party);
        SetExplicitNavigation(pauseSettingsButton, up: resumeButton, down: leave ?? pauseQuitButton, null, party);
        SetExplicitNavigation(pauseLeaveButton, up: pauseSettingsButton, down: pauseQuitButton, null, room);
        SetExplicitNavigation(pauseQuitButton, up: leave ?? pauseSettingsButton, down: uiScaleButton, null, room);
        pauseQuitButton.Rect.AnchoredPosition = new(0f, canLeave ? 50f : 112f);
    }

    /// <summary>
    /// The buttons in the corner are for the mouse. Given back to a gamepad, the next attack would press them.
    /// </summary>
    private void RememberSelection()
    {
        var selected = App.Ui.Selected;
        pauseReturnSelection = Ui.CornerButtons.Contains(selected) ? null : selected;
    }

    private void RestorePauseReturnFocus()
    {
        if (IsOpen)
            return;
        App.Ui.Selected = pauseReturnSelection is { IsOn: true } ? pauseReturnSelection : null;
        pauseReturnSelection = null;
    }
}
