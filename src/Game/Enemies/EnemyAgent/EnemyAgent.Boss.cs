namespace Pellwicks.Tovrin.Enemies;

// What a boss does next, and when.
public sealed partial class EnemyAgent
{
    public static readonly Color TrinityRetaliationColor = new(1f, 0.12f, 0.2f);

    /// <summary>Remembers how the boss answers a volley of runes. False when it takes no such order now.</summary>
    public bool QueueBossRuneFollowUp(NetworkEnemyAction action, int volleySequence) => false;
}
