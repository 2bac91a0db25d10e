/*
 * Creates the platform session rect under SafeRoot, and reports the network panel as not visible.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect NetworkPanel { get; private set; } = null!;
    public bool NetworkPanelVisible => false;

    private void BuildNetworkPanel() => NetworkPanel = CreateRect("Platform Session", SafeRoot);

    private void UpdateNetworkPanel() { }
}
