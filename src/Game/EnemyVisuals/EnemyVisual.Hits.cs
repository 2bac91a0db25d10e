namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    public int SpecialistHitPresentationMask { get; private set; }
    public int SpecialistStaggerPresentationMask { get; private set; }
    public int SpecialistDeathPresentationMask { get; private set; }
    public int SpecialistReactionPresentations { get; private set; }

    /// <param name="strength">0 to 1.</param>
    public void PlayDirectionalHit(Vector3 worldDirection, float strength, bool staggered) { }

    /// <summary>Starts the death once and returns its length in seconds, for the agent to wait.</summary>
    /// <param name="replicatedDuration">The host's length, or 0 to choose it here.</param>
    public float PlayDeath(Vector3 worldDirection, EnemySurfaceType surface, float replicatedDuration) => 0f;
}
