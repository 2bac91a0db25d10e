namespace Pellwicks.Tovrin.Settings;

/// <summary>Quality, display mode and resolution on desktop, with a trial time for changes of the display.</summary>
public static class DesktopGraphicsSettings
{
    public const string Prefix = "tovrin.graphics.";

    private const string QualityKey = Prefix + "quality";
    private const string MsaaKey = Prefix + "msaa";
    private const string RenderScaleKey = Prefix + "renderScale";
    private const string VSyncKey = Prefix + "vsync";
    private const double DisplayCheckSeconds = 1.0;

    private static readonly string[] Qualities = ["성능", "고화질", "최고 화질"];
    private static readonly int[] QualityLevels = [2, 4, 5];
    private static readonly string[] DisplayModes = ["창 모드", "테두리 없는 창", "전용 전체 화면"];
    private static readonly int[] MsaaValues = [1, 2, 4, 8];
    private static readonly string[] MsaaLabels = [.. MsaaValues.Select(static samples => samples == 1 ? "꺼짐" : $"{samples}×")];
    private static readonly float[] RenderScales = [0.75f, 0.9f, 1f, 1.15f, 1.25f];
    private static readonly string[] RenderScaleLabels = [.. RenderScales.Select(static scale => $"{MathF.Round(scale * 100f)}%")];

    private sealed class State
    {
        public readonly DisplayPreviewTransaction Preview = new(static () => App.Current.Clock.RealTime, ApplyDisplayChoice, SaveDisplayChoice);
        public readonly Readout<(int Width, int Height)> ResolutionCopy = new(static size => $"{size.Width} × {size.Height}");
        public List<(int Width, int Height)> Resolutions = [];
        public (IReadOnlyList<Resolution>? Offered, Resolution Desktop) Seen; // what the list was made of
        public bool IsInitialized;
        public double NextDisplayCheck;
        public FirstPicture First = FirstPicture.Best;
        public int Quality, Msaa, RenderScale, Resolution, DisplayMode;
        public bool VSync;
    }

    private static readonly PerApp<State> Here = new();

    public static bool DisplayConfirmationPending => Here.Value.Preview.Pending;

    /// <summary>Seconds until a display change is taken back by itself, rounded up.</summary>
    public static int DisplayConfirmationSecondsLeft => (int)Math.Ceiling(Here.Value.Preview.SecondsLeft);

    public static string QualityLabel => Qualities[Here.Value.Quality];

    public static string ResolutionLabel
    {
        get
        {
            var state = Here.Value;
            return state.ResolutionCopy.Of(state.Resolutions.Count > 0
                ? state.Resolutions[state.Resolution]
                : (App.Current.Screen.Width, App.Current.Screen.Height));
        }
    }

    public static string DisplayLabel => DisplayModes[Here.Value.DisplayMode];
    public static string VSyncLabel => Here.Value.VSync ? "켜짐" : "꺼짐";
    public static string MsaaLabel => MsaaLabels[Here.Value.Msaa];
    public static string RenderScaleLabel => RenderScaleLabels[Here.Value.RenderScale];

    /// <summary>Nobody has chosen a level, and nothing has shown yet that the machine is too slow for the best.</summary>
    public static bool IsBestOnTrial => Here.Value.First == FirstPicture.Best && SettingsPersistence.ReadInt(QualityKey, -1) < 0;

    /// <summary>Drawn by the processor, the best picture is a slide show.</summary>
    private static FirstPicture Default => App.Current.Graphics.IsSoftware ? FirstPicture.Light : FirstPicture.Best;

    private static (int Width, int Height) DesktopSize
    {
        get
        {
            var screen = App.Current.Screen;
            return (screen.Desktop.Width > 0 ? screen.Desktop.Width : screen.Width,
                screen.Desktop.Height > 0 ? screen.Desktop.Height : screen.Height);
        }
    }

    /// <summary>
    /// A window that covers a display without changing its resolution makes the picture of the scene smaller instead. The
    /// interface stays sharp.
    /// </summary>
    private static float ResolutionScale
    {
        get
        {
            var state = Here.Value;
            var mode = (WindowMode)state.DisplayMode;
            return mode == WindowMode.Borderless || (mode == WindowMode.Exclusive && App.Current.Screen.KeepsResolution)
                ? MathF.Min((float)state.Resolutions[state.Resolution].Height / DesktopSize.Height, 1f)
                : 1f;
        }
    }

    /// <summary>Loads and applies what the player chose. The display choice is applied in any case.</summary>
    public static void ApplySaved()
    {
        var app = App.Current;
        if (app.IsMobile)
            return;
        var state = Here.Value;
        state.Preview.Cancel();
        state.Resolutions = ReadResolutions();

        ReadPicture(Default);
        state.VSync = SettingsPersistence.ReadInt(VSyncKey, 1) != 0;

        var (width, height, mode) = app.Options.FollowsDisplaySettings
            ? DisplayPreferenceStorage.Read(Prefix, DesktopSize)
            : (app.Screen.Width, app.Screen.Height, (int)WindowMode.Window);
        state.DisplayMode = mode;
        state.Resolution = FindClosestResolution(width, height);
        state.IsInitialized = true;
        ApplyQuality();
        if (app.Options.FollowsDisplaySettings)
            ApplyDisplay();
    }

    /// <summary>
    /// Shows another picture to whoever has chosen nothing. Nothing is stored: on a faster machine the same player starts with the best.
    /// </summary>
    /// <returns>False while its shaders are not ready yet.</returns>
    public static bool TryStartWith(FirstPicture picture)
    {
        if (!App.Current.Graphics.Prepare(QualityLevels[picture.Quality]))
            return false;
        ReadPicture(picture);
        ApplyQuality();
        return true;
    }

    public static void EnsureInitialized()
    {
        if (!Here.Value.IsInitialized)
            ApplySaved();
    }

    public static void CycleQuality()
    {
        EnsureInitialized();
        var state = Here.Value;
        state.Quality = (state.Quality + 1) % Qualities.Length;
        ApplyQuality();
        SavePicture(QualityKey, state.Quality);
    }

    /// <summary>Shows the next resolution on trial.</summary>
    public static void CycleResolution()
    {
        EnsureInitialized();
        var state = Here.Value;
        if (!App.Current.IsMobile && state.Resolutions.Count > 1)
            state.Preview.Begin(state.Resolution, state.DisplayMode, (state.Resolution + 1) % state.Resolutions.Count, state.DisplayMode);
    }

    /// <summary>Shows the next window mode on trial.</summary>
    public static void CycleDisplayMode()
    {
        EnsureInitialized();
        var state = Here.Value;
        if (!App.Current.IsMobile)
            state.Preview.Begin(state.Resolution, state.DisplayMode, state.Resolution, (state.DisplayMode + 1) % DisplayModes.Length);
    }

    public static void ToggleVSync()
    {
        EnsureInitialized();
        var state = Here.Value;
        state.VSync = !state.VSync;
        ApplyQuality();
        SettingsPersistence.SetInt(VSyncKey, state.VSync ? 1 : 0);
    }

    public static void CycleMsaa()
    {
        EnsureInitialized();
        var state = Here.Value;
        state.Msaa = (state.Msaa + 1) % MsaaValues.Length;
        ApplyPictureOverrides();
        SavePicture(MsaaKey, state.Msaa);
    }

    public static void CycleRenderScale()
    {
        EnsureInitialized();
        var state = Here.Value;
        state.RenderScale = (state.RenderScale + 1) % RenderScales.Length;
        ApplyPictureOverrides();
        SavePicture(RenderScaleKey, state.RenderScale);
    }

    public static void TickDisplayConfirmation() => Here.Value.Preview.Tick();

    /// <summary>Keeps the display as it is shown. False when the time was over or the display has changed meanwhile.</summary>
    public static bool ConfirmDisplayChange()
    {
        RefreshDisplayAvailability(force: true);
        return Here.Value.Preview.Confirm();
    }

    public static void RevertDisplayChange() => Here.Value.Preview.Cancel();

    /// <summary>Reads the display's resolutions again, at most once a second unless forced.</summary>
    public static void RefreshDisplayAvailability(bool force)
    {
        var state = Here.Value;
        var now = App.Current.Clock.RealTime;
        if (!state.IsInitialized || App.Current.IsMobile || (!force && now < state.NextDisplayCheck))
            return;
        state.NextDisplayCheck = now + DisplayCheckSeconds;
        var screen = App.Current.Screen;
        if (state.Seen != (screen.Resolutions, screen.Desktop))
            ReplaceResolutions(ReadResolutions());
    }

    /// <param name="first">Stands in for what the player has not chosen.</param>
    private static void ReadPicture(FirstPicture first)
    {
        var state = Here.Value;
        state.First = first;
        state.Quality = Math.Clamp(SettingsPersistence.ReadInt(QualityKey, first.Quality), 0, Qualities.Length - 1);
        state.Msaa = Math.Clamp(SettingsPersistence.ReadInt(MsaaKey, first.Msaa), 0, MsaaValues.Length - 1);
        state.RenderScale = Math.Clamp(SettingsPersistence.ReadInt(RenderScaleKey, first.RenderScale), 0, RenderScales.Length - 1);
    }

    private static void SavePicture(string key, int choice)
    {
        var state = Here.Value;
        SettingsPersistence.SetInt(key, choice);
        if (state.First == Default)
            return;

        // The next start tries nothing any more. It would bring back the rest of the default, which was too slow.
        state.First = Default;
        SettingsPersistence.SetInt(QualityKey, state.Quality);
        SettingsPersistence.SetInt(MsaaKey, state.Msaa);
        SettingsPersistence.SetInt(RenderScaleKey, state.RenderScale);
    }

    private static void ReplaceResolutions(List<(int Width, int Height)> available)
    {
        var state = Here.Value;
        if (DisplayResolutionCatalog.Same(state.Resolutions, available))
        {
            ApplyPictureOverrides(); // the desktop has changed to another of them
            return;
        }

        state.Preview.Cancel(); // its numbers belong to the old list
        var (width, height) = state.Resolutions[state.Resolution];
        state.Resolutions = available;
        state.Resolution = FindClosestResolution(width, height);
        ApplyDisplay();
    }

    private static List<(int Width, int Height)> ReadResolutions()
    {
        var screen = App.Current.Screen;
        Here.Value.Seen = (screen.Resolutions, screen.Desktop);
        return DisplayResolutionCatalog.Build([.. screen.Resolutions.Select(static r => (r.Width, r.Height))], DesktopSize);
    }

    private static int FindClosestResolution(int width, int height)
        => SettingsValueSafety.ClosestResolution(Here.Value.Resolutions, width, height, DesktopSize);

    private static void ApplyQuality()
    {
        var (app, state) = (App.Current, Here.Value);
        app.Graphics.QualityLevel = QualityLevels[state.Quality];
        app.Screen.VSync = state.VSync;
        app.Screen.TargetFrameRate = -1;
        ApplyPictureOverrides();
    }

    private static void ApplyPictureOverrides()
    {
        var (graphics, state) = (App.Current.Graphics, Here.Value);
        graphics.Samples = MsaaValues[state.Msaa];
        graphics.RenderScale = RenderScales[state.RenderScale] * ResolutionScale;
    }

    private static void ApplyDisplay()
    {
        var state = Here.Value;
        var (width, height) = state.Resolutions[state.Resolution];
        App.Current.Screen.Request(width, height, (WindowMode)state.DisplayMode);
        ApplyPictureOverrides();
    }

    private static void ApplyDisplayChoice(int resolution, int mode)
    {
        (Here.Value.Resolution, Here.Value.DisplayMode) = (resolution, mode);
        ApplyDisplay();
    }

    private static void SaveDisplayChoice(int resolution, int mode)
        => DisplayPreferenceStorage.Save(Prefix, Here.Value.Resolutions[resolution], mode);
}
