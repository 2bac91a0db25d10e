namespace Pellwicks.Tovrin.Heroes;

/// <summary>
/// What a role and its blessings make of a player's hero. The hero fights by these numbers and the host checks it by them,
/// so a change of balance is made here alone.
/// </summary>
/// <param name="Build">The stacks of each blessing: see <see cref="NetworkHeroBuildCodec"/>.</param>
public readonly record struct HeroStats(HeroRoleDefinition Role, uint Build)
{
    public const float VitalWeaveHealth = 25f;

    /// <summary>Hits in Ridu's chain.</summary>
    public const int LongestCombo = 3;

    /// <summary>The part of the damage that goes through Zidu's party shield.</summary>
    public const float PartyShieldDamage = 0.65f;

    public const float PartyShieldReach = 7f;
    public const float TauntReach = 6.5f;
    public const float MoonfallReach = 5.2f;
    public const float AegisReach = 4.8f;

    /// <summary>Between the runes of Nox's fan.</summary>
    public const float RuneFanDegrees = 12f;

    public const float BaseSkillRuneSpeed = 13f;
    public const float BaseBasicRuneSpeed = 15.5f;

    /// <summary>Seconds in which a revived hero cannot be hurt.</summary>
    public const float ReviveProtectionSeconds = 0.7f;

    // What a perfect dodge brings: Zidu a guard, Nox a stronger rune, and anybody who dodges a boss's retaliation some health.
    public const float DodgeGuardSeconds = 0.9f;
    public const float DodgeRuneDamage = 1.4f;
    public const float RetaliationDodgeHealing = 0.03f;

    private const float DashGrace = 0.07f; // seconds after the way in which the hero still can't be hit

    // Factors on the hero's damage.
    private const float ShieldBlowDamage = 1.18f;
    private const float ShieldSplashDamage = 0.55f;
    private const float AegisDamage = 1.2f;
    private const float MoonfallDamage = 1.45f;
    private const float MoonfallDamagePerCombo = 0.1f;
    private const float RiftMarkBurstDamage = 0.72f;

    private const float StrongestGuard = 0.12f;
    private const float BasicRuneShareOfSkillSpeed = 0.12f;

    public HeroStats(HeroRoleId role, uint build)
        : this(HeroRoleCatalog.Get(role), build)
    {
    }

    public float MaxHealth => Plus(Role.MaxHealth, BlessingId.VitalWeave, each: VitalWeaveHealth);
    public float Damage => Role.BaseDamage * Factor(BlessingId.RiftEdge, each: 1.2f);
    public float MoveSpeed => Role.MoveSpeed + Plus(0f, BlessingId.Windstep, each: 0.8f);
    public float AttackRange => Role.AttackRange + (Role.Id == HeroRoleId.Nox ? Plus(0f, BlessingId.ManaVeil, each: 1.5f) : 0f);
    public float SkillCooldown => Role.SkillCooldown * Factor(BlessingId.ResonantCore, each: 0.85f);

    public float DashCooldown => Role.DashCooldown * Factor(BlessingId.Windstep, each: 0.92f)
        * (Role.Id == HeroRoleId.Ridu ? Factor(BlessingId.RiftStep, each: 0.86f) : 1f);

    public float DashSeconds => Role.Id switch { HeroRoleId.Ridu => 0.14f, HeroRoleId.Zidu => 0.24f, _ => 0.19f };
    public float DashInvulnerability => DashSeconds + DashGrace;

    /// <summary>How far from a fallen ally the hero kneels.</summary>
    public float ReviveDistance => Role.Id switch { HeroRoleId.Ridu => 0.78f, HeroRoleId.Zidu => 0.92f, _ => 1.02f };

    /// <summary>Seconds within which Ridu's next hit continues the chain.</summary>
    public float ComboWindow => Plus(1.15f, BlessingId.MoonVeil, each: 0.35f);

    /// <summary>The extra damage when a blade bursts Nox's mark.</summary>
    public float RiftMarkDamage => Damage * RiftMarkBurstDamage;

    /// <summary>The part of the damage that goes through the guard.</summary>
    public float GuardDamageMultiplier => MathF.Max(Plus(0.35f, BlessingId.Fortify, each: -0.08f), StrongestGuard);

    public float GuardDuration => Plus(2.25f, BlessingId.IronMarch, each: 0.5f);
    public float PartyShieldDuration => Plus(3.4f, BlessingId.AegisCovenant, each: 1.2f);

    /// <summary>Factor on the force of Zidu's pushes.</summary>
    public float Knockback => Plus(1f, BlessingId.ShieldBash, each: 0.35f);

    public int SkillRunes => Stacks(BlessingId.VoidScript) > 0 ? 3 : 1;
    public float SkillRuneSpeed => Plus(BaseSkillRuneSpeed, BlessingId.PhaseWalk, each: 3f);
    public float BasicRuneSpeed => SkillRuneSpeed * BasicRuneShareOfSkillSpeed + BaseBasicRuneSpeed;

    private float ComboBonus => Plus(0.15f, BlessingId.TwinEdge, each: 0.08f);

    /// <param name="comboStep">Which hit of Ridu's chain it is, from 1. For her skill: how long the chain is.</param>
    public float HitDamage(NetworkDamageKind kind, int comboStep = 0) => (kind, Role.Id) switch
    {
        (NetworkDamageKind.Basic, HeroRoleId.Ridu) => Damage * (1f + ComboBonus * Math.Max(0, comboStep - 1)),
        (NetworkDamageKind.Basic, HeroRoleId.Zidu) => Damage * ShieldBlowDamage,
        (NetworkDamageKind.Secondary, _) => Damage * ShieldSplashDamage,
        (NetworkDamageKind.Skill, HeroRoleId.Ridu) => Damage * Factor(BlessingId.MoonfallCrown, each: 1.3f)
            * (MoonfallDamage + MoonfallDamagePerCombo * Math.Clamp(comboStep, 0, LongestCombo)),
        (NetworkDamageKind.Skill, HeroRoleId.Zidu) => Damage * AegisDamage,
        (NetworkDamageKind.SkillProjectile, HeroRoleId.Nox) => Damage * Plus(2.2f, BlessingId.RuneFocus, each: 0.3f),
        _ => Damage,
    };

    private int Stacks(BlessingId blessing) => NetworkHeroBuildCodec.GetStacks(Build, blessing);

    private float Plus(float value, BlessingId blessing, float each) => value + each * Stacks(blessing);

    private float Factor(BlessingId blessing, float each)
    {
        var factor = 1f;
        for (var i = Stacks(blessing); i > 0; i--)
            factor *= each;
        return factor;
    }
}
