namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>A controller came back, and its buttons have to be let go before they count again.</summary>
    internal bool ReconnectResumeNeedsNeutral { get; private set; }

    private void BuildControllerConnectionOverlay() { }

    private void LayoutControllerConnectionNotice() { }
}
