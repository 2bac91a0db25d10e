namespace Pellwicks.Tovrin.Enemies;

// Attacks of ordinary enemies, elites and room specialists: each warns first, and lands once.
public sealed partial class EnemyAgent
{
    private const float MeleeGrace = 0.2f; // a body is wider than its root
    private const float RuneSpeed = 8f;
    private const float RuneSeconds = 1.4f;
    private const float RuneHandReach = 0.6f; // of an enemy without a body
    private const float ShortestCharge = 3f, LongestCharge = 8.5f;

    private NetworkEnemyAction pendingAttack;
    private float attackWindup;
    private float attackWindupDuration;
    private float attackCooldown;
    private float specialCooldown; // of a Charger's charge, or of a specialist's own attack
    private IPartyMember? lockedAttackTarget;
    private Vector3 lockedAttackDirection = Vectors.Forward;
    private Vector3 lockedAttackPoint;

    public EnemyAttackReach Reach(NetworkEnemyAction attack) => EnemyAttackCatalog.Get(attack, IsBoss).Reach(BossPhase);

    /// <summary>Ends an attack that has not landed yet, with its warning.</summary>
    internal void CancelPendingAttack()
    {
        Body?.ClearBakedContactPose();
        Body?.StopRuneCharge();
        EndAttack();
        attackWindup = 0f;
        HostTwin?.Actions.CancelPublishedAction();
    }

    /// <summary>Takes a rune from the enemy's hand.</summary>
    internal EnemyRune ReadyRune(Vector3 direction, float baseDamage, float speed, float lifetime)
    {
        Body?.StopRuneCharge();
        var origin = Body?.GetAttackReleasePosition(direction) ?? Position + Vectors.Up + direction * RuneHandReach;
        return new(origin, direction, DifficultyMultiplier * baseDamage, speed, lifetime);
    }

    internal void Throw(in EnemyRune rune)
    {
        if (HostTwin is { } twin)
            twin.Runes.SpawnRuneProjectile(rune);
        else
            EnemyProjectile.SpawnTuned(Game!, rune.Origin, rune.Direction, rune.Damage, rune.Speed, rune.Lifetime);
    }

    /// <summary>Walks to the target, and begins an attack when it is in reach.</summary>
    /// <param name="way">From the enemy to its target.</param>
    private void Hunt(Vector3 way, float dt)
    {
        var distance = way.Length();
        if (TrySpecialAttack(way, distance))
            return;

        TurnToward(way, dt);
        var isWalking = Approach(way, Kind.Range, Kind.Speed * (SpecialistPhaseTwo ? Kind.EnragedSpeed : 1f), dt);
        if (attackCooldown > 0f || Kind.Attack == NetworkEnemyAction.None)
            return;
        if (Kind.Attack == NetworkEnemyAction.Rune ? distance <= Reach(Kind.Attack).Length : !isWalking) // it casts while it walks
            BeginAttack(Kind.Attack, way);
    }

    private bool TrySpecialAttack(Vector3 way, float distance)
    {
        if (specialCooldown > 0f)
            return false;
        if (Kind.SpecialAttack != NetworkEnemyAction.None && distance <= Kind.SpecialRange)
            BeginAttack(Kind.SpecialAttack, way);
        else if (Elite == EliteModifier.Charger && distance is >= ShortestCharge and <= LongestCharge)
            BeginAttack(NetworkEnemyAction.Charge, way);
        else
            return false;
        return true;
    }

    private void BeginAttack(NetworkEnemyAction attack, Vector3 direction)
    {
        var definition = EnemyAttackCatalog.Get(attack, IsBoss);
        (attackCooldown, specialCooldown) = (definition.Cooldown(BossPhase), definition.SpecialCooldown(BossPhase) ?? specialCooldown);
        attackWindup = attackWindupDuration = definition.Windup;
        pendingAttack = attack;
        lockedAttackTarget = Targets.Current;
        if (attack is not (NetworkEnemyAction.CorruptPool or NetworkEnemyAction.VaultSlam))
            lockedAttackDirection = direction.FlatDirection(Vectors.Forward);
        lockedAttackPoint = attack switch
        {
            NetworkEnemyAction.CorruptPool => Game!.ClampToArena(Targets.Current!.JudgedPosition),
            NetworkEnemyAction.Rune or NetworkEnemyAction.Charge => Position + lockedAttackDirection * Reach(attack).Length,
            _ => Position,
        };

        Body?.SetMoving(false);
        if (attack is NetworkEnemyAction.Melee or NetworkEnemyAction.Rune)
            Body?.PlayAttack(attackWindup, definition.Recovery, elapsed: 0f);
        else
            Body?.PlaySkill(attackWindup, definition.Recovery, elapsed: 0f);
        CombatFeedback.PlayEnemyWarning(attack, Position, SpecialistPhaseTwo, source: null);
        Markers.Show(attack, Position, lockedAttackDirection, lockedAttackPoint);
        HostTwin?.Actions.PublishAction(attack, Position, lockedAttackDirection, lockedAttackPoint, attackWindup);
    }

    private void StepPendingAttack(float dt)
    {
        if (!lockedAttackTarget.IsPresent() || lockedAttackTarget is CoopCompanion { IsDowned: true })
        {
            CancelPendingAttack();
            return;
        }

        var way = lockedAttackTarget.JudgedPosition - Position;
        Body?.SetMoving(false);
        TurnToward(Reach(pendingAttack).IsLine ? lockedAttackDirection : way, dt);

        attackWindup -= dt;
        Markers.SetProgress(1f - attackWindup / attackWindupDuration);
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
        Markers.Release();
    }

    private void Land(NetworkEnemyAction attack, IPartyMember target, float distance)
    {
        var reach = Reach(attack);
        var damage = DifficultyMultiplier * reach.Damage;
        var direction = lockedAttackDirection;
        var game = Game!;
        switch (attack)
        {
            case NetworkEnemyAction.Melee:
                Body?.CaptureBakedContactPose(direction);
                if (distance <= reach.Length + MeleeGrace && !game.IsPartyOutOfReach)
                    target.TakeDamage(damage, Position, attack);
                AttackEffects.GroundRing(Position, IsBoss ? new(1f, 0.14f, 0.4f) : new(1f, 0.3f, 0.62f), reach.Length, 0.18f);
                break;

            case NetworkEnemyAction.Rune:
                Throw(ReadyRune(direction, reach.Damage, RuneSpeed, RuneSeconds));
                break;

            case NetworkEnemyAction.Charge:
                var start = Position;
                game.DamagePartyInLine(start, direction, reach.Length, reach.HalfWidth, damage, attack);
                Position = game.ClampToArena(start + direction * reach.Length);
                Body?.ShowRush(start);
                HostTwin?.PublishJump();
                CombatVfx.Burst(Position, new(1f, 0.48f, 0.12f), 7, 2.2f);
                AttackEffects.GroundRing(Position, new(1f, 0.62f, 0.18f), 2.2f, 0.25f);
                CombatCameraFeedback.Impulse(0.16f, 0.22f, 1.8f, 0.04f);
                break;

            case NetworkEnemyAction.CorruptPool:
                Body?.PresentSpecialistSkillImpact(attack, lockedAttackPoint, lockedAttackPoint - Position);
                game.DamagePartyInRadius(lockedAttackPoint, reach.Length, damage, attack);
                AttackEffects.GroundRing(lockedAttackPoint, new(0.12f, 1f, 0.48f), reach.Length, 0.3f);
                CombatVfx.Burst(lockedAttackPoint, new(0.44f, 0.1f, 0.72f), SpecialistPhaseTwo ? 11 : 8, 2.4f);
                break;

            case NetworkEnemyAction.VaultSlam:
                Body?.PresentSpecialistSkillImpact(attack, lockedAttackPoint, Forward);
                game.DamagePartyInRadius(lockedAttackPoint, reach.Length, damage, attack);
                AttackEffects.GroundRing(lockedAttackPoint, new(1f, 0.72f, 0.18f), reach.Length, 0.32f);
                CombatVfx.Burst(lockedAttackPoint, Color.White, SpecialistPhaseTwo ? 13 : 10, 3f);
                CombatCameraFeedback.Impulse(0.18f, 0.24f, 1.8f, 0.045f);
                break;

            case NetworkEnemyAction.ChampionCross:
                var side = direction.Turned(90f);
                var sideReach = EnemyAttackCatalog.CrossSide(BossPhase);
                Body?.PresentSpecialistSkillImpact(attack, Position, direction);
                game.DamagePartyInLine(Position, direction, reach.Length, reach.HalfWidth, damage, attack);
                game.DamagePartyInLine(Position, side, sideReach.Length, sideReach.HalfWidth, damage, attack);
                CombatVfx.Burst(Position + direction * 4f, new(1f, 0.28f, 0.1f), 7, 2.8f);
                CombatVfx.Burst(Position + side * 3f, new(1f, 0.52f, 0.16f), 6, 2.4f);
                CombatCameraFeedback.Impulse(0.15f, 0.2f, 1.7f, 0.035f);
                break;
        }
    }
}
