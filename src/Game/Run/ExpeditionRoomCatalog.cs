namespace Pellwicks.Tovrin.Run;

public enum ExpeditionRoomType { Combat, Recovery, Elite, Treasure, Boss }

/// <param name="Risk">In a few words, for the choice of the route.</param>
/// <param name="CompletionShards">Before the difficulty's factor.</param>
/// <param name="EntryHealing">Part of the full health that the party gets back on entering.</param>
public sealed record ExpeditionRoomDefinition(
    ExpeditionRoomType Type,
    string DisplayName,
    string Description,
    string Risk,
    Color Color,
    int EnemyCountModifier = 0,
    int EliteBonus = 0,
    int CompletionShards = 0,
    float EntryHealing = 0f);

public static class ExpeditionRoomCatalog
{
    /// <summary>Rooms of one expedition. The boss waits in the last.</summary>
    public const int TotalRooms = 5;

    public static IReadOnlyList<ExpeditionRoomDefinition> All { get; } =
    [
        new(ExpeditionRoomType.Combat, "Rift Clash", "균형 잡힌 전투와 봉인 목표", "보통 위험",
            new(0.2f, 0.58f, 0.88f), CompletionShards: 5),
        new(ExpeditionRoomType.Recovery, "Moonwell", "진입 시 파티 체력 35% 회복", "적 감소",
            new(0.2f, 0.82f, 0.62f), EnemyCountModifier: -2, CompletionShards: 3, EntryHealing: 0.35f),
        new(ExpeditionRoomType.Elite, "Ascendant Trial", "강화 개체가 지키는 고위험 방", "높은 위험",
            new(1f, 0.38f, 0.2f), EnemyCountModifier: -1, EliteBonus: 2, CompletionShards: 18),
        new(ExpeditionRoomType.Treasure, "Shard Vault", "균열 봉인 뒤 대량의 파편 획득", "기습 주의",
            new(1f, 0.72f, 0.2f), EnemyCountModifier: -1, CompletionShards: 28),
        new(ExpeditionRoomType.Boss, "Swarm Throne", "군체 심장과의 최종 결전", "보스 · 균열 정화",
            new(1f, 0.16f, 0.42f)),
    ];

    public static ExpeditionRoomDefinition Get(ExpeditionRoomType type) => All[(int)type];

    public static string KoreanName(ExpeditionRoomType type) => type switch
    {
        ExpeditionRoomType.Combat => "균열 격돌",
        ExpeditionRoomType.Recovery => "달샘",
        ExpeditionRoomType.Elite => "승천자의 시험",
        ExpeditionRoomType.Treasure => "파편 금고",
        _ => "군체 왕좌",
    };
}
