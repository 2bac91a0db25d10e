/*
 * Decides when the role's skill is worth using, and carries it out in two stages. Fight asks
 * WantsSkill once the cooldown and the recoveries have run out, and then calls UseSkill, which
 * starts cooldown and windup. ResolveSkill is the second stage: it starts the recovery and strikes
 * around the companion for Ridu, taunts and pushes back for Zidu, or casts a rune for the others.
 */
namespace Pellwicks.Tovrin.Heroes;

// The role's skill, and when it is worth it.
public sealed partial class CoopCompanion
{
    /// <summary>
    /// The decision, the count of enemies, the effect and the hit share this reach, so a change
    /// moves them together.
    /// </summary>
    private const float MoonfallReach = 3.8f;
    private const float AegisKnockback = 1.5f;
    /// <summary>
    /// Shorter than the party shield by 0.7 seconds; a Zidu that also receives the shield is still
    /// covered by it when the guard ends.
    /// </summary>
    private const float GuardSeconds = 2.5f;
    private const float PartyShieldSeconds = 3.2f;
    private const float SkillCooldownFactor = 1.65f;

    // Factors on the role's damage.
    private const float MoonfallDamage = 0.72f;
    private const float SkillRuneDamage = 1.15f;

    // When a skill is worth it: the target is this near, or the player has less than this part of the full health.
    private const float AegisWorthDistance = 5.2f;
    private const float RuneWorthDistance = 9f;
    private const float PlayerInNeed = 0.55f;

    /// <summary>
    /// StepTimers lets it run below zero, so the skill is ready at zero or less.
    /// </summary>
    private float skillCooldown;
    private float skillWindupRemaining;
    private float skillRecoveryRemaining;
    private EnemyAgent? skillTarget;

    /// <summary>
    /// For Zidu either reason is enough: a player with 54 of 100 health triggers the skill however
    /// far the target is, one with 55 doesn't. The maximum of at least 1 avoids a division by zero.
    /// </summary>
    private bool WantsSkill(TovrinGame game, EnemyAgent target, float distance) => Role.Id switch
    {
        HeroRoleId.Ridu => distance <= MoonfallReach && (target.IsBoss || IsCrowded(game)),
        HeroRoleId.Zidu => distance <= AegisWorthDistance || game.Player.Health / MathF.Max(1f, game.Player.MaxHealth) < PlayerInNeed,
        _ => distance <= RuneWorthDistance,
    };

    private bool IsCrowded(TovrinGame game)
    {
        var near = 0;
        foreach (var enemy in game.Enemies)
            if (enemy.IsWithin(MoonfallReach, of: Position))
                near++;
        // Two enemies within reach make a crowd, one doesn't.
        return near > 1;
    }

    private void UseSkill(EnemyAgent target)
    {
        skillTarget = target;
        // Counts from the start of the windup. A role cooldown of 10 seconds would become 16.5
        // here.
        skillCooldown = Role.SkillCooldown * SkillCooldownFactor;
        skillWindupRemaining = RoleSkillTiming.Windup(Role.Id);
        RoleSkillVfx.PlayWindup(
            visual, Owner, Role.Id, Role.AccentColor, target.Position - Position, skillWindupRemaining, 0f);
        visual.PlaySkill(0f);
        if (Role.Id != HeroRoleId.Zidu)
            return;
        // The guard and the party's shield begin with the windup, so Zidu is covered before the
        // pulse comes.
        guardRemaining = visual.GuardRemaining = GuardSeconds;
        SharePartyShield(PartyShieldSeconds);
    }

    private void ResolveSkill()
    {
        skillRecoveryRemaining = RoleSkillTiming.Recovery(Role.Id);
        // The target may have died during the windup, so another is chosen. It can be null, when
        // there is no game or no living enemy.
        var target = skillTarget.IsAlive() ? skillTarget : Game is { } game ? ChooseTarget(game) : null;
        skillTarget = null;
        CombatFeedback.PlayAt(HeroEffects.SkillCue(Role.Id), Position);
        switch (Role.Id)
        {
            case HeroRoleId.Ridu:
                Moonfall();
                break;
            case HeroRoleId.Zidu:
                AegisPulse();
                break;
            default:
                CastRune(target, Role.BaseDamage * SkillRuneDamage, HeroStats.BaseSkillRuneSpeed, isSkill: true);
                break;
        }
    }

    private void Moonfall()
    {
        RoleSkillVfx.PlayRidu(visual, Owner, Role.AccentColor, MoonfallReach, 0f);
        foreach (var enemy in EnemiesAtHit())
        {
            if (!enemy.IsWithin(MoonfallReach, of: Position))
                continue;
            // The mark is spent first, before the skill's own damage lands on the enemy.
            enemy.ConsumeRiftMark(Role.BaseDamage * RiftMarkDamage, NetworkDamageKind.Basic);
            enemy.TakeDamage(Role.BaseDamage * MoonfallDamage, NetworkDamageKind.Skill, 0, Position);
        }

        flankSign = -flankSign; // and goes on from the other side
    }

    private void AegisPulse()
    {
        RoleSkillVfx.PlayZidu(visual, Owner, Role.AccentColor, 4.6f, 0f);
        foreach (var enemy in EnemiesAtHit())
        {
            if (!enemy.IsWithin(HeroStats.TauntReach, of: Position))
                continue;
            // The taunt lasts for the rest of the guard: after a windup of 0.5 seconds, 2 of the
            // 2.5 would be left.
            enemy.ForceTarget(this, guardRemaining);
            enemy.ApplyKnockback(Position, AegisKnockback);
        }
    }
}
