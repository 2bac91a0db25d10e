namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect? SettingsPanel { get; private set; }
    internal UiSlider? MasterVolumeSlider { get; private set; }
    internal UiButton? FontNoticesButton { get; private set; }
    internal UiButton? LocalReportButton { get; private set; }
    internal UiLabel? LocalReportLabel { get; private set; }
    public bool SettingsVisible { get; private set; }

    public void ToggleSettings()
    {
        CloseFontNotices();
        SettingsVisible = !SettingsVisible;
    }

    private void BuildSettingsPanel() { }

    private void UpdateDeadzonePreview() { }

    private void UpdateSettingsResponsiveLayout() { }
}
