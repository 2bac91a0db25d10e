/*
 * Holds the frame rate choice for phones; Target is 120 only if Supported is true and Preferred is
 * High, and with the fixed values here it is 60, whatever Set or Toggle is given.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>60 or 120 frames per second on phones whose screen can show them.</summary>
public static class MobileFrameRateSettings
{
    public const string Key = "tovrin.mobile.frameRate";
    public const int Standard = 60;
    public const int High = 120;

    public static int Preferred => Standard;
    public static float MaximumRefreshRate => 0f;
    public static bool Supported => false;
    public static int Target => Supported && Preferred == High ? High : Standard;

    public static void Set(int frameRate) { }
    public static void Toggle() => Set(Preferred == High ? Standard : High);

    public static void Apply() { }
}
