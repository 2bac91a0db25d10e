namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect? ResultPanel { get; private set; }
    internal UiRect? ResultBackdrop { get; private set; }
    internal UiButton? RestartButton { get; private set; }

    private void BuildResultPanel() { }

    private void RefreshResultPartyState() { }

    /// <summary>The control of the result screen that should have the focus.</summary>
    private UiSelectable? ResultFocusFallback() => null;
}
