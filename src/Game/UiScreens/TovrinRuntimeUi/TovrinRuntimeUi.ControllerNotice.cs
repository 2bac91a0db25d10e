namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>A controller came back, and its buttons have to be let go before they count again.</summary>
    internal bool ReconnectResumeNeedsNeutral { get; private set; }

    internal UiRect? ControllerConnectionPanel { get; private set; }

    private void BuildControllerConnectionOverlay() { }

    private void HandleGamepadConnectionChanged(bool connected, InputPromptScheme scheme, string displayName) { }

    private void UpdateControllerConnectionNotice() { }

    private void UpdateReconnectResumeGate() { }

    private void RestoreReconnectNavigation() { }

    private void LayoutControllerConnectionNotice() { }
}
