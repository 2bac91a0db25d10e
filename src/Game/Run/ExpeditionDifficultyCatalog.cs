namespace Pellwicks.Tovrin.Run;

public enum ExpeditionDifficultyId { Story, Standard, Ascendant }

/// <param name="EnemyPower">Factor on the strength of enemies and hazards.</param>
/// <param name="WaveOneElites">Elites in the first two rooms.</param>
/// <param name="WaveTwoElites">Elites from the third room on.</param>
/// <param name="ObjectivePressure">Factor on how fast a goal slips away.</param>
public sealed record ExpeditionDifficultyDefinition(
    ExpeditionDifficultyId Id,
    string DisplayName,
    string Description,
    float EnemyPower,
    int ExtraEnemies,
    int WaveOneElites,
    int WaveTwoElites,
    float RewardMultiplier,
    float ObjectivePressure,
    int ExtraBossMinions,
    Color Color);

public static class ExpeditionDifficultyCatalog
{
    public static IReadOnlyList<ExpeditionDifficultyDefinition> All { get; } =
    [
        //                                                                         power  more  elites  reward  pressure  minions
        new(ExpeditionDifficultyId.Story, "Story", "전투 학습 · 낮은 압박",          0.82f,  -1,  0, 1,  0.85f,   0.7f,  0, new(0.28f, 0.72f, 0.58f)),
        new(ExpeditionDifficultyId.Standard, "Standard", "기본 원정 · 균형 난이도",     1f,   0,  1, 3,     1f,     1f,  0, new(0.24f, 0.58f, 0.9f)),
        new(ExpeditionDifficultyId.Ascendant, "Ascendant", "고위험 · 높은 보상",    1.32f,   2,  2, 4,   1.5f,  1.35f,  1, new(0.82f, 0.3f, 1f)),
    ];

    /// <summary>The nearest definition, for numbers from saves and from the network too.</summary>
    public static ExpeditionDifficultyDefinition Get(ExpeditionDifficultyId id) => All[Math.Clamp((int)id, 0, All.Count - 1)];

    public static string KoreanName(ExpeditionDifficultyId id) => id switch
    {
        ExpeditionDifficultyId.Story => "스토리",
        ExpeditionDifficultyId.Ascendant => "승천자",
        _ => "표준",
    };
}
