namespace Pellwicks.Tovrin.NetParty;

/// <summary>What the host allows a hero of some role and build. The numbers are those of <see cref="HeroStats"/>.</summary>
public static class NetworkCombatRules
{
    /// <summary>Seconds of the mark that Nox's skill leaves.</summary>
    public const float NoxRiftMarkDuration = 5f;

    public static bool IsSkill(NetworkDamageKind kind) => kind is NetworkDamageKind.Skill or NetworkDamageKind.SkillProjectile;

    public static float Cooldown(HeroRoleDefinition role, uint build, NetworkDamageKind kind)
        => IsSkill(kind) ? new HeroStats(role, build).SkillCooldown : role.AttackCooldown;

    /// <param name="riduComboStep">Which hit of Ridu's chain it is, from 1.</param>
    public static float Damage(HeroRoleId role, uint build, NetworkDamageKind kind, int riduComboStep)
        => new HeroStats(role, build).HitDamage(kind, riduComboStep);

    /// <summary>
    /// Any basic rune may claim a perfect dodge's bonus: the guest gives it to the next rune that it casts, the host to the next
    /// that hits, and those can be two.
    /// </summary>
    public static float PerfectDodgeDamageClaimMultiplier(NetworkDamageKind kind)
        => kind == NetworkDamageKind.BasicProjectile ? HeroStats.DodgeRuneDamage : 1f;

    /// <summary>The extra damage of a burst rift mark. It is Ridu's, whatever role claims it.</summary>
    public static float RiftMarkBonusDamage(uint build) => new HeroStats(HeroRoleId.Ridu, build).RiftMarkDamage;

    public static float MaximumHealth(HeroRoleId role, uint build) => new HeroStats(role, build).MaxHealth;

    /// <summary>The number of the last hit that one attack can have.</summary>
    public static int MaximumHitIndex(HeroRoleId role, uint build, NetworkDamageKind kind)
        => kind == NetworkDamageKind.SkillProjectile && role == HeroRoleId.Nox ? new HeroStats(role, build).SkillRunes - 1 : 0;
}
