/*
 * Keeps the hub's open state as a flag that OpenHub and CloseHub set and DefaultControl reads to
 * pick the focus.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect? HubPanel { get; private set; }
    internal UiButton? HubCloseButton { get; private set; }
    internal bool HubVisible { get; private set; }

    public void OpenHub() => HubVisible = true;

    public void CloseHub() => HubVisible = false;

    private void BuildHubPanel() { }

    private void UpdateHub() { }
}
