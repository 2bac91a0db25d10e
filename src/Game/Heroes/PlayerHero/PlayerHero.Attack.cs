namespace Pellwicks.Tovrin.Heroes;

// The basic attack: it winds up against one enemy, lunges, plants its feet and strikes.
public sealed partial class PlayerHero
{
    private const float AttackBufferReserve = 0.03f; // an early press outlasts what it waits for
    private const float LungeTurnRate = 28f; // share of the remaining turn, per second

    private float attackCooldown;
    private float attackWindup;
    private float attackRecoveryRemaining;
    private float attackBufferRemaining;
    private Lunge lunge;
    private EnemyAgent? pendingAttackTarget;
    private Vector3 lockedAttackDirection = Vectors.Forward;

    public bool IsAttackQueued => attackBufferRemaining > 0f;

    /// <summary>Reach of the basic attack.</summary>
    public float EffectiveAttackRange => Stats.AttackRange;

    private void TryAttack(in HeroIntent intent)
    {
        var isPressed = intent.Wants(HeroPresses.Attack);
        var blocked = MathF.Max(attackCooldown, MathF.Max(attackRecoveryRemaining, skillRecoveryRemaining));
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

        var direction = Forward;
        pendingAttackTarget = CurrentTarget is { } near && Vector3.Distance(Position, near.Position) <= EffectiveAttackRange ? near : null;
        if (pendingAttackTarget is { } target && (target.Position - Position).Flat() is var way && way.LengthSquared() > 0.01f)
            Owner.Forward = direction = Vector3.Normalize(way);
        lockedAttackDirection = direction;

        attackWindup = RoleAttackTiming.Windup(Role.Id);
        lunge.End();
        if (pendingAttackTarget != null)
            lunge.Begin(Role.Id, Vector3.Distance(Position, pendingAttackTarget.Position));
        visual.PlayAttack(NextComboStep, 0f);
        visual.SetAttackContactTarget(pendingAttackTarget?.GetHitVfxPosition(Position)
            ?? Position + direction * RoleAttackTiming.VisualContactDistance(Role.Id) + Vectors.Up * 0.8f);
        visual.BeginAttackPlant(direction, attackWindup);
    }

    /// <summary>Moves the hero along its lunge, and answers how freely it can walk besides.</summary>
    private float MobilityAfterLunge(float dt)
    {
        if (IsAttackTargetLocked && lunge.Step(this, pendingAttackTarget!.Position, Game, LungeTurnRate * dt, dt))
            return 0f;
        if (attackWindup <= 0f)
            return RoleAttackTiming.RecoveryMobility(Role.Id, attackRecoveryRemaining);
        return attackWindup <= RoleAttackTiming.PlantWindow(Role.Id) ? 0f : RoleAttackTiming.WindupMobility(Role.Id);
    }

    private void StepAttackWindup(float dt)
    {
        if (attackWindup <= 0f)
            return;
        attackWindup -= dt;
        FaceLockedTarget(dt);
        if (attackWindup <= 0f)
            ResolveBasicAttack();
    }

    private void FaceLockedTarget(float dt)
    {
        var turn = RoleAttackTiming.LockTurnSpeed(Role.Id) * dt;
        if (IsAlive(pendingAttackTarget) && attackWindup > RoleAttackTiming.PlantWindow(Role.Id)
            && (pendingAttackTarget.Position - Position).Flat() is var way && way.LengthSquared() > 0.01f)
            lockedAttackDirection = Vectors.RotateTowards(lockedAttackDirection, Vector3.Normalize(way), turn).Normalized();
        Owner.Forward = Vectors.RotateTowards(Forward, lockedAttackDirection, turn);
    }

    private void EndAttack()
    {
        pendingAttackTarget = null;
        attackWindup = attackRecoveryRemaining = 0f;
        lunge.End();
        visual.CancelAttackPlant();
    }

    private void ResolveBasicAttack()
    {
        var target = pendingAttackTarget;
        pendingAttackTarget = null;
        attackRecoveryRemaining = RoleAttackTiming.Recovery(Role.Id);
        lunge.End();
        visual.CompleteAttackPlant();
        CombatFeedback.Play(Role.Id switch
        {
            HeroRoleId.Ridu => CombatCue.RiduAttack,
            HeroRoleId.Zidu => CombatCue.ZiduAttack,
            _ => CombatCue.NoxAttack,
        });
        CombatFeedback.PlayRoleAttackAccent(Role.Id, Position);

        if (Role.Id == HeroRoleId.Nox)
            CastBasicRune(target);
        else if (!IsAlive(target) || Vector3.Distance(Position, target.Position) > Role.AttackRange + RoleAttackTiming.MeleeHitTolerance)
            ShowMiss();
        else if (Role.Id == HeroRoleId.Zidu)
            StrikeWithShield(target);
        else
            StrikeWithBlades(target);
    }

    private void ShowMiss()
    {
        var isRidu = Role.Id == HeroRoleId.Ridu;
        CombatVfx.Whiff(visual.GetWeaponVfxPosition(right: isRidu), lockedAttackDirection, Role.AccentColor,
            RoleAttackTiming.VisualContactDistance(Role.Id), isRidu ? 0.1f : 0.18f);
    }
}
