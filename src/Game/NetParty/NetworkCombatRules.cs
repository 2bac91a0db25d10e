namespace Pellwicks.Tovrin.NetParty;

/// <summary>What a hero's blessings make of its numbers. The host checks its clients by these rules.</summary>
public static class NetworkCombatRules
{
    /// <summary>Seconds of the mark that Nox's skill leaves.</summary>
    public const float NoxRiftMarkDuration = 5f;

    public static bool IsSkill(NetworkDamageKind kind) => kind is NetworkDamageKind.Skill or NetworkDamageKind.SkillProjectile;

    public static float Cooldown(HeroRoleDefinition role, uint build, NetworkDamageKind kind)
        => IsSkill(kind) ? role.SkillCooldown * Power(0.85f, build, BlessingId.ResonantCore) : role.AttackCooldown;

    /// <param name="riduComboStep">Which hit of Ridu's chain it is, from 1.</param>
    public static float Damage(HeroRoleId role, uint build, NetworkDamageKind kind, int riduComboStep)
    {
        var damage = HeroRoleCatalog.Get(role).BaseDamage * Power(1.2f, build, BlessingId.RiftEdge);
        return damage * (kind, role) switch
        {
            (NetworkDamageKind.Basic, HeroRoleId.Ridu)
                => 1f + Math.Max(0, riduComboStep - 1) * (0.15f + 0.08f * Stacks(build, BlessingId.TwinEdge)),
            (NetworkDamageKind.Basic, HeroRoleId.Zidu) => 1.18f,
            (NetworkDamageKind.Secondary, _) => 0.55f,
            (NetworkDamageKind.Skill, HeroRoleId.Ridu)
                => (1.45f + 0.1f * Math.Clamp(riduComboStep, 0, 3)) * Power(1.3f, build, BlessingId.MoonfallCrown),
            (NetworkDamageKind.Skill, HeroRoleId.Zidu) => 1.2f,
            (NetworkDamageKind.SkillProjectile, HeroRoleId.Nox) => 2.2f + 0.3f * Stacks(build, BlessingId.RuneFocus),
            _ => 1f,
        };
    }

    /// <summary>The extra damage when Ridu spends a rift mark.</summary>
    public static float RiftMarkBonusDamage(uint build)
        => HeroRoleCatalog.Get(HeroRoleId.Ridu).BaseDamage * Power(1.2f, build, BlessingId.RiftEdge) * 0.72f;

    public static float MaximumHealth(HeroRoleId role, uint build)
        => HeroRoleCatalog.Get(role).MaxHealth + 25f * Stacks(build, BlessingId.VitalWeave);

    /// <summary>The part of the damage that goes through Zidu's guard.</summary>
    public static float GuardDamageMultiplier(uint build)
        => MathF.Max(0.12f, 0.35f - 0.08f * Stacks(build, BlessingId.Fortify));

    public static float GuardDuration(uint build) => 2.25f + 0.5f * Stacks(build, BlessingId.IronMarch);

    public static float PartyShieldDuration(uint build) => 3.4f + 1.2f * Stacks(build, BlessingId.AegisCovenant);

    public static float DashCooldown(HeroRoleId role, uint build)
        => HeroRoleCatalog.Get(role).DashCooldown * Power(0.92f, build, BlessingId.Windstep)
            * (role == HeroRoleId.Ridu ? Power(0.86f, build, BlessingId.RiftStep) : 1f);

    /// <summary>The number of the last hit that one attack can have.</summary>
    public static int MaximumHitIndex(HeroRoleId role, uint build, NetworkDamageKind kind)
        => kind == NetworkDamageKind.SkillProjectile && role == HeroRoleId.Nox && Stacks(build, BlessingId.VoidScript) > 0 ? 2 : 0;

    private static int Stacks(uint build, BlessingId id) => NetworkHeroBuildCodec.GetStacks(build, id);

    private static float Power(float factor, uint build, BlessingId id) => MathF.Pow(factor, Stacks(build, id));
}
