/*
 * Creates the sliders, the toggle and the compact buttons for sound, controller and comfort, and
 * answers their changes. The handlers of the sliders and the toggle hand the new value to the
 * class that keeps it and report it through Bindings; a volume can also be heard, and a haptics
 * change felt. The comfort buttons go another way: they change the setting, and
 * RefreshAccessibilityLabels reads everything back. BuildDeadzonePreview and BuildComfortRow fill
 * the fields that begin as null, so they have to run before the methods that update those
 * controls.
 */
namespace Pellwicks.Tovrin.UiScreens;

// The right column: sound, controller, and what eyes and hands need.
public sealed partial class SettingsScreen
{
    public const float ColumnOffset = 220f; // of either column, from the middle of the panel
    private const double AudioPreviewGap = 0.12; // a dragged slider is no drum

    public static readonly Color ColumnTitleColor = new(0.82f, 0.88f, 1f);

    private static readonly SemanticColorPurpose[] PreviewedMeanings
        = [SemanticColorPurpose.Safe, SemanticColorPurpose.Rescue, SemanticColorPurpose.Danger];

    private readonly UiSlider sfxVolumeSlider;
    private readonly UiSlider musicVolumeSlider;
    private readonly UiSlider gamepadDeadzoneSlider;
    private readonly UiImage[] colorVisionPreviewImages = new UiImage[PreviewedMeanings.Length];
    private readonly UiLabel settingsNoteText;
    private UiToggle hapticsToggle = null!;
    private UiButton motionFeedbackButton = null!;
    private UiLabel motionFeedbackText = null!;
    private UiButton colorVisionButton = null!;
    private UiLabel colorVisionText = null!;
    /// <summary>
    /// Stays null, like its label, where the frame rate cannot be chosen. The label refresh checks
    /// for that, and the navigation passes the null on.
    /// </summary>
    private UiButton? frameRateButton;
    private UiLabel? frameRateText;
    private UiRect settingsDeadzoneRawFill = null!;
    private UiImage settingsDeadzoneFilteredFill = null!;
    private UiRect settingsDeadzoneMarker = null!;
    /// <summary>
    /// On the unscaled clock. It begins at 0, so the first change is not held back.
    /// </summary>
    private double nextSettingsAudioPreviewTime;

    public UiSlider MasterVolumeSlider { get; }
    public UiButton FontNoticesButton { get; }

    public static UiButton CompactButton(string name, UiRect parent, Color color, float bottomInset, out UiLabel label)
    {
        var button = CreateButton(name, parent, color, out label);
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
        // Set before the listener is attached, so that filling in the stored value neither writes
        // it again nor plays a sound.
        slider.Value = value;
        slider.Changed += listener;
        return slider;
    }

    /// <summary>Shows how far the stick leans, and how much of that the game takes.</summary>
    private void BuildDeadzonePreview(UiRect parent)
    {
        var meter = CreatePanel("Deadzone Input Meter", parent, new(0.06f, 0.08f, 0.14f, 0.96f));
        meter.Place(TopLeft, new(132f, -227f), new(266f, 8f));
        settingsDeadzoneRawFill = Part("Raw Stick Input", new(0.38f, 0.48f, 0.72f, 0.72f)).Rect;
        settingsDeadzoneFilteredFill = Part("Filtered Stick Input", Color.White);
        settingsDeadzoneMarker = Part("Deadzone Threshold", new(1f, 0.82f, 0.34f, 0.98f)).Rect;
        settingsDeadzoneRawFill.Stretch();
        settingsDeadzoneFilteredFill.Rect.Stretch();
        // The two fills were just stretched over the whole meter; this brings them to the true
        // lean of the stick at once.
        UpdateDeadzonePreview();

        UiImage Part(string name, Color color)
        {
            var image = CreatePanel(name, meter, color).Get<UiImage>()!;
            image.CatchesPointer = false;
            return image;
        }
    }

    /// <summary>
    /// Both fills show a length by their right anchor, as a share of the meter: a stick at (0.3,
    /// 0.4) has length 0.5 and fills 133 of the 266 units. Without a gamepad the stick counts as
    /// zero and the raw fill is empty.
    /// </summary>
    private void UpdateDeadzonePreview()
    {
        var stick = PcGamepadSupport.PollActiveGamepad()?.LeftStick.Value ?? Vector2.Zero;
        // A stick pushed into a corner can report a length above 1, which would draw the fill past
        // the end of the meter.
        settingsDeadzoneRawFill.AnchorMax = new(MathF.Min(stick.Length(), 1f), 1f);
        settingsDeadzoneFilteredFill.Rect.AnchorMax = new(MathF.Min(PcGamepadSupport.FilterStick(stick).Length(), 1f), 1f);
        settingsDeadzoneFilteredFill.Color = AccessibilitySettings.SemanticColor(SemanticColorPurpose.Safe);
        // The deadzone is used as an anchor too, so the mark shares the scale of the fills: 0.2
        // puts its middle 53.2 units from the left end.
        settingsDeadzoneMarker.Place(new(PcGamepadSupport.StickDeadzone, 0.5f), Vector2.Zero, new(3f, 14f), Center);
    }

    private void BuildComfortRow(UiRect parent)
    {
        hapticsToggle = CreateToggle("Haptics", parent, "진동");
        // Checked before the handler is attached, or building the row could set off the test pulse
        // and its message.
        hapticsToggle.IsChecked = CombatFeedback.HapticsEnabled;
        hapticsToggle.Switched += HandleHapticsChanged;
        motionFeedbackButton = CompactButton("Motion Feedback", parent, new(0.12f, 0.2f, 0.36f, 0.96f), bottomInset: 4f, out motionFeedbackText);
        motionFeedbackButton.Clicked += () => Change(AccessibilitySettings.CycleMotionFeedback);
        colorVisionButton = CompactButton("Color Vision", parent, new(0.22f, 0.16f, 0.36f, 0.96f), bottomInset: 9f, out colorVisionText);
        colorVisionButton.Clicked += () => Change(AccessibilitySettings.CycleColorVision);
        for (var i = 0; i < PreviewedMeanings.Length; i++)
        {
            var bar = CreatePanel($"Meaning Preview {i}", colorVisionButton.Rect, Color.White);
            // The bars lie at x = -26, 0 and 26 along the button's lower edge, 22 wide with 4
            // between them. The larger bottom inset of this button's label makes room for them.
            bar.Place(BottomCenter, new((i - 1) * 26f, 3f), new(22f, 4f));
            colorVisionPreviewImages[i] = bar.Get<UiImage>()!;
            // The bars lie on the button and must not take the clicks meant for it.
            colorVisionPreviewImages[i].CatchesPointer = false;
        }

        if (MobileFrameRateSettings.Supported)
        {
            frameRateButton = CompactButton("Frame Rate", parent, new(0.12f, 0.26f, 0.3f, 0.96f), bottomInset: 4f, out frameRateText);
            frameRateButton.Clicked += () => Change(MobileFrameRateSettings.Toggle);
            // Four controls have to share the row. These widths end the color button at 32 + 86 +
            // 94 + 96 = 308, just before the frame rate button at 310, which ends at 398 like the
            // sliders above.
            PlaceRow(haptics: 86f, motion: 94f, color: 96f);
            frameRateButton.Rect.Place(TopLeft, new(310f, -244f), new(88f, 38f));
        }
        else
        {
            // With three controls the row may be wider: the color button ends at 32 + 112 + 120 +
            // 132 = 396.
            PlaceRow(haptics: 112f, motion: 120f, color: 132f);
        }

        void Change(Action change)
        {
            // The setting first: the labels are read back from it and would otherwise show the old
            // choice.
            change();
            RefreshAccessibilityLabels();
        }

        void PlaceRow(float haptics, float motion, float color)
        {
            hapticsToggle.Rect.Place(TopLeft, new(22f, -244f), new(haptics, 38f));
            // The fixed parts are the left margin of 22 and the gaps: 4 before this button, and 6
            // more before the next, which makes 32 there.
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
        // The bars are colored anew with every change, as another color vision choice can give the
        // same meanings other colors.
        for (var i = 0; i < PreviewedMeanings.Length; i++)
            colorVisionPreviewImages[i].Color = AccessibilitySettings.SemanticColor(PreviewedMeanings[i]);
    }

    private void HandleMasterVolumeChanged(float value)
    {
        // Set before the preview, so that the sound is heard at the new volume.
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
        // Stored first, since the preview takes the mark's place from the stored deadzone.
        PcGamepadSupport.SetStickDeadzone(value);
        Bindings.SetSettingsPreviewMessage($"스틱 무반응 {value:0.00} · 왼쪽 스틱 이동");
        UpdateDeadzonePreview();
    }

    private void HandleHapticsChanged(bool enabled)
    {
        if (!enabled)
            CombatFeedback.Pulse(CombatHaptic.Medium); // the last one, while the motors still obey
        CombatFeedback.SetHaptics(enabled);
        // Switching on needs the other order: the pulse has to wait until haptics are enabled.
        if (enabled)
            CombatFeedback.Pulse(CombatHaptic.Medium);
        Bindings.SetSettingsPreviewMessage(enabled ? "진동 켬 · 시험 진동" : "진동 끔 · 마지막 진동");
    }

    /// <summary>Names the new volume, and lets it be heard.</summary>
    private void RequestSettingsAudioPreview(string message)
    {
        Bindings.SetSettingsPreviewMessage(message + " · 확인음");
        // Dragging sends many changes. The message follows each of them, the sound only after the
        // gap: when one has played at 10.00 s, a change at 10.05 s is silent and one at 10.13 s is
        // heard.
        if (Clock.UnscaledTime < nextSettingsAudioPreviewTime)
            return;
        nextSettingsAudioPreviewTime = Clock.UnscaledTime + AudioPreviewGap;
        CombatFeedback.Play(CombatCue.PartyRally);
    }
}
