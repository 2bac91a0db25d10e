namespace Pellwicks.Tovrin.HeroVisuals;

// Drives an authored model's animator. It may know any part of the contract; what it doesn't know is left out.
public sealed partial class CharacterVisual
{
    private const float UsualCycleSeconds = 0.8f;
    private const float OnTime = 0.001f; // seconds of age up to which an action begins at its start
    private const float MovesAbove = 0.035f;

    private static readonly string[] AttackTriggers =
        [CharacterAnimationContract.Attack1, CharacterAnimationContract.Attack2, CharacterAnimationContract.Attack3];

    private Animator? animator;
    private int guardLayer = -1;
    private float guardLayerWeight;
    private float cycleSeconds; // of the model's run
    private float locomotionPhase;
    private Vector2 locomotionDirection;

    private void ConnectAnimator(Animator? found, Model model)
    {
        animator = found;
        if (!animator.Exists())
            return;
        cycleSeconds = Array.Find(model.Clips, clip => clip.Name == "Move") is { } run ? MathF.Max(run.Length, 0.1f) : UsualCycleSeconds;
        animator.Owner.GetOrAdd<CharacterAnimationEventRelay>().Initialize(this);
        guardLayer = animator.LayerOf(CharacterAnimationContract.GuardLayer);
        guardLayerWeight = locomotionPhase = 0f;
        locomotionDirection = Vector2.Zero;
        if (guardLayer >= 0)
            animator.SetWeight(guardLayer, 0f);
    }

    private bool HasParameter(string name, ParameterKind kind) => animator.Exists() && animator.HasParameter(name, kind);

    /// <summary>Online, an attack or a hit may arrive after the fall. Its trigger would wait, and play in place of the rise.</summary>
    private bool Trigger(string name)
    {
        if (downed || !HasParameter(name, ParameterKind.Trigger))
            return false;
        animator!.Trigger(name);
        AuthoredTriggersPlayed++;
        if (name != CharacterAnimationContract.Spawn)
            AuthoredActionTriggersPlayed++;
        return true;
    }

    private void ResetTriggers(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            if (HasParameter(name, ParameterKind.Trigger))
                animator!.ResetTrigger(name);
    }

    private void SetParameter(string name, float value)
    {
        if (HasParameter(name, ParameterKind.Float))
            animator!.Set(name, value);
    }

    private void SetParameter(string name, bool value)
    {
        if (HasParameter(name, ParameterKind.Bool))
            animator!.Set(name, value);
    }

    /// <summary>Starts a state in the middle, for a message that comes late, and clears its trigger.</summary>
    private bool Seek(string state, string trigger, float age, float duration)
    {
        if (age <= OnTime || downed || !animator.Exists() || !animator.HasState(state))
            return false;
        ResetTriggers(trigger);
        animator.Play(state, time: SeekTime(age, duration));
        animator.Advance(0f);
        return true;
    }

    private static float SeekTime(float age, float duration) => Math.Clamp(age / MathF.Max(duration, 0.05f), 0f, 0.95f);

    /// <summary>Freezes the animator during a hit stop.</summary>
    private void HoldModel(bool value)
    {
        if (animator.Exists())
            animator.Speed = value ? 0f : 1f;
    }

    private void StepModel(float dt)
    {
        if (!animator.Exists())
            return;
        var pace = MathF.Max(locomotion.Speed, legs?.Pace ?? 0f); // a half-tilted stick or another player's attack reports too little
        var isMoving = pace > MovesAbove;
        var rate = isMoving ? locomotion.Profile.RateAt(pace) : 1f;
        if (isMoving || locomotion.IsChanging)
            AdvanceLocomotionPhase(rate * dt / cycleSeconds);
        var whirls = RoleId == HeroRoleId.Ridu && skill.IsRunning;
        legs?.SetCycle(locomotionPhase, rate / cycleSeconds, isFree: !downed && downedBlend <= 0f && !dash.IsRunning && !whirls);
        var way = new Vector2(locomotion.LocalDirection.X, locomotion.LocalDirection.Z) * locomotion.Speed - locomotionDirection;
        locomotionDirection += Vectors.ClampLength(way, dt * locomotion.Profile.DirectionalResponse);

        SetParameter(CharacterAnimationContract.Speed, locomotion.Speed);
        SetParameter(CharacterAnimationContract.IsMoving, locomotion.Speed > MovesAbove);
        SetParameter(CharacterAnimationContract.MoveDirectionX, locomotionDirection.X);
        SetParameter(CharacterAnimationContract.MoveDirectionZ, locomotionDirection.Y);
        SetParameter(CharacterAnimationContract.TurnRate, locomotion.Turn);
        SetParameter(CharacterAnimationContract.LocomotionRate, rate);
        SetParameter(CharacterAnimationContract.LocomotionPhase, locomotionPhase);
        SetParameter(CharacterAnimationContract.ActionPhase, Maths.Clamp01(action.Progress));
        SetParameter(CharacterAnimationContract.ActionSpeed, actionSpeed);
        SetParameter(CharacterAnimationContract.IsActing, action.IsRunning && !downed);
        StepGuard(dt);
        SampleController(animator);
        var isPlanted = attackPlant.IsRunning && !isMoving && legs is not { SetsFeet: true };
        if (footPlacement.Exists())
            footPlacement.SetPresentationState(locomotion.Speed, isPlanted,
                action.IsRunning || dash.IsRunning || skill.IsRunning, downed);
    }

    private void AdvanceLocomotionPhase(float cycles)
    {
        var before = locomotionPhase;
        locomotionPhase = (before + cycles) % 1f;
        LocomotionPhaseSamples++;
        LocomotionPhaseWraps += before - locomotionPhase > 0.5f ? 1 : 0;
        MaximumLocomotionPhaseStep = MathF.Max(MaximumLocomotionPhaseStep, CycleDistance(before, locomotionPhase));
    }

    /// <summary>
    /// With a layer of its own the guard is up while the legs walk on. Without one the whole body guards, and only while it stands.
    /// </summary>
    private void StepGuard(float dt)
    {
        var isGuarding = GuardRemaining > 0f && !downed;
        SetParameter(CharacterAnimationContract.Guard,
            isGuarding && (guardLayer >= 0 || (!action.IsRunning && locomotion.WantedSpeed <= 0.01f && locomotion.Speed <= 0.01f)));
        if (guardLayer < 0)
            return;
        var wanted = isGuarding && RoleId == HeroRoleId.Zidu && skill.Remaining <= 0.16f ? 1f : 0f;
        guardLayerWeight = Maths.MoveTowards(guardLayerWeight, wanted, dt * (wanted > guardLayerWeight ? 7f : 10f));
        animator!.SetWeight(guardLayer, guardLayerWeight);
    }
}
