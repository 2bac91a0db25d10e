namespace Pellwicks.Tovrin.Diagnostics;

public sealed class TesterConsentDialog(TovrinRuntimeUi ui) : ScreenPanel(ui)
{
    public bool IsOpen => false;
}
