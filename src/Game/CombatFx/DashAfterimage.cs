namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The echo of a hero where a dash began.</summary>
public sealed class DashAfterimage : Component
{
    public static int PresentationSeekApplications => 0;
    public static int LateSpawnsSkipped => 0;
    public static float LastPresentationAge => 0f;

    public static bool Spawn(Vector3 position, Quaternion rotation, HeroRoleDefinition role,
        float presentationAge = 0f) => false;
}
