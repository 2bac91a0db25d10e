namespace Pellwicks.Tovrin.Enemies;

// Attacks of ordinary enemies, elites and room specialists: each warns first, and lands once.
public sealed partial class EnemyAgent
{
    private const float MeleeGrace = 0.2f; // a body is wider than its root

    private readonly List<EnemyAttackTelegraph> warnings = []; // of the attack or the boss pattern that is under way

    private NetworkEnemyAction pendingAttack;
    private float attackWindup;
    private float attackWindupDuration;
    private float attackCooldown;
    private float specialCooldown; // of a Charger's charge, or of a specialist's own attack
    private Component? lockedAttackTarget;
    private Vector3 lockedAttackDirection = Vectors.Forward;
    private Vector3 lockedAttackPoint;

    /// <summary>Ends an attack that has not landed yet, with its warning.</summary>
    private void CancelPendingAttack()
    {
        Body?.ClearBakedContactPose();
        Body?.StopRuneCharge();
        EndAttack();
        attackWindup = 0f;
        Twin?.CancelPublishedAction();
    }

    private void StepCooldowns(float dt)
    {
        attackCooldown -= dt;
        specialCooldown -= dt;
        patternCooldown -= dt;
        bossRecoveryResumeGraceRemaining = MathF.Max(bossRecoveryResumeGraceRemaining - dt, 0f);
        bossRecoveryMigrationHoldRemaining = MathF.Max(bossRecoveryMigrationHoldRemaining - dt, 0f);
    }

    /// <summary>Walks to the target, and begins an attack when it is in reach.</summary>
    /// <param name="way">From the enemy to its target.</param>
    private void Hunt(Vector3 way, float dt)
    {
        var distance = way.Length();
        if (TrySpecialAttack(way, distance))
            return;

        TurnToward(way, dt);
        var speed = SpecialistPhaseTwo ? 1.18f : 1f;
        switch (Archetype)
        {
            case EnemyArchetype.MoonwellCorruptor:
                Approach(way, 7f, 1.05f, dt);
                break;
            case EnemyArchetype.VaultCustodian:
                Melee(2.65f, 1.15f * speed);
                break;
            case EnemyArchetype.TrialChampion:
                Melee(2.8f, 1.5f * speed);
                break;
            case EnemyArchetype.RuneCaster:
                Approach(way, 6.2f, 1.35f, dt); // it casts while it walks
                if (distance <= Reach(NetworkEnemyAction.Rune).Length && attackCooldown <= 0f)
                    BeginAttack(NetworkEnemyAction.Rune, way);
                break;
            default:
                Melee(Reach(NetworkEnemyAction.Melee).Length, IsBoss ? 1.25f : 1.7f);
                break;
        }

        void Melee(float range, float pace)
        {
            if (!Approach(way, range, pace, dt) && attackCooldown <= 0f)
                BeginAttack(NetworkEnemyAction.Melee, way);
        }
    }

    private bool TrySpecialAttack(Vector3 way, float distance)
    {
        if (specialCooldown > 0f)
            return false;
        var attack = Archetype switch
        {
            EnemyArchetype.MoonwellCorruptor when distance <= 9f => NetworkEnemyAction.CorruptPool,
            EnemyArchetype.VaultCustodian when distance <= 4.2f => NetworkEnemyAction.VaultSlam,
            EnemyArchetype.TrialChampion when distance <= 8f => NetworkEnemyAction.ChampionCross,
            _ when !IsRoomSpecialist && Elite == EliteModifier.Charger && distance is >= 3f and <= 8.5f => NetworkEnemyAction.Charge,
            _ => NetworkEnemyAction.None,
        };
        if (attack == NetworkEnemyAction.None)
            return false;
        BeginAttack(attack, way);
        return true;
    }

    private void BeginAttack(NetworkEnemyAction attack, Vector3 direction)
    {
        (attackCooldown, specialCooldown) = CooldownsAfter(attack);
        attackWindup = attackWindupDuration = EnemyAttackTiming.Windup(attack, IsBoss);
        pendingAttack = attack;
        lockedAttackTarget = combatTarget;
        if (attack is not (NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam))
            lockedAttackDirection = BossRuneVolleyGeometry.Flatten(direction);
        lockedAttackPoint = attack switch
        {
            NetworkEnemyAction.CorruptPool => Game!.ClampToArena(combatTarget!.Position),
            NetworkEnemyAction.Rune or NetworkEnemyAction.Charge => Position + lockedAttackDirection * Reach(attack).Length,
            _ => Position,
        };

        Body?.SetMoving(false);
        var recovery = EnemyAttackTiming.Recovery(attack);
        if (attack is NetworkEnemyAction.Melee or NetworkEnemyAction.Rune)
            Body?.PlayAttack(attackWindup, recovery, elapsed: 0f);
        else
            Body?.PlaySkill(attackWindup, recovery, elapsed: 0f);
        CombatFeedback.PlayEnemyWarning(attack, Position, SpecialistPhaseTwo && IsSpecialAttack(attack), source: null);
        ShowWarning(attack, Position, lockedAttackDirection, lockedAttackPoint, progress: 0f, warnings);
        Twin?.PublishAction(attack, Position, lockedAttackDirection, lockedAttackPoint, attackWindup);
    }

    /// <summary>Seconds until any attack, and until the special one, counted from the start of this one.</summary>
    private (float Any, float Special) CooldownsAfter(NetworkEnemyAction attack) => attack switch
    {
        NetworkEnemyAction.Rune => (1.75f, specialCooldown),
        NetworkEnemyAction.Charge => (1.4f, 4.8f),
        NetworkEnemyAction.CorruptPool => (1.6f, SpecialistPhaseTwo ? 3.35f : 4.4f),
        NetworkEnemyAction.VaultSlam => (1.5f, SpecialistPhaseTwo ? 3.75f : 4.8f),
        NetworkEnemyAction.ChampionCross => (1.4f, SpecialistPhaseTwo ? 3.1f : 4.1f),
        _ => (IsBoss ? 1.05f : 1.25f, specialCooldown),
    };

    private void StepPendingAttack(float dt)
    {
        if (!lockedAttackTarget.Exists() || lockedAttackTarget is CoopCompanion { IsDowned: true })
        {
            CancelPendingAttack();
            return;
        }

        var way = lockedAttackTarget.Position - Position;
        Body?.SetMoving(false);
        TurnToward(pendingAttack is NetworkEnemyAction.Rune or NetworkEnemyAction.Charge or NetworkEnemyAction.ChampionCross
            ? lockedAttackDirection
            : way, dt);

        attackWindup -= dt;
        foreach (var warning in warnings)
            warning.SetProgress(1f - attackWindup / attackWindupDuration);
        if (attackWindup > 0f)
            return;

        var (attack, target) = (pendingAttack, lockedAttackTarget);
        EndAttack();
        Land(attack, target, way.Length());
    }

    private void EndAttack()
    {
        pendingAttack = NetworkEnemyAction.None;
        lockedAttackTarget = null;
        ReleaseWarnings();
    }

    private void ReleaseWarnings()
    {
        foreach (var warning in warnings)
            warning.Release();
        warnings.Clear();
    }

    private void Land(NetworkEnemyAction attack, Component target, float distance)
    {
        var reach = Reach(attack);
        var damage = DifficultyMultiplier * reach.Damage;
        var direction = lockedAttackDirection;
        var game = Game!;
        switch (attack)
        {
            case NetworkEnemyAction.Melee:
                Body?.CaptureBakedContactPose(direction);
                if (distance <= reach.Length + MeleeGrace)
                    Strike(target, damage);
                GroundRing(Position, IsBoss ? new(1f, 0.14f, 0.4f) : new(1f, 0.3f, 0.62f), reach.Length, 0.18f);
                break;

            case NetworkEnemyAction.Rune:
                FireRune(direction, reach.Damage);
                break;

            case NetworkEnemyAction.Charge:
                var start = Position;
                game.DamagePartyInLine(start, direction, reach.Length, reach.HalfWidth, damage, attack);
                Position = game.ClampToArena(start + direction * reach.Length);
                Body?.ShowRush(start);
                CombatVfx.Burst(Position, new(1f, 0.48f, 0.12f), 7, 2.2f);
                GroundRing(Position, new(1f, 0.62f, 0.18f), 2.2f, 0.25f);
                CombatCameraFeedback.Impulse(0.16f, 0.22f, 1.8f, 0.04f);
                break;

            case NetworkEnemyAction.CorruptPool:
                Body?.PresentSpecialistSkillImpact(attack, lockedAttackPoint, lockedAttackPoint - Position);
                game.DamagePartyInRadius(lockedAttackPoint, reach.Length, damage, attack);
                GroundRing(lockedAttackPoint, new(0.12f, 1f, 0.48f), reach.Length, 0.3f);
                CombatVfx.Burst(lockedAttackPoint, new(0.44f, 0.1f, 0.72f), SpecialistPhaseTwo ? 11 : 8, 2.4f);
                break;

            case NetworkEnemyAction.VaultSlam:
                Body?.PresentSpecialistSkillImpact(attack, lockedAttackPoint, Forward);
                game.DamagePartyInRadius(lockedAttackPoint, reach.Length, damage, attack);
                GroundRing(lockedAttackPoint, new(1f, 0.72f, 0.18f), reach.Length, 0.32f);
                CombatVfx.Burst(lockedAttackPoint, Color.White, SpecialistPhaseTwo ? 13 : 10, 3f);
                CombatCameraFeedback.Impulse(0.18f, 0.24f, 1.8f, 0.045f);
                break;

            case NetworkEnemyAction.ChampionCross:
                var side = direction.Turned(90f);
                var sideReach = EnemyAttackReach.CrossSide(BossPhase);
                Body?.PresentSpecialistSkillImpact(attack, Position, direction);
                game.DamagePartyInLine(Position, direction, reach.Length, reach.HalfWidth, damage, attack);
                game.DamagePartyInLine(Position, side, sideReach.Length, sideReach.HalfWidth, damage, attack);
                CombatVfx.Burst(Position + direction * 4f, new(1f, 0.28f, 0.1f), 7, 2.8f);
                CombatVfx.Burst(Position + side * 3f, new(1f, 0.52f, 0.16f), 6, 2.4f);
                CombatCameraFeedback.Impulse(0.15f, 0.2f, 1.7f, 0.035f);
                break;
        }
    }

    private void Strike(Component target, float damage)
    {
        if (target is CoopCompanion companion)
            companion.TakeDamage(damage, Position);
        else if (target is PlayerHero hero)
            hero.TakeDamage(damage, Position, NetworkEnemyAction.Melee);
        else if (target is CoopNetworkPlayer player)
            player.ApplyServerDamage(damage, Position);
    }

    private EnemyAttackReach Reach(NetworkEnemyAction attack) => EnemyAttackReach.Of(attack, IsBoss, BossPhase);

    private static bool IsSpecialAttack(NetworkEnemyAction attack)
        => attack is NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam or NetworkEnemyAction.ChampionCross;

    private static void GroundRing(Vector3 above, Color color, float radius, float duration)
        => CombatVfx.Ring(ArenaFloor.Below(above), color, radius, duration);
}
