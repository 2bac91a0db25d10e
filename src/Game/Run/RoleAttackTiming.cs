namespace Pellwicks.Tovrin.Run;

/// <summary>
/// Times and reaches of the basic attack by role. The hero, its animation and its copies on other machines read this one
/// table, so that they agree.
/// </summary>
public static class RoleAttackTiming
{
    public const float InputBufferWindow = 0.2f; // an attack pressed this early still comes
    public const float DashBufferWindow = 0.18f;
    public const float SkillAfterDashBufferWindow = 0.12f;
    public const float MeleeHitTolerance = 0.65f; // reach beyond the attack range, so that a close miss feels fair

    /// <summary>Seconds from the start of a basic attack to its hit.</summary>
    public static float Windup(HeroRoleId role) => Pick(role, 0.1f, 0.22f, 0.14f);

    /// <summary>Seconds after the hit before the next attack.</summary>
    public static float Recovery(HeroRoleId role) => Pick(role, 0.16f, 0.3f, 0.22f);

    /// <summary>Factor on the walking speed during the windup.</summary>
    public static float WindupMobility(HeroRoleId role) => Pick(role, 0.78f, 0.3f, 0.58f);

    /// <summary>
    /// Factor on the walking speed with some seconds of recovery left. It rises toward the end, and the end value also holds outside a
    /// recovery: Zidu never walks faster than 72 % of his role's speed.
    /// </summary>
    public static float RecoveryMobility(HeroRoleId role, float remaining)
    {
        var progress = 1f - Maths.Clamp01(remaining / Recovery(role));
        return role switch
        {
            HeroRoleId.Ridu => 0.78f + 0.22f * progress,
            HeroRoleId.Zidu => 0.24f + 0.48f * progress,
            _ => 0.38f + 0.62f * Maths.SmoothStep(progress),
        };
    }

    /// <summary>Whether a dash may cut the attack short at this moment.</summary>
    public static bool CanDashCancel(HeroRoleId role, float windupRemaining, float recoveryRemaining)
    {
        if (windupRemaining > 0f)
            return role == HeroRoleId.Ridu && windupRemaining > 0.045f;
        return recoveryRemaining <= 0f || recoveryRemaining <= Pick(role, 0.13f, 0.06f, 0.15f);
    }

    /// <summary>The last seconds of the windup, in which the attacker stands and its aim no longer follows.</summary>
    public static float PlantWindow(HeroRoleId role) => Pick(role, 0.045f, 0.09f, 0.07f);

    /// <summary>How far from the target's middle a melee swing meets it. A lunge ends there.</summary>
    public static float VisualContactDistance(HeroRoleId role) => Pick(role, 1.25f, 1.55f, 0f);

    /// <summary>The longest lunge, in metres.</summary>
    public static float MaximumCombatStep(HeroRoleId role) => Pick(role, 0.75f, 0.42f, 0f);

    public static float CombatStepDuration(HeroRoleId role) => Windup(role) * Pick(role, 0.72f, 0.78f, 0.72f);

    /// <summary>Degrees a second toward a locked target.</summary>
    public static float LockTurnSpeed(HeroRoleId role) => Pick(role, 760f, 420f, 560f);

    private static float Pick(HeroRoleId role, float ridu, float zidu, float nox) => role switch
    {
        HeroRoleId.Ridu => ridu,
        HeroRoleId.Zidu => zidu,
        _ => nox,
    };
}

/// <summary>Times of the role skill, in seconds.</summary>
public static class RoleSkillTiming
{
    public static float Windup(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => 0.18f,
        HeroRoleId.Zidu => 0.26f,
        _ => 0.32f,
    };

    public static float Recovery(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => 0.24f,
        HeroRoleId.Zidu => 0.4f,
        _ => 0.32f,
    };
}
