namespace Pellwicks.Tovrin.Diagnostics;

public sealed class ControllerDiagnosticsStrip(TovrinRuntimeUi ui) : ScreenPanel(ui)
{
    public bool IsShown => false;

    public void RecordClick(string controlName) { }
}
