namespace Pellwicks.Tovrin.Enemies;

// Volleys of a boss's runes, along lanes over the ground.
public sealed partial class EnemyAgent
{
}
