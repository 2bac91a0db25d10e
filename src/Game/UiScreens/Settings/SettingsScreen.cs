/*
 * Builds the settings panel once, hidden, and opens it over whatever is running. Toggle flips
 * IsOpen, pauses or resumes the game, shows or hides the backdrop and, on opening, loads the live
 * values into the controls through ShowCurrentSettings. Layout fits one or two columns to the safe
 * area; it also runs while the screen is closed, because the shell lays out its panels whenever
 * the window or the UI scale changes. TakeInput claims the input for as long as the screen is
 * open, and settingsPausedGame remembers whether closing has a pause to undo.
 */
namespace Pellwicks.Tovrin.UiScreens;

/// <summary>
/// The settings: how the screen opens over whatever is going on, and how it fits the window. Every change holds at once.
/// </summary>
public sealed partial class SettingsScreen : ScreenPanel
{
    public const float ColumnWidth = 420f;
    public const float SettingsHeight = 642f;
    private const float TwoColumnsFrom = 960f; // units of the safe area
    public const float SettingsSmallPrint = 13f;
    private const float CornerGap = 8f; // between the panel and the button that closes it

    private readonly UiButton settingsCloseButton;
    /// <summary>
    /// The same rect as the constructor's column, kept so that Layout can move it aside when the
    /// graphics column stands next to it.
    /// </summary>
    private readonly UiRect settingsControllerRoot;
    private UiButton? localReportButton;
    /// <summary>
    /// True only from a pause that opening caused until closing lifts it. A game that was paused
    /// beforehand therefore stays paused after closing.
    /// </summary>
    private bool settingsPausedGame;

    public SettingsScreen(TovrinRuntimeUi ui) : base(ui)
    {
        Root = CreatePanel("Settings Backdrop", SafeRoot, new(0f, 0f, 0f, 0.65f));
        Root.Stretch();
        settingsCloseButton = CreateButton("Close Settings", Root, new(0.2f, 0.24f, 0.4f, 0.96f), out var label);
        label.Text = App.IsMobile ? "설정" : "닫기"; // on phones the last line speaks of the settings button
        settingsCloseButton.Clicked += Toggle;
        Panel = CreateDialog("Settings Panel", Root, new(0.035f, 0.045f, 0.11f, 0.98f));
        var column = settingsControllerRoot = CreateRect("Audio Controller Settings", Panel);
        column.Place(Center, Vector2.Zero, new(ColumnWidth, SettingsHeight));

        BuildHeading(column);
        FontNoticesButton = CompactButton("Font Notices", column, new(0.18f, 0.26f, 0.4f, 0.96f), bottomInset: 4f, out label);
        label.Text = "글꼴 고지";
        FontNoticesButton.Rect.Place(TopCenter, new(146f, -6f), new(108f, 42f));
        FontNoticesButton.Clicked += () => Ui.FontNotices.Open();

        MasterVolumeSlider = CreateAudioSlider(column, "전체 음량", -62f, CombatFeedback.MasterVolume, HandleMasterVolumeChanged);
        sfxVolumeSlider = CreateAudioSlider(column, "효과음", -106f, CombatFeedback.SfxVolume, HandleSfxVolumeChanged);
        musicVolumeSlider = CreateAudioSlider(column, "배경음", -150f, CombatFeedback.MusicVolume, HandleMusicVolumeChanged);
        gamepadDeadzoneSlider = CreateAudioSlider(column, "스틱 데드존", -194f, PcGamepadSupport.StickDeadzone, HandleDeadzoneChanged);
        (gamepadDeadzoneSlider.Min, gamepadDeadzoneSlider.Max) = (0.05f, 0.4f);
        BuildDeadzonePreview(column);
        BuildComfortRow(column);
        Bindings = new(ui, column);

        settingsNoteText = CreateText("Note", column, 13, TextAlignment.MiddleCenter, NoteColor);
        (settingsNoteText.HasBestFit, settingsNoteText.MinFontSize, settingsNoteText.MaxFontSize) = (true, 11, 13);
        settingsNoteText.Rect.Place(BottomCenter, new(0f, 3f), new(396f, 24f));

        RefreshAccessibilityLabels();
        if (!App.IsMobile)
            Graphics = new(ui, Panel);
        BuildSettingsFocusIndicator();
        // Matches IsOpen, which starts as false; Toggle keeps the two in step from here on.
        Root.Owner.ActiveSelf = false;
    }

    public UiRect Panel { get; }
    public bool IsOpen { get; private set; }
    public BindingControls Bindings { get; }

    /// <summary>None on phones.</summary>
    public GraphicsColumn? Graphics { get; }

    public override bool HoldsFocus => IsOpen;
    public override UiSelectable? DefaultControl => MasterVolumeSlider;

    /// <summary>Whether both columns fit side by side, and the room above them.</summary>
    /// <param name="room">The size of the safe area.</param>
    public static (bool TwoColumns, float TopMargin) EvaluateSettingsLayout(Vector2 room, bool mobile)
        => (room.X >= TwoColumnsFrom && !mobile, Math.Clamp(room.Y * 0.12f, 72f, 132f));

    public void Toggle()
    {
        Ui.FontNotices.Close();
        // Flipped first, because HoldGameForSettings and the steps below read the new state.
        IsOpen = !IsOpen;
        if (IsOpen)
        {
            DesktopGraphicsSettings.RefreshDisplayAvailability(force: true);
        }
        else
        {
            // Closing drops what is still pending, a rebinding or a display change. The
            // confirmation is refreshed last, so that it sees the reverted state.
            TovrinInputRouter.CancelRebind();
            DesktopGraphicsSettings.RevertDisplayChange();
            Ui.DisplayConfirmation.RefreshDisplayConfirmation();
        }

        HoldGameForSettings();
        // The press that toggled the screen must not also act in the fight during this frame.
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        Root.Owner.ActiveSelf = IsOpen;
        if (IsOpen)
            ShowCurrentSettings();
        UpdateSettingsFocusPresentation();
    }

    /// <summary>The mouse may leave the settings without a selection: it would only jump back to the top.</summary>
    public override bool Accepts(UiSelectable? selected)
        => selected == null ? !PcGamepadSupport.IsGamepadActive : selected == Ui.Languages.Button || base.Accepts(selected);

    public void RefreshLabels()
    {
        RefreshSettingsNote();
        Graphics?.Refresh();
        Bindings.Refresh();
    }

    /// <summary>
    /// Reads the corner's settings button, so CornerButtons must have been built before the first
    /// layout.
    /// </summary>
    public override void Layout()
    {
        // Must be asked before the graphics column is hidden below; the last step uses the answer
        // to rescue the selection.
        var wasInGraphics = Graphics != null && App.Ui.Selected is { } selected && IsInside(selected, Graphics.Root);
        var room = SafeRoot.Size;
        // For a desktop safe area of 1280 by 720, 1280 reaches 960 and gives two columns, and 720
        // * 0.12 = 86.4 lies within 72 to 132.
        var (twoColumns, topMargin) = EvaluateSettingsLayout(room, App.IsMobile);
        var size = SettingsSize(twoColumns);

        // The button in the corner stays free, however large it is.
        settingsCloseButton.Rect.Place(TopRight, Ui.CornerButtons.SettingsButton.Rect.AnchoredPosition, Ui.CornerButtons.SettingsButton.Rect.Size);
        settingsCloseButton.Rect.Scale = Ui.CornerButtons.SettingsButton.Rect.Scale;
        // Measures from the top of the safe area down to the button's lower edge, scale included.
        // With the top at 360 and that edge at 280, it gives 80 + 8 = 88, which replaces a margin
        // of 86.4 and leaves 720 - 88 - 8 = 624 units of height for the panel.
        topMargin = MathF.Max(topMargin, -settingsCloseButton.Rect.RectIn(SafeRoot).Y + SafeRoot.LocalRect.Max.Y + CornerGap);

        Panel.Place(TopRight, new(-SideMargin, -topMargin), size);
        Panel.Scale = new(FittingScale(size, SettingsSmallPrint, room - new Vector2(2f * SideMargin, topMargin + CornerGap)));
        settingsControllerRoot.AnchoredPosition = new(twoColumns ? ColumnOffset : 0f, 0f);
        if (Graphics != null)
            Graphics.Root.Owner.ActiveSelf = twoColumns;
        ConfigureSettingsNavigation(twoColumns);
        // Only an open screen may take the selection; otherwise resizing the window would pull it
        // away from another panel.
        if (!twoColumns && wasInGraphics && IsOpen)
            MasterVolumeSlider.Select();
    }

    public override void Watch() => Bindings.Watch();

    /// <summary>
    /// Returns true while open even if nothing was pressed, so that the panels underneath don't act
    /// on the same input.
    /// </summary>
    public override bool TakeInput(Gamepad? pad)
    {
        if (!IsOpen)
            return false;
        if (Ui.ControllerNotice.ReconnectResumeNeedsNeutral)
            return true;
        // The press that ends or cancels a rebinding must not close the settings too, hence both
        // rebinding checks. East also waits until combat is no longer suppressed, while the menu
        // press doesn't.
        if (!TovrinInputRouter.IsRebinding && !TovrinInputRouter.RebindEndedThisFrame
            && (MenuPressed() || (pad is { East.WasPressed: true } && !PcGamepadSupport.IsCombatSuppressed)))
        {
            Toggle();
            return true;
        }

        UpdateDeadzonePreview();
        localReportButton?.IsInteractable = !TovrinInputRouter.IsRebinding;
        return true;
    }

    public override void Refresh()
    {
        if (IsOpen)
            RefreshLabels();
    }

    /// <summary>
    /// Runs in the late step, after Focus.Maintain has had its turn, so the indicator follows the
    /// selection as it stands by then.
    /// </summary>
    public override void LateRefresh()
    {
        if (IsOpen)
            UpdateSettingsFocusPresentation();
    }

    /// <summary>Where diagnostics are offered, the title makes room for their button.</summary>
    private void BuildHeading(UiRect column)
    {
        var title = CreateText("Title", column, 22, TextAlignment.MiddleCenter, ColumnTitleColor);
        title.Text = "소리 · 컨트롤러";
        title.Rect.Place(TopCenter, new(-68f, -15f), new(230f, 34f));
        if (!TesterDiagnostics.CanOfferInGameConsent)
            return;

        (title.Text, title.FontSize) = ("소리 ·\n컨트롤러", 14);
        // Three items now share the 420 wide column, measured from its centre: the title from -200
        // to -104, the report button from -100 to 84 and the font notices from 92 to 200. Widening
        // one means moving the others.
        title.Rect.Place(TopCenter, new(-152f, -9f), new(96f, 40f));
        localReportButton = CompactButton("Save Local Report", column, new(0.12f, 0.28f, 0.32f, 0.96f), bottomInset: 4f, out var label);
        label.Text = "진단 수집·전송\n설정 / 철회";
        localReportButton.Rect.Place(TopCenter, new(-8f, -6f), new(184f, 42f));
        localReportButton.Clicked += () => Ui.Consent.Open();
    }

    private static Vector2 SettingsSize(bool twoColumns) => new(twoColumns ? 2f * ColumnWidth + 20f : ColumnWidth, SettingsHeight);

    /// <summary>A game played alone stands still while its settings are open. A session goes on, and its menu waits behind them.</summary>
    private void HoldGameForSettings()
    {
        if (IsOpen && Game.IsInSession)
        {
            Ui.Pause.OpenPartyMenu();
        }
        else if (IsOpen && !Game.IsPaused)
        {
            Game.TogglePause();
            // Taken from the game's state after the toggle, not assumed: if the game did not
            // pause, closing has nothing to undo.
            settingsPausedGame = Game.IsPaused;
        }
        else if (!IsOpen && settingsPausedGame)
        {
            settingsPausedGame = false;
            // TogglePause would pause a game that something else has resumed in the meantime, so
            // the state is checked first.
            if (Game.IsPaused)
                Game.TogglePause();
        }
    }

    /// <summary>
    /// Called by Toggle once the backdrop is active. It reads the values afresh on each opening and
    /// selects the first slider last, when the panel is laid out and filled.
    /// </summary>
    private void ShowCurrentSettings()
    {
        Layout();
        MasterVolumeSlider.Value = CombatFeedback.MasterVolume;
        sfxVolumeSlider.Value = CombatFeedback.SfxVolume;
        musicVolumeSlider.Value = CombatFeedback.MusicVolume;
        gamepadDeadzoneSlider.Value = PcGamepadSupport.StickDeadzone;
        hapticsToggle.IsChecked = CombatFeedback.HapticsEnabled;
        Bindings.ShowActiveDevice();
        RefreshAccessibilityLabels();
        RefreshLabels();
        MasterVolumeSlider.Select();
    }
}
