namespace Pellwicks.Tovrin.Heroes;

// The basic attack, its target and Ridu's chain.
public sealed partial class PlayerHero
{
    private float attackWindup;
    private float attackRecoveryRemaining;
    private float attackBufferRemaining;
    private float riduComboTimer;
    private int riduComboStacks;
    private EnemyAgent? pendingAttackTarget;

    /// <summary>The enemy that an attack would choose now.</summary>
    public EnemyAgent? CurrentTarget { get; private set; }

    public bool IsAttackQueued => attackBufferRemaining > 0f;
    public int RiduComboStacks => riduComboStacks;
    public float RiduComboRemaining => MathF.Max(riduComboTimer, 0f);
    public float RiduComboDuration => MathF.Max(riduComboWindow, MinimumComboSeconds);

    /// <summary>Reach of the basic attack.</summary>
    public float EffectiveAttackRange
        => Role == null ? 0f : Role.AttackRange + (Role.Id == HeroRoleId.Nox ? noxRangeBonus : 0f);

    /// <summary>An attack winds up against a living enemy.</summary>
    public bool IsAttackTargetLocked => attackWindup > 0f && pendingAttackTarget is { IsDestroyed: false, IsDying: false };

    /// <summary>The enemy that the hero shows as its target.</summary>
    public EnemyAgent? PresentationTarget => IsAttackTargetLocked ? pendingAttackTarget : CurrentTarget;

    public bool IsLockedTargetOutsideRange
        => IsAttackTargetLocked && Role?.Id != HeroRoleId.Nox
            && Vector3.Distance(Position, pendingAttackTarget!.Position) > EffectiveAttackRange + RoleAttackTiming.MeleeHitTolerance;
}
