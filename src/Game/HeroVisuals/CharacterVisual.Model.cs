namespace Pellwicks.Tovrin.HeroVisuals;

public sealed partial class CharacterVisual
{
    public int ZiduUpperArmCoverCount { get; private set; }
    public int ZiduUpperArmCoverLodRegistrations { get; private set; }
    public int ProductionLodTransitionProbes { get; private set; }
    public bool ZiduUpperArmCoverRequired { get; private set; }
    public bool ZiduUpperArmCoverReady => !ZiduUpperArmCoverRequired || (ZiduUpperArmCoverCount == 2 && ZiduUpperArmCoverLodRegistrations > 3);
    public bool AnimationEventBridgeReady => false;
    public bool AnimationContractReady => false;
    public bool UsesImportedSkinnedModel => false;
    public bool ProductionAttachmentContractReady => false;
    public bool ProductionBindingOwnershipReady => false;
    public bool ProductionEquipmentContractReady => false;
    public bool ProductionHitAnchorContractReady => false;
    public bool ProductionHumanoidReady => false;
    public bool ProductionLodTransitionContractReady => false;
    public bool ProductionMaterialContractReady => false;
    public bool ProductionModelContractReady => false;
    public int ProductionLodCount => 0;
    public int ExternalEquipmentCount => 0;

    /// <summary>What an authored model offers and what it lacks, in one line.</summary>
    public string ProductionModelDiagnostic
        => $"skinned={UsesImportedSkinnedModel} humanoid={ProductionHumanoidReady} animation={AnimationContractReady} "
            + $"sockets={ProductionAttachmentContractReady} hitAnchor={ProductionHitAnchorContractReady} "
            + $"ownership={ProductionBindingOwnershipReady} equipment={ProductionEquipmentContractReady} "
            + $"externalEquipment={ExternalEquipmentCount} "
            + $"lods={ProductionLodCount}/transitions={ProductionLodTransitionContractReady} materials={ProductionMaterialContractReady}";
}
