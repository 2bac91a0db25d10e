namespace Pellwicks.Tovrin.EnemyVisuals;

// Arriving, moving, attacking: how far each action has come, as the body shows it.
public sealed partial class EnemyVisual
{
    private const float ArrivalScale = 0.08f;
    private const float WardenArrivalSeconds = 2.1f;

    private float arrivalRemaining = 0.34f, arrivalDuration = 0.34f;
    private float movementAmount;
    private float attackRemaining, attackWindupDuration = 0.3f, attackRecoveryDuration = 0.16f;
    private float skillRemaining, skillWindupDuration = 0.72f, skillRecoveryDuration = 0.22f;
    private long attackStartFrame = -1, skillStartFrame = -1;

    /// <summary>To be called in every frame that the enemy moves or stands.</summary>
    public void SetMoving(bool moving)
    {
        if (deathStarted)
            return;
        movementAmount = Maths.MoveTowards(movementAmount, moving ? 1f : 0f, 7f * Clock.Delta);
    }

    /// <summary>Plays an attack so that it lands after the delay.</summary>
    /// <param name="elapsed">Seconds that have already passed since it began.</param>
    public void PlayAttack(float impactDelay, float recovery, float elapsed)
    {
        if (deathStarted)
            return;
        attackStartFrame = Clock.Frame;
        attackWindupDuration = impactDelay > 0f ? impactDelay : IsBoss ? 0.46f : 0.3f;
        attackRecoveryDuration = recovery > 0f ? recovery : 0.16f;
        attackRemaining = Remaining(attackWindupDuration, attackRecoveryDuration, elapsed);
    }

    /// <summary>Plays the skill motion. Zeros take its usual times.</summary>
    public void PlaySkill(float impactDelay, float recovery, float elapsed)
    {
        if (deathStarted)
            return;
        skillStartFrame = Clock.Frame;
        skillWindupDuration = impactDelay > 0f ? impactDelay : 0.72f;
        skillRecoveryDuration = recovery > 0f ? recovery : 0.22f;
        skillRemaining = Remaining(skillWindupDuration, skillRecoveryDuration, elapsed);
    }

    public void StopRuneCharge() { }

    /// <summary>The world point where an attack or a rune leaves the body.</summary>
    public Vector3 GetAttackReleasePosition(Vector3 direction) => CenterVfxPosition;

    /// <summary>However late an action is learned of, it keeps its full recovery.</summary>
    private static float Remaining(float windup, float recovery, float elapsed)
        => MathF.Max(recovery, windup + recovery - MathF.Max(elapsed, 0f));

    /// <summary>How far a body leans into an action: 1 as it lands.</summary>
    private static float ActionPhase(float remaining, float windup, float recovery)
    {
        if (remaining <= 0f)
            return 0f;
        var elapsed = windup + recovery - remaining;
        return elapsed <= windup
            ? MathF.Sin(Maths.Clamp01(elapsed / MathF.Max(windup, 0.01f)) * MathF.PI * 0.5f)
            : MathF.Cos(Maths.Clamp01((elapsed - windup) / MathF.Max(recovery, 0.01f)) * MathF.PI * 0.5f);
    }

    /// <summary>Grows the enemy out of the floor.</summary>
    private void StepArrival(float dt)
    {
        if (arrivalRemaining <= 0f || (IsWardenBoss && agent!.Game.Exists() && agent.Game.ShouldHoldRiftWardenArrival))
            return;
        arrivalRemaining -= dt;
        var t = 1f - Maths.Clamp01(arrivalRemaining / arrivalDuration);
        if (IsWardenBoss)
            t = Maths.SmoothStep((t - 0.38f) / 0.62f); // its light comes first
        var grown = 1f - MathF.Pow(1f - t, 3f);
        Owner.LocalScale = arrivalRemaining <= 0f ? entityScale
            : entityScale * (ArrivalScale + (1f + 0.1f * MathF.Sin(MathF.PI * t) - ArrivalScale) * grown);
        StandOnFloor();
    }

    private void StepActions(float dt)
    {
        if (Clock.Frame != attackStartFrame)
            attackRemaining -= dt;
        if (Clock.Frame != skillStartFrame)
            skillRemaining -= dt;
        hitRemaining -= dt;
        deathRemaining -= dt;
    }
}
