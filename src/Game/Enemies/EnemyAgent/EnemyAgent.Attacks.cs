namespace Pellwicks.Tovrin.Enemies;

// Attacks of ordinary enemies, elites and room specialists.
public sealed partial class EnemyAgent
{
}
