namespace Pellwicks.Tovrin.Heroes;

/// <summary>The hero that this player drives: what all its chapters share, and what others ask about it.</summary>
public sealed partial class PlayerHero : Component
{
    private const float MinimumComboSeconds = 0.01f; // the chain's bar divides by it

    private readonly Dictionary<BlessingId, int> blessingStacks = [];

    private float guardRemaining;
    private float partyShieldRemaining;
    private float reviveProtectionRemaining;
    private Vector3 aimDirection = Vectors.Forward;
    private CharacterVisual? visual;

    public TovrinGame? Game { get; set; }
    public HeroRoleDefinition? Role { get; private set; }

    /// <summary>At 0 the hero lies on the ground.</summary>
    public float Health { get; private set; }

    public float Damage { get; private set; }
    public float MoveSpeed { get; private set; }

    /// <summary>The choice of a blessing is open. The hero neither moves nor fights, and may change its role.</summary>
    public bool ShowUpgradeChoices { get; set; }

    // What the hero did in this run. The network watches the first three for new actions.
    public int AttacksUsed { get; private set; }
    public int DashesUsed { get; private set; }
    public int SkillsUsed { get; private set; }
    public int PerfectDodges { get; private set; }
    public int TrinityRetaliationDodges { get; private set; }
    public int MaxRiduCombo { get; private set; }
    public float DamageTaken { get; private set; }

    public float MaxHealth => Role == null ? 0f : Role.MaxHealth + vitalityBonus;
    public bool IsDowned => Health <= 0f;
    public bool IsDefeated => IsDowned;
    public bool IsGuarding => guardRemaining > 0f;
    public bool IsPartyShielded => partyShieldRemaining > 0f;
    public float PartyShieldRemaining => MathF.Max(partyShieldRemaining, 0f);
    public bool IsReviveProtected => reviveProtectionRemaining > 0f;
    public float ReviveProtectionRemaining => MathF.Max(reviveProtectionRemaining, 0f);

    /// <summary>Where the player looks, for the camera.</summary>
    public Vector3 CameraAimDirection => aimDirection.LengthSquared() > 0.01f ? Vector3.Normalize(aimDirection) : Forward;

    /// <summary>What is wrong with the hero's body, for the tester's strip.</summary>
    public string ProductionModelDiagnostic => "visual=missing";

    // What the self-test looks for after the hero's introduction.
    public bool HeroIntroPoseReady => visual is { HeroIntroPoseReady: true };
    public int HeroIntroPosePresentations => visual?.HeroIntroPosePresentations ?? 0;
    public bool HeroIntroSignatureVfxReady => visual is { HeroIntroSignatureVfxReady: true };
    public int HeroIntroSignatureVfxPresentations => visual?.HeroIntroSignatureVfxPresentations ?? 0;
    public int LastHeroIntroSignatureVfxParts => visual?.LastHeroIntroSignatureVfxParts ?? 0;

    /// <summary>Gives the hero a role, with full health and without the shields and bonuses of the old one.</summary>
    public void Configure(HeroRoleDefinition role)
    {
        Role = role;
        Health = MaxHealth;
        UpdateStrength();

        guardRemaining = 0f;
        partyShieldRemaining = 0f;
        reviveProtectionRemaining = 0f;
        riduComboStacks = 0;
        noxPerfectDodgeRune = false;
        perfectDodgeRoleBonusRemaining = 0f;
        LastDashCancelledAttack = false;

        visual = Owner.GetOrAdd<CharacterVisual>();
        visual.Configure(role);
    }

    /// <summary>Changes the role while blessings are chosen. Blessings and the part of health that is left stay.</summary>
    public bool SwitchRoleBetweenRooms(HeroRoleDefinition? role)
    {
        if (!ShowUpgradeChoices || IsDowned || role == null || Role == null || Role.Id == role.Id)
            return false;

        var healthFraction = Maths.Clamp01(Health / MathF.Max(1f, MaxHealth));
        ClearTransientInput();
        CurrentTarget = pendingAttackTarget = null;
        attackWindup = attackRecoveryRemaining = dashTravelRemaining = 0f;
        Configure(role);
        Health = healthFraction * MaxHealth;
        return true;
    }

    /// <summary>Puts the hero at the start of a new run.</summary>
    public void ResetRun(HeroRoleDefinition role)
    {
        ResetBlessings();
        ClearTransientInput();
        aimDirection = skillAimDirection = Vectors.Forward;
        attackWindup = attackRecoveryRemaining = attackBufferRemaining = riduComboTimer = 0f;
        dashCooldown = dashBufferRemaining = dashTravelRemaining = skillCooldown = 0f;
        CurrentTarget = pendingAttackTarget = null;
        DownedReviveProgress = DownedTimeRemaining = DownedDuration = 0f;
        IsBeingRevived = hasDownedTimer = false;
        AttacksUsed = DashesUsed = SkillsUsed = PerfectDodges = TrinityRetaliationDodges = MaxRiduCombo = 0;
        DamageTaken = 0f;
        ShowUpgradeChoices = false;
        Owner.SetPlacement(new(0f, 1f, 0f), Quaternion.Identity);
        Configure(role);
    }

    private void UpdateStrength()
    {
        Damage = (Role?.BaseDamage ?? 0f) * powerMultiplier;
        MoveSpeed = (Role?.MoveSpeed ?? 0f) + moveBonus;
    }
}
