namespace Pellwicks.Tovrin.Settings;

/// <summary>Quality, display mode and resolution on desktop, with a trial time for changes of the display.</summary>
public static class DesktopGraphicsSettings
{
    public const string Prefix = "tovrin.graphics.";

    public static bool DisplayConfirmationPending => false;

    /// <summary>Seconds until a display change is taken back by itself, rounded up.</summary>
    public static int DisplayConfirmationSecondsLeft => 0;

    public static string QualityLabel => "";
    public static string ResolutionLabel => "";
    public static string DisplayLabel => "";
    public static string VSyncLabel => "";
    public static string MsaaLabel => "";
    public static string RenderScaleLabel => "";

    /// <summary>Loads and applies what the player chose. The display choice is applied in any case.</summary>
    public static void ApplySaved(bool useSavedDisplay) { }
    public static void EnsureInitialized() { }
    public static void CycleQuality() { }
    public static void CycleResolution() { }
    public static void CycleDisplayMode() { }
    public static void ToggleVSync() { }
    public static void CycleMsaa() { }
    public static void CycleRenderScale() { }
    public static void TickDisplayConfirmation() { }
    public static bool ConfirmDisplayChange() => false;
    public static void RevertDisplayChange() { }

    /// <summary>Reads the display's resolutions again, at most once a second unless forced. True when they changed.</summary>
    public static bool RefreshDisplayAvailability(bool force) => false;
}
