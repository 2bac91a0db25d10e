namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>The stage that fills the pictures of heroes.</summary>
    internal HeroPreviewStage HeroPreviewStage { get; private set; } = null!;

    private void BuildHeroPanel() => HeroPreviewStage = Owner.GetOrAdd<HeroPreviewStage>();

    /// <summary>Shows the panels of the hero choice as the state asks.</summary>
    private void UpdateSetupPanels() { }
}
