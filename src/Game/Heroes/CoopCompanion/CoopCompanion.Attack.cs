/*
 * Runs a companion's basic attack from wind-up to hit. Attack starts the cooldown and the wind-up,
 * StepWindup carries on whichever skill or attack was begun, and ResolveAttack turns a landed
 * attack into a rune, a melee hit or a miss. Skills share StepWindup, CastRune and CancelWindups,
 * and go before basic attacks.
 */
namespace Pellwicks.Tovrin.Heroes;

// The basic attack: weaker and rarer than in a player's hands.
public sealed partial class CoopCompanion
{
    // Factors on the role's damage.
    private const float BladeDamage = 0.55f;
    private const float ShieldDamage = 0.68f;
    private const float RuneDamage = 0.55f;
    /// <summary>
    /// Applies to the damage handed to ConsumeRiftMark, apart from the blow: with a base damage of
    /// 100, Ridu passes 58 for the mark and 55 for the blade.
    /// </summary>
    private const float RiftMarkDamage = 0.58f;

    private const float AttackCooldownFactor = 1.35f;
    private const float ShieldKnockback = 1.2f;
    private const float LungeTurnRate = 24f; // share of the remaining turn, per second

    private readonly AttackWindup attackWindup;
    private float attackCooldown;
    private float attackRecoveryRemaining;

    private bool IsRidu => Role.Id == HeroRoleId.Ridu;

    private Vector3 WeaponPosition => visual.GetWeaponVfxPosition(right: IsRidu);

    private void Attack(EnemyAgent target)
    {
        // Counts from the start of the wind-up, not from the hit: a role cooldown of 1 second
        // becomes 1.35, wind-up included.
        attackCooldown = Role.AttackCooldown * AttackCooldownFactor;
        attackWindup.Begin(target, (target.Position - Position).FlatDirection(Forward), comboStep: 1);
    }

    /// <summary>Goes on with a skill or an attack that was begun. False when there is none.</summary>
    private bool StepWindup(float dt)
    {
        // A skill holds back the basic attack. The step in which it resolves still returns true,
        // so the caller sees the companion as busy until the next one.
        if (skillWindupRemaining > 0f)
        {
            skillWindupRemaining -= dt;
            if (skillTarget.IsAlive())
                TurnToward(skillTarget.Position - Position, dt);
            if (skillWindupRemaining <= 0f)
                ResolveSkill();
            return true;
        }

        if (!attackWindup.IsRunning)
            return false;
        // Goes before Step, which forgets the target when the attack lands. Its result doesn't
        // matter here, as the countdown runs with or without a lunge.
        attackWindup.StepLunge(Game, dt);
        if (attackWindup.Step(dt, out var struck))
            ResolveAttack(struck);
        return true;
    }

    /// <summary>
    /// The target is null if it died during the wind-up. Nox then still casts, along the direction
    /// that the wind-up keeps after the hit.
    /// </summary>
    private void ResolveAttack(EnemyAgent? target)
    {
        attackRecoveryRemaining = RoleAttackTiming.Recovery(Role.Id);
        CombatFeedback.PlayAt(HeroEffects.AttackCue(Role.Id), Position);
        CombatFeedback.PlayRoleAttackAccent(Role.Id, Position);

        if (Role.Id == HeroRoleId.Nox)
            CastRune(target, Role.BaseDamage * RuneDamage, HeroStats.BaseBasicRuneSpeed, isSkill: false);
        else if (target.IsWithin(Role.AttackRange + RoleAttackTiming.MeleeHitTolerance, of: Position))
            Strike(target);
        else
            CombatVfx.Whiff(WeaponPosition, attackWindup.Direction, Role.AccentColor,
                RoleAttackTiming.VisualContactDistance(Role.Id), IsRidu ? 0.09f : 0.16f);
    }

    private void Strike(EnemyAgent target)
    {
        // Taken before the damage and the push, so the effects show where the enemy stood when it
        // was hit.
        var (ground, away) = (ArenaFloor.Below(target.Position), target.Position - Position);
        if (IsRidu)
            target.ConsumeRiftMark(Role.BaseDamage * RiftMarkDamage, NetworkDamageKind.Basic);
        target.TakeDamage(Role.BaseDamage * (IsRidu ? BladeDamage : ShieldDamage), NetworkDamageKind.Basic, 0, Position);

        var contact = target.GetHitVfxPosition(Position);
        CombatFeedback.PlayRoleAttackLayer(Role.Id, contact, 1);
        CombatVfx.WeaponTrail(WeaponPosition, contact, Role.AccentColor, IsRidu ? 0.1f : 0.18f);
        CombatVfx.RoleImpact(Role.Id, contact, ground, away, Role.AccentColor, IsRidu ? 0.62f : 0.72f);
        if (IsRidu)
        {
            CombatVfx.Slash(contact, Role.AccentColor, 1, 1.05f);
            return;
        }

        CombatVfx.Ring(ground, Role.AccentColor, 1.25f, 0.16f);
        RoleSkillVfx.PlayZiduBasicImpact(visual, Owner, contact, Role.AccentColor, 0.72f);
        // Comes last, after the contact and the ground have been read for the effects.
        target.ApplyKnockback(Position, ShieldKnockback);
    }

    /// <summary>Companions' runes fly straight: only a player's runes seek their target.</summary>
    private void CastRune(EnemyAgent? target, float damage, float speed, bool isSkill)
    {
        var hand = visual.GetHandVfxPosition(right: true);
        var fallback = isSkill ? Forward : attackWindup.Direction;
        // Aims from the hand at the target's aim height, so the rune may slope. Without a target,
        // a skill flies where the companion faces and an attack where it was aimed.
        var direction = target != null ? (target.Position + Vectors.Up * RuneProjectile.AimHeight - hand).Normalized() : fallback;
        var start = hand + direction * (isSkill ? 0.6f : 0.5f);
        if (isSkill)
            RoleSkillVfx.PlayNoxCast(visual, Owner, direction, Role.AccentColor, 1.15f, 0f);
        else
            NoxStaffConduit.Fire(visual, start, direction, Role.AccentColor, skill: false, age: 0f);
        RuneProjectile.Spawn(Game, start, direction, damage, speed, Role.AccentColor, isSkill, NetworkDamageKind.BasicProjectile);
    }

    /// <summary>The cooldowns run on.</summary>
    private void CancelWindups()
    {
        // Must be asked before the time is set to zero, or the skill's presentation would play on.
        if (skillWindupRemaining > 0f)
            visual.CancelSkillPresentation();
        (skillWindupRemaining, skillTarget) = (0f, null);
        attackWindup.Cancel();
    }

    public void EndCombat()
    {
        // Clears recovery as well, so the companion is free at once, but attackCooldown still has
        // to run out.
        CancelWindups();
        attackRecoveryRemaining = skillRecoveryRemaining = 0f;
    }
}
