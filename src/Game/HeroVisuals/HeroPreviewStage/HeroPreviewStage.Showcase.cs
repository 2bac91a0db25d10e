namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class HeroPreviewStage
{
    public HeroRoleId ShowcaseRole { get; private set; }
    public PellwickCosmeticId ShowcaseCosmetic { get; private set; }
    public bool ShowcaseLineupVisible { get; private set; }
    public int ShowcaseRoleChanges { get; private set; }
    public int ShowcaseCosmeticChanges { get; private set; }
    public int ShowcaseActionsPlayed { get; private set; }
    public int ShowcaseAuthoredTriggersPlayed { get; private set; }
    public int ShowcaseRotations { get; private set; }
    public int ShowcaseZoomChanges { get; private set; }
    public int ShowcaseIdlePoses { get; private set; }
    public float ShowcaseZoom01 => 0f;
    public float ShowcaseCameraDistance => 0f;
    public bool ShowcaseModelVisible => false;
    public bool ShowcaseLightingReady => false;
    public bool ShowcaseFramingReady => false;
    public bool ShowcaseMeshFramingReady => false;
    public bool ShowcaseEquipmentIsolated => false;
    public bool ShowcaseZiduUpperArmCoverReady => false;
    public int ShowcaseZiduUpperArmCoverCount => 0;
    public int ShowcaseZiduUpperArmCoverLodRegistrations => 0;
    public string ShowcaseFramingDiagnostic => "unavailable";

    public void SetShowcaseRole(HeroRoleId role, PellwickCosmeticId? cosmeticOverride = null) => ShowcaseRole = role;

    public void SetShowcaseCosmetic(PellwickCosmeticId cosmetic) => ShowcaseCosmetic = cosmetic;

    /// <summary>Shows all three heroes, or one.</summary>
    public void SetShowcaseLineup(bool value) => ShowcaseLineupVisible = value;

    public void RotateShowcase(float degrees) { }
    public void ZoomShowcase(float normalizedDelta) { }
    public void ResetShowcaseView() { }
    public void PlayShowcaseIdle() { }
    public void PlayShowcaseAttack() { }
    public void PlayShowcaseDash() { }
    public void PlayShowcaseSkill() { }

    /// <summary>Writes the picture to a PNG file. False when there is nothing to write.</summary>
    public bool CaptureShowcase(string path) => false;
}
