namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The rings under the fallen ally whom the hero would revive.</summary>
public sealed class ReviveTargetIndicator : Component
{
    public bool Visible => false;
    public int Transitions { get; private set; }
    public float PositionError { get; private set; }

    public void Configure(PlayerHero owner, Color color) { }
}
