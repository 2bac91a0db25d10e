namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void ConfigureSettingsNavigation(bool twoColumns) { }

    private void UpdateSettingsFocusPresentation(bool? forcedGamepad = null) { }
}
