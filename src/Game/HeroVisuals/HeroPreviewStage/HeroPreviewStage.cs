namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>
/// The stage off the screen on which heroes pose for the menus: a small picture for each role, and the showcase where one hero or the
/// whole party is seen from all sides.
/// </summary>
public sealed partial class HeroPreviewStage : Component
{
    public const int PreviewLayer = 31;

    public void Initialize() { }

    /// <summary>Shows a role in a small picture.</summary>
    public void Bind(HeroRoleDefinition role, UiImage target) => target.Texture = HeroEmblem.Of(role);

    /// <summary>Shows the showcase in a picture, which can then be dragged, scrolled and pinched.</summary>
    public void BindShowcase(UiImage target) { }
    public void SetVisible(bool value) { }

    /// <summary>Dresses every picture of a role anew.</summary>
    public void Refresh(HeroRoleId role) { }
}
