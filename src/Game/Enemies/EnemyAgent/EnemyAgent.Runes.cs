namespace Pellwicks.Tovrin.Enemies;

// Throwing runes.
public sealed partial class EnemyAgent
{
}
