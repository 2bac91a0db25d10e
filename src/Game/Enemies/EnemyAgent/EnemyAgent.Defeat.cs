namespace Pellwicks.Tovrin.Enemies;

// Dying, the blast of a Volatile elite, and being pushed.
public sealed partial class EnemyAgent
{
    public void BeginDefeat()
    {
        IsDying = true;
    }

    /// <summary>Shows a defeat that the host decided. The host takes the object away.</summary>
    public void BeginNetworkDefeat(Vector3 direction, Vector3 contactPoint, EnemySurfaceType surface, float duration)
    {
    }

    public void ApplyKnockback(Vector3 origin, float force)
    {
    }
}
