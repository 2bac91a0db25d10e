namespace Pellwicks.Tovrin.UiScreens;

// What the fight shows, decided once for every panel of the run.
public sealed partial class TovrinRuntimeUi
{
    /// <summary>The party plays, and no film or choice lies over it.</summary>
    private bool IsCombatChromeShown
        => !Game.ChoosingHero && !Game.IsHeroIntroPlaying && !Game.IsRoomTransitioning && !Game.IsBossPresentationPlaying
            && !Game.IsRunOver && !Game.IsRunComplete;

    private void UpdateReadouts(PlayerHero player)
    {
        var chrome = IsCombatChromeShown;
        PcGamepadSupport.SetUiCombatBlocked(networkPauseVisible || SettingsVisible);
        pauseText.Text = PauseMenuOpen || SettingsVisible ? "계속하기" : "메뉴";
        StatusPanel.Owner.ActiveSelf = chrome;
        pauseButton.Owner.ActiveSelf = chrome;
        settingsButton.Owner.ActiveSelf = chrome && HasSettingsScreen;
    }

    private void UpdateLateReadouts(PlayerHero player) { }
}
