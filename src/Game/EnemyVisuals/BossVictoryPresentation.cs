namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>A boss bursts into light, and its relic flies to the hero.</summary>
public sealed class BossVictoryPresentation : Component
{
    private EnemyArchetype bossArchetype;

    public bool Active { get; private set; }
    public bool RewardCollected { get; private set; }
    public bool RewardAttracting => false;
    public bool RewardVisible => false;
    public bool FragmentsActive => false;
    public bool PresentationReady => false;
    public bool RiftWardenRewardReady => false;
    public bool RiftWardenFragmentsReady => false;
    public float RewardCollectionProgress => 0f;
    public int RewardVisualParts => 0;

    public string RewardDisplayName => bossArchetype == EnemyArchetype.RiftWarden ? "WARDEN PRISM" : "ASCENDANT RELIC";

    public Color RewardAccent => bossArchetype == EnemyArchetype.RiftWarden ? new(0.34f, 0.82f, 1f) : new(0.42f, 1f, 0.84f);

    public void Play(Vector3 center, RiftTempleStateController temple, EnemyArchetype archetype) => bossArchetype = archetype;

    public void CancelForNewRun() { }
}
