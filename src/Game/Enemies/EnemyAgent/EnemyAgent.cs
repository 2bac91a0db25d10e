namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// Every hostile, from a Riftling to a boss: what its chapters share, and the order of one step. It thinks on the host or in a
/// game played alone; on a client its twin <see cref="NetworkEnemyAgent"/> brings what the host decided.
/// </summary>
public sealed partial class EnemyAgent : Component
{
    private const float EliteHealth = 1.22f;
    private const float BulwarkShield = 0.55f;
    private const float FirstSpecialAttack = 1.35f; // seconds after a room specialist appears

    private EnemyVisual? visual;
    private NetworkEnemyAgent? networkEnemy;
    private float health;
    private float maxHealth;
    private float eliteShield;
    private float eliteShieldMax;
    private float stunRemaining;

    // The creator sets these before the first run.
    public TovrinGame? Game { get; set; }
    public bool IsBoss { get; set; }
    public EnemyArchetype Archetype { get; set; }
    public EliteModifier Elite { get; set; }

    /// <summary>Factor on the health and on every damage that the enemy does.</summary>
    public float DifficultyMultiplier { get; set; } = 1f;

    /// <summary>Seconds before the enemy first acts.</summary>
    public float SpawnDelay { get; set; }

    public bool IsElite => Elite != EliteModifier.None;
    public bool IsRoomSpecialist => TovrinGame.IsRoomSpecialist(Archetype);

    public string DisplayName => Archetype switch
    {
        EnemyArchetype.RuneCaster => "RIFTLING RUNESMITH",
        EnemyArchetype.MoonwellCorruptor => "MOONWELL CORRUPTOR",
        EnemyArchetype.VaultCustodian => "VAULT CUSTODIAN",
        EnemyArchetype.TrialChampion => "ASCENDANT CHAMPION",
        EnemyArchetype.SwarmHeart => "SWARM HEART",
        EnemyArchetype.RiftWarden => "VEVI VAVEDI",
        _ => "RIFTLING CHASER",
    };

    // The body and the network twin stand on the same object. Either may be missing.
    private EnemyVisual? Body => visual.Exists() ? visual : null;
    private NetworkEnemyAgent? Twin => networkEnemy.Exists() ? networkEnemy : null;

    /// <summary>This machine is the host of a session.</summary>
    private bool IsHost => Twin is { IsServer: true };

    private float BaseHealth => IsBoss
        ? Archetype == EnemyArchetype.SwarmHeart ? 1140f : 760f
        : Archetype switch
        {
            EnemyArchetype.RuneCaster => 42f,
            EnemyArchetype.MoonwellCorruptor => 300f,
            EnemyArchetype.VaultCustodian => 420f,
            EnemyArchetype.TrialChampion => 480f,
            _ => 55f,
        };

    /// <summary>Height above the enemy's root at which hits show when the body has no surface.</summary>
    private float HitEffectHeight => IsBoss ? 1.45f : IsRoomSpecialist ? 1.05f : 0.78f;

    /// <summary>Where a hit from the source shows its effects.</summary>
    public Vector3 GetHitVfxPosition(Vector3 source)
    {
        var aim = source + Vectors.Up * 0.8f;
        if (Get<Collider>() is { Enabled: true } body)
        {
            var point = body.ClosestPoint(aim);
            if (Vector3.DistanceSquared(point, aim) >= 1e-10f)
                return point;
        }

        return Position + Vectors.Up * HitEffectHeight;
    }

    protected override void FirstRun()
    {
        networkEnemy = Get<NetworkEnemyAgent>();
        visual = Get<EnemyVisual>();
        maxHealth = health = BaseHealth * DifficultyMultiplier * (IsElite ? EliteHealth : 1f);
        maxPoise = poise = BasePoise;
        if (Elite == EliteModifier.Bulwark)
            eliteShieldMax = eliteShield = maxHealth * BulwarkShield;
        if (IsElite)
        {
            specialCooldown = Maths.LerpUnclamped(1.2f, 2.1f, App.Random.NextSingle());
            Add<EliteEnemyAdornment>().Configure(Elite);
        }

        if (IsRoomSpecialist)
            specialCooldown = FirstSpecialAttack;
    }

    protected override void Step(float dt)
    {
        if (IsDying)
            StepBlast(dt);
        if (IsDying || UsesReplicatedAction || !Game.Exists() || IsFightHeld(Game))
            return;

        StepRiftMark(dt);
        StepPoise(dt);
        StepWeakPoint(dt);
        if (StepFinalExecution(dt))
            return;
        StepBossRecovery(dt);

        if (SpawnDelay > 0f)
        {
            SpawnDelay -= dt;
            Body?.SetMoving(false);
            return;
        }

        if (stunRemaining > 0f)
        {
            StepStun(dt);
            return;
        }

        StepTarget(dt);
        if (!combatTarget.Exists())
            return;

        StepCooldowns(dt);
        if (IsBoss && StepBossAction(dt))
            return;
        if (pendingAttack != NetworkEnemyAction.None)
            StepPendingAttack(dt);
        else
            Hunt(combatTarget.Position - Position, dt);
    }

    protected override void Destroyed()
    {
        CancelPendingAttack();
        ReleaseBossWarnings(handoffTargets: false);
        ReleaseRiftMarkVisual();
    }

    /// <summary>Nobody is left to fight, or the run is at a point where nobody fights.</summary>
    private bool IsFightHeld(TovrinGame game)
        => game.IsPaused || game.IsHeroIntroPlaying || game.IsRunOver || game.IsRunComplete
            || (IsHost && !game.HasLivingLocalPartyMember && !HasLivingRemotePlayer());

    private static bool HasLivingRemotePlayer()
    {
        foreach (var player in CoopNetworkPlayer.ActivePlayers)
            if (player.Exists() && !player.IsOwner && player.Health > 0f)
                return true;
        return false;
    }
}
