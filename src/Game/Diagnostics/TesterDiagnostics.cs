namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Collects what went wrong in a session, on desktop and only when the player agrees.</summary>
public sealed partial class TesterDiagnostics : Component
{
    public static bool IsAvailable => false;
    public static bool AutomaticDeliveryEnabled => false;
    public static bool ReleaseReporting => !App.Current.IsMobile;
    public static bool CanOfferInGameConsent => !App.Current.IsMobile;

    /// <summary>Runs once before the first scene.</summary>
    public static void Install() { }

    /// <summary>Saves a report because the player asked for one.</summary>
    public static ManualReportResult SaveLocalReport() => ManualReportResult.None;

    /// <param name="choice">0 for nothing, 1 to collect, 2 to collect and send.</param>
    public static bool SetInGameConsent(int choice) => false;
}
