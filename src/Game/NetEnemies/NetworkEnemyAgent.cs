namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>Carries one enemy over the network, beside its agent.</summary>
public sealed partial class NetworkEnemyAgent : Component
{
}
