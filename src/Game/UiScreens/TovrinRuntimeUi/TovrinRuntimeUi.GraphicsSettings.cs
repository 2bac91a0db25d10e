namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildGraphicsSettingsPanel() { }

    private void RefreshGraphicsLabels() { }

    /// <summary>Asks whether a new display mode can be seen, and counts down to the old one.</summary>
    private void RefreshDisplayConfirmation() { }
}
