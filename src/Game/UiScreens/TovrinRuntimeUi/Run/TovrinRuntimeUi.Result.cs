namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildResultPanel() { }

    private void RefreshResultPartyState() { }

    /// <summary>The control of the result screen that should have the focus.</summary>
    private UiSelectable? ResultFocusFallback() => null;
}
