namespace Pellwicks.Tovrin.Enemies;

// Whom the enemy hunts, and how it gets there.
public sealed partial class EnemyAgent
{
    /// <summary>Makes the enemy attack this hero for some seconds at least.</summary>
    public void ForceTarget(PlayerHero hero, float duration)
    {
    }

    public void ForceTarget(CoopCompanion companion, float duration)
    {
    }

    public void ForceTarget(CoopNetworkPlayer player, float duration)
    {
    }
}
