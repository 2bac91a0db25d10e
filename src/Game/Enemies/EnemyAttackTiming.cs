namespace Pellwicks.Tovrin.Enemies;

/// <param name="SpreadDegrees">Angle between two runes of the volley.</param>
/// <param name="Windup">Seconds from the warning to the launch.</param>
public readonly record struct BossFissureProfile(float SpreadDegrees, float Windup, float ProjectileSpeed, float ProjectileLifetime);

/// <summary>How the large patterns of bosses follow one another, in seconds. Host and clients read this one table.</summary>
public static class EnemyAttackTiming
{
    public const float RiftWardenMinimumMajorReactionWindow = 2.8f; // between two large patterns, so that both can be read
    public const float RiftWardenPhaseTransitionRecovery = 2.1f;
    public const float RiftWardenPartyRecoveryRecheckInterval = 0.75f;
    public const float RiftWardenRecoveryResumeGrace = 1.1f;
    public const float RiftWardenMigrationRecoveryReconnectHold = 3.5f;

    public static BossFissureProfile BossFissure(int phase) => phase <= 2
        ? new(SpreadDegrees: 36f, Windup: 0.9f, ProjectileSpeed: 7.8f, ProjectileLifetime: 1.45f)
        : new(SpreadDegrees: 24f, Windup: 0.72f, ProjectileSpeed: 9.4f, ProjectileLifetime: 1.2f);

    /// <summary>Seconds for which the ground stays dangerous after a boss action.</summary>
    public static float BossResidualHazardGap(int phase) => phase <= 2 ? 0.65f : 0.55f;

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
        return MathF.Max(0f, RiftWardenMinimumMajorReactionWindow - elapsed - EnemyAttackCatalog.Get(next).Windup);
    }
}
