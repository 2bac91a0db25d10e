/*
 * Reports figures and readiness flags about the enemy's body. The flags are constant false and the
 * expression-bodied numbers constant zero, so reading them needs no earlier call.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

public sealed partial class EnemyVisual
{
    /// <summary>
    /// Starts at zero and can be set only from within EnemyVisual.
    /// </summary>
    public int BeveledGeometryPartCount { get; private set; }
    public int SignatureGeometryPartCount { get; private set; }
    public bool IdentityPresentationReady => false;
    public bool UsesImportedSkinnedModel => false;
    public bool ProductionModelContractReady => false;
    public bool AttackOriginReady => false;
    public bool ContactShadowReady => false;
    public bool GeometryDetailReady => false;
    public bool RuneChargeReady => false;
    public bool CombatLightingLayerReady => false;
    public bool AnimationEventBridgeReady => false;
    public int ProductionSkinnedRendererCount => 0;
    public int ProductionLodCount => 0;
    public float AttackOriginLocalHeight => 0f;
}
