namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect UpgradePanel { get; private set; } = null!;
    internal UiRect RoutePanel { get; private set; } = null!;

    private void BuildUpgradePanel() => UpgradePanel = CreateRect("Blessing Choice", SafeRoot);

    private void BuildRoutePanel() => RoutePanel = CreateRect("Route Choice", SafeRoot);

    private void BuildRoomTransitionOverlay() { }

    private void UpdateModalPanels(PlayerHero player) { }
}
