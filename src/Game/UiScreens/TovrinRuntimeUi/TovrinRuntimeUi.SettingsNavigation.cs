/*
 * Links the settings controls to explicit neighbours, frames the selected one with four pulsing
 * strips and fills the note line. BuildSettingsFocusIndicator needs the settings panel to exist
 * and must run before the first UpdateSettingsFocusPresentation, which moves and recolours the
 * strips it made. Step and RefreshScreens call that update while the settings are visible, each
 * after MaintainGamepadFocus, so the frame follows the selection that call leaves behind.
 */
namespace Pellwicks.Tovrin.UiScreens;

// How arrows and gamepads move through the settings, and the frame that shows where they are.
public sealed partial class TovrinRuntimeUi
{
    private const float SettingsFocusMargin = 5f;
    private const float SettingsFocusThickness = 3f;
    /// <summary>
    /// Share of the frame's size by which it swells and shrinks at full motion scale.
    /// </summary>
    private const float SettingsFocusPulse = 0.018f;

    private static readonly Color NoteColor = new(0.65f, 0.7f, 0.84f);
    private static readonly Color TroubleColor = new(1f, 0.68f, 0.3f);

    /// <summary>
    /// Filled by index as top, bottom, left, right.
    /// </summary>
    private readonly UiImage[] settingsFocusBorders = new UiImage[4];
    private UiRect settingsFocusRoot = null!;

    public static string SettingsNavigationPrompt(bool gamepad, bool mobile)
        => gamepad ? "D-PAD/스틱: 이동  ·  A/×: 선택  ·  B/○: 닫기"
            : mobile ? "터치: 선택·조절  ·  설정 버튼: 닫기"
            : "방향키: 이동  ·  ENTER: 선택  ·  ESC: 닫기";

    /// <summary>Joins the controls row by row. Left of the right column lie the graphics, where there is room for them.</summary>
    private void ConfigureSettingsNavigation(bool twoColumns)
    {
        // In one column the array holds only nulls, so the links to graphics below lead nowhere.
        // Indices 0 to 5 are read here and rightOfGraphics has six entries, so the array must hold
        // exactly six; a further graphics choice needs a further entry there.
        var graphics = twoColumns && graphicsSettingsRoot.Exists() ? graphicsSettingButtons : new UiButton?[GraphicsChoices.Length];
        // At least two rebind buttons are needed, since attack links down to rebindButtons[1].
        UiSelectable master = MasterVolumeSlider, attack = rebindButtons[0], revive = rebindButtons[^1];

        //                                          up                       down                          left                          right
        SetExplicitNavigation(FontNoticesButton, settingsCloseButton, master, graphics[0], null);
        SetExplicitNavigation(settingsCloseButton, languageButton, FontNoticesButton, null, null);
        SetExplicitNavigation(master, FontNoticesButton, sfxVolumeSlider, graphics[0], null);
        SetExplicitNavigation(sfxVolumeSlider, master, musicVolumeSlider, graphics[1], null);
        SetExplicitNavigation(musicVolumeSlider, sfxVolumeSlider, gamepadDeadzoneSlider, graphics[2], null);
        SetExplicitNavigation(gamepadDeadzoneSlider, musicVolumeSlider, hapticsToggle, graphics[3], null);
        SetExplicitNavigation(hapticsToggle, gamepadDeadzoneSlider, keyboardBindingProfileButton, graphics[4], motionFeedbackButton);
        // Without a graphics column, left falls back to the haptics toggle, which links right to
        // this button.
        SetExplicitNavigation(motionFeedbackButton, gamepadDeadzoneSlider, keyboardBindingProfileButton, graphics[4] ?? (UiSelectable)hapticsToggle, colorVisionButton);
        SetExplicitNavigation(colorVisionButton, gamepadDeadzoneSlider, gamepadBindingProfileButton, motionFeedbackButton, frameRateButton);
        SetExplicitNavigation(frameRateButton, gamepadDeadzoneSlider, gamepadBindingProfileButton, colorVisionButton, null);
        SetExplicitNavigation(keyboardBindingProfileButton, motionFeedbackButton, attack, graphics[5], gamepadBindingProfileButton);
        SetExplicitNavigation(gamepadBindingProfileButton, colorVisionButton, attack, keyboardBindingProfileButton, null);
        SetExplicitNavigation(attack, keyboardBindingProfileButton, rebindButtons[1], graphics[5], null);
        // Starts at 1 because attack, at index 0, got its links above. With three buttons, index 1
        // links to 0 and 2, and index 2 leads down to the profile reset, whose up link returns to
        // it through revive.
        for (var i = 1; i < rebindButtons.Length; i++)
            SetExplicitNavigation(rebindButtons[i], rebindButtons[i - 1], i + 1 < rebindButtons.Length ? rebindButtons[i + 1] : resetProfileBindingsButton, null, null);
        SetExplicitNavigation(resetProfileBindingsButton, revive, null, graphics[5], resetBindingsButton);
        SetExplicitNavigation(resetBindingsButton, revive, null, resetProfileBindingsButton, null);

        // Entry i is where graphics[i] leads on the right, so the order must match the left links
        // above. Several controls lead left to graphics[5], but right from there goes to attack
        // alone.
        ReadOnlySpan<UiSelectable> rightOfGraphics = [master, sfxVolumeSlider, musicVolumeSlider, gamepadDeadzoneSlider, motionFeedbackButton, attack];
        for (var i = 0; i < graphics.Length; i++)
            SetExplicitNavigation(graphics[i], i > 0 ? graphics[i - 1] : null, i + 1 < graphics.Length ? graphics[i + 1] : null, null, rightOfGraphics[i]);
    }

    private void BuildSettingsFocusIndicator()
    {
        settingsFocusRoot = CreateRect("Settings Focus Indicator", SettingsPanel);
        // Each strip spans one edge through its two anchors, and its offsets give it thickness
        // inwards: the top one runs from 3 below the edge up to the edge itself.
        Border(0, "Focus Top", TopLeft, TopRight, new(0f, -SettingsFocusThickness), Vector2.Zero);
        Border(1, "Focus Bottom", BottomLeft, BottomRight, Vector2.Zero, new(0f, SettingsFocusThickness));
        Border(2, "Focus Left", BottomLeft, TopLeft, Vector2.Zero, new(SettingsFocusThickness, 0f));
        Border(3, "Focus Right", BottomRight, TopRight, new(-SettingsFocusThickness, 0f), Vector2.Zero);
        settingsFocusRoot.Owner.ActiveSelf = false;

        void Border(int index, string name, Vector2 from, Vector2 to, Vector2 offsetMin, Vector2 offsetMax)
        {
            var border = CreatePanel(name, settingsFocusRoot, Color.White);
            (border.AnchorMin, border.AnchorMax) = (from, to);
            border.SetOffsets(offsetMin, offsetMax);
            settingsFocusBorders[index] = border.Get<UiImage>()!;
            // The frame lies over the control it surrounds, so its strips must let clicks and
            // touches through.
            settingsFocusBorders[index].CatchesPointer = false;
        }
    }

    /// <summary>Frames the selected control, and says which buttons lead on.</summary>
    private void UpdateSettingsFocusPresentation()
    {
        // Runs before the early return, so the note stays current even when no control is framed.
        RefreshSettingsNote();
        var selected = App.Ui.Selected;
        var isShown = SettingsVisible && selected is { IsOn: true } && IsInside(selected, SettingsPanel);
        settingsFocusRoot.Owner.ActiveSelf = isShown;
        if (!isShown)
            return;

        var around = selected!.Rect.RectIn(SettingsPanel).Expand(SettingsFocusMargin);
        // The anchor is the panel's own pivot, so the centre is taken as an offset from that
        // point. The frame's own pivot is its centre, which makes the pulse below grow evenly to
        // all sides.
        settingsFocusRoot.Place(SettingsPanel.Pivot, around.Center, around.Size, Center);
        settingsFocusRoot.Owner.MoveToLast();
        // The scale swings between 0.982 and 1.018 at a motion scale of 1, and stays at 1 when it
        // is 0. The remainder is taken before the cast to float, so the angle stays small and
        // precise however long the clock has run.
        settingsFocusRoot.Scale = new(1f + AccessibilitySettings.MotionScale * MathF.Sin((float)(Clock.UnscaledTime * 6.0 % Math.Tau)) * SettingsFocusPulse);
        var color = AccessibilitySettings.SemanticColor(SemanticColorPurpose.Safe);
        foreach (var border in settingsFocusBorders)
            border.Color = color;
    }

    /// <summary>The last line tells of trouble first, then of the buttons.</summary>
    private void RefreshSettingsNote()
    {
        // A pending save outranks recovered bindings; if neither applies, null lets the button
        // prompt through.
        var trouble = SettingsPersistence.HasPending ? SettingsPersistence.StatusText
            : TovrinInputRouter.BindingsRecoveredOnLoad ? TovrinInputRouter.RecoveryNotice
            : null;
        settingsNoteText.Text = trouble ?? SettingsNavigationPrompt(PcGamepadSupport.IsGamepadActive, App.IsMobile);
        settingsNoteText.Color = trouble == null ? NoteColor : TroubleColor;
    }
}
