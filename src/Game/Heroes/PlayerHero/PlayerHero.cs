namespace Pellwicks.Tovrin.Heroes;

/// <summary>The hero that this player drives: what all its chapters share, and the order of one step.</summary>
public sealed partial class PlayerHero : Component, IPartyMember
{
    private readonly List<EnemyAgent> enemiesAtHit = []; // a hit may shorten the director's own list

    private CharacterVisual visual = null!; // these two come with the component
    private ReviveTargetIndicator reviveIndicator = null!;

    private float guardRemaining;
    private float partyShieldRemaining;
    private float reviveProtectionRemaining;
    private Vector3 aimDirection = Vectors.Forward;

    public PlayerHero() => attackWindup = new(this, LungeTurnRate);

    /// <summary>Whose arena and enemies these are. Without one the hero can walk, and nothing else.</summary>
    public TovrinGame? Game { get => field.Exists() ? field : null; set; }

    public HeroRoleDefinition Role { get; private set; } = HeroRoleCatalog.Get(HeroRoleId.Ridu);

    /// <summary>At 0 the hero lies on the ground.</summary>
    public float Health { get; private set; }

    public HeroStats Stats => new(Role, BuildCode);
    public HeroRoleId RoleId => Role.Id;
    public float Damage => Stats.Damage;
    public float MoveSpeed => Stats.MoveSpeed;

    /// <summary>The choice of a blessing is open. The hero neither moves nor fights, and may change its role.</summary>
    public bool ShowUpgradeChoices => Game is { ShowUpgradeChoices: true };

    // What the hero did in this run. The network watches the first three for new actions.
    public int AttacksUsed { get; private set; }
    public int DashesUsed { get; private set; }
    public int SkillsUsed { get; private set; }
    public int PerfectDodges { get; private set; }
    public int TrinityRetaliationDodges { get; private set; }
    public int MaxRiduCombo { get; private set; }
    public float DamageTaken { get; private set; }

    public float MaxHealth => Stats.MaxHealth;
    public bool IsDowned => Health <= 0f;
    public bool IsDefeated => IsDowned;
    public bool IsGuarding => guardRemaining > 0f;
    public bool IsPartyShielded => partyShieldRemaining > 0f;
    public float PartyShieldRemaining => MathF.Max(partyShieldRemaining, 0f);
    public bool IsReviveProtected => reviveProtectionRemaining > 0f;
    public float ReviveProtectionRemaining => MathF.Max(reviveProtectionRemaining, 0f);

    /// <summary>Where the player looks, for the camera.</summary>
    public Vector3 CameraAimDirection => aimDirection.LengthSquared() > 0.01f ? Vector3.Normalize(aimDirection) : Forward;

    /// <summary>The hero's body, for those who ask how it moves.</summary>
    public CharacterVisual Visual => visual;

    // What the self-test looks for after the hero's introduction.
    public bool HeroIntroPoseReady => visual.HeroIntroPoseReady;
    public int HeroIntroPosePresentations => visual.HeroIntroPosePresentations;
    public bool HeroIntroSignatureVfxReady => visual.HeroIntroSignatureVfxReady;
    public int HeroIntroSignatureVfxPresentations => visual.HeroIntroSignatureVfxPresentations;
    public int LastHeroIntroSignatureVfxParts => visual.LastHeroIntroSignatureVfxParts;

    /// <summary>The hero's twin while this machine hosts a session. It then decides about health.</summary>
    private CoopNetworkPlayer? HostTwin => Game?.Party.HostTwin;

    private Vector3 Ground => ArenaFloor.Below(Position);

    protected override void Created()
    {
        visual = Owner.GetOrAdd<CharacterVisual>();
        reviveIndicator = Owner.GetOrAdd<ReviveTargetIndicator>();
        Owner.GetOrAdd<PerfectDodgeRewardAura>();
    }

    /// <summary>Gives the hero a role, with full health and without the shields and bonuses of the old one.</summary>
    public void Configure(HeroRoleDefinition role)
    {
        Role = role;
        Health = MaxHealth;

        skillAfterDashBufferRemaining = 0f;
        guardRemaining = partyShieldRemaining = reviveProtectionRemaining = 0f;
        riduComboStacks = 0;
        noxPerfectDodgeRune = false;
        perfectDodgeRoleBonusRemaining = 0f;
        LastDashCancelledAttack = false;
        attackWindup.Cancel();

        visual.Configure(role);
        reviveIndicator.Configure(this);
        Owner.GetOrAdd<CombatTargetIndicator>().Configure(this, role.AccentColor);
    }

    /// <summary>Changes the role while blessings are chosen. Blessings and the part of health that is left stay.</summary>
    public bool SwitchRoleBetweenRooms(HeroRoleDefinition? role)
    {
        if (!ShowUpgradeChoices || IsDowned || role == null || Role.Id == role.Id)
            return false;

        var healthFraction = Maths.Clamp01(Health / MathF.Max(1f, MaxHealth));
        ClearTransientInput();
        Configure(role);
        Health = healthFraction * MaxHealth;
        return true;
    }

    /// <summary>Puts the hero at the start of a new run.</summary>
    public void ResetRun(HeroRoleDefinition role)
    {
        AttacksUsed = DashesUsed = SkillsUsed = PerfectDodges = TrinityRetaliationDodges = MaxRiduCombo = 0;
        DamageTaken = 0f;
        ResetHero(role);
    }

    protected override void Step(float dt)
    {
        var isHeldByScreen = IsHeldByScreen;
        if (isHeldByScreen || GameBlocksCombatInput || PcGamepadSupport.IsCombatSuppressed)
        {
            ClearTransientInput();
            if (isHeldByScreen || GameBlocksCombatInput)
                visual.SetMovement(0f);
            return;
        }

        if (IsDowned)
        {
            ClearTransientInput();
            StepDowned(dt);
            return;
        }

        var intent = ReadIntent();
        StepTimers(dt);
        if (IsDashing)
            StepDash(intent, dt);
        else if (skillWindupRemaining > 0f)
            StepSkillWindup(dt);
        else if (!attackWindup.IsRunning && UpdateReviveInteraction(intent, dt)) // a blow that was begun lands first
            UpdateTargeting();
        else
            StepFree(intent, dt);
    }

    private void StepTimers(float dt)
    {
        attackCooldown -= dt;
        attackRecoveryRemaining -= dt;
        attackBufferRemaining -= dt;
        dashCooldown -= dt;
        dashBufferRemaining -= dt;
        dashInvulnerabilityRemaining -= dt;
        skillCooldown -= dt;
        skillRecoveryRemaining -= dt;
        skillAfterDashBufferRemaining -= dt;
        guardRemaining -= dt;
        partyShieldRemaining -= dt;
        reviveProtectionRemaining -= dt;
        reviveInterruptedRemaining -= dt;
        perfectDodgeRoleBonusRemaining -= dt;
        riduComboTimer -= dt;
        if (riduComboTimer <= 0f)
            riduComboStacks = 0;
    }

    /// <summary>The hero is free to walk, and to begin something new.</summary>
    private void StepFree(in HeroIntent intent, float dt)
    {
        Walk(intent, MobilityAfterLunge(dt), dt);
        UpdateTargeting();
        IssueCommands(intent);
        if (attackWindup.Step(dt, out var struck))
            ResolveBasicAttack(struck);
        if (TryDash(intent))
            return; // and what else was pressed in this frame is lost

        TryAttack(intent);
        if (intent.Wants(HeroPresses.Skill) && skillRecoveryRemaining <= 0f)
            UseSkill();
    }

    /// <summary>Ends whatever the hero does. A skill that has not struck is ready again.</summary>
    public void EndCombat()
    {
        if (skillWindupRemaining > 0f)
        {
            skillCooldown = 0f;
            visual.CancelSkillPresentation();
        }

        EndActions();
    }

    /// <summary>Cancels the attack, the dash and the skill.</summary>
    private void EndActions()
    {
        EndAttack();
        EndDash();
        skillWindupRemaining = skillRecoveryRemaining = 0f;
        CurrentTarget = null;
    }

    private List<EnemyAgent> EnemiesAtHit()
    {
        enemiesAtHit.Clear();
        if (Game is { } game)
            enemiesAtHit.AddRange(game.Enemies);
        return enemiesAtHit;
    }

    private Vector3 ClampToArena(Vector3 position) => Game?.ClampToArena(position) ?? position;

    /// <param name="share">How much of the way is turned at once, from 0 to 1.</param>
    private void TurnToward(Vector3 direction, float share) => Owner.Forward = Vectors.Slerp(Forward, direction, share);

    private void ResetHero(HeroRoleDefinition role)
    {
        ClearTransientInput();
        EndActions();
        EndDowned();
        ResetBlessings();
        aimDirection = skillAimDirection = Vectors.Forward;
        attackCooldown = dashCooldown = skillCooldown = 0f;
        riduComboTimer = reviveInterruptedRemaining = 0f;
        perfectDodgeAwardedThisDash = false;
        Owner.SetPlacement(new(0f, 1f, 0f), Quaternion.Identity);
        Configure(role);
    }
}
