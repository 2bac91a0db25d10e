namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal bool SettingsVisible { get; private set; }
    internal UiButton? LocalReportButton { get; private set; }
    internal UiLabel? LocalReportLabel { get; private set; }

    public void ToggleSettings() => SettingsVisible = !SettingsVisible;

    private void BuildSettingsPanel() { }
}
