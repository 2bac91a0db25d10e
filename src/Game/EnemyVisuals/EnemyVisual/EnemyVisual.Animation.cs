using static Pellwicks.Tovrin.EnemyVisuals.EnemyAnimationContract;

namespace Pellwicks.Tovrin.EnemyVisuals;

// Arriving, moving, attacking. A model's clips are played so that they touch when the agent's windup is over; a body of simple
// shapes leans by the same timers.
public sealed partial class EnemyVisual
{
    private const float ArrivalScale = 0.08f;
    private const float WardenArrivalSeconds = 2.1f;
    private const float ShortestWindup = 0.05f;

    /// <summary>An action in the game's own lengths.</summary>
    /// <param name="Windup">Seconds until its clip touches at normal speed.</param>
    private readonly record struct ActionClip(string Name, float Windup, float Contact);

    private static readonly ActionClip AttackClip = new(Attack, 0.3f, AttackContactNormalizedTime);
    private static readonly ActionClip SkillClip = new(Skill, 0.72f, SkillReleaseNormalizedTime);

    private Animator? animator;
    private float arrivalRemaining = 0.34f, arrivalDuration = 0.34f;
    private float movementAmount;
    private float attackRemaining, attackWindupDuration = 0.3f, attackRecoveryDuration = 0.16f;
    private float skillRemaining, skillWindupDuration = 0.72f, skillRecoveryDuration = 0.22f;
    private long attackStartFrame = -1, skillStartFrame = -1, synchronizedStartFrame = -1;
    private bool attackPresentationCancelled, skillPresentationCancelled; // what their clips still tell is not shown
    private bool synchronizedStartHeld; // a clip shows its first pose for one whole frame
    private float synchronizedResumeSpeed = 1f;
    private bool runeChargeResolved = true;

    /// <summary>Seconds until the attack or the skill that began last touches. Negative once it has.</summary>
    public float SecondsToImpact
        => attackStartFrame > skillStartFrame ? attackRemaining - attackRecoveryDuration : skillRemaining - skillRecoveryDuration;

    /// <summary>To be called in every frame that the enemy moves or stands.</summary>
    public void SetMoving(bool moving)
    {
        if (deathStarted)
            return;
        movementAmount = Maths.MoveTowards(movementAmount, moving ? 1f : 0f, 7f * Clock.Delta);
        SetFloat(Speed, movementAmount);
        SetBool(IsMoving, moving);
    }

    /// <summary>Plays an attack so that it lands after the delay.</summary>
    /// <param name="elapsed">Seconds that have already passed since it began.</param>
    public void PlayAttack(float impactDelay, float recovery, float elapsed)
    {
        if (deathStarted)
            return;
        bakedContactCached = contactEventPresented = clawTrailSampling = false;
        clawTrailTimer = 0f;
        attackStartFrame = Clock.Frame;
        attackPresentationCancelled = false;
        attackWindupDuration = impactDelay > 0f ? impactDelay : IsBoss ? 0.46f : 0.3f;
        attackRecoveryDuration = recovery > 0f ? recovery : 0.16f;
        attackRemaining = Remaining(attackWindupDuration, attackRecoveryDuration, elapsed);
        runeChargeResolved = elapsed >= attackWindupDuration;
        PlayClip(AttackClip, attackWindupDuration, attackRecoveryDuration, elapsed);
        StepRuneCharge();
    }

    /// <summary>Plays the skill motion. Zeros take its usual times.</summary>
    public void PlaySkill(float impactDelay, float recovery, float elapsed)
    {
        if (deathStarted)
            return;
        skillStartFrame = Clock.Frame;
        skillPresentationCancelled = false;
        skillWindupDuration = impactDelay > 0f ? impactDelay : 0.72f;
        skillRecoveryDuration = recovery > 0f ? recovery : 0.22f;
        skillRemaining = Remaining(skillWindupDuration, skillRecoveryDuration, elapsed);
        PlayClip(SkillClip, skillWindupDuration, skillRecoveryDuration, elapsed);
    }

    public void StopRuneCharge()
    {
        runeChargeResolved = true;
        if (runeCharge.Exists())
            runeCharge.ActiveSelf = false;
    }

    /// <summary>The world point where an attack or a rune leaves the body.</summary>
    public Vector3 GetAttackReleasePosition(Vector3 direction)
    {
        direction = direction.FlatDirection(Forward);
        var isCaster = agent is { Archetype: EnemyArchetype.RuneCaster };
        var origin = primaryAttackOrigin;
        if (agent is { Archetype: EnemyArchetype.Chaser } && origin.Exists() && secondaryAttackOrigin.Exists()
            && Vector3.Dot(direction, secondaryAttackOrigin.Position - origin.Position) > 0f)
            origin = secondaryAttackOrigin; // the claw on the side toward which it strikes
        if (origin.Exists())
        {
            var release = origin.Position + direction * (isCaster ? 0.18f : 0.12f);
            if (Vector3.Distance(release, CenterVfxPosition) <= MathF.Max(Owner.Scale.Y, 0.5f) * 2.5f)
                return release;
        }

        return Position + Vectors.Up * (isCaster ? 1.12f : 0.9f) + direction * 0.42f;
    }

    private bool Trigger(string parameter)
    {
        if (!animator.Exists() || !animator.HasParameter(parameter, ParameterKind.Trigger))
            return false;
        animator.Trigger(parameter);
        return true;
    }

    private void ResetTrigger(string parameter)
    {
        if (animator.Exists() && animator.HasParameter(parameter, ParameterKind.Trigger))
            animator.ResetTrigger(parameter);
    }

    private void SetFloat(string parameter, float value)
    {
        if (animator.Exists() && animator.HasParameter(parameter, ParameterKind.Float))
            animator.Set(parameter, value);
    }

    private void SetBool(string parameter, bool value)
    {
        if (animator.Exists() && animator.HasParameter(parameter, ParameterKind.Bool))
            animator.Set(parameter, value);
    }

    private void SetInteger(string parameter, int value)
    {
        if (animator.Exists() && animator.HasParameter(parameter, ParameterKind.Integer))
            animator.Set(parameter, value);
    }

    /// <summary>However late an action is learned of, it keeps its full recovery.</summary>
    private static float Remaining(float windup, float recovery, float elapsed)
        => MathF.Max(recovery, windup + recovery - MathF.Max(elapsed, 0f));

    /// <summary>Begins the clip where it would be by now, at the speed at which it touches as the windup ends.</summary>
    private void PlayClip(in ActionClip clip, float windup, float recovery, float elapsed)
    {
        SetFloat(ActionSpeed, clip.Windup / MathF.Max(windup, ShortestWindup));
        SetFloat(ImpactNormalizedTime, windup / MathF.Max(windup + recovery, ShortestWindup));
        if (!animator.Exists() || !animator.HasState(clip.Name))
        {
            Trigger(clip.Name);
            return;
        }

        ResetTrigger(clip.Name);
        animator.Play(clip.Name, time: Maths.Clamp01(elapsed / MathF.Max(windup, ShortestWindup)) * clip.Contact);
        animator.Advance(0f);
        if (!synchronizedStartHeld)
            synchronizedResumeSpeed = presentationPaused ? animatorResumeSpeed : animator.Speed;
        synchronizedStartHeld = true;
        synchronizedStartFrame = Clock.Frame;
        animator.Speed = 0f;
    }

    private void ReleaseStartHold()
    {
        if (!synchronizedStartHeld)
            return;
        synchronizedStartHeld = false;
        if (animator.Exists())
            animator.Speed = presentationPaused ? 0f : synchronizedResumeSpeed;
    }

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

    private void StepRuneCharge()
    {
        if (!runeCharge.Exists())
            return;
        var elapsed = attackWindupDuration + attackRecoveryDuration - attackRemaining;
        runeCharge.ActiveSelf = !runeChargeResolved && attackRemaining > 0f && elapsed < attackWindupDuration
            && !deathStarted && agent is { IsDying: false } && hitRemaining <= 0f;
        if (!runeCharge.ActiveSelf)
            return;
        runeCharge.Position = GetAttackReleasePosition(Forward);
        runeCharge.Rotation = Rotations.Euler(35f * elapsed, 95f * elapsed, 18f * elapsed);
        runeCharge.LocalScale = new(0.035f + 0.185f * Maths.SmoothStep(elapsed / MathF.Max(attackWindupDuration, 0.01f)));
    }
}
