namespace Pellwicks.Tovrin.Heroes;

// The role's skill: Moonfall, Aegis Pulse, Rift Rune.
public sealed partial class PlayerHero
{
    /// <summary>Size of the effect with which a player casts the skill's runes.</summary>
    public const float RuneCastScale = 1.4f;

    private const float AegisKnockback = 4.2f;
    private const float SkillTurnRate = 20f; // share of the remaining turn, per second

    private float skillCooldown;
    private float skillWindupRemaining;
    private float skillRecoveryRemaining;
    private float skillAfterDashBufferRemaining;
    private Vector3 skillAimDirection = Vectors.Forward;

    public float SkillCooldownRemaining => MathF.Max(skillCooldown, 0f);
    public Vector3 SkillPresentationDirection => skillAimDirection.LengthSquared() > 0.01f ? skillAimDirection : Forward;

    /// <summary>Puts Zidu's shield on the hero. A longer one stays.</summary>
    public void GrantPartyShield(float duration)
    {
        if (IsDowned)
            return;
        partyShieldRemaining = MathF.Max(partyShieldRemaining, duration);
        visual.GuardRemaining = duration;
        CombatVfx.Ring(Ground, HeroEffects.ShieldColor, 1.25f, 0.2f);
    }

    private void UseSkill()
    {
        if (skillCooldown > 0f || skillWindupRemaining > 0f || skillRecoveryRemaining > 0f || Game == null)
            return;
        EndAttack();
        skillAfterDashBufferRemaining = attackBufferRemaining = 0f;
        skillCooldown = Stats.SkillCooldown;
        SkillsUsed++;

        skillAimDirection = (CurrentTarget is { } target ? target.Position - Position : aimDirection).FlatDirection(Forward);
        skillWindupRemaining = RoleSkillTiming.Windup(Role.Id);
        RoleSkillVfx.PlayWindup(visual, Owner, Role.Id, Role.AccentColor, skillAimDirection, skillWindupRemaining, 0f);
        visual.PlaySkill(0f);

        if (Role.Id != HeroRoleId.Zidu)
            return;
        Guard(Stats.GuardDuration); // from the press on, so that the slam can be raised against a blow
        SharePartyShield(Stats.PartyShieldDuration);
    }

    private void StepSkillWindup(float dt)
    {
        skillWindupRemaining -= dt;
        visual.SetMovement(0f);
        UpdateTargeting();
        TurnToward(skillAimDirection, SkillTurnRate * dt);
        if (skillWindupRemaining <= 0f)
            ResolveSkill();
    }

    private void ResolveSkill()
    {
        skillRecoveryRemaining = RoleSkillTiming.Recovery(Role.Id);
        CombatFeedback.Play(HeroEffects.SkillCue(Role.Id));
        CombatImpactFeedback.HeroSkill(Role.Id);
        switch (Role.Id)
        {
            case HeroRoleId.Ridu:
                Moonfall();
                break;
            case HeroRoleId.Zidu:
                AegisPulse();
                break;
            default:
                CastSkillRunes();
                break;
        }
    }

    /// <summary>Ridu: hurts everything around her, more so in a chain, and bursts Nox's marks.</summary>
    private void Moonfall()
    {
        RoleSkillVfx.PlayRidu(visual, Owner, Role.AccentColor, HeroStats.MoonfallReach, 0f);
        var damage = Stats.HitDamage(NetworkDamageKind.Skill, riduComboStacks);
        foreach (var enemy in EnemiesAtHit())
        {
            if (!enemy.IsWithin(HeroStats.MoonfallReach, of: Position))
                continue;
            enemy.ConsumeRiftMark(Stats.RiftMarkDamage, NetworkDamageKind.Skill);
            enemy.TakeDamage(damage, NetworkDamageKind.Skill, 0, Position);
        }
    }

    /// <summary>Zidu: knocks near enemies back, and taunts those around.</summary>
    private void AegisPulse()
    {
        RoleSkillVfx.PlayZidu(visual, Owner, Role.AccentColor, HeroStats.AegisReach, 0f);
        var enemies = EnemiesAtHit();
        foreach (var enemy in enemies)
            if (enemy.IsWithin(HeroStats.AegisReach, of: Position))
                enemy.TakeDamage(Stats.HitDamage(NetworkDamageKind.Skill), NetworkDamageKind.Skill, 0, Position);
        foreach (var enemy in enemies)
            if (enemy.IsWithin(HeroStats.AegisReach, of: Position))
                enemy.ApplyKnockback(Position, AegisKnockback * Stats.Knockback);
        foreach (var enemy in enemies)
            if (enemy.IsWithin(HeroStats.TauntReach, of: Position))
                enemy.ForceTarget(this, guardRemaining);
    }

    /// <summary>Nox: one rune that finds its target, or a fan of three that fly straight.</summary>
    private void CastSkillRunes()
    {
        var direction = skillAimDirection;
        if (NearestEnemy() is { } nearest)
            direction = (nearest.Position - Position).Normalized();
        var hand = visual.GetHandVfxPosition(right: true);
        RoleSkillVfx.PlayNoxCast(visual, Owner, direction, Role.AccentColor, RuneCastScale, 0f);

        var isSingle = Stats.SkillRunes == 1;
        for (var i = 0; i < Stats.SkillRunes; i++)
        {
            var way = isSingle ? direction : direction.Turned((i - 1) * HeroStats.RuneFanDegrees);
            RuneProjectile.Spawn(Game, hand + way * RuneProjectile.SkillStart, way, Stats.HitDamage(NetworkDamageKind.SkillProjectile),
                Stats.SkillRuneSpeed, Role.AccentColor, empowered: true, NetworkDamageKind.SkillProjectile, hitIndex: i,
                target: isSingle ? CurrentTarget : null);
        }
    }

    private EnemyAgent? NearestEnemy()
    {
        EnemyAgent? nearest = null;
        var nearestDistance = float.MaxValue;
        foreach (var enemy in Game?.Enemies ?? [])
            if (enemy.IsAlive() && Vector3.Distance(Position, enemy.Position) is var distance && distance < nearestDistance)
                (nearest, nearestDistance) = (enemy, distance);
        return nearest;
    }

    private void SharePartyShield(float duration)
    {
        GrantPartyShield(duration);
        foreach (var companion in Game?.Companions ?? [])
            if (companion.IsStanding() && Vector3.Distance(Position, companion.Position) < HeroStats.PartyShieldReach)
                companion.GrantPartyShield(duration);
    }

    private void Guard(float seconds) => guardRemaining = visual.GuardRemaining = seconds;
}
