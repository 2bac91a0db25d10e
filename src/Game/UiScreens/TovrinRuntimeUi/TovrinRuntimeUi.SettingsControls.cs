/*
 * Builds the column with sound, controller and accessibility settings, and applies each change as
 * it is made. BuildSettingsPanel creates the controls and connects them to handlers, which pass
 * the new value on to CombatFeedback, PcGamepadSupport or AccessibilitySettings and then show or
 * sound the result. Messages share one hint label and one end time through
 * SetSettingsPreviewMessage. Opening the settings later writes the stored values into these same
 * controls, so the panel has to be built first.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The right column of the settings: sound, controller, and what eyes and hands need.
public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// Half a column of 420 plus half the gap of 20.
    /// </summary>
    private const float ColumnOffset = 220f; // of either column, from the middle of the panel
    private const float SettingsMessageSeconds = 1.35f;
    private const double AudioPreviewGap = 0.12; // a dragged slider is no drum
    private const float ResetAllSeconds = 1.2f;

    private static readonly Color ColumnTitleColor = new(0.82f, 0.88f, 1f);
    private static readonly Color BindingColor = new(0.14f, 0.25f, 0.43f, 0.96f);
    /// <summary>
    /// The order fixes the order of the small bars on the color vision button, and the length sizes
    /// the array of their images. The bars are placed for exactly three.
    /// </summary>
    private static readonly SemanticColorPurpose[] PreviewedMeanings
        = [SemanticColorPurpose.Safe, SemanticColorPurpose.Rescue, SemanticColorPurpose.Danger];

    private UiSlider sfxVolumeSlider = null!;
    private UiSlider musicVolumeSlider = null!;
    private UiSlider gamepadDeadzoneSlider = null!;
    private UiToggle hapticsToggle = null!;
    private UiButton motionFeedbackButton = null!;
    private UiLabel motionFeedbackText = null!;
    private UiButton colorVisionButton = null!;
    private UiLabel colorVisionText = null!;
    private readonly UiImage[] colorVisionPreviewImages = new UiImage[PreviewedMeanings.Length];
    /// <summary>
    /// Stays null where the frame rate cannot be chosen, and its label with it.
    /// </summary>
    private UiButton? frameRateButton;
    private UiLabel? frameRateText;
    private UiRect settingsDeadzoneRawFill = null!;
    /// <summary>
    /// Kept as an image and not only as a rectangle, because its color is set anew with each update
    /// of the preview.
    /// </summary>
    private UiImage settingsDeadzoneFilteredFill = null!;
    private UiRect settingsDeadzoneMarker = null!;
    private UiLabel rebindHintText = null!;
    private UiLabel settingsNoteText = null!;
    private double settingsPreviewMessageUntil; // on the unscaled clock, as the next one
    private double nextSettingsAudioPreviewTime;

    internal UiSlider MasterVolumeSlider { get; private set; } = null!;
    internal UiButton FontNoticesButton { get; private set; } = null!;

    /// <summary>
    /// The order matters. The column has to exist before CompactButton, which takes it as parent,
    /// and the labels and previews before the calls that fill them. The final layout copies the
    /// place and size of the settings button in the corner, so BuildPauseButton must have run
    /// before this.
    /// </summary>
    private void BuildSettingsPanel()
    {
        settingsBackdrop = CreatePanel("Settings Backdrop", SafeRoot, new(0f, 0f, 0f, 0.65f));
        settingsBackdrop.Stretch();
        settingsCloseButton = CreateButton("Close Settings", settingsBackdrop, new(0.2f, 0.24f, 0.4f, 0.96f), out var label);
        label.Text = App.IsMobile ? "설정" : "닫기"; // on phones the last line speaks of the settings button
        settingsCloseButton.Clicked += ToggleSettings;
        SettingsPanel = CreateDialog("Settings Panel", settingsBackdrop, new(0.035f, 0.045f, 0.11f, 0.98f));
        var column = settingsControllerRoot = CreateRect("Audio Controller Settings", SettingsPanel);
        column.Place(Center, Vector2.Zero, new(ColumnWidth, SettingsHeight));

        var title = CreateText("Title", column, 22, TextAlignment.MiddleCenter, ColumnTitleColor);
        title.Text = "소리 · 컨트롤러";
        title.Rect.Place(TopCenter, new(-68f, -15f), new(230f, 34f));
        FontNoticesButton = CompactButton("Font Notices", new(0.18f, 0.26f, 0.4f, 0.96f), bottomInset: 4f, out label);
        label.Text = "글꼴 고지";
        FontNoticesButton.Rect.Place(TopCenter, new(146f, -6f), new(108f, 42f));
        FontNoticesButton.Clicked += OpenFontNotices;

        MasterVolumeSlider = CreateAudioSlider(column, "전체 음량", -62f, CombatFeedback.MasterVolume, HandleMasterVolumeChanged);
        sfxVolumeSlider = CreateAudioSlider(column, "효과음", -106f, CombatFeedback.SfxVolume, HandleSfxVolumeChanged);
        musicVolumeSlider = CreateAudioSlider(column, "배경음", -150f, CombatFeedback.MusicVolume, HandleMusicVolumeChanged);
        // The shared helper leaves the range as it is, so this slider gets its own below: 0.05 to
        // 0.4.
        gamepadDeadzoneSlider = CreateAudioSlider(column, "스틱 데드존", -194f, PcGamepadSupport.StickDeadzone, HandleDeadzoneChanged);
        (gamepadDeadzoneSlider.Min, gamepadDeadzoneSlider.Max) = (0.05f, 0.4f);
        BuildDeadzonePreview(column);
        BuildComfortRow(column);
        BuildBindingControls(column);

        // This line is also where the messages about changed settings appear for a short time.
        rebindHintText = SmallText("Rebind Hint", 15, new(0.68f, 0.76f, 0.92f));
        rebindHintText.Rect.Place(TopCenter, new(0f, -574f), new(396f, 38f));
        settingsNoteText = SmallText("Note", 13, NoteColor);
        settingsNoteText.Rect.Place(BottomCenter, new(0f, 3f), new(396f, 24f));

        RefreshAccessibilityLabels();
        // Phones get no graphics column, which is why the layout asks whether it exists.
        if (!App.IsMobile)
            BuildGraphicsSettingsPanel();
        RefreshRebindLabels();
        BuildSettingsFocusIndicator();
        UpdateSettingsResponsiveLayout();

        UiLabel SmallText(string name, int size, Color color)
        {
            var text = CreateText(name, column, size, TextAlignment.MiddleCenter, color);
            (text.HasBestFit, text.MinFontSize, text.MaxFontSize) = (true, 11, size);
            return text;
        }
    }

    /// <summary>
    /// The inset lifts the label off the lower edge. Most buttons pass 4; the color vision button
    /// passes 9 to keep its label clear of the bars.
    /// </summary>
    private UiButton CompactButton(string name, Color color, float bottomInset, out UiLabel label)
    {
        var button = CreateButton(name, settingsControllerRoot, color, out label);
        LocalizedUiText.ConfigureCompactButtonLabel(label, 11, 14, bottomInset);
        return button;
    }

    private UiSlider CreateAudioSlider(UiRect parent, string label, float y, float value, Action<float> listener)
    {
        var text = CreateText(label + " Label", parent, 17, TextAlignment.MiddleLeft, Color.White);
        text.Text = label;
        (text.HasBestFit, text.MinFontSize, text.MaxFontSize) = (true, 13, 17);
        text.Rect.Place(TopLeft, new(22f, y), new(105f, 28f));
        var slider = CreateSlider(label + " Volume", parent);
        slider.Rect.Place(TopLeft, new(132f, y - 4f), new(266f, 24f));
        // Set before the listener is added, so the starting value cannot play a sound or write to
        // the hint label, which is not built yet.
        slider.Value = value;
        slider.Changed += listener;
        return slider;
    }

    /// <summary>Shows how far the stick leans, and how much of that the game takes.</summary>
    private void BuildDeadzonePreview(UiRect parent)
    {
        var meter = CreatePanel("Deadzone Input Meter", parent, new(0.06f, 0.08f, 0.14f, 0.96f));
        meter.Place(TopLeft, new(132f, -227f), new(266f, 8f));
        // Made in the order they are drawn: the raw lean, the filtered one over it, and the mark
        // of the threshold on top.
        settingsDeadzoneRawFill = Part("Raw Stick Input", new(0.38f, 0.48f, 0.72f, 0.72f)).Rect;
        settingsDeadzoneFilteredFill = Part("Filtered Stick Input", Color.White);
        settingsDeadzoneMarker = Part("Deadzone Threshold", new(1f, 0.82f, 0.34f, 0.98f)).Rect;
        settingsDeadzoneRawFill.Stretch();
        settingsDeadzoneFilteredFill.Rect.Stretch();
        UpdateDeadzonePreview();

        UiImage Part(string name, Color color)
        {
            var image = CreatePanel(name, meter, color).Get<UiImage>()!;
            image.CatchesPointer = false;
            return image;
        }
    }

    private void UpdateDeadzonePreview()
    {
        // Without a gamepad the stick counts as centred, so only the mark is left to show the
        // setting.
        var stick = PcGamepadSupport.PollActiveGamepad()?.LeftStick.Value ?? Vector2.Zero;
        // The anchor makes the length of the lean the filled share of the meter: 0.5 fills half. A
        // lean beyond 1 is cut off, so the bar stays inside.
        settingsDeadzoneRawFill.AnchorMax = new(MathF.Min(stick.Length(), 1f), 1f);
        settingsDeadzoneFilteredFill.Rect.AnchorMax = new(MathF.Min(PcGamepadSupport.FilterStick(stick).Length(), 1f), 1f);
        settingsDeadzoneFilteredFill.Color = AccessibilitySettings.SemanticColor(SemanticColorPurpose.Safe);
        // The mark is centred on the threshold: at 0.2 it stands 53.2 units into the 266 of the
        // meter.
        settingsDeadzoneMarker.Place(new(PcGamepadSupport.StickDeadzone, 0.5f), Vector2.Zero, new(3f, 14f), Center);
    }

    private void BuildComfortRow(UiRect parent)
    {
        hapticsToggle = CreateToggle("Haptics", parent, "진동");
        hapticsToggle.IsChecked = CombatFeedback.HapticsEnabled;
        hapticsToggle.Switched += HandleHapticsChanged;
        motionFeedbackButton = CompactButton("Motion Feedback", new(0.12f, 0.2f, 0.36f, 0.96f), bottomInset: 4f, out motionFeedbackText);
        motionFeedbackButton.Clicked += () => Change(AccessibilitySettings.CycleMotionFeedback);
        colorVisionButton = CompactButton("Color Vision", new(0.22f, 0.16f, 0.36f, 0.96f), bottomInset: 9f, out colorVisionText);
        colorVisionButton.Clicked += () => Change(AccessibilitySettings.CycleColorVision);
        for (var i = 0; i < PreviewedMeanings.Length; i++)
        {
            var bar = CreatePanel($"Meaning Preview {i}", colorVisionButton.Rect, Color.White);
            // The three bars land at -26, 0 and 26, each 22 wide, so 4 units stay free between
            // them. They reach from 3 to 7 above the edge, below the label's inset of 9.
            bar.Place(BottomCenter, new((i - 1) * 26f, 3f), new(22f, 4f));
            colorVisionPreviewImages[i] = bar.Get<UiImage>()!;
            colorVisionPreviewImages[i].CatchesPointer = false;
        }

        // Four controls share the row where the frame rate can be chosen, so the first three are
        // narrower: they end at 308 and the fourth runs from 310 to 398. With three, the last ends
        // at 396.
        if (MobileFrameRateSettings.Supported)
        {
            frameRateButton = CompactButton("Frame Rate", new(0.12f, 0.26f, 0.3f, 0.96f), bottomInset: 4f, out frameRateText);
            frameRateButton.Clicked += () => Change(MobileFrameRateSettings.Toggle);
            PlaceRow(haptics: 86f, motion: 94f, color: 96f);
            frameRateButton.Rect.Place(TopLeft, new(310f, -244f), new(88f, 38f));
        }
        else
        {
            PlaceRow(haptics: 112f, motion: 120f, color: 132f);
        }

        // The change comes first, since the labels are written from the stored settings and not
        // from the click.
        void Change(Action change)
        {
            change();
            RefreshAccessibilityLabels();
        }

        void PlaceRow(float haptics, float motion, float color)
        {
            // Each control starts after the widths before it. With 112, 120 and 132 they begin at
            // 22, 138 and 264.
            hapticsToggle.Rect.Place(TopLeft, new(22f, -244f), new(haptics, 38f));
            motionFeedbackButton.Rect.Place(TopLeft, new(26f + haptics, -244f), new(motion, 38f));
            colorVisionButton.Rect.Place(TopLeft, new(32f + haptics + motion, -244f), new(color, 38f));
        }
    }

    private void RefreshAccessibilityLabels()
    {
        motionFeedbackText.Text = "움직임 · " + AccessibilitySettings.MotionKoreanLabel(AccessibilitySettings.MotionLevel);
        colorVisionText.Text = "색각 · " + AccessibilitySettings.ColorVisionKoreanLabel(AccessibilitySettings.ColorVision);
        if (frameRateText.Exists())
            frameRateText.Text = $"프레임 · {MobileFrameRateSettings.Target}";
        // The bars are colored again on every refresh, because a new color vision setting can
        // change what each meaning looks like.
        for (var i = 0; i < PreviewedMeanings.Length; i++)
            colorVisionPreviewImages[i].Color = AccessibilitySettings.SemanticColor(PreviewedMeanings[i]);
    }

    private void HandleMasterVolumeChanged(float value)
    {
        // Stored before the preview, so the sound is heard at the new volume. A value of 0.456 is
        // shown as 46%.
        CombatFeedback.SetMasterVolume(value);
        RequestSettingsAudioPreview($"전체 음량 {value * 100f:0}%");
    }

    private void HandleSfxVolumeChanged(float value)
    {
        CombatFeedback.SetSfxVolume(value);
        RequestSettingsAudioPreview($"효과음 {value * 100f:0}%");
    }

    private void HandleMusicVolumeChanged(float value)
    {
        CombatFeedback.SetMusicVolume(value);
        RequestSettingsAudioPreview($"배경음 {value * 100f:0}%");
    }

    private void HandleDeadzoneChanged(float value)
    {
        // Stored first, because the preview reads the threshold back from PcGamepadSupport to
        // place its mark and filter the stick.
        PcGamepadSupport.SetStickDeadzone(value);
        SetSettingsPreviewMessage($"스틱 무반응 {value:0.00} · 왼쪽 스틱 이동");
        UpdateDeadzonePreview();
    }

    private void HandleHapticsChanged(bool enabled)
    {
        if (!enabled)
            CombatFeedback.Pulse(CombatHaptic.Medium); // the last one, while the motors still obey
        CombatFeedback.SetHaptics(enabled);
        // When switching on, the trial pulse has to wait until the setting is stored; when
        // switching off, it has to come before.
        if (enabled)
            CombatFeedback.Pulse(CombatHaptic.Medium);
        SetSettingsPreviewMessage(enabled ? "진동 켬 · 시험 진동" : "진동 끔 · 마지막 진동");
    }

    /// <summary>Names the new volume, and lets it be heard.</summary>
    private void RequestSettingsAudioPreview(string message)
    {
        SetSettingsPreviewMessage(message + " · 확인음");
        // The text follows every change, but the sound keeps its distance. After one at 5.00,
        // changes at 5.05 and 5.10 are silent, and one at 5.13 is heard.
        if (Clock.UnscaledTime < nextSettingsAudioPreviewTime)
            return;
        nextSettingsAudioPreviewTime = Clock.UnscaledTime + AudioPreviewGap;
        CombatFeedback.Play(CombatCue.PartyRally);
    }

    /// <summary>
    /// Writes the text and the time until which it holds. A newer message replaces both, so a
    /// dragged slider keeps its line up until 1.35 seconds after the last change. Nothing here
    /// takes the text away when the time is over: code that writes to this label has to look at
    /// settingsPreviewMessageUntil.
    /// </summary>
    private void SetSettingsPreviewMessage(string message, float seconds = SettingsMessageSeconds)
    {
        rebindHintText.Text = message;
        settingsPreviewMessageUntil = Clock.UnscaledTime + seconds;
    }
}
