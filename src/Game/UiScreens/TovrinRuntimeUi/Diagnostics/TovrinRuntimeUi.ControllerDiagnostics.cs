/*
 * Declares a diagnostics flag and three hooks with empty bodies, so calling them changes nothing.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal bool DiagnosticsVisible { get; private set; }

    private void BuildControllerDiagnostics() { }

    private void UpdateControllerDiagnostics() { }

    private void RecordDiagnosticClick(string controlName) { }
}
