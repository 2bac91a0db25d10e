namespace Pellwicks.Tovrin.Heroes;

// The role's skill: Moonfall, Aegis Pulse, Rift Rune.
public sealed partial class PlayerHero
{
    private const float MoonfallReach = 5.2f;
    private const float AegisReach = 4.8f;
    private const float TauntReach = 6.5f;
    private const float PartyShieldReach = 7f;
    private const float RuneFanDegrees = 12f;

    private static readonly Color ShieldColor = new(1f, 0.76f, 0.3f);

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
        CombatVfx.Ring(Ground, ShieldColor, 1.25f, 0.2f);
    }

    private void UseSkill()
    {
        if (skillCooldown > 0f || skillWindupRemaining > 0f || skillRecoveryRemaining > 0f || Game == null)
            return;
        EndAttack();
        skillAfterDashBufferRemaining = attackBufferRemaining = 0f;
        skillCooldown = Role.SkillCooldown * globalSkillCooldownMultiplier;
        SkillsUsed++;

        var aim = (CurrentTarget is { } target ? target.Position - Position : aimDirection).Flat();
        skillAimDirection = aim.LengthSquared() < 0.01f ? Forward : Vector3.Normalize(aim);
        skillWindupRemaining = RoleSkillTiming.Windup(Role.Id);
        RoleSkillVfx.PlayWindup(visual, Owner, Role.Id, Role.AccentColor, skillAimDirection, skillWindupRemaining, 0f);
        visual.PlaySkill(0f);

        if (Role.Id != HeroRoleId.Zidu)
            return;
        Guard(ziduGuardDuration); // from the press on, so that the slam can be raised against a blow
        SharePartyShield(3.4f + ziduPartyShieldDurationBonus);
    }

    private void StepSkillWindup(float dt)
    {
        skillWindupRemaining -= dt;
        visual.SetMovement(0f);
        UpdateTargeting();
        TurnToward(skillAimDirection, 20f * dt);
        if (skillWindupRemaining <= 0f)
            ResolveSkill();
    }

    private void ResolveSkill()
    {
        skillRecoveryRemaining = RoleSkillTiming.Recovery(Role.Id);
        CombatFeedback.Play(Role.Id switch
        {
            HeroRoleId.Ridu => CombatCue.RiduSkill,
            HeroRoleId.Zidu => CombatCue.ZiduSkill,
            _ => CombatCue.NoxSkill,
        });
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
        RoleSkillVfx.PlayRidu(visual, Owner, Role.AccentColor, MoonfallReach, 0f);
        var damage = Damage * (1.45f + 0.1f * riduComboStacks) * riduSkillDamageMultiplier;
        foreach (var enemy in EnemiesAtHit())
        {
            if (!IsWithin(enemy, MoonfallReach))
                continue;
            enemy.ConsumeRiftMark(Damage * RiftMarkDamage, NetworkDamageKind.Skill);
            enemy.TakeDamage(damage, NetworkDamageKind.Skill, 0, Position);
        }
    }

    /// <summary>Zidu: throws the near ones back, and draws all eyes upon himself.</summary>
    private void AegisPulse()
    {
        RoleSkillVfx.PlayZidu(visual, Owner, Role.AccentColor, AegisReach, 0f);
        var enemies = EnemiesAtHit();
        foreach (var enemy in enemies)
            if (IsWithin(enemy, AegisReach))
                enemy.TakeDamage(Damage * 1.2f, NetworkDamageKind.Skill, 0, Position);
        foreach (var enemy in enemies)
            if (IsWithin(enemy, AegisReach))
                enemy.ApplyKnockback(Position, 4.2f * ziduKnockbackMultiplier);
        foreach (var enemy in enemies)
            if (IsWithin(enemy, TauntReach))
                enemy.ForceTarget(this, guardRemaining);
    }

    /// <summary>Nox: one rune that finds its target, or a fan of three that fly straight.</summary>
    private void CastSkillRunes()
    {
        var direction = skillAimDirection;
        if (NearestEnemy() is { } nearest)
            direction = (nearest.Position - Position).Normalized();
        var hand = visual.GetHandVfxPosition(right: true);
        RoleSkillVfx.PlayNoxCast(visual, Owner, direction, Role.AccentColor, 1.4f, 0f);

        var isSingle = noxSkillProjectileCount == 1;
        for (var i = 0; i < noxSkillProjectileCount; i++)
        {
            var way = isSingle ? direction : direction.Turned((i - 1) * RuneFanDegrees);
            RuneProjectile.Spawn(Game, hand + way * 0.7f, way, Damage * noxProjectileDamageMultiplier, noxProjectileSpeed,
                Role.AccentColor, empowered: true, NetworkDamageKind.SkillProjectile, i, isSingle ? CurrentTarget : null);
        }
    }

    private EnemyAgent? NearestEnemy()
    {
        EnemyAgent? nearest = null;
        var nearestDistance = float.MaxValue;
        foreach (var enemy in Game?.Enemies ?? [])
            if (enemy.Exists() && Vector3.Distance(Position, enemy.Position) is var distance && distance < nearestDistance)
                (nearest, nearestDistance) = (enemy, distance);
        return nearest;
    }

    private bool IsWithin(EnemyAgent enemy, float reach) => enemy.Exists() && Vector3.Distance(Position, enemy.Position) <= reach;

    private void SharePartyShield(float duration)
    {
        GrantPartyShield(duration);
        foreach (var companion in Game?.Companions ?? [])
            if (companion.Exists() && !companion.IsDowned && Vector3.Distance(Position, companion.Position) < PartyShieldReach)
                companion.GrantPartyShield(duration);
    }

    private void Guard(float seconds) => guardRemaining = visual.GuardRemaining = seconds;
}
