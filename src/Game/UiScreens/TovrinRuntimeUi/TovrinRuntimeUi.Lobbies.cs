namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildLobbyBrowserPanel() { }

    private void BuildInvitePanel() { }
}
