namespace Pellwicks.Tovrin.UiScreens;

// The layer that holds all panels, and how it fits the screen.
public sealed partial class TovrinRuntimeUi
{
    private const float SmallPrint = 14f; // the smallest font of the dialogs
    private const float ReadablePixels = 12f; // Korean syllables blur below
    private const float MostEnlargement = 1.5f;

    private Rect lastSafeArea;
    private (int Width, int Height) lastScreenSize;
    private UiScreen screen = null!;

    private void BuildLayer()
    {
        screen = Owner.GetOrAdd<UiScreen>();
        screen.Order = ScreenOrder;
        screen.ReferenceSize = UiScaleSettings.ReferenceResolution;
        UiScaleSettings.Changed += ApplyUiScale;
        SafeRoot = CreateRect("Safe Area", screen);
        ApplySafeArea();
    }

    private void FitToScreen()
    {
        if (App.Screen.SafeArea != lastSafeArea || (App.Screen.Width, App.Screen.Height) != lastScreenSize)
            ApplySafeArea();
    }

    /// <summary>Fits everything to the part of the screen that can be seen.</summary>
    private void ApplySafeArea()
    {
        var (shown, size) = (App.Screen.SafeArea, new Vector2(App.Screen.Width, App.Screen.Height));
        (SafeRoot.AnchorMin, SafeRoot.AnchorMax) = (shown.Min / size, shown.Max / size);
        SafeRoot.SetOffsets(Vector2.Zero, Vector2.Zero);
        (lastSafeArea, lastScreenSize) = (shown, (App.Screen.Width, App.Screen.Height));

        LayoutCornerButtons();
        UpdateHeroPanelCompactScale();
        UpdateHubCompactScale();
        UpdatePausePanelCompactScale();
        UpdateQuitConfirmationCompactScale();
        UpdateShowcaseCompactScale();
        UpdateHeroIntroIdentityLayout();
        UpdateSettingsResponsiveLayout();
        LayoutLanguagePicker();
    }

    private void ApplyUiScale()
    {
        screen.ReferenceSize = UiScaleSettings.ReferenceResolution;
        LayoutTouchControls();
        ApplySafeArea();
        RefreshUiScaleLabel();
    }

    /// <summary>
    /// How far a dialog has to grow so that its small print can be read in a small window: as far as there is room, and by half at most.
    /// </summary>
    /// <param name="room">The part of the safe area that the dialog may fill.</param>
    private float ReadableScale(Vector2 dialog, float smallestFont, Vector2 room)
    {
        if (App.IsMobile)
            return 1f; // the whole layer grows there
        var wanted = Math.Clamp(ReadablePixels / MathF.Max(SafeRoot.ScaleFactor * smallestFont, 1f), 1f, MostEnlargement);
        return MathF.Min(wanted, MathF.Max(MathF.Min(room.X / dialog.X, room.Y / dialog.Y), 1f));
    }
}
