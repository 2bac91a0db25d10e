/*
 * Joins the settings' controls for arrow keys and gamepads, and draws a pulsing frame around the
 * selected one. BuildSettingsFocusIndicator makes the frame and has to run before
 * UpdateSettingsFocusPresentation, which moves it from control to control and also renews the note
 * in the last line. ConfigureSettingsNavigation sets the neighbours from one table; it needs the
 * controls and the key bindings built, and depends on whether the graphics column stands beside
 * them.
 */
namespace Pellwicks.Tovrin.UiScreens;

// How arrows and gamepads move through the settings, and the frame that shows where they are.
public sealed partial class SettingsScreen
{
    private const float SettingsFocusMargin = 5f;
    private const float SettingsFocusThickness = 3f;
    private const float SettingsFocusPulse = 0.018f;

    public static readonly Color NoteColor = new(0.65f, 0.7f, 0.84f);

    /// <summary>
    /// In the order top, bottom, left, right; all four are children of settingsFocusRoot and move
    /// with it.
    /// </summary>
    private readonly UiImage[] settingsFocusBorders = new UiImage[4];
    private UiRect settingsFocusRoot = null!;

    /// <summary>
    /// An active gamepad comes before the platform, so a phone with one in use shows the gamepad's
    /// buttons.
    /// </summary>
    public static string SettingsNavigationPrompt(bool gamepad, bool mobile)
        => gamepad ? "D-PAD/스틱: 이동  ·  A/×: 선택  ·  B/○: 닫기"
            : mobile ? "터치: 선택·조절  ·  설정 버튼: 닫기"
            : "방향키: 이동  ·  ENTER: 선택  ·  ESC: 닫기";

    /// <summary>Frames the selected control, and says which buttons lead on.</summary>
    public void UpdateSettingsFocusPresentation()
    {
        // Comes before the early return, so the note stays current while no control is framed.
        RefreshSettingsNote();
        var selected = App.Ui.Selected;
        // The language button and its list lie outside this screen's root, so the picker is asked
        // about them separately.
        var isShown = IsOpen && selected is { IsOn: true } && (IsInside(selected, Root) || Ui.Languages.Accepts(selected));
        settingsFocusRoot.Owner.ActiveSelf = isShown;
        if (!isShown)
            return;

        if (settingsFocusRoot.Owner.Parent != selected!.Owner) // drawn with the control, wherever that lies
            settingsFocusRoot.Owner.SetParent(selected.Owner);
        // A negative margin makes the frame 5 units larger than the control on every side. As a
        // child of the control it takes over that control's size.
        settingsFocusRoot.Stretch(-SettingsFocusMargin);
        // One beat lasts Tau / 6, about 1.05 seconds. The remainder is taken in double before the
        // cast, because a float loses the fine steps of a clock that has run for long. At a motion
        // scale of 1 the frame swings between 0.982 and 1.018 of its size, at 0 it stands still.
        var pulse = MathF.Sin((float)(Clock.UnscaledTime * 6.0 % Math.Tau)) * SettingsFocusPulse;
        settingsFocusRoot.Scale = new(1f + AccessibilitySettings.MotionScale * pulse);
        var color = AccessibilitySettings.SemanticColor(SemanticColorPurpose.Safe);
        foreach (var border in settingsFocusBorders)
            border.Color = color;
    }

    /// <summary>Joins the controls row by row. Left of the right column lie the graphics, where there is room for them.</summary>
    private void ConfigureSettingsNavigation(bool twoColumns)
    {
        // In one column an array of nulls takes the buttons' place, with the same length, so that
        // the table can read graphics[0] to graphics[5] in either case.
        var graphics = twoColumns && Graphics != null ? Graphics.Buttons : new UiButton?[GraphicsColumn.Rows];
        UiSelectable languages = Ui.Languages.Button, close = settingsCloseButton, fonts = FontNoticesButton;
        UiSelectable master = MasterVolumeSlider, effects = sfxVolumeSlider, music = musicVolumeSlider, deadzone = gamepadDeadzoneSlider;
        UiSelectable haptics = hapticsToggle, motion = motionFeedbackButton, colors = colorVisionButton;
        var report = localReportButton;
        // The first four actions are taken by position, so Bindings has to supply at least four,
        // in the order of the names below.
        var (keys, pad, actions, reset, resetAll) = Bindings.Controls;
        var (attack, dash, skill, revive) = (actions[0], actions[1], actions[2], actions[3]);

        //                                     up              down      left                    right
        SetExplicitNavigation(close,           languages,      fonts,    null,                   null);
        // The report button may be missing. Then this row leads straight down to the master
        // volume, and the master volume's row leads back up here.
        SetExplicitNavigation(fonts,           close,          report ?? master, graphics[0],    null);
        SetExplicitNavigation(report,          fonts,          master,   graphics[0],            null);
        SetExplicitNavigation(master,          report ?? fonts, effects,  graphics[0],            null);
        SetExplicitNavigation(effects,         master,         music,    graphics[1],            null);
        SetExplicitNavigation(music,           effects,        deadzone, graphics[2],            null);
        SetExplicitNavigation(deadzone,        music,          haptics,  graphics[3],            null);
        SetExplicitNavigation(haptics,         deadzone,       keys,     graphics[4],            motion);
        SetExplicitNavigation(motion,          deadzone,       keys,     graphics[4] ?? haptics, colors);
        SetExplicitNavigation(colors,          deadzone,       pad,      motion,                 frameRateButton);
        SetExplicitNavigation(frameRateButton, deadzone,       pad,      colors,                 null);
        // Keys and controller meet again in the attack row below, whose way up leads to the keys.
        SetExplicitNavigation(keys,            motion,         attack,   graphics[5],            pad);
        SetExplicitNavigation(pad,             colors,         attack,   keys,                   null);
        SetExplicitNavigation(attack,          keys,           dash,     graphics[5],            null);
        SetExplicitNavigation(dash,            attack,         skill,    null,                   null);
        SetExplicitNavigation(skill,           dash,           revive,   null,                   null);
        SetExplicitNavigation(revive,          skill,          reset,    null,                   null);
        SetExplicitNavigation(reset,           revive,         null,     graphics[5],            resetAll);
        SetExplicitNavigation(resetAll,        revive,         null,     reset,                  null);

        // The right neighbour of each graphics row, by row number: row 0 leads to the master
        // volume, row 4 to the motion button, row 5 to the attack binding. It needs an entry for
        // every row.
        ReadOnlySpan<UiSelectable> beside = [master, effects, music, deadzone, motion, attack];
        // Before the first row and after the last ElementAtOrDefault gives null, so the column
        // does not wrap round.
        for (var i = 0; i < graphics.Length; i++)
            SetExplicitNavigation(graphics[i], graphics.ElementAtOrDefault(i - 1), graphics.ElementAtOrDefault(i + 1), null, beside[i]);
    }

    private void BuildSettingsFocusIndicator()
    {
        // The panel is only its first parent; the frame moves to the selected control when it is
        // first shown.
        settingsFocusRoot = CreateRect("Settings Focus Indicator", Panel);
        // Each border is anchored along one edge, and its offsets give it 3 units of thickness
        // inward: the top one reaches from 3 below the edge up to the edge.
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
            // The frame lies over the selected control and would otherwise catch the pointer in
            // its place.
            settingsFocusBorders[index].CatchesPointer = false;
        }
    }

    /// <summary>The last line tells of trouble first, then of the buttons.</summary>
    private void RefreshSettingsNote()
    {
        // A pending save goes before recovered bindings, so the recovery notice appears only when
        // nothing waits to be saved.
        var trouble = SettingsPersistence.HasPending ? SettingsPersistence.StatusText
            : TovrinInputRouter.BindingsRecoveredOnLoad ? TovrinInputRouter.RecoveryNotice
            : null;
        settingsNoteText.Text = trouble ?? SettingsNavigationPrompt(PcGamepadSupport.IsGamepadActive, App.IsMobile);
        settingsNoteText.Color = trouble == null ? NoteColor : TroubleColor;
    }
}
