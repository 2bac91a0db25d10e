namespace Pellwicks.Tovrin.Settings;

/// <summary>60 or 120 frames per second on phones whose screen can show them.</summary>
public static class MobileFrameRateSettings
{
    public const string Key = "tovrin.mobile.frameRate";
    public const int Standard = 60;
    public const int High = 120;

    private const float SlowestFastDisplay = 119f; // some say 119.88

    private sealed class State
    {
        public int Preferred = Offered(SettingsPersistence.ReadInt(Key, Standard));
    }

    private static readonly PerApp<State> Here = new();

    /// <summary>What the player asked for, whether or not the screen can show it.</summary>
    public static int Preferred => Here.Value.Preferred;

    public static float MaximumRefreshRate
    {
        get
        {
            var screen = App.Current.Screen;
            return screen.Resolutions.Aggregate(screen.Desktop.RefreshRate, static (most, mode) => MathF.Max(most, mode.RefreshRate));
        }
    }

    public static bool Supported => App.Current.IsMobile && MaximumRefreshRate >= SlowestFastDisplay;
    public static int Target => Supported && Preferred == High ? High : Standard;

    public static void Set(int frameRate)
    {
        Here.Value.Preferred = Offered(frameRate);
        SettingsPersistence.SetInt(Key, Preferred);
        Apply();
    }

    public static void Toggle() => Set(Preferred == High ? Standard : High);

    public static void Apply()
    {
        if (App.Current.IsMobile)
            (App.Current.Screen.VSync, App.Current.Screen.TargetFrameRate) = (false, Target);
    }

    private static int Offered(int frameRate) => frameRate == High ? High : Standard;
}
