namespace Pellwicks.Tovrin.Run;

public enum PellwickCosmeticId { Origin, Radiant, Eclipse }

/// <param name="Cost">Price in banked shards.</param>
/// <param name="RequiredMastery">Mastery level of the role that must be reached first.</param>
public sealed record PellwickCosmeticDefinition(
    PellwickCosmeticId Id,
    string DisplayName,
    string KoreanName,
    string Description,
    int Cost,
    int RequiredMastery);

/// <summary>The palettes that a hero can wear, and how they change its colours.</summary>
public static class PellwickCosmeticCatalog
{
    public static IReadOnlyList<PellwickCosmeticDefinition> All { get; } =
    [
        new(PellwickCosmeticId.Origin, "Origin", "기본", "PELLWICK 고유 색상", Cost: 0, RequiredMastery: 1),
        new(PellwickCosmeticId.Radiant, "Radiant", "광휘", "백금 광휘 팔레트", Cost: 120, RequiredMastery: 2),
        new(PellwickCosmeticId.Eclipse, "Eclipse", "월식", "심연 공명 팔레트", Cost: 300, RequiredMastery: 3),
    ];

    public static PellwickCosmeticDefinition Get(PellwickCosmeticId id) => All[(int)id];

    public static string KoreanName(PellwickCosmeticId id) => Get(id).KoreanName;

    /// <summary>The hero's accent colour in a palette.</summary>
    public static Color Accent(HeroRoleDefinition role, PellwickCosmeticId cosmetic) => cosmetic switch
    {
        PellwickCosmeticId.Radiant => Color.Lerp(role.AccentColor, new(1f, 0.9f, 0.55f), 0.58f),
        PellwickCosmeticId.Eclipse => Color.Lerp(role.AccentColor, new(0.32f, 0.08f, 0.58f), 0.62f),
        _ => role.AccentColor,
    };

    /// <summary>A colour of the hero's body in a palette.</summary>
    public static Color Tint(Color color, HeroRoleDefinition role, PellwickCosmeticId cosmetic)
    {
        if (cosmetic == PellwickCosmeticId.Origin)
            return color;
        var amount = cosmetic == PellwickCosmeticId.Radiant ? 0.3f : 0.38f;
        return Color.Lerp(color, Accent(role, cosmetic), amount).WithAlpha(color.A);
    }
}
