namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    public static int SurvivalResultPresentations => 0;
    public static int SurvivalResultLatePresentationsSkipped => 0;
    public static int LastSurvivalResultVfxSeekApplications => 0;
    public static float LastSurvivalResultPresentationAge => 0f;
    public static float MaximumSurvivalResultPresentationAge => 0f;
    public static float LastSurvivalResultVfxSeekError => 0f;

    /// <summary>What an attack did to a hero. False when it comes too late to show.</summary>
    public static bool SurvivalResult(NetworkSurvivalOutcome outcome, Vector3 ground, Vector3 center, Color roleColor,
        float presentationAge = 0f) => false;
}
