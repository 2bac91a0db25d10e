/*
 * Holds the fixed numbers and texts of the playable heroes: health, damage, speed, attack, dash
 * and skill times. All lists one definition for each HeroRoleId, in the order of the enum, and Get
 * turns a role into its definition by using its number as the index. Nothing here changes while
 * the game runs.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>The three heroes. The number indexes every table by role, in saves and on the wire too.</summary>
public enum HeroRoleId { Ridu, Zidu, Nox }

/// <summary>What sets one hero apart. Distances are metres, times seconds.</summary>
public sealed record HeroRoleDefinition(
    HeroRoleId Id,
    string DisplayName,
    string CombatFantasy,
    string SkillName,
    string SkillDescription,
    Color AccentColor,
    float MaxHealth,
    float BaseDamage,
    float MoveSpeed,
    float AttackRange,
    float AttackCooldown,
    float DashDistance,
    float DashCooldown,
    float SkillCooldown)
{
    /// <summary>
    /// SkillName holds the English name. An Id without a case here falls back to it, so the text is
    /// never missing.
    /// </summary>
    public string KoreanSkillName => Id switch
    {
        HeroRoleId.Ridu => "월광 난무",
        HeroRoleId.Zidu => "수호 파동",
        HeroRoleId.Nox => "균열 룬",
        _ => SkillName,
    };
}

public static class HeroRoleCatalog
{
    /// <summary>
    /// Entries must stand in the order of HeroRoleId, because Get reads by position and doesn't
    /// compare the Id.
    /// </summary>
    public static IReadOnlyList<HeroRoleDefinition> All { get; } =
    [
        new(HeroRoleId.Ridu, "Ridu",
            "민첩한 근접 전사. 빠른 연속 공격과 대시로 균열을 누빈다.",
            "Moonfall", "주변을 난무해 콤보에 비례한 광역 피해를 준다.",
            new(0.25f, 0.9f, 1f),
            MaxHealth: 100f, BaseDamage: 30f, MoveSpeed: 6.5f, AttackRange: 4.2f, AttackCooldown: 0.38f,
            DashDistance: 4.2f, DashCooldown: 1.6f, SkillCooldown: 4f),
        new(HeroRoleId.Zidu, "Zidu",
            "방패를 든 수호자. 높은 체력으로 전열을 유지한다.",
            "Aegis Pulse", "적을 밀쳐내고 잠시 받는 피해를 줄인다.",
            new(0.95f, 0.63f, 0.2f),
            MaxHealth: 155f, BaseDamage: 38f, MoveSpeed: 5.1f, AttackRange: 4.5f, AttackCooldown: 0.62f,
            DashDistance: 3.1f, DashCooldown: 2.4f, SkillCooldown: 5f),
        new(HeroRoleId.Nox, "Nox",
            "룬을 다루는 제어자. 긴 사거리로 안전하게 균열을 제압한다.",
            "Rift Rune", "가장 가까운 적에게 강력한 룬 투사체를 발사한다.",
            new(0.77f, 0.38f, 1f),
            MaxHealth: 82f, BaseDamage: 25f, MoveSpeed: 5.8f, AttackRange: 7.2f, AttackCooldown: 0.52f,
            DashDistance: 3.6f, DashCooldown: 2f, SkillCooldown: 3f),
    ];

    /// <summary>
    /// Nox is 2 and so gets the third entry. A number outside the list throws.
    /// </summary>
    public static HeroRoleDefinition Get(HeroRoleId id) => All[(int)id];
}
