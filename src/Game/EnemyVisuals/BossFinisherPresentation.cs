namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The joint last blow of the three heroes on a boss. It hands over to the victory.</summary>
public sealed class BossFinisherPresentation : Component
{
    public bool Active { get; private set; }
    public bool ImpactTriggered { get; private set; }
    public bool VictoryBridged { get; private set; }
    public int StagedRoles { get; private set; }
    public int UniqueRoles => 0;
    public float Progress => 0f;
    public bool PresentationReady => false;

    public void Play(Vector3 targetCenter, BossVictoryPresentation targetVictory,
        RiftTempleStateController targetTemple, EnemyArchetype archetype) { }

    public void CancelForNewRun() { }
}
