/*
 * Starts an attack once cooldown, attack recovery and skill recovery are all over, and remembers a
 * press that comes too early. Attack fixes target and direction and hands them to attackWindup,
 * MobilityAfterLunge moves the hero while that runs, and ResolveBasicAttack strikes and starts the
 * recovery.
 */
namespace Pellwicks.Tovrin.Heroes;

// The basic attack: it winds up against one enemy, lunges, plants its feet and strikes.
public sealed partial class PlayerHero
{
    private const float AttackBufferReserve = 0.03f; // an early press outlasts what it waits for
    private const float LungeTurnRate = 28f; // share of the remaining turn, per second

    private readonly AttackWindup attackWindup;
    private float attackCooldown;
    private float attackRecoveryRemaining;
    private float attackBufferRemaining;

    public bool IsAttackQueued => attackBufferRemaining > 0f;

    /// <summary>Reach of the basic attack.</summary>
    public float EffectiveAttackRange => Stats.AttackRange;

    private void TryAttack(in HeroIntent intent)
    {
        var isPressed = intent.Wants(HeroPresses.Attack);
        var blocked = MathF.Max(attackCooldown, MathF.Max(attackRecoveryRemaining, skillRecoveryRemaining));
        // With 0.4 seconds still blocked, the press is kept for at least 0.43, so it is still
        // there when the block ends.
        if (isPressed && blocked > 0f)
            attackBufferRemaining = MathF.Max(RoleAttackTiming.InputBufferWindow, blocked + AttackBufferReserve);
        if (blocked <= 0f && Game != null && (isPressed || IsAttackQueued))
            Attack();
    }

    private void Attack()
    {
        attackBufferRemaining = 0f;
        attackCooldown = Role.AttackCooldown;
        AttacksUsed++;

        // An enemy out of reach does not stop the attack: it goes ahead without a target, along
        // Forward, and the cooldown is spent all the same.
        var target = CurrentTarget.IsWithin(EffectiveAttackRange, of: Position) ? CurrentTarget : null;
        var direction = target == null ? Forward : (target.Position - Position).FlatDirection(Forward);
        if (target != null)
            Owner.Forward = direction;
        attackWindup.Begin(target, direction, NextComboStep);
    }

    /// <summary>Moves the hero along its lunge, and answers how freely it can walk besides.</summary>
    private float MobilityAfterLunge(float dt)
    {
        if (!attackWindup.IsRunning)
            return RoleAttackTiming.RecoveryMobility(Role.Id, attackRecoveryRemaining);
        // StepLunge must stay first, because it is the call that moves the hero. While it still
        // runs, or the feet are planted, walking is off.
        return attackWindup.StepLunge(Game, dt) || attackWindup.IsPlanted ? 0f : RoleAttackTiming.WindupMobility(Role.Id);
    }

    private void EndAttack()
    {
        attackWindup.Cancel();
        attackRecoveryRemaining = 0f;
    }

    private void ResolveBasicAttack(EnemyAgent? target)
    {
        attackRecoveryRemaining = RoleAttackTiming.Recovery(Role.Id);
        CombatFeedback.Play(HeroEffects.AttackCue(Role.Id));
        CombatFeedback.PlayRoleAttackAccent(Role.Id, Position);

        // Nox casts even without a target. The blades and the shield measure the reach again now,
        // as the enemy may have moved since the windup began.
        if (Role.Id == HeroRoleId.Nox)
            CastBasicRune(target);
        else if (!IsInMeleeReach(target))
            ShowMiss();
        else if (Role.Id == HeroRoleId.Zidu)
            StrikeWithShield(target);
        else
            StrikeWithBlades(target);
    }

    /// <summary>
    /// The plain range of the role is enough: only Nox has blessings that lengthen
    /// EffectiveAttackRange, and Nox does not come here.
    /// </summary>
    private bool IsInMeleeReach([NotNullWhen(true)] EnemyAgent? target)
        => target.IsWithin(Role.AttackRange + RoleAttackTiming.MeleeHitTolerance, of: Position);

    private void ShowMiss()
    {
        var isRidu = Role.Id == HeroRoleId.Ridu;
        CombatVfx.Whiff(visual.GetWeaponVfxPosition(right: isRidu), attackWindup.Direction, Role.AccentColor,
            RoleAttackTiming.VisualContactDistance(Role.Id), isRidu ? 0.1f : 0.18f);
    }
}
