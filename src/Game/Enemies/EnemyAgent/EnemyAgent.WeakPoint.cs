namespace Pellwicks.Tovrin.Enemies;

// A boss's weak point, the trinity break, and going on under a new host.
public sealed partial class EnemyAgent
{
    public const float TrinityBreakHealingFraction = 0.03f;
    public const float TrinityBreakNextPatternDelay = 0.65f;

    public void ExtendBossWeakPoint(float bonus)
    {
    }

    /// <summary>Lets the boss recover after a failed volley.</summary>
    /// <returns>The part of its health that it got back.</returns>
    public float ApplyTrinityBreakRecovery(float healingFraction, float nextPatternDelay) => 0f;

    // A new host calls these four in this order. Each tells whether it restored something.

    public bool RestoreBossHostMigrationState(
        float healthFraction, float poiseFraction, int phase, float restoredWeakPointRemaining) => false;

    public bool RestoreBossHostMigrationAction(
        NetworkEnemyAction action, Vector3 direction, float originalDuration, float remainingWindup, float residualHazardRemaining,
        int patternStep, BossRuneVolleyPlan fissurePlan) => false;

    public bool RestoreBossHostMigrationPendingOrders(
        NetworkEnemyAction queuedFollowUp, int volleySequence, bool retaliationPending, float cooldownRemaining,
        NetworkEnemyAction lastResolvedAction, float lastResolvedAge) => false;

    public bool RestoreBossHostMigrationRecovery(bool active, float resumeGraceRemaining) => false;
}
