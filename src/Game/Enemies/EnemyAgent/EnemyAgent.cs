namespace Pellwicks.Tovrin.Enemies;

/// <summary>
/// Every hostile, from a Riftling to a boss: what its chapters share. It thinks on the host or in a game played alone; on a
/// client its twin <see cref="NetworkEnemyAgent"/> brings what the host decided.
/// </summary>
public sealed partial class EnemyAgent : Component
{
    private const float EliteHealth = 1.22f;
    private const float BulwarkShield = 0.55f;

    private float health;
    private float maxHealth;
    private float poise;
    private float maxPoise;
    private float eliteShield;
    private float eliteShieldMax;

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

    public string EliteName => Elite switch
    {
        EliteModifier.Charger => "RUSHBOUND",
        EliteModifier.Bulwark => "AEGIS-BORN",
        EliteModifier.Volatile => "RIFT-BLOATED",
        _ => "",
    };

    /// <summary>The name of a room specialist's second phase.</summary>
    public string SpecialistPhaseName => Archetype switch
    {
        EnemyArchetype.MoonwellCorruptor => "OVERFLOW",
        EnemyArchetype.VaultCustodian => "FORTRESS RAGE",
        EnemyArchetype.TrialChampion => "ASCENDANT TEMPO",
        _ => "",
    };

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

    private float BasePoise => IsBoss
        ? 180f
        : Archetype switch
        {
            EnemyArchetype.MoonwellCorruptor => 78f,
            EnemyArchetype.VaultCustodian => 105f,
            EnemyArchetype.TrialChampion => 92f,
            _ => IsElite ? 56f : 36f,
        };

    /// <summary>Height above the enemy's root at which hits show when the body has no surface.</summary>
    private float HitEffectHeight => IsBoss ? 1.45f : IsRoomSpecialist ? 1.05f : 0.78f;

    protected override void FirstRun()
    {
        maxHealth = health = BaseHealth * DifficultyMultiplier * (IsElite ? EliteHealth : 1f);
        maxPoise = poise = BasePoise;
        if (Elite == EliteModifier.Bulwark)
            eliteShieldMax = eliteShield = maxHealth * BulwarkShield;
    }

    /// <summary>Where a hit from the source shows its effects.</summary>
    public Vector3 GetHitVfxPosition(Vector3 source) => Position + Vectors.Up * HitEffectHeight;
}
