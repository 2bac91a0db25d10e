namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// Every hostile, from a Riftling to a boss: what its chapters share, and the order of one step. It thinks on the host or in a
/// game played alone; on a client its twin <see cref="NetworkEnemyAgent"/> brings what the host decided.
/// </summary>
public sealed partial class EnemyAgent : Component
{
    private const float EliteHealth = 1.22f;
    private const float ElitePoise = 56f;
    private const float CoreHeight = 1.4f; // without a body
    private const float BulwarkShield = 0.55f; // of the health

    // Seconds from its appearance to an enemy's first special attack.
    private const float FirstSpecialistAttack = 1.35f;
    private const float EarliestEliteAttack = 1.2f, LatestEliteAttack = 2.1f;

    private EnemyVisual? visual;
    private NetworkEnemyAgent? networkEnemy;

    public EnemyAgent() => (Targets, Markers, Windup, riftMark) = (new(this), new(this), new(this), new(this));

    // The creator sets these before the first run.
    public TovrinGame? Game { get; set; }
    public EnemyArchetype Archetype { get; set; }
    public EliteModifier Elite { get; set; }

    /// <summary>Factor on the health and on every damage that the enemy does.</summary>
    public float DifficultyMultiplier { get; set; } = 1f;

    /// <summary>Seconds before the enemy first acts.</summary>
    public float SpawnDelay { get; set; }

    public bool IsElite => Elite != EliteModifier.None;
    public EnemyDefinition Kind => EnemyCatalog.Get(Archetype);
    public bool IsBoss => Kind.IsBoss;
    public bool IsRoomSpecialist => Kind.Specialist != null;
    public string DisplayName => Kind.DisplayName;

    /// <summary>What only a boss has, from its first run on.</summary>
    public BossBrain? Boss { get; private set; }

    public AttackMarkers Markers { get; }

    // The body and the network twin stand on the same object. Either may be missing.
    internal EnemyVisual? Body => visual.Exists() ? visual : null;

    /// <summary>The twin while this machine hosts: it publishes what the enemy does.</summary>
    internal NetworkEnemyAgent? HostTwin => networkEnemy is { IsDestroyed: false, IsServer: true } ? networkEnemy : null;

    internal EnemyHealth Health { get; } = new();
    internal EnemyTargets Targets { get; }

    internal Vector3 CoreVfxPosition => Body?.CoreVfxPosition ?? Position + Vectors.Up * CoreHeight;

    /// <summary>Makes the enemy attack this hero for some seconds at least.</summary>
    public void ForceTarget(IPartyMember hero, float duration)
    {
        if (!IsDying && !UsesReplicatedAction)
            Targets.Force(hero, duration);
    }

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

        return Position + Vectors.Up * Kind.HitHeight;
    }

    /// <summary>Gives the enemy the surface on which hits show.</summary>
    internal void AddCollider()
    {
        if (IsBoss || Kind.Hovers)
            Add<SphereCollider>();
        else
            Add<CapsuleCollider>();
    }

    protected override void FirstRun()
    {
        networkEnemy = Get<NetworkEnemyAgent>();
        visual = Get<EnemyVisual>();
        var health = Kind.Health * DifficultyMultiplier * (IsElite ? EliteHealth : 1f);
        Health.Fill(health, withShield: Elite == EliteModifier.Bulwark ? health * BulwarkShield : 0f);
        poise = new(IsElite ? MathF.Max(Kind.Poise, ElitePoise) : Kind.Poise, IsBoss);
        if (Game.Exists())
            spawnNumber = Maths.AddCapped(Game.DefeatedEnemies, Math.Max(Game.Enemies.IndexOf(this), 0));
        if (IsBoss)
            Boss = new(this);
        if (IsElite)
        {
            specialCooldown = Maths.LerpUnclamped(EarliestEliteAttack, LatestEliteAttack, App.Random.NextSingle());
            Add<EliteEnemyAdornment>().Configure(Elite);
        }

        if (IsRoomSpecialist)
            specialCooldown = FirstSpecialistAttack;
    }

    protected override void Step(float dt)
    {
        if (IsDying)
            StepBlast(dt);
        if (IsDying || UsesReplicatedAction || !Game.Exists() || IsFightHeld(Game))
            return;

        riftMark.Step(dt);
        if (poise!.Step(dt))
            Body?.SetBossPoiseBroken(false);
        if (Boss?.StepWindows(dt) == true)
        {
            Body?.SetMoving(false);
        }
        else if (SpawnDelay > 0f)
        {
            SpawnDelay -= dt;
            Body?.SetMoving(false);
        }
        else if (stunRemaining > 0f)
        {
            StepStun(dt);
        }
        else
        {
            StepFight(dt);
        }

        HostTwin?.Actions.PublishDelay();
    }

    protected override void Destroyed() => Markers.Release();

    private void StepFight(float dt)
    {
        Targets.Step(dt);
        if (Targets.Current is not { } target)
            return;

        attackCooldown -= dt;
        specialCooldown -= dt;
        if (Boss?.StepPatterns(dt) == true)
            return;
        if (Windup.IsRunning)
            StepAttack(dt);
        else
            Hunt(target.JudgedPosition - Position, dt);
    }

    /// <summary>The run is at a point where nobody fights, or in a session nobody is left to fight.</summary>
    private bool IsFightHeld(TovrinGame game) => game.IsActionHeld || (HostTwin != null && !game.Party.IsAnyoneStanding);
}
