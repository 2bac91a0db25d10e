namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    internal HeroRoleId ShowcaseRole { get; private set; }
    internal PellwickCosmeticId ShowcaseCosmetic { get; private set; }
    public bool CharacterShowcaseVisible => false;
    public bool ShowcaseCosmeticLayoutReady => false;
    public bool ShowcaseLineupSelectionLayoutReady => false;
    public bool ShowcaseLineupDragForwardersReady => false;
    public bool ShowcaseLaunchResourcesPrepared => false;
    public int ShowcaseLaunchPrewarmPasses { get; private set; }

    public void OpenShowcase() { }
    public void CloseShowcase() { }
    public void SelectShowcaseRole(HeroRoleId role) => ShowcaseRole = role;

    public void SelectLineupRole(HeroRoleId role) => ShowcaseRole = role;

    public void SetShowcaseLineup(bool value) { }
    public void ToggleShowcaseLineup() { }
    public void SelectShowcaseCosmetic(PellwickCosmeticId cosmetic) => ShowcaseCosmetic = cosmetic;

    private void BuildCharacterShowcasePanel() { }
}
