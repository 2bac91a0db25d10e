/*
 * Keeps whether the showcase is wanted and which role and cosmetic are picked in it. GoBack reads
 * the flag while a hero is being chosen and closes the showcase before it considers the hub.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// May be null, so Build checks that it exists before hiding it.
    /// </summary>
    internal UiRect? ShowcasePanel { get; private set; }
    internal UiButton? ShowcaseCloseButton { get; private set; }

    /// <summary>The player wants to see the showcase. It shows while a hero is chosen.</summary>
    internal bool ShowcaseVisible { get; private set; }

    internal HeroRoleId ShowcaseRole { get; private set; }
    internal PellwickCosmeticId ShowcaseCosmetic { get; private set; }
    public bool CharacterShowcaseVisible => false;
    public bool ShowcaseCosmeticLayoutReady => false;
    public bool ShowcaseLineupSelectionLayoutReady => false;
    public bool ShowcaseLineupDragForwardersReady => false;
    public bool ShowcaseLaunchResourcesPrepared => false;
    public int ShowcaseLaunchPrewarmPasses { get; private set; }

    public void OpenShowcase()
    {
        // The hub makes way first, so that the two are not asked for together.
        CloseHub();
        ShowcaseVisible = true;
    }

    /// <summary>
    /// Clears only the flag; the picked role and cosmetic survive until the next opening.
    /// </summary>
    public void CloseShowcase() => ShowcaseVisible = false;
    public void SelectShowcaseRole(HeroRoleId role) => ShowcaseRole = role;

    /// <summary>
    /// Writes the same property as SelectShowcaseRole, so the later call wins.
    /// </summary>
    public void SelectLineupRole(HeroRoleId role) => ShowcaseRole = role;

    public void SetShowcaseLineup(bool value) { }
    public void ToggleShowcaseLineup() { }
    public void SelectShowcaseCosmetic(PellwickCosmeticId cosmetic) => ShowcaseCosmetic = cosmetic;

    private void BuildCharacterShowcasePanel() { }

    private void UpdateShowcaseCompactScale() { }
}
