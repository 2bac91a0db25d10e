namespace Pellwicks.Tovrin.Heroes;

/// <summary>A hero that the game plays, beside a player who is alone: what its chapters share, and the order of one step.</summary>
public sealed partial class CoopCompanion : Component, IPartyMember
{
    private const float HealthShare = 0.78f; // of what the role has in a player's hands
    private const float GuardingThreat = 3.2f;
    private const float ZiduThreat = 1.7f;
    private const float OtherThreat = 0.82f;

    // The first attack comes after so many seconds, the first skill after such a part of its cooldown.
    private static readonly (float Least, float Most) FirstAttack = (0.1f, 0.4f);
    private static readonly (float Least, float Most) FirstSkill = (0.75f, 1.05f);

    private readonly List<EnemyAgent> enemiesAtHit = []; // a hit may shorten the director's own list

    private CharacterVisual visual = null!; // comes with the component
    private float flankSign = 1f; // which side of the formation is its own: 1 the right, -1 the left

    public CoopCompanion() => attackWindup = new(this, LungeTurnRate);

    public TovrinGame? Game { get => field.Exists() ? field : null; set; }
    public HeroRoleDefinition Role { get; private set; } = HeroRoleCatalog.Get(HeroRoleId.Ridu);
    public float Health { get; private set; }
    public float MaxHealth { get; private set; }
    public bool IsDowned { get; private set; }

    /// <summary>How far an ally has come in reviving this one, from 0 to 1.</summary>
    public float ReviveProgress => rescue.Progress;

    public float HealthFraction => MaxHealth > 0f ? Health / MaxHealth : 1f;

    public HeroRoleId RoleId => Role.Id;
    public CharacterVisual Visual => visual;

    bool IPartyMember.IsReviveProtected => false;

    /// <summary>How much enemies prefer this one to a nearer hero.</summary>
    public float ThreatMultiplier => Role.Id == HeroRoleId.Zidu ? (IsGuarding ? GuardingThreat : ZiduThreat) : OtherThreat;

    private Vector3 Ground => ArenaFloor.Below(Position);

    protected override void Created() => visual = Owner.GetOrAdd<CharacterVisual>();

    /// <summary>Gives the companion a role, with full health. It holds back for a moment before it fights.</summary>
    public void Configure(HeroRoleDefinition role)
    {
        Role = role;
        MaxHealth = Health = role.MaxHealth * HealthShare;
        IsDowned = false;
        rescue.Progress = 0f;
        EndCombat();
        attackCooldown = Maths.Lerp(FirstAttack.Least, FirstAttack.Most, App.Random.NextSingle());
        skillCooldown = role.SkillCooldown * Maths.Lerp(FirstSkill.Least, FirstSkill.Most, App.Random.NextSingle());
        flankSign = Position.X < 0f ? -1f : 1f;
        rescueFloorSequence = NoFloor;
        prismEscape = null;
        visual.Configure(role);
    }

    /// <summary>Takes another role. The part of health that is left stays, and so does lying on the ground.</summary>
    public void SwitchRoleBetweenRooms(HeroRoleDefinition role)
    {
        var (fraction, wasDowned, progress) = (HealthFraction, IsDowned, ReviveProgress);
        StopRescueForRunResult();
        Configure(role);
        RestoreCheckpoint(fraction, wasDowned);
        rescue.Progress = progress;
        Owner.Name = "Co-op Companion " + role.DisplayName;
    }

    public void RestoreCheckpoint(float healthFraction, bool downed)
    {
        IsDowned = downed;
        Health = downed ? 0f : Maths.Clamp01(healthFraction) * MaxHealth;
        rescue.Progress = guardRemaining = partyShieldRemaining = 0f;
        EndCombat();
        visual.SetDowned(downed);
        ReleaseRing();
        if (downed)
            ShowRing();
    }

    protected override void Step(float dt)
    {
        if (Game is not { } game)
            return;
        if (!game.IsFightOn && !game.ShowUpgradeChoices) // they may regroup and revive while the player reads the blessings
        {
            visual.SetMovement(0f);
            return;
        }

        if (IsDowned)
        {
            StepDowned(dt);
            return;
        }

        StepTimers(dt);
        var from = Position;
        var fleesPrism = TryGetBossHazardPosition(game, out var safety);
        isEscaping = fleesPrism || TryGetRescueFloorEscape(game, out safety);
        KeepApart(dt);
        if (isEscaping)
        {
            DropEverything();
            MoveToward(safety, separate: fleesPrism && prismEscape == null, dt);
        }
        else if (!TryRescue(game, dt) && !StepWindup(dt))
        {
            Fight(game, dt);
        }

        Settle(from, dt);
    }

    protected override void TurnedOff() => prismEscape = null;

    private void StepTimers(float dt)
    {
        guardRemaining = MathF.Max(guardRemaining - dt, 0f);
        partyShieldRemaining = MathF.Max(partyShieldRemaining - dt, 0f);
        attackCooldown -= dt;
        attackRecoveryRemaining -= dt;
        skillCooldown -= dt;
        skillRecoveryRemaining -= dt;
        focusRemaining -= dt;
        rallyRemaining -= dt;
        dangerRemaining -= dt;
    }

    /// <summary>Before it flees: interrupts a rescue, and cancels a windup.</summary>
    private void DropEverything()
    {
        InterruptRescue();
        CancelWindups();
    }

    private List<EnemyAgent> EnemiesAtHit()
    {
        enemiesAtHit.Clear();
        if (Game is { } game)
            enemiesAtHit.AddRange(game.Enemies);
        return enemiesAtHit;
    }
}
