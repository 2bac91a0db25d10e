/*
 * Lists the achievements that the game knows and cleans up lists of their identifiers. Normalize
 * keeps what IsKnown accepts, so an identifier that isn't in All is dropped there without an
 * error.
 */
namespace Pellwicks.Tovrin.Run;

public readonly record struct PlatformAchievementDefinition(string Id, string EnglishName, string KoreanName);

public static class PlatformAchievementCatalog
{
    public static IReadOnlyList<PlatformAchievementDefinition> All { get; } =
    [
        new("FIRST_EXPEDITION", "First Tovrin", "첫 번째 토브린"),
        new("RIFT_PURIFIED", "Rift Purified", "균열 정화"),
        new("CLEAR_RIDU", "Ridu Ascendant", "루미의 승천"),
        new("CLEAR_ZIDU", "Zidu Ascendant", "브람의 승천"),
        new("CLEAR_NOX", "Nox Ascendant", "녹스의 승천"),
        new("ASCENDANT_CLEAR", "Beyond the Mask", "가면 너머로"),
    ];

    /// <summary>
    /// These strings must match the entries of All letter for letter. A role without a case throws,
    /// rather than earning another hero's achievement.
    /// </summary>
    public static string RoleClear(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => "CLEAR_RIDU",
        HeroRoleId.Zidu => "CLEAR_ZIDU",
        HeroRoleId.Nox => "CLEAR_NOX",
        _ => throw new ArgumentOutOfRangeException(nameof(role), role, "Unknown hero role cannot unlock a Steam achievement."),
    };

    /// <summary>
    /// The comparison is exact, case included; null is never known.
    /// </summary>
    public static bool IsKnown(string? id)
    {
        foreach (var achievement in All)
            if (achievement.Id == id)
                return true;
        return false;
    }

    /// <summary>The known identifiers, each once, in a fixed order.</summary>
    public static string[] Normalize(IEnumerable<string?>? ids)
        => [.. (ids ?? []).Where(IsKnown).Select(static id => id!).Distinct().Order(StringComparer.Ordinal)];
}
