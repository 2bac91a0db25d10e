namespace Pellwicks.Tovrin.Diagnostics;

public enum ConsentMode { Undecided = -1, Off, Local, Send }

// What the player agreed to, and the start and end of the one collector that follows from it.
public sealed partial class TesterDiagnostics
{
    private const string ConsentFile = "remote-consent-v1.txt";

    private static readonly string[] ConsentTokens = ["TOVRIN_REMOTE_V1_NO", "TOVRIN_REMOTE_V1_LOCAL", "OANKYO_USEPAK_S7_UGU"]; // by mode

    public static bool CanOfferInGameConsent => !App.Current.IsMobile;
    public static bool IsAvailable => Active is { stopped: false };
    public static bool AutomaticDeliveryEnabled => Active is { stopped: false, autoUpload: not null };
    public static string ReportDirectory => App.Current.Files.PathOf(new ReportFolder(App.Current.Files).Root);

    private static TesterDiagnostics? Active => App.Current.Scene.First<TesterDiagnostics>();

    /// <summary>Runs once before the first scene.</summary>
    public static void Install()
    {
        if (CanOfferInGameConsent)
            StartCollection(ResolveConsentMode(App.Current.Options.Arguments, ReadConsent()));
    }

    /// <summary>The command line decides for one launch, and is never stored.</summary>
    public static ConsentMode ResolveConsentMode(string[] arguments, string consent)
        => arguments.Contains("-tovrinNoDiagnostics") ? ConsentMode.Off
            : !arguments.Contains("-tovrinLocalDiagnostics") ? (ConsentMode)Array.IndexOf(ConsentTokens, consent)
            : arguments.Contains("-tovrinAutoReportsV1") ? ConsentMode.Send
            : ConsentMode.Local;

    /// <returns>False when the choice cannot be stored. Nothing is collected then.</returns>
    public static bool SetInGameConsent(ConsentMode choice)
    {
        if (choice is < ConsentMode.Off or > ConsentMode.Send || !CanOfferInGameConsent)
            return false;
        if (choice == ConsentMode.Send && TesterAutoUpload.Endpoint == null)
            choice = ConsentMode.Local; // a server that is named later has to be agreed to first
        Active?.Owner.Destroy();
        if (!new ReportFolder(App.Current.Files).TryWrite(ConsentFile, ConsentTokens[(int)choice]))
            return false;
        StartCollection(choice);
        return true;
    }

    private static string ReadConsent() => new ReportFolder(App.Current.Files).TryRead(ConsentFile)?.Trim() ?? "";

    private static void StartCollection(ConsentMode mode)
    {
        if (mode > ConsentMode.Off && !IsAvailable)
            App.Current.Scene.Create<TesterDiagnostics>("LOCAL_TEST_DIAGNOSTICS").Begin(upload: mode == ConsentMode.Send);
    }
}
