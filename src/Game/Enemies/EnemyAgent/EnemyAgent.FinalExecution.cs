/*
 * Holds a boss still near the end of its health. ChargeFinalExecution adds up damage in phase
 * three or later, and enough of it calls BeginFinalExecution, which clears queued attacks, stuns
 * the boss and opens its weak point. StepFinalExecution then counts the hold down, and its result
 * tells the caller whether the boss is still held. When time runs out the boss heals a little and
 * may retaliate.
 */
namespace Pellwicks.Tovrin.Enemies;

// The end of a boss: hits on its weak point open a few seconds in which it stands still and can be beaten.
public sealed partial class EnemyAgent
{
    public const float FinalExecutionDuration = 6f;

    private const float FinalExecutionTrigger = 0.25f; // part of the health at which charging begins
    private const float FinalExecutionCharge = 0.06f; // part of the health that has to be dealt
    private const float FinalExecutionDamage = 1.35f;
    private const float FinalExecutionRecovery = 0.04f; // of the health, when the party was too slow

    private bool finalExecutionActive;
    private float finalExecutionRemaining;
    private float finalExecutionCharge;

    /// <summary>
    /// The factors multiply: a weak point hit in phase three during the hold deals 1.42 * 1.35, so
    /// 100 damage becomes 191.7.
    /// </summary>
    private float DamageFactor(bool hitsWeakPoint)
        => (hitsWeakPoint ? AuthoritativeBossPhase >= 3 ? 1.42f : 1.28f : 1f) * (finalExecutionActive ? FinalExecutionDamage : 1f);

    private float PoiseFactor(bool hitsWeakPoint) => !hitsWeakPoint ? 1f : AuthoritativeBossPhase >= 3 ? 2f : 1.65f;

    private void ChargeFinalExecution(float dealt)
    {
        if (AuthoritativeBossPhase < 3 || finalExecutionActive || HealthFraction > FinalExecutionTrigger)
            return;
        // With 1000 full health, damage counts from 250 health downwards and 60 of it starts the
        // hold.
        finalExecutionCharge += dealt;
        if (finalExecutionCharge >= FinalExecutionCharge * maxHealth)
            BeginFinalExecution();
    }

    private void BeginFinalExecution()
    {
        finalExecutionActive = true;
        finalExecutionRemaining = FinalExecutionDuration;
        trinityRetaliationPending = false;
        queuedBossRuneFollowUp = NetworkEnemyAction.None;
        bossResidualHazardRemaining = 0f;
        CancelPendingAttack();
        AbandonBossAction();
        stunRemaining = MathF.Max(stunRemaining, FinalExecutionDuration);
        OpenWeakPoint(FinalExecutionDuration);
        Body?.SetBossPoiseBroken(true);
        Body?.PlaySkill(0f, 0f, elapsed: 0f);
        Twin?.PublishFinalExecution(active: true, FinalExecutionDuration, completed: false, timedOut: false);
        NetworkEnemyAgent.PresentLocalFinalExecution(Position + Vectors.Up * 1.35f);
    }

    /// <summary>True while it holds the boss still.</summary>
    private bool StepFinalExecution(float dt)
    {
        if (!finalExecutionActive)
            return false;
        finalExecutionRemaining = MathF.Max(finalExecutionRemaining - dt, 0f);
        // Keeps the weak point open at least as long as the hold lasts, while a longer opening
        // stays as it is.
        weakPointRemaining = MathF.Max(weakPointRemaining, finalExecutionRemaining);
        if (finalExecutionRemaining > 0f)
        {
            Body?.SetMoving(false);
            return true;
        }

        finalExecutionActive = false;
        finalExecutionCharge = 0f;
        stunRemaining = 0f;
        // The heal can lift the boss back over the trigger: from 24% to 28%, where hits charge
        // nothing until it is down to 25% again.
        health = MathF.Min(maxHealth, health + maxHealth * FinalExecutionRecovery);
        CloseWeakPoint();
        RestorePoise();
        Twin?.PublishFinalExecution(active: false, duration: 0f, completed: false, timedOut: true);
        trinityRetaliationPending = true;
        patternCooldown = TrinityBreakNextPatternDelay;
        NetworkEnemyAgent.PresentLocalFinalExecutionTimeout(Position + Vectors.Up * 1.2f);
        return false;
    }
}
