namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal UiRect UpgradePanel { get; private set; } = null!;
    internal UiRect RoutePanel { get; private set; } = null!;
    internal UiRect? RoomTransitionPanel { get; private set; }
    internal UiButton? FirstUpgradeButton { get; private set; }
    internal UiButton? FirstRouteButton { get; private set; }

    private void BuildUpgradePanel() => UpgradePanel = CreateRect("Blessing Choice", SafeRoot);

    private void BuildRoutePanel() => RoutePanel = CreateRect("Route Choice", SafeRoot);

    private void BuildRoomTransitionOverlay() { }

    /// <summary>Shows the dialogs that the state of the run asks for.</summary>
    private void UpdateModalPanels(PlayerHero player)
    {
        HeroPreviewStage.SetVisible(Game.ChoosingHero);
        UpdateSetupPanels();
        if (Game.ChoosingHero && HubVisible)
            UpdateHub();
        RefreshPausePresentation();
        if (SettingsPanel.Exists())
            SetPanel(SettingsPanel, SettingsVisible);
    }
}
