namespace Pellwicks.Tovrin.Run;

/// <summary>A shard that springs from a beaten enemy and flies to the hero.</summary>
public sealed class RiftShardReward : Component
{
    /// <param name="compact">Small shards, for all but room specialists.</param>
    public static void SpawnBurst(TovrinGame game, Vector3 origin, bool boss, bool compact)
    {
    }

    public void Release()
    {
    }
}
