namespace Pellwicks.Tovrin.CombatFx;

/// <summary>A pooled copy of an authored effect.</summary>
public sealed class AuthoredCombatVfx : Component
{
    public const string CatalogPath = "VFX/CombatVfxCatalog";

    public static int PresentationSeekApplications => 0;
    public static float LastPresentationAge => 0f;
    public static float MaximumPresentationSeekError => 0f;

    /// <summary>False only when the place has no authored effect and the caller should build its own form.</summary>
    public static bool TrySpawn(CombatVfxSlot slot, Vector3 position, Quaternion rotation, Vector3 scale, Color color,
        float requestedLifetime, float presentationAge = 0f, CombatVfxPriority? priorityOverride = null,
        float emissionScale = 1f, float particleDensity = 1f, float playbackSpeed = 1f) => false;
}
