namespace Pellwicks.Tovrin.Enemies;

/// <summary>The kinds of enemies. The number indexes the catalog, and goes over the network.</summary>
public enum EnemyArchetype { Chaser, RuneCaster, MoonwellCorruptor, VaultCustodian, TrialChampion, SwarmHeart, RiftWarden }

public enum EliteModifier { None, Charger, Bulwark, Volatile }

/// <summary>What a hit sounds and looks like. Automatic means the body's own.</summary>
public enum EnemySurfaceType : byte { Automatic, Flesh, Armor, Stone, Rift, Shield }

/// <summary>What sets one kind of enemy apart, before difficulty and elite modifiers. Distances are metres.</summary>
/// <param name="KoreanName">Null for those whose name no player reads.</param>
/// <param name="Name">Of its object in the scene.</param>
/// <param name="Speed">Metres each second.</param>
/// <param name="Range">It stops walking this close to its target.</param>
/// <param name="Separation">How far it keeps from other enemies.</param>
/// <param name="Formation">How far from its target it looks for its own place in the ring.</param>
/// <param name="HitHeight">Where hits show above its root when the body has no surface.</param>
/// <param name="Size">Of the whole enemy, its surface for hits included.</param>
/// <param name="BodyScale">Of the body alone, on top of that.</param>
/// <param name="Footprint">Width and depth of the shadow under its feet. Bosses have none.</param>
/// <param name="SpawnColor">Of the warning where it appears.</param>
/// <param name="BodyColor">The body takes a little of it, and glows in it.</param>
/// <param name="Attack">What it does again and again. None for whoever has only the special attack.</param>
/// <param name="SpecialRange">The farthest target for its special attack.</param>
/// <param name="EnragedSpeed">Factor on the speed in its second phase.</param>
/// <param name="Specialist">What only the ruler of a special room has.</param>
public sealed record EnemyDefinition(
    EnemyArchetype Archetype,
    string DisplayName,
    string? KoreanName,
    string Name,
    float Health,
    float Poise,
    float Speed,
    float Range,
    float Separation,
    float Formation,
    float HitHeight,
    float Size,
    Vector3 BodyScale,
    Vector2 Footprint,
    Color SpawnColor,
    Color BodyColor,
    EnemySurfaceType Surface,
    bool IsBoss = false,
    bool Hovers = false,
    NetworkEnemyAction Attack = NetworkEnemyAction.Melee,
    NetworkEnemyAction SpecialAttack = NetworkEnemyAction.None,
    float SpecialRange = 0f,
    float EnragedSpeed = 1f,
    RoomSpecialistDefinition? Specialist = null);

/// <summary>How the ruler of a special room comes, changes and goes, and what it leaves to the party.</summary>
/// <param name="Blessing">The first that its relic offers.</param>
public sealed record RoomSpecialistDefinition(
    ExpeditionRoomType Room,
    SpecialistMoment Arrival,
    SpecialistMoment SecondPhase,
    SpecialistMoment Purification,
    PurificationRunes Runes,
    string RelicName,
    Color RelicColor,
    BlessingId Blessing);

/// <param name="Radius">Metres that its effect fills.</param>
public readonly record struct SpecialistMoment(string Title, Color Color, float Radius, int Sparks = 0);

public static class EnemyCatalog
{
    public static IReadOnlyList<EnemyDefinition> All { get; } =
    [
        new(EnemyArchetype.Chaser, "RIFTLING CHASER", null, "Riftling Chaser",
            Health: 55f, Poise: 36f, Speed: 1.7f, Range: 2.2f, Separation: 1.05f, Formation: 1.65f, HitHeight: 0.78f,
            Size: 1f, BodyScale: new(0.94f, 1.06f, 0.94f), Footprint: new(0.82f, 0.66f),
            SpawnColor: new(0.72f, 0.35f, 1f), BodyColor: new(0.88f, 0.12f, 0.3f), EnemySurfaceType.Flesh),
        new(EnemyArchetype.RuneCaster, "RIFTLING RUNESMITH", null, "Riftling Rune Caster",
            Health: 42f, Poise: 36f, Speed: 1.35f, Range: 6.2f, Separation: 1.28f, Formation: 6.35f, HitHeight: 0.78f,
            Size: 0.82f, BodyScale: new(0.82f, 1.04f, 0.82f), Footprint: new(0.96f, 0.86f),
            SpawnColor: new(1f, 0.38f, 0.7f), BodyColor: new(0.18f, 0.58f, 1f), EnemySurfaceType.Rift, Hovers: true,
            Attack: NetworkEnemyAction.Rune),
        new(EnemyArchetype.MoonwellCorruptor, "MOONWELL CORRUPTOR", "달샘 오염자", "Moonwell Corruptor Mini-Boss",
            Health: 300f, Poise: 78f, Speed: 1.05f, Range: 7f, Separation: 1.4f, Formation: 6.8f, HitHeight: 1.05f,
            Size: 1.25f, BodyScale: new(1.08f, 1.12f, 1.08f), Footprint: new(1.14f, 1f),
            SpawnColor: new(0.12f, 0.9f, 0.5f), BodyColor: new(0.08f, 0.78f, 0.44f), EnemySurfaceType.Rift, Hovers: true,
            Attack: NetworkEnemyAction.None, SpecialAttack: NetworkEnemyAction.CorruptPool, SpecialRange: 9f,
            Specialist: new(ExpeditionRoomType.Recovery,
                Arrival: new("달샘 오염자 // 샘이 뒤틀립니다", new(0.28f, 1f, 0.65f), Radius: 2.5f, Sparks: 11),
                SecondPhase: new("달샘 범람 // 오염 지대가 확장됩니다", new(0.3f, 1f, 0.68f), Radius: 3.7f),
                Purification: new("달샘 정화 // 신록의 인장", new(0.32f, 1f, 0.72f), Radius: 2.8f, Sparks: 13),
                Runes: new(new(0.24f, 1f, 0.7f), 10, 1.48f, new(0.46f, 0.025f, 0.09f), 3, new(0.11f, 0.58f, 0.11f), Tilt: 20f),
                RelicName: "VERDANT SIGIL", RelicColor: new(0.26f, 1f, 0.62f), BlessingId.VitalWeave)),
        new(EnemyArchetype.VaultCustodian, "VAULT CUSTODIAN", "금고 수호자", "Vault Custodian Mini-Boss",
            Health: 420f, Poise: 105f, Speed: 1.15f, Range: 2.65f, Separation: 1.4f, Formation: 2.35f, HitHeight: 1.05f,
            Size: 1.42f, BodyScale: new(1.16f, 1.04f, 1.16f), Footprint: new(1.12f, 0.94f),
            SpawnColor: new(1f, 0.68f, 0.16f), BodyColor: new(0.82f, 0.61f, 0.26f), EnemySurfaceType.Stone,
            SpecialAttack: NetworkEnemyAction.VaultSlam, SpecialRange: 4.2f, EnragedSpeed: 1.18f,
            Specialist: new(ExpeditionRoomType.Treasure,
                Arrival: new("금고 수호자 // 보물이 봉인됩니다", new(1f, 0.76f, 0.28f), Radius: 2.5f, Sparks: 14),
                SecondPhase: new("요새의 분노 // 강타 범위가 넓어집니다", new(1f, 0.78f, 0.24f), Radius: 4.4f),
                Purification: new("금고 개방 // 금고핵 프리즘", new(1f, 0.8f, 0.3f), Radius: 3.25f, Sparks: 16),
                Runes: new(new(1f, 0.76f, 0.24f), 8, 1.65f, new(0.46f, 0.025f, 0.09f), 4, new(0.11f, 0.58f, 0.11f), Tilt: 20f),
                RelicName: "VAULTHEART PRISM", RelicColor: new(1f, 0.76f, 0.2f), BlessingId.RiftEdge)),
        new(EnemyArchetype.TrialChampion, "ASCENDANT CHAMPION", "승천의 투사", "Ascendant Champion Mini-Boss",
            Health: 480f, Poise: 92f, Speed: 1.5f, Range: 2.8f, Separation: 1.4f, Formation: 2.35f, HitHeight: 1.05f,
            Size: 1.25f, BodyScale: new(1.08f, 1.14f, 1.08f), Footprint: new(1.04f, 0.86f),
            SpawnColor: new(1f, 0.24f, 0.12f), BodyColor: new(1f, 0.28f, 0.08f), EnemySurfaceType.Armor,
            SpecialAttack: NetworkEnemyAction.ChampionCross, SpecialRange: 8f, EnragedSpeed: 1.18f,
            Specialist: new(ExpeditionRoomType.Elite,
                Arrival: new("승천의 투사 // 시련이 시작됩니다", new(1f, 0.38f, 0.2f), Radius: 3.2f, Sparks: 11),
                SecondPhase: new("승천의 박자 // 칼날이 빨라집니다", new(1f, 0.36f, 0.16f), Radius: 3.7f),
                Purification: new("승천자 격파 // 승천의 문장", new(1f, 0.42f, 0.22f), Radius: 2.8f, Sparks: 13),
                Runes: new(new(1f, 0.34f, 0.18f), 6, 1.48f, new(0.72f, 0.025f, 0.085f), 3, new(0.08f, 0.9f, 0.1f), Tilt: 38f),
                RelicName: "ASCENDANT CREST", RelicColor: new(1f, 0.32f, 0.14f), BlessingId.Windstep)),
        new(EnemyArchetype.SwarmHeart, "SWARM HEART", "군체 심장", "Swarm Heart Boss",
            Health: 1140f, Poise: 180f, Speed: 1.25f, Range: 3.2f, Separation: 0f, Formation: 0f, HitHeight: 1.45f,
            Size: 1.65f, BodyScale: new(1.08f, 1.08f, 1.08f), Footprint: default,
            SpawnColor: new(1f, 0.18f, 0.45f), BodyColor: new(0.86f, 0.08f, 0.3f), EnemySurfaceType.Rift, IsBoss: true),
        new(EnemyArchetype.RiftWarden, "VEVI VAVEDI", "균열 수호자", "Vevi Vavedi Boss",
            Health: 760f, Poise: 180f, Speed: 1.25f, Range: 3.2f, Separation: 0f, Formation: 0f, HitHeight: 1.45f,
            Size: 1.65f, BodyScale: new(1.04f, 1.12f, 1.04f), Footprint: default,
            SpawnColor: new(0.12f, 0.72f, 1f), BodyColor: new(0.12f, 0.72f, 1f), EnemySurfaceType.Rift, IsBoss: true),
    ];

    public static EnemyDefinition Get(EnemyArchetype archetype) => All[(int)archetype];

    /// <summary>The ruler of a special room. Other rooms have none.</summary>
    public static EnemyDefinition? SpecialistOf(ExpeditionRoomType room)
    {
        foreach (var enemy in All)
            if (enemy.Specialist?.Room == room)
                return enemy;
        return null;
    }
}
