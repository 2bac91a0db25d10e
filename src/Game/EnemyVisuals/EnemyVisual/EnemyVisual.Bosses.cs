namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    private int bossPhase = 1;

    public int SpecialistPhasePresentationMask { get; private set; }
    public int SpecialistPhasePresentations { get; private set; }
    public int SpecialistPhaseDuplicatePresentationsSkipped { get; private set; }
    public int SpecialistPhaseAuraPartCount { get; private set; }
    public bool BossWeakPointPresentationReady => false;
    public bool BossWeakPointPresentationActive => false;
    public bool BossWeakPointShellOpen => false;
    public bool BossWeakPointShellClosed => false;
    public bool BossWeakPointDamagePresentationActive => false;
    public bool BossCoreShatterReady => false;
    public bool BossCoreShatterActive => false;
    public bool BossCoreReformed => false;
    public int BossCoreCrackStage => 0;
    public int BossWeakPointShellPlateCount => 0;
    public int BossCoreShardCount => 0;
    public int RiftWardenPhaseVisualParts => 0;
    public bool RiftWardenPhaseTransformationReady => false;
    public bool RiftWardenPhaseTransitionActive => false;
    public bool RiftWardenArrivalActive => false;
    public bool RiftWardenWeakPointPresentationReady => false;
    public bool RiftWardenPrismShatterReady => false;
    public float RiftWardenPhaseThreeReveal => 0f;
    public float RiftWardenArrivalReveal => 0f;

    /// <param name="phase">1 to 3.</param>
    public void SetBossPhase(int phase, bool dramatic) { }
    public void SetSpecialistPhase(int phase, bool dramatic) { }
    public void SetBossWeakPoint(bool active, float duration) { }
    public void PlayBossWeakPointHit(Vector3 point) { }
    public void SetBossPoiseBroken(bool broken) { }
}
