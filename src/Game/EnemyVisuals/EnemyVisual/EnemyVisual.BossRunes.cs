namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    public int BossRuneSurfacePresentations { get; private set; }
    public int BossRuneSurfaceReactionMask { get; private set; }
    public int BossRuneSurfaceCoreRendererResponses { get; private set; }
    public int BossRuneSurfaceShellRendererResponses { get; private set; }
    public float MaximumBossRuneSurfaceEmissionBoost { get; private set; }
    public float MaximumBossRuneSurfaceRimBoost { get; private set; }
    public float LastBossRuneSurfacePresentationAge { get; private set; }
    public float MaximumBossRuneSurfacePresentationAge { get; private set; }
    public int BossRecoveryPacingPresentations { get; private set; }
    public int BossRecoveryPacingResumes { get; private set; }
    public int BossRecoveryPacingPrismResponses { get; private set; }
    public bool BossRecoveryPacingActive { get; private set; }
    public int BossRuneReactionReadabilityMask => 0;
    public float MinimumBossRuneReactionScreenDiameter => 0f;
    public float MinimumBossRuneReactionLineWidth => 0f;
    public float MaximumBossRuneReactionLodScale => 0f;
    public bool BossRuneSurfaceSharedMaterialsStable => false;

    /// <summary>A wave over core and shell when a rune has ended. False when it comes too late to show.</summary>
    public bool PresentBossRuneSurfaceReaction(BossRuneBossReaction reaction, Vector3 resolutionPoint,
        float presentationAge) => false;

    /// <summary>The look of a boss that holds back while a hero is being revived.</summary>
    public bool PresentBossRecoveryPacing(bool active, float duration, float presentationAge) => false;

    public void RecordBossRuneReactionReadability(BossRuneBossReaction reaction, float diameterPixels,
        float lineWidthPixels, float lodScale) { }
}
