#pragma warning disable CS0649 // the boss patterns follow
namespace Pellwicks.Tovrin.Enemies;

// What a boss does next, and when.
public sealed partial class EnemyAgent
{
    public static readonly Color TrinityRetaliationColor = new(1f, 0.12f, 0.2f);

    private NetworkEnemyAction bossAction;
    private NetworkEnemyAction lastResolvedBossAction;
    private NetworkEnemyAction queuedBossRuneFollowUp;
    private int queuedBossRuneFollowUpVolleySequence;
    private float bossActionWindup;
    private float bossActionDuration;
    private float patternCooldown;
    private float bossResidualHazardRemaining;
    private float bossRecoveryResumeGraceRemaining;
    private float bossRecoveryMigrationHoldRemaining;
    private int bossPatternStep;
    private int bossNavigationActionRevision;
    private bool partyRecoveryPresentationActive;
    private bool trinityRetaliationPending;

    private float SinceLastBossAction => 0f;

    /// <summary>Remembers how the boss answers a volley of runes. False when it takes no such order now.</summary>
    public bool QueueBossRuneFollowUp(NetworkEnemyAction action, int volleySequence) => false;

    private bool StepBossAction(float dt) => false;

    private void StepBossRecovery(float dt) => bossResidualHazardRemaining = MathF.Max(bossResidualHazardRemaining - dt, 0f);

    private void RaiseBossPhase()
    {
        var (phase, window) = HealthFraction <= 0.33f ? (3, 2.2f) : HealthFraction <= 0.66f ? (2, 2.6f) : (1, 2.2f);
        if (phase <= AuthoritativeBossPhase)
            return;
        AuthoritativeBossPhase = phase;
        bossPatternStep = 0;
        bossAction = NetworkEnemyAction.None;
        ReleaseBossWarnings(handoffTargets: false);
        CancelPendingAttack();
        patternCooldown = Archetype == EnemyArchetype.RiftWarden && phase == 3
            ? EnemyAttackTiming.RiftWardenPhaseTransitionRecovery
            : 0.25f;
        Body?.PlaySkill(0f, 0f, elapsed: 0f);
        Body?.SetBossPhase(phase, dramatic: true);
        OpenWeakPoint(window);
    }

    /// <summary>Ends a pattern that has not landed yet.</summary>
    private void AbandonBossAction()
    {
        bossAction = NetworkEnemyAction.None;
        bossActionWindup = 0f;
        ReleaseBossWarnings(handoffTargets: false);
        Twin?.CancelPublishedAction();
    }

    private void ReleaseBossWarnings(bool handoffTargets) => ReleaseWarnings();
}
