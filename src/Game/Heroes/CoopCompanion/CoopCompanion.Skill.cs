namespace Pellwicks.Tovrin.Heroes;

// The role's skill, and when it is worth it.
public sealed partial class CoopCompanion
{
    private const float MoonfallReach = 3.8f;
    private const float TauntReach = 6.5f;

    private float skillCooldown;
    private float skillWindupRemaining;
    private float skillRecoveryRemaining;
    private EnemyAgent? skillTarget;

    private bool WantsSkill(TovrinGame game, EnemyAgent target, float distance) => Role.Id switch
    {
        HeroRoleId.Ridu => distance <= MoonfallReach && (target.IsBoss || IsCrowded(game)),
        HeroRoleId.Zidu => distance <= 5.2f || game.Player.Health / MathF.Max(1f, game.Player.MaxHealth) < 0.55f,
        _ => distance <= 9f,
    };

    private bool IsCrowded(TovrinGame game)
    {
        var near = 0;
        foreach (var enemy in game.Enemies)
            if (IsWithin(enemy, MoonfallReach))
                near++;
        return near > 1;
    }

    private void UseSkill(EnemyAgent target)
    {
        skillTarget = target;
        skillCooldown = Role.SkillCooldown * 1.65f;
        skillWindupRemaining = RoleSkillTiming.Windup(Role.Id);
        RoleSkillVfx.PlayWindup(
            visual, Owner, Role.Id, Role.AccentColor, target.Position - Position, skillWindupRemaining, 0f);
        visual.PlaySkill(0f);
        if (Role.Id != HeroRoleId.Zidu)
            return;
        guardRemaining = visual.GuardRemaining = 2.5f;
        SharePartyShield(3.2f);
    }

    private void ResolveSkill()
    {
        skillRecoveryRemaining = RoleSkillTiming.Recovery(Role.Id);
        var target = IsAlive(skillTarget) ? skillTarget : Game is { } game ? ChooseTarget(game) : null;
        skillTarget = null;
        switch (Role.Id)
        {
            case HeroRoleId.Ridu:
                CombatFeedback.PlayAt(CombatCue.RiduSkill, Position);
                Moonfall();
                break;
            case HeroRoleId.Zidu:
                CombatFeedback.PlayAt(CombatCue.ZiduSkill, Position);
                AegisPulse();
                break;
            default:
                CombatFeedback.PlayAt(CombatCue.NoxSkill, Position);
                CastRune(target, Role.BaseDamage * 1.15f, 13f, isSkill: true);
                break;
        }
    }

    private void Moonfall()
    {
        RoleSkillVfx.PlayRidu(visual, Owner, Role.AccentColor, MoonfallReach, 0f);
        foreach (var enemy in EnemiesAtHit())
        {
            if (!IsWithin(enemy, MoonfallReach))
                continue;
            enemy.ConsumeRiftMark(Role.BaseDamage * RiftMarkDamage, NetworkDamageKind.Basic);
            enemy.TakeDamage(Role.BaseDamage * 0.72f, NetworkDamageKind.Skill, 0, Position);
        }

        flankSign = -flankSign; // and goes on from the other side
    }

    private void AegisPulse()
    {
        RoleSkillVfx.PlayZidu(visual, Owner, Role.AccentColor, 4.6f, 0f);
        foreach (var enemy in EnemiesAtHit())
        {
            if (!IsWithin(enemy, TauntReach))
                continue;
            enemy.ForceTarget(this, guardRemaining);
            enemy.ApplyKnockback(Position, 1.5f);
        }
    }
}
