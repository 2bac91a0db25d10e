/*
 * Holds the lobby browser's state; when its panel is shown, ActiveDecisionPanel prefers it to the
 * result, route and upgrade panels.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect? LobbyBrowserPanel { get; private set; }
    internal UiButton? LobbyFilterButton { get; private set; }
    internal bool LobbyBrowserVisible { get; private set; }

    private void BuildLobbyBrowserPanel() { }

    private void BuildInvitePanel() { }

    private void UpdateInvitePanel() { }
}
