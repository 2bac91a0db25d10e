namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    private void BuildGuide() { }

    /// <summary>Whether a label shows its whole text, with signs that its font has.</summary>
    public static bool MobileTextFits(UiLabel? label) => false;

    private void ApplyCombatGuideLayout(string guide, bool compactGuide, float guideScale) { }

    private void BuildReviveDirectionIndicator() { }

    private void UpdateReviveDirectionIndicator(PlayerHero player, bool allowed) { }

    private void HideReviveDirectionIndicator() { }
}
