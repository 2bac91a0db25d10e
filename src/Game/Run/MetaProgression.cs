/*
 * Keeps the progress that outlasts a run: experience of each hero, the vault of shards and the
 * owned palettes. Callers go through the Save property, which loads and mends the record on first
 * use and then returns the cached one. AwardRun and TryAcquireOrEquipCosmetic change that record
 * in place and end with Persist, which hands it to the save repository and writes it. Levels
 * aren't stored; they are worked out from experience each time. InvalidateCache must follow a
 * replacement of the save data, or the old record stays in use.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>What stays of all runs, as it lies in the save file, its names in camel case.</summary>
public sealed record MetaProgressionSave
{
    public int Version { get; set; } = MetaProgression.CurrentSaveVersion;
    public int BankedShards { get; set; }
    /// <summary>
    /// Null or incomplete in a damaged save. After Load it has one entry for each hero, in the
    /// order of HeroRoleId, and GetRole relies on that.
    /// </summary>
    public RoleMasterySave[]? Roles { get; set; } = [];
}

public sealed record RoleMasterySave
{
    public int RoleId { get; set; }
    public int Experience { get; set; }
    public int Runs { get; set; }
    public int Clears { get; set; }

    /// <summary>One bit for each <see cref="PellwickCosmeticId"/>.</summary>
    public int OwnedCosmeticsMask { get; set; } = 1;

    /// <summary>
    /// Number of a PellwickCosmeticId. Load puts it back to 0 when it is out of range or not owned.
    /// </summary>
    public int EquippedCosmetic { get; set; }
}

/// <summary>What a finished run brought.</summary>
public readonly record struct MetaProgressionReward(
    int RunShards,
    int RelicShards,
    int Experience,
    int PreviousExperience,
    int NewExperience,
    int PreviousLevel,
    int NewLevel,
    int PreviousVault,
    int NewVault)
{
    /// <summary>
    /// What the vault was offered. Near the cap the vault can grow by less, so NewVault minus
    /// PreviousVault may differ.
    /// </summary>
    public int Shards => Maths.AddCapped(RunShards, RelicShards);
    public bool LeveledUp => NewLevel > PreviousLevel;
}

/// <summary>Mastery of the heroes, the vault of shards and the palettes bought from it.</summary>
public static class MetaProgression
{
    public const int CurrentSaveVersion = 3;

    /// <summary>
    /// Index 0 belongs to level 1, so the entry at index "level" is where the next level starts.
    /// The values must rise, since LevelForExperience stops at the first one not reached.
    /// </summary>
    private static readonly int[] LevelThresholds = [0, 120, 300, 560, 900]; // experience of levels 1 to 5

    private sealed class Cache
    {
        public MetaProgressionSave? Save;
    }

    private static readonly PerApp<Cache> Loaded = new();

    public static int BankedShards => Save.BankedShards;
    public static int SaveVersion => Save.Version;

    private static MetaProgressionSave Save => Loaded.Value.Save ?? Load();

    /// <summary>Pays out a finished run.</summary>
    public static MetaProgressionReward AwardRun(
        HeroRoleId role, int shards, int kills, bool cleared, ExpeditionDifficultyId difficulty)
    {
        var save = Save;
        var mastery = GetRole(role);
        // The record is changed in place below, so the old totals are copied first for the reward.
        var vault = save.BankedShards;
        var experience = mastery.Experience;
        var level = LevelForExperience(experience);

        var runShards = Math.Max(shards, 0);
        var relicShards = GetAscendantRelicReward(difficulty, cleared);
        var clearBonus = cleared ? 60 + 30 * (int)difficulty : 0;
        // Example: 50 shards, 20 kills and a clear at difficulty number 1 give 50 + 90 + 60 + 40 =
        // 240 experience. The 3L makes the sum a long, so that many kills can't wrap around. Even
        // an empty run earns 1.
        var gained = Math.Max(Maths.AddCapped(runShards, clearBonus + 3L * kills + relicShards), 1);

        // Only shards and relics reach the vault; the clear bonus and the kills count for
        // experience alone.
        save.BankedShards = Maths.AddCapped(vault, (long)runShards + relicShards);
        mastery.Experience = Maths.AddCapped(experience, gained);
        mastery.Runs = Maths.AddCapped(mastery.Runs, 1);
        if (cleared)
            mastery.Clears = Maths.AddCapped(mastery.Clears, 1);
        Persist();
        return new(runShards, relicShards, gained, experience, mastery.Experience,
            level, LevelForExperience(mastery.Experience), vault, save.BankedShards);
    }

    /// <summary>The totals as they are, with nothing added.</summary>
    public static MetaProgressionReward NoReward(HeroRoleId role)
    {
        var (experience, level, vault) = (GetRoleExperience(role), GetRoleLevel(role), BankedShards);
        return new(0, 0, 0, experience, experience, level, level, vault, vault);
    }

    /// <summary>
    /// A clear pays 25, 40 or 55 shards for difficulty numbers 0, 1 and 2, and higher numbers pay
    /// like 2. A lost run pays nothing.
    /// </summary>
    public static int GetAscendantRelicReward(ExpeditionDifficultyId difficulty, bool cleared)
        => cleared ? 25 + 15 * Math.Clamp((int)difficulty, 0, 2) : 0;

    /// <summary>The mastery of a role; the first one's for numbers that are none.</summary>
    public static RoleMasterySave GetRole(HeroRoleId role) => Save.Roles![Enum.IsDefined(role) ? (int)role : 0];

    public static int GetRoleLevel(HeroRoleId role) => LevelForExperience(GetRoleExperience(role));

    public static int GetRoleExperience(HeroRoleId role) => GetRole(role).Experience;

    public static int GetRoleRuns(HeroRoleId role) => GetRole(role).Runs;

    /// <summary>
    /// Reaching a threshold is enough: 299 experience is level 2 and 300 is level 3. Anything below
    /// 120 is level 1, and the level stops at 5.
    /// </summary>
    public static int LevelForExperience(int experience)
    {
        var level = 1;
        while (level < LevelThresholds.Length && experience >= LevelThresholds[level])
            level++;
        return level;
    }

    /// <summary>Part of the way to the next level, 1 at the last.</summary>
    public static float GetMasteryProgress(int experience)
    {
        var level = LevelForExperience(experience);
        // The last level has no next threshold to read, hence the early 1. Otherwise 210
        // experience is level 2 and halfway from 120 to 300, so 0.5.
        return level == LevelThresholds.Length
            ? 1f
            : Maths.InverseLerp(LevelThresholds[level - 1], LevelThresholds[level], experience);
    }

    public static bool HasMasteryAura(HeroRoleId role) => GetRoleLevel(role) >= 3;

    /// <summary>
    /// Rarity number 0 needs level 1, number 1 needs level 2, and so on.
    /// </summary>
    public static bool IsBlessingUnlocked(BlessingDefinition blessing, HeroRoleId role)
        => blessing.IsCompatible(role) && GetRoleLevel(role) > (int)blessing.Rarity;

    public static PellwickCosmeticId GetEquippedCosmetic(HeroRoleId role) => (PellwickCosmeticId)GetRole(role).EquippedCosmetic;

    public static bool OwnsCosmetic(HeroRoleId role, PellwickCosmeticId cosmetic) => Owns(GetRole(role), (int)cosmetic);

    /// <summary>Puts on an owned palette, or buys it when the mastery and the vault allow. The message tells the result.</summary>
    public static bool TryAcquireOrEquipCosmetic(HeroRoleId role, PellwickCosmeticId cosmetic, out string message)
    {
        var save = Save;
        var mastery = GetRole(role);
        var wanted = PellwickCosmeticCatalog.Get(cosmetic);
        // Both refusals come before any change, so a failed attempt costs nothing and writes
        // nothing. The mastery is asked for owned palettes too.
        if (GetRoleLevel(role) < wanted.RequiredMastery)
        {
            message = $"숙련 {wanted.RequiredMastery} 필요";
            return false;
        }

        message = wanted.KoreanName + " 장착";
        if (!Owns(mastery, (int)cosmetic))
        {
            if (save.BankedShards < wanted.Cost)
            {
                message = $"파편 {wanted.Cost - save.BankedShards} 부족";
                return false;
            }

            // Payment and ownership change together, before the single Persist below, so one write
            // holds both. An owned palette skips this block and is free to put on.
            save.BankedShards -= wanted.Cost;
            mastery.OwnedCosmeticsMask |= 1 << (int)cosmetic;
            message = wanted.KoreanName + " 해금 및 장착";
        }

        mastery.EquippedCosmetic = (int)cosmetic;
        Persist();
        return true;
    }

    /// <summary>Mastery, experience and the next thing to unlock, in two lines.</summary>
    public static string RoleSummary(HeroRoleId role)
    {
        var experience = GetRoleExperience(role);
        var level = LevelForExperience(experience);
        var progress = level < LevelThresholds.Length ? $"{experience}/{LevelThresholds[level]} 경험치" : "최대";
        // Levels 3 and 4 share the last case, because the aura comes at level 3.
        var next = level switch
        {
            1 => "다음: 희귀 축복",
            2 => "다음: 영웅 축복·오라",
            5 => "최대 숙련",
            _ => "오라 해금",
        };
        return $"숙련 {level}  ·  {progress}\n{next}";
    }

    /// <summary>Reads the save again at the next use, after it was replaced.</summary>
    public static void InvalidateCache() => Loaded.Value.Save = null;

    public static void Persist()
    {
        // Reading Save loads the record first if the cache is empty.
        SaveGameRepository.Data.Progression = Save;
        SaveGameRepository.Save();
    }

    /// <summary>Takes the record from the save, and mends what an older or damaged one lacks.</summary>
    private static MetaProgressionSave Load()
    {
        var save = SaveGameRepository.Data.Progression;
        // The cache must be filled before the mending: Persist below reads Save, which would
        // otherwise call Load again without end.
        Loaded.Value.Save = save;

        // A shallow copy to compare with later. It still points to the old Roles array.
        var before = save with { };
        var rolesBefore = save.Roles ?? [];
        save.Version = CurrentSaveVersion;
        save.BankedShards = Math.Max(save.BankedShards, 0);
        save.Roles = [.. HeroRoleCatalog.All.Select(role => Mended(role.Id, rolesBefore))];
        // Records compare arrays by reference, so the old array is put into the comparison and the
        // roles are compared entry by entry instead. An intact save isn't written again.
        if (save with { Roles = before.Roles } != before || !save.Roles.SequenceEqual(rolesBefore))
            Persist();
        return save;
    }

    private static RoleMasterySave Mended(HeroRoleId role, RoleMasterySave?[] saved)
    {
        // The first entry of a role wins; duplicates, null entries and unknown roles drop out. It
        // is copied, so that the old entries stay unchanged for the comparison in Load.
        var mastery = saved.FirstOrDefault(entry => entry?.RoleId == (int)role) is { } found
            ? found with { }
            : new RoleMasterySave { RoleId = (int)role };
        mastery.Experience = Math.Max(mastery.Experience, 0);
        mastery.Runs = Math.Max(mastery.Runs, 0);
        // Runs is mended first because it is the upper limit here: 7 clears in 5 runs become 5.
        mastery.Clears = Math.Clamp(mastery.Clears, 0, mastery.Runs);
        mastery.OwnedCosmeticsMask |= 1; // everyone owns the first palette
        // As uint a negative number becomes huge, so one comparison covers both ends. The range is
        // checked before Owns because a shift by 32 would wrap around to bit 0.
        if ((uint)mastery.EquippedCosmetic >= (uint)PellwickCosmeticCatalog.All.Count || !Owns(mastery, mastery.EquippedCosmetic))
            mastery.EquippedCosmetic = 0;
        return mastery;
    }

    /// <summary>
    /// The shift binds tighter than the &amp;. Mask 5 has bits 0 and 2 set, so it owns palettes 0
    /// and 2 but not 1.
    /// </summary>
    private static bool Owns(RoleMasterySave mastery, int cosmetic) => (mastery.OwnedCosmeticsMask & 1 << cosmetic) != 0;
}
