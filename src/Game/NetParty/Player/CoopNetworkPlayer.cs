namespace Pellwicks.Tovrin.NetParty;

/// <summary>
/// The networked twin of one player's hero, on every peer. The owner mirrors its hero into it, the host decides what becomes
/// of it, and everybody else sees it. Here stand its life and what every peer may ask; the work is done by its parts.
/// </summary>
public sealed partial class CoopNetworkPlayer : NetworkComponent, IPartyMember
{
    /// <summary>Stands where no player or networked object is meant.</summary>
    public const ulong Nobody = NetworkManager.Nobody;

    /// <summary>Seconds between the owner's messages.</summary>
    public const float SendInterval = 1f / 15f;

    /// <summary>The time of something that has not happened yet.</summary>
    internal const double Never = double.MinValue;

    private const double InterruptionShownSeconds = 1.5;

    private static readonly PerApp<List<CoopNetworkPlayer>> Players = new();

    internal readonly Variables State = new();
    internal readonly Calls Remote;

    // The parts that work on the host.
    internal readonly StateValidator Validator;
    internal readonly CombatAuthority Combat;
    internal readonly ActionPublisher Actions;
    internal readonly DamageResolver Damage;
    internal readonly Bleedout Bleedout;
    internal readonly Rescuer Rescuer;
    internal readonly PlayerApprovals Approvals;

    // The owner has a mirror and shows its own hero. Every other peer has a body.
    private readonly OwnerMirror mirror;
    private RemoteBody? body;

    public CoopNetworkPlayer()
    {
        (Validator, Combat, Actions, Damage) = (new(this), new(this), new(this), new(this));
        (Bleedout, Rescuer, Approvals, mirror) = (new(this), new(this), new(this), new(this));
        Remote = new(this);
    }

    /// <summary>Everyone in the session, this player too, in the order in which they came.</summary>
    public static List<CoopNetworkPlayer> ActivePlayers => Players.Value;

    /// <summary>Seconds on the host's clock, or 0 without a session.</summary>
    public double CurrentServerTime => ServerTime;

    /// <summary>The same across reconnections and changes of the host.</summary>
    public string UserId => StableUserId.ToString();

    public FixedText64 StableUserId => State.UserId.Value;
    public string DisplayName => State.DisplayName.Value.ToString();
    public HeroRoleId RoleId => State.RoleId.Value;
    public PellwickCosmeticId CosmeticId => State.CosmeticId.Value;

    /// <summary>The blessings, packed: see <see cref="NetworkHeroBuildCodec"/>.</summary>
    public uint BuildCode => State.BuildCode.Value;

    public HeroStats Stats => new(RoleId, BuildCode);

    /// <summary>The body that this peer shows for the player. For the owner that is its own hero's.</summary>
    public CharacterVisual PresentationVisual { get; private set; } = null!; // from the spawn on

    CharacterVisual IPartyMember.Visual => PresentationVisual;

    public float Health => State.Health.Value;
    public float MaxHealth => NetworkCombatRules.MaximumHealth(RoleId, BuildCode);
    public float HealthFraction => Maths.Clamp01(Health / MaxHealth);
    public bool IsDowned => Health <= 0f;

    public bool IsGuarding => GuardRemaining > 0f;
    public bool IsPartyShielded => PartyShieldRemaining > 0f;
    public bool IsReviveProtected => ReviveProtectionRemaining > 0f;
    public bool IsSkillReady => SkillCooldownRemaining <= 0f;
    public float GuardRemaining => ServerRemaining(State.GuardUntil.Value);
    public float PartyShieldRemaining => ServerRemaining(State.PartyShieldUntil.Value);
    public float ReviveProtectionRemaining => ServerRemaining(State.ReviveProtectionUntil.Value);
    public float SkillCooldownRemaining => ServerRemaining(State.SkillReadyAt.Value);
    public float SkillCooldownDuration => Stats.SkillCooldown;

    public NetworkCombatAction LastAction => (NetworkCombatAction)(byte)State.ActionToken.Value;
    public NetworkSurvivalOutcome LastSurvivalOutcome => State.Survival.Value.Outcome;
    public int LastSurvivalSequence => State.Survival.Value.Sequence;

    public float DownedTimeRemaining => IsDowned ? ServerRemaining(State.DownedUntil.Value) : 0f;
    public float DownedDuration => State.DownedDuration.Value;

    /// <summary>From 0 to 1.</summary>
    public float ReviveProgress => State.ReviveProgress.Value;

    /// <summary>Whose revive counts, or <see cref="Nobody"/>.</summary>
    public ulong ReviveOwnerClientId => State.ReviveOwnerClientId.Value;

    public string ReviveOwnerDisplayName => OfClient(ReviveOwnerClientId)?.DisplayName ?? "";

    /// <summary>The object id of the twin that this one revives, or <see cref="Nobody"/>.</summary>
    public ulong RevivePresentationTargetId => State.RevivePresentationTargetId.Value;

    /// <summary>For the owner alone: its revive of somebody was just interrupted.</summary>
    public bool ReviveInterruptionVisible => IsOwner && State.ReviveInterruption.Value is { Sequence: > 0 } last
        && ServerTime - last.ServerTime <= InterruptionShownSeconds;

    public string ReviveInterruptionLabel => State.ReviveInterruption.Value.Reason switch
    {
        NetworkReviveInterruptionReason.Moved => "MOVED",
        NetworkReviveInterruptionReason.Action => "ACTION",
        NetworkReviveInterruptionReason.Hit => "HIT",
        _ => "",
    };

    public bool PartyReady => State.PartyReady.Value;
    public bool RematchReady => State.RematchReady.Value;

    /// <summary>Names the round of blessings in which the player last chose.</summary>
    public int BlessingSelectionToken => State.BlessingSelectionToken.Value;

    /// <summary>How often the host has given the player back a saved state.</summary>
    public int RestoreRevision => State.RestoreRevision.Value;

    /// <summary>Came back after the run had ended, and only sees the result.</summary>
    public bool IsLateResultReturn => State.ResultLobbyOnly.Value;

    public float ContributionDamage => State.ContributionDamage.Value;
    public float ContributionDefense => State.ContributionDefense.Value;
    public int ContributionControl => State.ContributionControl.Value;

    internal TovrinGame Game { get; private set; } = null!; // from the spawn on

    /// <summary>Where the player begins a run: the host in the middle, a guest at the place where it was admitted.</summary>
    internal Vector3 StartPosition { get; private set; }

    public static CoopNetworkPlayer? OfClient(ulong clientId)
    {
        foreach (var player in ActivePlayers)
            if (player.OwnerClientId == clientId)
                return player;
        return null;
    }

    /// <summary>The nearest standing player of a role. The earlier one wins a tie.</summary>
    public static CoopNetworkPlayer? FindNearestActiveRole(HeroRoleId role, Vector3 position)
    {
        CoopNetworkPlayer? nearest = null;
        var best = float.MaxValue;
        foreach (var player in ActivePlayers)
            if (!player.IsDowned && player.RoleId == role && Vector3.DistanceSquared(player.JudgedPosition, position) is var distance && distance < best)
                (nearest, best) = (player, distance);
        return nearest;
    }

    // What the owner asks of the host.

    public void SetPartyReady(bool ready) => Ask(Remote.SetPartyReadyRpc, ready);

    public void SetRematchReady(bool ready) => Ask(Remote.SetRematchReadyRpc, ready);

    public void RequestRoleChange(HeroRoleId role) => Ask(Remote.RequestRoleChangeRpc, role);

    public void RequestBlessingSelection(BlessingId blessing) => Ask(Remote.RequestBlessingSelectionRpc, blessing);

    public void RequestPartyCommand(NetworkPartyCommandKind kind, Vector3 position, Vector3 direction, NetworkEnemyAgent? target)
        => Ask(Remote.RequestPartyCommandRpc, new()
        {
            Kind = kind, Position = position, Direction = direction,
            TargetObjectId = target is { IsSpawned: true } ? target.NetworkObjectId : Nobody,
        });

    /// <summary>Shows what a boss's rune did to the hero. False when that is over, or the hero lies on the ground.</summary>
    public bool PresentBossRuneReaction(BossRuneCharacterReaction reaction, Vector3 sourcePosition, Vector3 threatDirection, float presentationAge)
        => reaction switch
        {
            BossRuneCharacterReaction.HitStagger => PresentationVisual.PlayBossRuneHitStagger(sourcePosition, presentationAge),
            BossRuneCharacterReaction.DodgeRecovery => PresentationVisual.PlayBossRuneDodgeRecovery(threatDirection, presentationAge),
            BossRuneCharacterReaction.InterceptGuard => PresentationVisual.PlayBossRuneInterceptGuard(sourcePosition, presentationAge),
            _ => false,
        };

    internal CoopNetworkPlayer? FindTwin(ulong objectId) => Manager?.FindObject(objectId)?.Get<CoopNetworkPlayer>();

    protected override void Spawned()
    {
        Game = Scene.First<TovrinGame>() ?? throw new InvalidOperationException("A session needs a game. Start one before hosting or joining.");
        StartPosition = OwnerClientId == NetworkManager.HostClientId ? Vectors.Up : Position;
        ActivePlayers.Add(this);
        PresentationVisual = IsOwner ? Game.Player.Visual : Owner.GetOrAdd<CharacterVisual>();
        Owner.GetOrAdd<SpecialistPartyBoonAura>().Configure(this, PresentationVisual);
        State.ReviveProtectionUntil.Changed += ShowReviveProtection;

        if (IsServer)
        {
            Validator.Teleport(IsOwner ? Game.Player.Position : Position, Forward);
            State.Health.Changed += OnHealthChanged;
        }

        if (IsOwner)
            mirror.Begin();
        else
            body = new(this);
    }

    protected override void Despawned()
    {
        if (IsServer)
            NetworkSessionLauncher.Active?.CaptureReconnectState(this);
        body?.End();
        ActivePlayers.Remove(this);
    }

    protected override void Step(float dt)
    {
        if (!IsSpawned)
            return;
        if (IsServer)
        {
            Validator.Step();
            Bleedout.Step(dt);
            Actions.UpdateServerSkillRelease();
        }

        if (IsOwner)
            mirror.Step();
        body?.Step(dt);
    }

    private void Ask<T>(NetCall<T> call, T request) where T : struct
    {
        if (IsOwner)
            call.Send(request);
    }

    private void OnHealthChanged(float previous, float current)
    {
        if (previous <= 0f == current <= 0f)
            return;
        Actions.PublishDownedPresentation(IsDowned ? Damage.LastHitSource : Position - Forward);
        if (IsDowned)
            Actions.PublishSkillCancellation();
        else
            Bleedout.Clear();
    }

    private void ShowReviveProtection(double previous, double until)
    {
        if (until <= previous || !IsReviveProtected)
            return;
        var color = Stats.Role.AccentColor.Lighten(0.58f);
        CombatVfx.Ring(PresentationVisual.GroundVfxPosition, color, 1.85f, 0.32f);
        CombatVfx.Burst(PresentationVisual.CenterVfxPosition, color, 8, 1.45f, 0.22f);
    }
}
