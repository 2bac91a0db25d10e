namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildGuide() { }

    private void ApplyCombatGuideLayout(string guide, bool compactGuide, float guideScale) { }

    private void BuildReviveDirectionIndicator() { }

    private void UpdateReviveDirectionIndicator(PlayerHero player, bool allowed) { }

    private void HideReviveDirectionIndicator() { }
}
