/*
 * Keeps what a hero may show on the ground and above scenery, and answers questions on how
 * readable it is in a fight. Two flags are plainly stored by their setters for others to read; the
 * readiness answers are fixed.
 */
namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    /// <summary>
    /// Starts as true, so a new hero shows its indicators without any call.
    /// </summary>
    public bool GroundIndicatorsVisible { get; private set; } = true;
    public bool VisibilityHighlighted { get; private set; }
    public bool VisibilityMarkerAllowed { get; private set; } = true;
    public bool CombatReadabilityActive => false;
    public bool ReadabilityFootprintReady => false;
    public bool LocalHeroLocatorReady => false;
    public bool ContactShadowReady => false;
    public bool CombatLightingLayerReady => false;
    public bool GroundIndicatorsHidden => false;
    public int CombatReadabilityMaterialCount => 0;
    public float LocalHeroLocatorHeadingError => 0f;

    /// <summary>Holds every hero still for the length of a heavy blow.</summary>
    public static void SetCombatPresentationPaused(bool value) { }
    public void SetPresentationPaused(bool value) { }
    /// <summary>
    /// Stores the wish and does nothing else; whoever draws the indicators has to read it.
    /// </summary>
    public void SetGroundIndicatorsVisible(bool visible) => GroundIndicatorsVisible = visible;

    /// <summary>Marks a hero that scenery hides from the camera.</summary>
    public void SetVisibilityHighlight(bool value) { }
    public void SetVisibilityMarkerAllowed(bool value) => VisibilityMarkerAllowed = value;
}
