namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect? TesterConsentRoot { get; private set; }
    public bool TesterConsentVisible => false;

    public void OpenTesterConsent() { }

    private void BuildTesterConsent() { }

    /// <summary>Runs the open dialog. While it is open, nothing else takes input.</summary>
    private bool UpdateTesterConsent() => false;

    private void RefreshLocalReportMenu() { }
}
