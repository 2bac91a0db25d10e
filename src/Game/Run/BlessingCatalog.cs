/*
 * Holds the blessings a hero can collect and draws the offers a hero chooses from. Get turns an id
 * into its definition by position, so the enum and the All list must keep the same order.
 * RollOffers does the drawing: it first gathers what the hero may still take, then picks by rarity
 * weight without putting a pick back. RollSoloOffers-style choice between mastery and no mastery
 * is made by the requireMetaUnlock flag, which the two shorter entry points set.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>Four blessings for every hero, then four each for Ridu, Zidu and Nox.</summary>
public enum BlessingId
{
    /// <summary>
    /// The numeric value of an id is its index in BlessingCatalog.All: RiftEdge is 0 and VoidScript
    /// 15. A new id needs its definition at the same place in that list, or Get hands out the wrong
    /// blessing.
    /// </summary>
    RiftEdge, Windstep, VitalWeave, ResonantCore,
    TwinEdge, MoonVeil, RiftStep, MoonfallCrown,
    ShieldBash, IronMarch, Fortify, AegisCovenant,
    RuneFocus, PhaseWalk, ManaVeil, VoidScript,
}

public enum BlessingRarity { Common, Rare, Epic }

/// <param name="MaxStacks">How often one hero can take it.</param>
/// <param name="RequiredRole">The only hero that can take it, or null.</param>
public sealed record BlessingDefinition(
    BlessingId Id,
    string DisplayName,
    string KoreanName,
    string Description,
    BlessingRarity Rarity,
    int MaxStacks,
    HeroRoleId? RequiredRole = null)
{
    public Color RarityColor => Rarity switch
    {
        BlessingRarity.Rare => new(0.18f, 0.58f, 0.92f),
        BlessingRarity.Epic => new(0.72f, 0.3f, 1f),
        _ => new(0.28f, 0.62f, 0.48f),
    };

    private string RarityName => Rarity switch
    {
        BlessingRarity.Rare => "희귀",
        BlessingRarity.Epic => "영웅",
        _ => "일반",
    };

    /// <summary>
    /// A null RequiredRole passes for any role, which is how the first four blessings reach all
    /// heroes.
    /// </summary>
    public bool IsCompatible(HeroRoleId role) => RequiredRole == null || RequiredRole == role;

    /// <summary>The text of the blessing's card for a hero that owns so many stacks.</summary>
    public string Label(int ownedStacks) => $"{RarityName}\n{KoreanName}  ·  {ownedStacks + 1}/{MaxStacks}중첩\n\n{Description}";
}

public static class BlessingCatalog
{
    /// <summary>
    /// Must follow the order of BlessingId, since Get indexes it by the id's number. The order also
    /// decides which blessing a given random draw lands on, so machines that roll together need the
    /// same list.
    /// </summary>
    public static IReadOnlyList<BlessingDefinition> All { get; } =
    [
        new(BlessingId.RiftEdge, "Rift Edge", "균열 칼날", "모든 공격 피해 +20%", BlessingRarity.Common, 3),
        new(BlessingId.Windstep, "Windstep", "바람걸음", "이동 속도 +0.8, 대시 재사용 -8%", BlessingRarity.Common, 3),
        new(BlessingId.VitalWeave, "Vital Weave", "생명 직조", "최대 체력 +25, 현재 체력 +25(다운 중 제외)", BlessingRarity.Common, 3),
        new(BlessingId.ResonantCore, "Resonant Core", "공명 핵", "역할 스킬 재사용 -15%", BlessingRarity.Rare, 2),
        new(BlessingId.TwinEdge, "Twin Edge", "쌍날", "Ridu 콤보 단계당 피해 보너스 +8%", BlessingRarity.Common, 3, HeroRoleId.Ridu),
        new(BlessingId.MoonVeil, "Moon Veil", "달빛 장막", "Ridu 콤보 유지 시간 +0.35초", BlessingRarity.Rare, 2, HeroRoleId.Ridu),
        new(BlessingId.RiftStep, "Rift Step", "균열 걸음", "Ridu 대시 재사용 추가 -14%", BlessingRarity.Rare, 2, HeroRoleId.Ridu),
        new(BlessingId.MoonfallCrown, "Moonfall Crown", "낙월의 왕관", "월광 난무 피해 +30%", BlessingRarity.Epic, 1, HeroRoleId.Ridu),
        new(BlessingId.ShieldBash, "Shield Bash", "방패 강타", "Zidu 밀쳐내기 위력 +35%", BlessingRarity.Common, 3, HeroRoleId.Zidu),
        new(BlessingId.IronMarch, "Iron March", "강철 행군", "Zidu 방어 지속시간 +0.5초", BlessingRarity.Rare, 2, HeroRoleId.Zidu),
        new(BlessingId.Fortify, "Fortify", "방벽 강화", "Zidu 방어 중 받는 피해 추가 감소", BlessingRarity.Rare, 2, HeroRoleId.Zidu),
        new(BlessingId.AegisCovenant, "Aegis Covenant", "수호 맹약", "파티 공유 보호막 지속시간 +1.2초", BlessingRarity.Epic, 1, HeroRoleId.Zidu),
        new(BlessingId.RuneFocus, "Rune Focus", "룬 집중", "Nox 강화 룬 피해 배율 +0.3", BlessingRarity.Common, 3, HeroRoleId.Nox),
        new(BlessingId.PhaseWalk, "Phase Walk", "위상 걸음", "Nox 룬 투사체 속도 +3", BlessingRarity.Rare, 2, HeroRoleId.Nox),
        new(BlessingId.ManaVeil, "Mana Veil", "마나 장막", "Nox 자동 조준 사거리 +1.5", BlessingRarity.Rare, 2, HeroRoleId.Nox),
        new(BlessingId.VoidScript, "Void Script", "공허 문양", "균열 룬이 3방향으로 분열", BlessingRarity.Epic, 1, HeroRoleId.Nox),
    ];

    /// <summary>
    /// The cast to uint makes a negative id a huge number, so one comparison rejects both ends: -1
    /// becomes 4294967295 and 16 is past the last index, and both give null.
    /// </summary>
    public static BlessingDefinition? Get(BlessingId id) => (uint)id < (uint)All.Count ? All[(int)id] : null;

    /// <summary>
    /// An id without a definition gives an empty name instead of failing.
    /// </summary>
    public static string KoreanName(BlessingId id) => Get(id)?.KoreanName ?? "";

    /// <summary>The name on the cards of the relic vote.</summary>
    public static string KoreanVoteName(BlessingId id) => KoreanName(id);

    /// <summary>How likely an offer is, beside the others.</summary>
    public static float Weight(BlessingRarity rarity) => rarity switch
    {
        BlessingRarity.Rare => 0.34f,
        BlessingRarity.Epic => 0.11f,
        _ => 0.55f,
    };

    /// <summary>Offers for a hero that plays alone: only what its mastery has unlocked.</summary>
    public static BlessingDefinition[] RollOffers(
        HeroRoleId role, IReadOnlyDictionary<BlessingId, int> owned, int count, SeededRandom random)
        => RollOffers(role, owned, count, random, requireMetaUnlock: true);

    /// <summary>Offers for a hero in a party. Every machine rolls the same ones, so mastery must not matter.</summary>
    public static BlessingDefinition[] RollNetworkOffers(
        HeroRoleId role, IReadOnlyDictionary<BlessingId, int> owned, int count, SeededRandom random)
        => RollOffers(role, owned, count, random, requireMetaUnlock: false);

    /// <summary>
    /// Draws up to count different offers, using one random draw for each. The result is shorter
    /// than count when the hero has too few blessings left, and empty when none are left. Equal
    /// role, stacks, count and random state give equal offers as long as the unlock check is off.
    /// </summary>
    public static BlessingDefinition[] RollOffers(
        HeroRoleId role, IReadOnlyDictionary<BlessingId, int> owned, int count, SeededRandom random, bool requireMetaUnlock)
    {
        var candidates = new List<BlessingDefinition>();
        // A blessing missing from owned counts as 0 stacks, and one at its MaxStacks drops out.
        // The mastery check comes last and is skipped when no unlock is required.
        foreach (var blessing in All)
            if (blessing.IsCompatible(role)
                && owned.GetValueOrDefault(blessing.Id) < blessing.MaxStacks
                && (!requireMetaUnlock || MetaProgression.IsBlessingUnlocked(blessing, role)))
                candidates.Add(blessing);

        var offers = new List<BlessingDefinition>(count);
        while (offers.Count < count && candidates.Count > 0)
        {
            // The weights are summed anew for each offer because the last pick has left the list.
            // A weight belongs to a blessing, not to its rarity as a whole: a hero with no stacks
            // and all unlocked has 4 common, 3 rare and 1 epic, so 2.2 + 1.02 + 0.11 = 3.33, and
            // the epic has about 3%.
            var total = 0f;
            foreach (var candidate in candidates)
                total += Weight(candidate.Rarity);

            // Walks the list until the drawn share is used up. For a fresh Ridu with all unlocked,
            // a draw of 0.7 gives 2.331; the first four candidates bring it to 1.781, 1.231, 0.681
            // and 0.341, and Twin Edge takes it below 0 and is chosen.
            var left = total * (float)random.UnitDraw();
            // Stands if rounding leaves a trace above 0 after the last candidate. The loop
            // condition guarantees that there is a first one.
            var chosen = candidates[0];
            foreach (var candidate in candidates)
            {
                left -= Weight(candidate.Rarity);
                if (left > 0f)
                    continue;
                chosen = candidate;
                break;
            }

            offers.Add(chosen);
            // Keeps a blessing from being offered twice in one roll, and lets the loop end when
            // the candidates run out.
            candidates.Remove(chosen);
        }

        return [.. offers];
    }
}
