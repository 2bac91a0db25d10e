namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>Rings and core light around the Vevi Vavedi's prism attacks. Other attacks show nothing here.</summary>
public static class RiftWardenAttackPresentation
{
    public static int SweepWindups => 0;
    public static int CageWindups => 0;
    public static int SweepResolutions => 0;
    public static int CageResolutions => 0;
    public static int ExpiredResolutionsSkipped => 0;
    public static float MaximumWindupAge => 0f;
    public static float MaximumResolutionAge => 0f;

    public static void PlayWindup(NetworkEnemyAction action, Vector3 origin, Vector3 direction, float presentationAge) { }

    public static void PlayResolution(NetworkEnemyAction action, Vector3 origin, Vector3 direction,
        float presentationAge) { }
}
