namespace Pellwicks.Tovrin.Enemies;

// Being hit: shield, poise, phases, the rift mark and the final execution.
public sealed partial class EnemyAgent
{
    public const float FinalExecutionDuration = 6f;

    /// <param name="hitIndex">Which hit of one attack this is.</param>
    /// <param name="hitOrigin">Where the attacker stands, or zero when there is none.</param>
    public void TakeDamage(float damage, NetworkDamageKind damageKind, int hitIndex, Vector3 hitOrigin)
    {
    }

    /// <summary>Shows a hit that the host decided.</summary>
    public void PlayNetworkHit(Vector3 direction, float strength, bool staggered, Vector3 contactPoint, EnemySurfaceType surface)
    {
    }

    public void ApplyRiftMark(float duration)
    {
    }

    /// <summary>Spends the rift mark on extra damage. False when there is none.</summary>
    public bool ConsumeRiftMark(float bonusDamage, NetworkDamageKind triggeringKind) => false;

    public bool ConsumeRiftMarkAuthoritative(float bonusDamage) => false;

    /// <summary>Shows a rift mark that the host set. False when it is already over.</summary>
    public bool PresentReplicatedRiftMark(float duration, float presentationAge) => false;

    public void ClearReplicatedRiftMark()
    {
    }
}
