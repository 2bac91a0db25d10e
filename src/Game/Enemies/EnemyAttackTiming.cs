namespace Pellwicks.Tovrin.Enemies;

/// <summary>Every attack of an enemy, under the number that goes over the network.</summary>
public enum NetworkEnemyAction : byte
{
    None, Melee, Rune, Charge, CorruptPool, VaultSlam, ChampionCross,
    BossPulse, BossFissure, BossSummon, BossRetaliation, BossPrismSweep, BossPrismCage,
}

/// <param name="SpreadDegrees">Angle between two runes of the volley.</param>
/// <param name="Windup">Seconds from the warning to the launch.</param>
public readonly record struct BossFissureProfile(
    float SpreadDegrees, float Windup, float ProjectileSpeed, float ProjectileLifetime, float BaseDamage);

/// <summary>When enemy attacks land, in seconds. Host and clients read this one table.</summary>
public static class EnemyAttackTiming
{
    public const float RiftWardenMinimumMajorReactionWindow = 2.8f; // between two large patterns, so that both can be read
    public const float RiftWardenPhaseTransitionRecovery = 2.1f;
    public const float RiftWardenPartyRecoveryRecheckInterval = 0.75f;
    public const float RiftWardenRecoveryResumeGrace = 1.1f;
    public const float RiftWardenMigrationRecoveryReconnectHold = 3.5f;

    /// <summary>Seconds of warning before the attack lands.</summary>
    public static float Windup(NetworkEnemyAction action, bool boss) => action switch
    {
        NetworkEnemyAction.Melee => boss ? 0.46f : 0.3f,
        NetworkEnemyAction.Rune => 0.42f,
        NetworkEnemyAction.Charge => 0.72f,
        NetworkEnemyAction.CorruptPool => 0.82f,
        NetworkEnemyAction.VaultSlam => 0.76f,
        NetworkEnemyAction.ChampionCross => 0.72f,
        NetworkEnemyAction.BossPulse => 0.82f,
        NetworkEnemyAction.BossFissure => 0.82f,
        NetworkEnemyAction.BossSummon => 1.05f,
        NetworkEnemyAction.BossRetaliation => 0.95f,
        NetworkEnemyAction.BossPrismSweep => 1.05f,
        NetworkEnemyAction.BossPrismCage => 1.35f,
        _ => 0.3f,
    };

    /// <summary>Seconds of animation after the hit. They don't hold back the next attack.</summary>
    public static float Recovery(NetworkEnemyAction action) => action switch
    {
        NetworkEnemyAction.Melee or NetworkEnemyAction.Rune => 0.16f,
        NetworkEnemyAction.Charge or NetworkEnemyAction.ChampionCross => 0.2f,
        _ => 0.24f,
    };

    /// <summary>Seconds from the start of an attack until any next one, and until the next special one where this is special.</summary>
    public static (float Any, float? Special) Cooldowns(NetworkEnemyAction attack, bool boss, int phase) => attack switch
    {
        NetworkEnemyAction.Rune => (1.75f, null),
        NetworkEnemyAction.Charge => (1.4f, 4.8f),
        NetworkEnemyAction.CorruptPool => (1.6f, phase > 1 ? 3.35f : 4.4f),
        NetworkEnemyAction.VaultSlam => (1.5f, phase > 1 ? 3.75f : 4.8f),
        NetworkEnemyAction.ChampionCross => (1.4f, phase > 1 ? 3.1f : 4.1f),
        _ => (boss ? 1.05f : 1.25f, null),
    };

    public static BossFissureProfile BossFissure(int phase) => phase <= 2
        ? new(SpreadDegrees: 36f, Windup: 0.9f, ProjectileSpeed: 7.8f, ProjectileLifetime: 1.45f, BaseDamage: 14f)
        : new(SpreadDegrees: 24f, Windup: 0.72f, ProjectileSpeed: 9.4f, ProjectileLifetime: 1.2f, BaseDamage: 18f);

    /// <summary>Seconds before the next pattern of a boss, counted from the end of this one.</summary>
    public static float BossPatternCooldown(int phase, NetworkEnemyAction resolvedAction)
    {
        if (phase < 2)
            return 3.7f;
        if (phase == 2)
            return resolvedAction == NetworkEnemyAction.BossFissure ? 2.65f : 2.8f;
        return resolvedAction switch
        {
            NetworkEnemyAction.BossFissure => 2.35f,
            NetworkEnemyAction.BossSummon => 2.55f,
            NetworkEnemyAction.BossRetaliation => 2.55f,
            NetworkEnemyAction.BossPrismSweep => 2.3f,
            NetworkEnemyAction.BossPrismCage => 2.8f,
            _ => 2.15f,
        };
    }

    /// <summary>Seconds for which the ground stays dangerous after a boss action.</summary>
    public static float BossResidualHazardGap(int phase) => phase <= 2 ? 0.65f : 0.55f;

    public static bool IsSpecialistAttack(NetworkEnemyAction action)
        => action is NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam or NetworkEnemyAction.ChampionCross;

    public static bool IsBossPattern(NetworkEnemyAction action)
        => action is >= NetworkEnemyAction.BossPulse and <= NetworkEnemyAction.BossPrismCage;

    public static bool IsRiftWardenMajorPattern(NetworkEnemyAction action)
        => action is NetworkEnemyAction.BossFissure or NetworkEnemyAction.BossPrismSweep or NetworkEnemyAction.BossPrismCage;

    /// <summary>Seconds that the next large pattern must still wait, so that it lands late enough after the last one.</summary>
    public static float RiftWardenRequiredDeferral(
        NetworkEnemyAction previous, NetworkEnemyAction next, float elapsedSincePreviousResolution)
    {
        if (!IsRiftWardenMajorPattern(previous) || !IsRiftWardenMajorPattern(next))
            return 0f;
        var elapsed = MathF.Max(0f, elapsedSincePreviousResolution);
        return MathF.Max(0f, RiftWardenMinimumMajorReactionWindow - elapsed - Windup(next, boss: true));
    }
}
