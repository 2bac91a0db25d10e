/*
 * Declares the build, update and refresh hooks for combat events; their bodies are empty, so calls
 * have no effect, and the banner flag always reads false.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    public bool BossRuneResultBannerVisible => false;

    private void BuildPerfectDodgeRewardPopup() { }

    private void BuildBossRuneResultPopup() { }

    private void UpdateCombatEvent(PlayerHero player) { }

    private void RefreshLateCombatEvents(PlayerHero player) { }

    private void RefreshExpiredSurvivalCopy(PlayerHero player) { }

    private void UpdatePerfectDodgeRewardPopup(PlayerHero player) { }

    private void UpdateBossRuneResultPopup() { }
}
