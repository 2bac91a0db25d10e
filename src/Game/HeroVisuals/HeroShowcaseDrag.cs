namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Turns the showcase with a drag, and brings it closer with the wheel or two fingers.</summary>
public sealed class HeroShowcaseDrag : Component
{
    public HeroPreviewStage? Stage { get; set; }

    public void Initialize(HeroPreviewStage target) => Stage = target;
}
