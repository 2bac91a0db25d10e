/*
 * Translates a hero's attacks, skills, wounds and survival outcomes into camera movement and a
 * pulse. HeroBasicAttack, HeroSkill and PlayerDamage choose the strengths and send them through
 * Feel. PlayerSurvival calls the camera and CombatFeedback itself, because both calls also need
 * the age of the event.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>What a hero's own blows and wounds do to the camera and the hands.</summary>
public static class CombatImpactFeedback
{
    private const float WorstDamage = 20f; // from here on a wound feels as bad as it gets

    /// <summary>
    /// Only Ridu's blows depend on the combo step. A role without a case gets no feedback.
    /// </summary>
    public static void HeroBasicAttack(HeroRoleId role, int comboStep)
    {
        switch (role)
        {
            case HeroRoleId.Nox:
                Feel(0.035f, 0.08f, 0.45f, 0f, CombatHaptic.Light);
                break;
            case HeroRoleId.Zidu:
                Feel(0.14f, 0.16f, 1.45f, 0.045f, CombatHaptic.Heavy);
                break;
            case HeroRoleId.Ridu when comboStep >= 3:
                // Shake and zoom are what the formulas of the next case give at step 3: 0.065 +
                // 0.018 * 3 = 0.119 and 1 + 0.2 * 3 = 1.6. Change them together, or the climb
                // breaks here.
                Feel(0.119f, 0.1f, 1.6f, 0.035f, CombatHaptic.Heavy);
                break;
            case HeroRoleId.Ridu:
                // Steps below 1 count as 1, which leaves two strengths: step 1 gives shake 0.083,
                // zoom 1.2 and Light, step 2 gives 0.101, 1.4 and Medium.
                var step = Math.Max(comboStep, 1);
                Feel(0.065f + 0.018f * step, 0.1f, 1f + 0.2f * step, 0.018f, step < 2 ? CombatHaptic.Light : CombatHaptic.Medium);
                break;
        }
    }

    public static void HeroSkill(HeroRoleId role)
    {
        switch (role)
        {
            case HeroRoleId.Nox:
                Feel(0.1f, 0.16f, 1.5f, 0.02f, CombatHaptic.Heavy);
                break;
            case HeroRoleId.Zidu:
                Feel(0.24f, 0.3f, 2f, 0.065f, CombatHaptic.Critical);
                break;
            default:
                Feel(0.18f, 0.24f, 2.5f, 0.045f, CombatHaptic.Heavy);
                break;
        }
    }

    public static void PlayerDamage(float damage, bool guarded)
    {
        // A guarded blow feels the same however great the damage.
        if (guarded)
        {
            Feel(0.05f, 0.17f, 0.38f, 0f, CombatHaptic.Light);
            return;
        }

        // 10 damage is severity 0.5, so shake 0.13 and Damage; 15 is 0.75, so 0.155 and Critical.
        // From 20 on the shake stays at 0.18.
        var severity = Maths.Clamp01(damage / WorstDamage);
        Feel(0.08f + 0.1f * severity, 0.17f, 0.95f, 0.022f, severity >= 0.7f ? CombatHaptic.Critical : CombatHaptic.Damage);
    }

    /// <summary>Seconds for which the camera answers an outcome.</summary>
    public static float SurvivalCameraDuration(NetworkSurvivalOutcome outcome) => outcome switch
    {
        NetworkSurvivalOutcome.Guarded => 0.18f,
        NetworkSurvivalOutcome.Shielded => 0.22f,
        _ => 0.11f,
    };

    public static void PlayerSurvival(NetworkSurvivalOutcome outcome, float presentationAge)
    {
        // Lets only three outcomes through, so the last arm below stands for Dodged alone.
        if (outcome is not (NetworkSurvivalOutcome.Guarded or NetworkSurvivalOutcome.Shielded or NetworkSurvivalOutcome.Dodged))
            return;
        var (haptic, shake, zoom) = outcome switch
        {
            NetworkSurvivalOutcome.Guarded => (CombatHaptic.Heavy, 0.045f, 0.32f),
            NetworkSurvivalOutcome.Shielded => (CombatHaptic.Light, 0.028f, 0.2f),
            _ => (CombatHaptic.Medium, 0.06f, 0.65f),
        };
        CombatCameraFeedback.PlaySurvivalResult(shake, SurvivalCameraDuration(outcome), zoom, presentationAge);
        CombatFeedback.PlaySurvivalResultHaptic(haptic, presentationAge);
    }

    private static void Feel(float shake, float duration, float zoom, float hitStop, CombatHaptic haptic)
    {
        CombatCameraFeedback.Impulse(shake, duration, zoom, hitStop);
        CombatFeedback.Pulse(haptic);
    }
}
