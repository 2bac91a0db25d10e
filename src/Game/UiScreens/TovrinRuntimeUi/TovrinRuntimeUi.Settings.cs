/*
 * Opens and closes the settings over the game and fits their panel to the window. ToggleSettings
 * flips the flag first, since the methods it then calls read that flag to pause the game, hide the
 * pause menu and load the current values. EvaluateSettingsLayout works out a first layout from
 * numbers alone, and UpdateSettingsResponsiveLayout corrects it for the close button and applies
 * it. The panel and the corner buttons have to be built before any of this runs.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The settings: how the screen opens over whatever is going on, and how it fits the window. Every change holds at once.
public sealed partial class TovrinRuntimeUi
{
    private const float ColumnWidth = 420f;
    private const float SettingsHeight = 642f;
    /// <summary>
    /// Two columns need 860 units and 44 of margin, 904 in all, so they fit at full size from this
    /// width on.
    /// </summary>
    private const float TwoColumnsFrom = 960f; // units of the safe area
    private const float SmallestSettingsScale = 0.62f;
    private const float SettingsSmallPrint = 13f;
    private const float CornerGap = 8f; // between the panel and the button that closes it

    private UiRect settingsBackdrop = null!;
    private UiButton settingsCloseButton = null!;
    private UiRect settingsControllerRoot = null!;
    /// <summary>
    /// True only when the settings themselves stopped the game, so that closing them does not
    /// resume a game that was paused before.
    /// </summary>
    private bool settingsPausedGame;

    internal UiRect SettingsPanel { get; private set; } = null!;
    public bool SettingsVisible { get; private set; }

    /// <summary>Whether both columns fit side by side, how large they are drawn, and the room above them.</summary>
    /// <param name="room">The size of the safe area.</param>
    public static (bool TwoColumns, float Scale, float TopMargin) EvaluateSettingsLayout(Vector2 room, bool mobile)
    {
        var twoColumns = room.X >= TwoColumnsFrom && !mobile;
        var topMargin = Math.Clamp(room.Y * 0.12f, 72f, 132f);
        var size = SettingsSize(twoColumns);
        // The tighter side decides. A desktop room of 1280 by 720 gets a margin of 86.4, so height
        // allows 609.6 / 642, about 0.95, and width 1236 / 860, about 1.44. The result is 0.95.
        var scale = MathF.Min((room.Y - topMargin - 24f) / size.Y, (room.X - 44f) / size.X);
        return (twoColumns, Math.Clamp(scale, SmallestSettingsScale, 1f), topMargin);
    }

    public void ToggleSettings()
    {
        CloseFontNotices();
        SettingsVisible = !SettingsVisible;
        if (SettingsVisible)
        {
            DesktopGraphicsSettings.RefreshDisplayAvailability(force: true);
        }
        else
        {
            // Closing abandons a key that is still being rebound and reverts the display change,
            // and then the confirmation is redrawn to match.
            TovrinInputRouter.CancelRebind();
            DesktopGraphicsSettings.RevertDisplayChange();
            RefreshDisplayConfirmation();
        }

        HoldGameForSettings();
        PcGamepadSupport.SuppressCombatForCurrentFrame();
        UpdateSetupPanels();
        ShowCornerButtons();
        UpdateNetworkPanel();
        // Hides the pause menu behind the settings, or brings it back on closing if it is still
        // open.
        RefreshPausePresentation();
        if (SettingsVisible)
            ShowCurrentSettings();
        UpdateSettingsFocusPresentation();
    }

    private static Vector2 SettingsSize(bool twoColumns) => new(twoColumns ? 2f * ColumnWidth + 20f : ColumnWidth, SettingsHeight);

    /// <summary>A game played alone stands still while its settings are open. A session goes on, and its menu waits behind them.</summary>
    private void HoldGameForSettings()
    {
        // The flag is not cleared on closing, so the player comes back to the pause menu.
        if (SettingsVisible && HasActiveNetworkSession())
        {
            (networkLeaveConfirmUntil, networkPauseVisible) = (0, true);
        }
        else if (SettingsVisible && !Game.IsPaused)
        {
            Game.TogglePause();
            // Game may refuse to pause, so the result is read back and not assumed.
            settingsPausedGame = Game.IsPaused;
        }
        else if (!SettingsVisible && settingsPausedGame)
        {
            settingsPausedGame = false;
            // If the game has been resumed in the meantime, a toggle would pause it again.
            if (Game.IsPaused)
                Game.TogglePause();
        }
    }

    private void ShowCurrentSettings()
    {
        UpdateSettingsResponsiveLayout();
        MasterVolumeSlider.Value = CombatFeedback.MasterVolume;
        sfxVolumeSlider.Value = CombatFeedback.SfxVolume;
        musicVolumeSlider.Value = CombatFeedback.MusicVolume;
        gamepadDeadzoneSlider.Value = PcGamepadSupport.StickDeadzone;
        hapticsToggle.IsChecked = CombatFeedback.HapticsEnabled;
        // The page of bindings follows the device in use, and is chosen before RefreshRebindLabels
        // writes it.
        rebindProfileGamepad = PcGamepadSupport.IsGamepadActive;
        RefreshAccessibilityLabels();
        RefreshGraphicsLabels();
        RefreshRebindLabels();
        MasterVolumeSlider.Select();
    }

    private void UpdateSettingsResponsiveLayout()
    {
        if (!SettingsPanel.Exists())
            return;
        // Asked before the column is hidden below, so that its selection can be moved to a slider
        // that stays visible.
        var wasInGraphics = graphicsSettingsRoot.Exists() && App.Ui.Selected is { } selected && IsInside(selected, graphicsSettingsRoot);
        var room = SafeRoot.Size;
        var (twoColumns, scale, topMargin) = EvaluateSettingsLayout(room, App.IsMobile);
        var size = SettingsSize(twoColumns);

        // The button in the corner stays free, however large it is.
        settingsCloseButton.Rect.Place(TopRight, settingsButton.Rect.AnchoredPosition, settingsButton.Rect.Size);
        settingsCloseButton.Rect.Scale = settingsButton.Rect.Scale;
        // The panel starts at least 8 units below the close button. At a scale of 1 that button
        // ends 20 + 58 + 44 = 122 units down, so the margin is at least 130.
        topMargin = MathF.Max(topMargin, -settingsCloseButton.Rect.RectIn(SafeRoot).Y + SafeRoot.LocalRect.Max.Y + CornerGap);
        // The margin may have grown, so the height is fitted again. This can go below the smallest
        // scale used above.
        scale = MathF.Min(scale, (room.Y - topMargin - CornerGap) / size.Y);
        scale *= ReadableScale(size, SettingsSmallPrint, new(room.X - 44f, room.Y - topMargin - 24f));

        SettingsPanel.Place(TopRight, new(-22f, -topMargin), size);
        SettingsPanel.Scale = new(scale);
        // A single column stands in the middle; with two, this one moves to the right half.
        settingsControllerRoot.AnchoredPosition = new(twoColumns ? ColumnOffset : 0f, 0f);
        if (graphicsSettingsRoot.Exists())
            graphicsSettingsRoot.Owner.ActiveSelf = twoColumns;
        ConfigureSettingsNavigation(twoColumns);
        if (!twoColumns && wasInGraphics && SettingsVisible)
            MasterVolumeSlider.Select();
    }
}
