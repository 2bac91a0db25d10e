namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The ring under the hero's target, the reach of its attack and the line to aim along.</summary>
public sealed class CombatTargetIndicator : Component
{
    public void Configure(PlayerHero targetPlayer, Color color) { }
}
