using static Pellwicks.Tovrin.EnemyVisuals.EnemyAnimationContract;

namespace Pellwicks.Tovrin.EnemyVisuals;

// Arriving, moving, attacking. A model's clips are played so that they touch when the agent's windup is over; a body of simple
// shapes leans by the same timers.
public sealed partial class EnemyVisual
{
    private const float ArrivalScale = 0.08f;
    private const float WardenArrivalSeconds = 2.1f;
    private const float ShortestWindup = 0.05f;
    private const float BossAttackWindup = 0.46f;
    private const float AttackRecovery = 0.16f, SkillRecovery = 0.22f;

    /// <summary>An action in the game's own lengths.</summary>
    /// <param name="Windup">Seconds until its clip touches at normal speed.</param>
    private readonly record struct ActionClip(string Name, float Windup, float Contact);

    private static readonly ActionClip AttackClip = new(Attack, 0.3f, AttackContactNormalizedTime);
    private static readonly ActionClip SkillClip = new(Skill, 0.72f, SkillReleaseNormalizedTime);

    private readonly ActionTimer attack = new(AttackClip.Windup, AttackRecovery), skill = new(SkillClip.Windup, SkillRecovery);

    private Animator? animator;
    private float arrivalRemaining = 0.34f, arrivalDuration = 0.34f;
    private float movementAmount;
    private long synchronizedStartFrame = -1;
    private bool synchronizedStartHeld; // a clip shows its first pose for one whole frame
    private float synchronizedResumeSpeed = 1f;
    private bool runeChargeResolved = true;

    /// <summary>Seconds until the attack or the skill that began last touches. Negative once it has.</summary>
    public float SecondsToImpact => (attack.StartFrame > skill.StartFrame ? attack : skill).SecondsToImpact;

    /// <summary>To be called in every frame that the enemy moves or stands.</summary>
    public void SetMoving(bool moving)
    {
        if (deathStarted)
            return;
        movementAmount = Maths.MoveTowards(movementAmount, moving ? 1f : 0f, 7f * Clock.Delta);
        SetFloat(Speed, movementAmount);
        SetBool(IsMoving, moving);
    }

    /// <summary>Stands there at full size, as if it had come long ago.</summary>
    public void EndArrival()
    {
        RunFirst();
        if (!model.Exists())
            return;
        arrivalRemaining = 0f;
        Owner.LocalScale = entityScale;
        StandOnFloor();
        ResetTrigger(Spawn);
    }

    /// <summary>Plays an attack so that it lands after the delay.</summary>
    /// <param name="elapsed">Seconds that have already passed since it began.</param>
    public void PlayAttack(float impactDelay, float recovery, float elapsed)
    {
        if (deathStarted)
            return;
        bakedContactCached = contactEventPresented = false;
        clawTrails.Stop();
        var windup = impactDelay > 0f ? impactDelay : IsBoss ? BossAttackWindup : AttackClip.Windup;
        attack.Begin(windup, recovery > 0f ? recovery : AttackRecovery, elapsed, Clock.Frame);
        runeChargeResolved = elapsed >= windup;
        PlayClip(AttackClip, attack, elapsed);
        StepRuneCharge();
    }

    /// <summary>Plays the skill motion. Zeros take its usual times.</summary>
    public void PlaySkill(float impactDelay, float recovery, float elapsed)
    {
        if (deathStarted)
            return;
        skill.Begin(impactDelay > 0f ? impactDelay : SkillClip.Windup, recovery > 0f ? recovery : SkillRecovery, elapsed, Clock.Frame);
        PlayClip(SkillClip, skill, elapsed);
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

    /// <summary>Begins the clip where it would be by now, at the speed at which it touches as the windup ends.</summary>
    private void PlayClip(in ActionClip clip, ActionTimer action, float elapsed)
    {
        var (windup, recovery) = (action.Windup, action.Recovery);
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

    /// <summary>Comes up as soon as it can be seen. Until then friends may already strike it, at its full size.</summary>
    private void BeginArrival()
    {
        Owner.LocalScale = entityScale * ArrivalScale;
        StandOnFloor();
        Trigger(Spawn);
    }

    /// <summary>Grows the enemy out of the floor.</summary>
    private void StepArrival(float dt)
    {
        if (arrivalRemaining <= 0f || heroIntroHidden || (IsWardenBoss && agent!.Game.Exists() && agent.Game.ShouldHoldRiftWardenArrival))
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
        var elapsed = attack.Elapsed;
        runeCharge.ActiveSelf = !runeChargeResolved && attack.IsRunning && elapsed < attack.Windup
            && !deathStarted && agent is { IsDying: false } && hitRemaining <= 0f;
        if (!runeCharge.ActiveSelf)
            return;
        runeCharge.Position = GetAttackReleasePosition(Forward);
        runeCharge.Rotation = Rotations.Euler(35f * elapsed, 95f * elapsed, 18f * elapsed);
        runeCharge.LocalScale = new(0.035f + 0.185f * Maths.SmoothStep(elapsed / MathF.Max(attack.Windup, 0.01f)));
    }
}
