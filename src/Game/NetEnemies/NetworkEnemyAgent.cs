namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>
/// Carries one enemy over the network, beside its agent. On the host it publishes what the agent decides and judges the guests'
/// hits; on a guest it shows what was published, and sends the hits of the own hero. Each family of events has a type of its own.
/// </summary>
public sealed partial class NetworkEnemyAgent : NetworkComponent
{
    private const float LeastDifficulty = 0.25f, MostDifficulty = 5f;
    private const float LongestSpawnDelay = 5f;
    private const float StandingHeight = 1f;
    private const float ShortestRiftMark = 0.05f, LongestRiftMark = 8f;
    private const float ShortestDeath = 0.1f;
    private const float DeathGrace = 0.2f; // for guests whose news of it came late; the body is gone from sight by then
    private const float WalkingSpeed = 0.12f; // slower than this a replica is shown standing
    private const float JumpDistance = 1f; // only a charge moves an enemy so far in one frame

    public static readonly NetworkTemplate Template = new("Networking/NetworkEnemy", static built =>
    {
        built.Add<EnemyAgent>();
        built.Add<EnemyVisual>();
        built.Add<NetworkEnemyAgent>();
        built.Add<TovrinNetworkTransform>();
    });

    private readonly RemoteRunes remoteRunes;
    private readonly HitNumbers hitNumbers;
    private readonly NetCall<DamageRequest> requestDamageRpc;
    private readonly NetCall<ConsumeRiftMarkRequest> requestConsumeRiftMarkRpc;
    private readonly NetCall<KnockbackRequest> requestKnockbackRpc;
    private Vector3 lastVisualPosition;
    private int lastPublishedRiftMarkRevision;

    public NetworkEnemyAgent()
    {
        (Actions, RemoteAction) = (new(this), new(this));
        (Runes, remoteRunes, RuneReactions, Volleys) = (new(this), new(this), new(this), new(this));
        (Validator, Hits, Synergy) = (new(this), new(this), new(this));
        (Boss, Counters, hitNumbers) = (new(this), new(this), new(this));

        PresentRuneProjectileSpawnRpc = HostToClients<NetworkRuneProjectileState>(remoteRunes.OnSpawnCall);
        PresentRuneProjectileResolutionRpc = HostToClients<NetworkRuneProjectileState>(remoteRunes.OnResolutionCall);
        requestDamageRpc = AnyoneToHost<DamageRequest>(Validator.OnDamageRequest);
        PresentBasicAttackHitRpc = HostToClients<NetworkBasicAttackHitState>(Hits.PresentBasicAttackHit);
        requestConsumeRiftMarkRpc = AnyoneToHost<ConsumeRiftMarkRequest>(Validator.OnConsumeRiftMarkRequest);
        requestKnockbackRpc = AnyoneToHost<KnockbackRequest>(Validator.OnKnockbackRequest, NetDelivery.Unreliable);
    }

    /// <summary>The living boss that this machine hosts, from its first run on.</summary>
    public static NetworkEnemyAgent? ServerBoss
    {
        get
        {
            if (App.Current.Scene.First<TovrinGame>() is { } game)
                foreach (var enemy in game.Enemies)
                    if (enemy.Exists() && enemy is { IsBoss: true, HostTwin: { } twin })
                        return twin;
            return null;
        }
    }

    public Variables Replicated { get; } = new();

    /// <summary>The enemy itself, from the spawn on.</summary>
    public EnemyAgent Agent { get; private set; } = null!;

    public ActionPublisher Actions { get; }
    public RemoteAction RemoteAction { get; }
    public RuneSlots Runes { get; }
    public VolleyAwards Volleys { get; }
    public HitEvents Hits { get; }
    public RoleSynergy Synergy { get; }
    public BossStates Boss { get; }
    public EnemyCounters Counters { get; }

    public bool IsBossEnemy => Replicated.Boss.Value;
    public float ReplicatedHealthFraction => Maths.Clamp01(Replicated.HealthFraction.Value);
    public float ReplicatedPoiseFraction => Maths.Clamp01(Replicated.PoiseFraction.Value);
    public float ReplicatedShieldFraction => Maths.Clamp01(Replicated.ShieldFraction.Value);
    public int ReplicatedBossPhase => Math.Clamp(Replicated.BossPhase.Value, 1, BossBrain.LastPhase);
    public bool ReplicatedDying => Replicated.Death.Value.IsDying;

    public float ReplicatedRiftMarkRemaining
        => Replicated.RiftMark.Value is { Active: true } mark ? RemainingOf(mark.Duration, mark.ServerStartTime) : 0f;

    internal HitValidator Validator { get; }
    internal BossRuneReactions RuneReactions { get; }
    internal NetCall<NetworkRuneProjectileState> PresentRuneProjectileSpawnRpc { get; }
    internal NetCall<NetworkRuneProjectileState> PresentRuneProjectileResolutionRpc { get; }
    internal NetCall<NetworkBasicAttackHitState> PresentBasicAttackHitRpc { get; }
    internal ulong LocalClientId => Manager!.LocalClientId;

    private PlayerHero LocalHero => Agent.Game!.Player;

    /// <summary>Puts the enemy into the session. Only the host can.</summary>
    public void ConfigureAndSpawn(
        TovrinGame? game, Vector3 position, EnemyArchetype type, float delay, EliteModifier modifier, float multiplier)
    {
        if (Manager is not { IsHost: true })
            return;
        Position = position.WithY(StandingHeight);
        Get<EnemyAgent>()!.Game = game;
        Replicated.Archetype.Value = (int)type;
        Replicated.Elite.Value = (int)modifier;
        Replicated.Boss.Value = EnemyCatalog.Get(type).IsBoss;
        Replicated.Difficulty.Value = Math.Clamp(multiplier, LeastDifficulty, MostDifficulty);
        Replicated.SpawnDelay.Value = Math.Clamp(delay, 0f, LongestSpawnDelay);
        NetworkObject!.Spawn();
    }

    /// <summary>On a guest: asks the host for a hit of the own hero.</summary>
    public void RouteDamage(float damage, NetworkDamageKind kind, int hitIndex, Vector3 effectOrigin, int? attackNumber = null)
        => Request(new DamageRequest
        {
            RequestedDamage = MathF.Max(damage, 0f),
            RequestedKind = (byte)kind,
            Sequence = attackNumber ?? (NetworkCombatRules.IsSkill(kind) ? LocalHero.SkillsUsed : LocalHero.AttacksUsed),
            HitIndex = byte.CreateSaturating(hitIndex),
            AttackOrigin = LocalHero.Position,
            EffectOrigin = Maths.IsFinite(effectOrigin) ? effectOrigin : LocalHero.Position,
            ClaimedServerTime = ServerTime,
        });

    public void RouteConsumeRiftMark(float bonusDamage) => Request(new ConsumeRiftMarkRequest
    {
        BonusDamage = MathF.Max(bonusDamage, 0f), AttackOrigin = LocalHero.Position, ClaimedServerTime = ServerTime,
    });

    public void RouteKnockback(Vector3 origin, float force) => Request(new KnockbackRequest
    {
        Origin = origin, Force = Math.Clamp(force, 0f, HitValidator.MostKnockback), ClaimedServerTime = ServerTime,
    });

    public void Request(DamageRequest request) => Send(requestDamageRpc, request);

    public void Request(ConsumeRiftMarkRequest request) => Send(requestConsumeRiftMarkRpc, request);

    public void Request(KnockbackRequest request) => Send(requestKnockbackRpc, request);

    /// <summary>On the host: the boss fight as a successor needs it. Not valid for any other enemy.</summary>
    public NetworkBossRuneMigrationState CaptureBossRuneMigrationState() => BossMigration.Capture(this);

    /// <summary>On a new host: goes on with a fight that was captured some seconds ago.</summary>
    /// <returns>How many runes fly again.</returns>
    public int RestoreBossRuneMigrationState(in NetworkBossRuneMigrationState migration, float migrationElapsed)
        => BossMigration.Restore(this, migration, MathF.Max(migrationElapsed, 0f));

    /// <summary>Publishes the killing blow, and takes the enemy out of the session after the delay.</summary>
    internal void BeginServerDefeat(float delay, Vector3 direction, Vector3 contactPoint, EnemySurfaceType surface)
    {
        var duration = MathF.Max(delay, ShortestDeath);
        Replicated.Death.Value = new()
        {
            IsDying = true, Direction = HitDirection(direction), ContactPoint = contactPoint, Surface = surface, Duration = duration,
            Sequence = 1,
        };
        CallLater(NetworkObject!.Despawn, duration + DeathGrace);
    }

    /// <summary>The enemy has charged: the guests' replicas must not glide after it.</summary>
    internal void PublishJump() => Get<NetworkTransform>()?.Teleport(Position, Rotation);

    internal void SynchronizeAuthoritativeRiftMark()
    {
        if (Agent.AuthoritativeRiftMarkRevision == lastPublishedRiftMarkRevision)
            return;
        lastPublishedRiftMarkRevision = Agent.AuthoritativeRiftMarkRevision;
        var isMarked = Agent.IsRiftMarked;
        Replicated.RiftMark.Value = new()
        {
            Active = isMarked,
            Duration = isMarked ? Math.Clamp(Agent.RiftMarkRemaining, ShortestRiftMark, LongestRiftMark) : 0f,
            ServerStartTime = ServerTime,
            Sequence = Replicated.RiftMark.Value.Sequence + 1,
        };
    }

    internal void PublishVitals()
    {
        Replicated.HealthFraction.Value = Agent.AuthoritativeHealthFraction;
        Replicated.PoiseFraction.Value = Agent.AuthoritativePoiseFraction;
        Replicated.ShieldFraction.Value = Agent.AuthoritativeShieldFraction;
        Replicated.BossPhase.Value = Agent.AuthoritativeBossPhase;
    }

    internal float RemainingOf(float duration, double serverStartTime) => MathF.Max(duration - AgeOf(serverStartTime), 0f);

    /// <summary>Over the ground and one long. A hit from straight above pushes the enemy backwards.</summary>
    internal Vector3 HitDirection(Vector3 direction) => direction.FlatDirection(-Forward);

    /// <summary>A player's hero as it is shown here: for this machine's player the hero itself, not its twin.</summary>
    internal IPartyMember? FindActionTargetPlayer(ulong clientId)
        => Agent.Game.Exists() && CoopNetworkPlayer.OfClient(clientId) is { } player ? Agent.Game.Party.MemberOf(player) : null;

    protected override void Spawned()
    {
        ApplyConfiguration();
        Synergy.Begin();
        if (IsServer)
        {
            Validator.RecordPosition();
            PublishVitals();
            return;
        }

        // What is replayed, or arrives in this frame, needs the body.
        Agent.RunFirst();
        Agent.Body?.RunFirst();
        lastVisualPosition = Position;
        if (Agent.IsRoomSpecialist)
            EnemyCounters.Shared.RemoteSpecialistInitialConfigurationMask |= 1 << (int)Agent.Archetype;
        if (Agent.Game.Exists() && Agent.Game.Party.OwnTwin == null) // this player comes after the enemy
            Agent.Body?.EndArrival();
        else if (Agent.Game.Exists() && (Agent.IsRoomSpecialist || Agent is { IsBoss: true, Archetype: EnemyArchetype.RiftWarden }))
            Agent.Game.PlayReplicatedBossArrival(Agent.Archetype, Position);
        hitNumbers.Follow(); // the first hit may come before the first step
        Subscribe();
        Replay();
    }

    protected override void Step(float dt)
    {
        if (!IsSpawned || IsServer)
            return;
        var moved = Vector3.Distance(Position, lastVisualPosition);
        if (moved > JumpDistance)
            Agent.Body?.ShowRush(lastVisualPosition);
        Agent.Body?.SetMoving(moved > WalkingSpeed * dt && !Agent.IsTelegraphingAttack);
        lastVisualPosition = Position;
        RemoteAction.Step();
        hitNumbers.Follow();
    }

    // After every step, so that what the heroes did to the enemy in this frame leaves with this frame's messages.
    protected override void LateStep(float dt)
    {
        if (!IsServer)
            return;
        Validator.RecordPosition();
        PublishVitals();
        SynchronizeAuthoritativeRiftMark();
    }

    protected override void Despawned()
    {
        EnemyCounters.Shared.Finish(Counters);
        if (!IsServer)
            EnemyProjectile.ReleaseReplicatedVisuals(NetworkObjectId);
        if (Agent.Game.Exists())
            Agent.Game.Enemies.Remove(Agent);
    }

    private void ApplyConfiguration()
    {
        Agent = Get<EnemyAgent>()!;
        if (!Agent.Game.Exists())
            Agent.Game = Scene.First<TovrinGame>();
        Agent.Archetype = Maths.ClampTo<EnemyArchetype>(Replicated.Archetype.Value);
        Agent.Elite = Maths.ClampTo<EliteModifier>(Replicated.Elite.Value);
        Agent.DifficultyMultiplier = Replicated.Difficulty.Value;
        Agent.SpawnDelay = Replicated.SpawnDelay.Value;
        Owner.LocalScale = new(Agent.Kind.Size);
        Owner.Name = Agent.IsBoss ? $"Network {Agent.DisplayName} Boss" : $"Network {Agent.Archetype}";
        Agent.AddCollider();
        Agent.Game?.Enemies.Add(Agent);
    }

    /// <summary>The host shows its events as it publishes them, so only a guest listens. The synergy listens on both.</summary>
    private void Subscribe()
    {
        Replicated.Death.Changed += OnDeathChanged;
        Replicated.Action.Changed += (_, action) => RemoteAction.PresentRemoteAction(action);
        Replicated.RuneProjectiles.Changed += (_, batch) => remoteRunes.OnRuneProjectilesChanged(batch);
        Replicated.Hit.Changed += (_, hit) => hitNumbers.Show(hit);
        Replicated.Hit.Changed += Hits.OnHitChanged;
        Replicated.RoleSkillHit.Changed += (_, hit) => Hits.PresentRoleSkillHit(hit);
        Replicated.RiftMark.Changed += OnRiftMarkChanged;
        Replicated.BossPhase.Changed += Boss.OnBossPhaseChanged;
        Replicated.WeakPoint.Changed += Boss.OnWeakPointChanged;
        Replicated.TrinityClear.Changed += Volleys.OnTrinityClearChanged;
        Replicated.TrinityBreak.Changed += Volleys.OnTrinityBreakChanged;
        Replicated.BossRuneAdapt.Changed += Volleys.OnBossRuneAdaptChanged;
        Replicated.BossRecoveryPacing.Changed += Boss.OnBossRecoveryPacingChanged;
        Replicated.FinalExecution.Changed += Boss.OnFinalExecutionChanged;
    }

    /// <summary>Shows a late joiner what was published before it came. Each presenter skips what never happened, or is too old.</summary>
    private void Replay()
    {
        RemoteAction.PresentRemoteAction(Replicated.Action.Value);
        remoteRunes.RestoreRuneProjectilesOnNetworkSpawn(Replicated.RuneProjectiles.Value);
        OnDeathChanged(default, Replicated.Death.Value);
        Hits.PresentRoleSkillHit(Replicated.RoleSkillHit.Value);
        OnRiftMarkChanged(default, Replicated.RiftMark.Value);
        Hits.PresentBasicAttackHit(Replicated.BasicAttackHit.Value);
        if (Replicated.WeakPoint.Value.Active)
            Boss.OnWeakPointChanged(default, Replicated.WeakPoint.Value);
        Synergy.OnRoleSynergyChanged(default, Replicated.RoleSynergy.Value);
        Synergy.OnRoleSynergyChargeChanged(default, Replicated.RoleSynergyCharge.Value);
        Volleys.OnTrinityClearChanged(default, Replicated.TrinityClear.Value);
        Volleys.OnTrinityBreakChanged(default, Replicated.TrinityBreak.Value);
        Volleys.OnBossRuneAdaptChanged(default, Replicated.BossRuneAdapt.Value);
        Boss.OnBossRecoveryPacingChanged(default, Replicated.BossRecoveryPacing.Value);
        Boss.OnFinalExecutionChanged(default, Replicated.FinalExecution.Value);
    }

    private static void Send<T>(NetCall<T> call, T request) where T : struct
    {
        EnemyCounters.Shared.HitsSent++;
        call.Send(request);
    }

    private void OnRiftMarkChanged(NetworkRiftMarkState previous, NetworkRiftMarkState mark)
    {
        if (mark.Sequence <= previous.Sequence)
            return;
        if (mark.Active)
            Agent.PresentReplicatedRiftMark(mark.Duration, AgeOf(mark.ServerStartTime));
        else
            Agent.ClearReplicatedRiftMark();
    }

    private void OnDeathChanged(NetworkEnemyDeathState previous, NetworkEnemyDeathState death)
    {
        if (previous.IsDying || !death.IsDying)
            return;
        EnemyCounters.Shared.RemoteDeathsReceived++;
        Run(PresentRemoteDeath(death));
    }

    private IEnumerator<Wait> PresentRemoteDeath(NetworkEnemyDeathState death)
    {
        yield return Wait.NextFrame; // the killing blow, which came with the same message, is shown first
        if (Agent.Game.Exists())
        {
            Agent.Game.Enemies.Remove(Agent); // as on the host, or the body would keep its bar and count as an enemy
            Agent.Game.PresentDefeat(Agent, byFinalExecution: Replicated.FinalExecution.Value.Completed);
        }

        Agent.BeginNetworkDefeat(death.Direction, death.Surface, death.Duration);
    }
}
