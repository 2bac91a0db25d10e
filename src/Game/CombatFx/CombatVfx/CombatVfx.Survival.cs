/*
 * Turns the outcome of an attack into one fixed picture of rings, bursts and impacts.
 * SurvivalResult drops results that are too old, picks the picture by outcome and hands the age to
 * each effect.
 */
namespace Pellwicks.Tovrin.CombatFx;

public sealed partial class CombatVfx
{
    private const float LatestSurvivalResult = 0.95f;

    /// <summary>What an attack did to a hero. False when it comes too late to show.</summary>
    public static bool SurvivalResult(NetworkSurvivalOutcome outcome, Vector3 ground, Vector3 center, Color roleColor,
        float presentationAge = 0f)
    {
        // A negative age counts as an event that happens now.
        var age = MathF.Max(presentationAge, 0f);
        if (age >= LatestSurvivalResult)
            return false;

        switch (outcome)
        {
            // Both ways of blocking share one golden picture, which ignores the colour of the
            // role.
            case NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded:
                Impact(center, new(1f, 0.72f, 0.25f), 0.4f, 0.16f, age, critical: true);
                Ring(ground, new(1f, 0.76f, 0.3f), 1.15f, 0.16f, age, critical: true);
                Burst(center, new(1f, 0.88f, 0.55f), 4, 1.15f, 0.22f, age, critical: true);
                break;
            case NetworkSurvivalOutcome.Dodged:
                Ring(ground, roleColor, 1.7f, 0.22f, age, critical: true);
                Ring(ground, Color.White, 0.9f, 0.14f, age, critical: true);
                Burst(center, roleColor.Lighten(0.35f), 7, 1.45f, 0.22f, age, critical: true);
                Impact(center, Color.White, 0.34f, 0.16f, age, critical: true);
                break;
            case NetworkSurvivalOutcome.ReviveProtected:
                Ring(ground, roleColor.Lighten(0.55f), 1.4f, 0.2f, age, critical: true);
                Burst(center, roleColor.Lighten(0.55f), 5, 1.2f, 0.22f, age, critical: true);
                break;
            // Each outcome not named above lands here, so a new enum value would look like a plain
            // hit until it gets its own case.
            default:
                Impact(center, new(1f, 0.25f, 0.4f), 0.52f, 0.16f, age, critical: true);
                break;
        }

        return true;
    }
}
