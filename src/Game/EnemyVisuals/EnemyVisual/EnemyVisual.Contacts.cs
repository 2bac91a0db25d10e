namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    public int ClawTrailPresentations { get; private set; }
    public int RuneReleasePresentations { get; private set; }
    public int SpecialistSkillPresentationMask { get; private set; }
    public int SpecialistSkillPresentations { get; private set; }
    public int AuthoredAttackContactEvents { get; private set; }
    public int AuthoredSkillReleaseEvents { get; private set; }
    public int AuthoredBossPhaseEvents { get; private set; }
    public int AuthoredBossWeakPointEvents { get; private set; }
    public Vector3 LastAttackReleaseDirection { get; private set; }

    /// <summary>Remembers where the running attack touches, for its effect. False when the body has no such point.</summary>
    public bool CaptureBakedContactPose(Vector3 direction) => false;
    public void ClearBakedContactPose() { }

    public bool PresentSpecialistSkillImpact(NetworkEnemyAction action, Vector3 impactPoint, Vector3 direction)
        => false;

    public void OnAuthoredAttackContact() { }
    public void OnAuthoredSkillRelease() { }
    public void OnAuthoredBossPhaseBurst() { }
    public void OnAuthoredBossWeakPointOpen() { }
}
