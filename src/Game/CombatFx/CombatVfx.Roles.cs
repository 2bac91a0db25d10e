/*
 * Gives fixed answers about role effects: the mask, the counts and the extremes read 0, and
 * RegisterRoleEffectExposure returns 1, full strength, for whatever position it gets. It stores no
 * position, so earlier calls never weaken a later one. The drawing methods have empty bodies and
 * change none of these readings.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    public static int RoleImpactMask => 0;
    public static int RoleImpactEvents => 0;
    public static int RoleEffectsClampedForReadability => 0;
    public static int RoleEffectsExposureAttenuated => 0;
    public static float MaximumRoleEffectScale => 0f;
    public static float MinimumRoleEffectExposure => 0f;

    public static void RoleEffect(CombatVfxSlot slot, Vector3 position, Quaternion rotation, float scale, Color color,
        float lifetime, float presentationAge = 0f, float particleDensity = 1f, float playbackSpeed = 1f,
        float emissionScale = 1f) { }

    /// <summary>Remembers a role effect and returns how strongly it may shine among the others, above 0 and up to 1.</summary>
    public static float RegisterRoleEffectExposure(Vector3 position) => 1f;

    public static void RoleImpact(HeroRoleId role, Vector3 contact, Vector3 ground, Vector3 direction, Color color,
        float scale = 1f, bool includeRoleRing = true) { }

    public static void NoxImpact(Vector3 contact, Vector3 direction, Color color, bool empowered,
        float presentationAge = 0f) { }
}
