namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    public static void SurfaceImpact(Vector3 position, Vector3 direction, EnemySurfaceType surface, float strength,
        bool poiseBroken) { }

    public static void SurfaceDeath(Vector3 position, Vector3 direction, EnemySurfaceType surface, bool boss,
        int stage, bool compact = false) { }

    /// <summary>Remembers a death and returns how strongly its effects may shine among the others.</summary>
    public static float RegisterDeathExposure(Vector3 position, float now) => 1f;
}
