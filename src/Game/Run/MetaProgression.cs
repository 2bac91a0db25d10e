namespace Pellwicks.Tovrin.Run;

/// <summary>What stays of all runs, as it lies in the save file, its names in camel case.</summary>
public sealed record MetaProgressionSave
{
    public int Version { get; set; } = MetaProgression.CurrentSaveVersion;
    public int BankedShards { get; set; }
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
    public int Shards => RunShards + RelicShards;
    public bool LeveledUp => NewLevel > PreviousLevel;

    public string Summary
        => $"원정 +{RunShards}  ·  승천 유물 +{RelicShards}  ·  금고 +{Shards} SHARDS  ·  숙련도 +{Experience} XP"
            + (LeveledUp ? $"  ·  MASTERY {NewLevel} 해금" : "");
}

/// <summary>Mastery of the heroes, the vault of shards and the palettes bought from it.</summary>
public static class MetaProgression
{
    public const int CurrentSaveVersion = 3;

    public static int BankedShards => 0;
    public static int SaveVersion => CurrentSaveVersion;

    public static MetaProgressionReward AwardRun(
        HeroRoleId role, int shards, int kills, bool cleared, ExpeditionDifficultyId difficulty) => default;

    public static int GetAscendantRelicReward(ExpeditionDifficultyId difficulty, bool cleared)
        => cleared ? 25 + 15 * Math.Clamp((int)difficulty, 0, 2) : 0;

    public static RoleMasterySave GetRole(HeroRoleId role) => new() { RoleId = (int)role };

    public static int GetRoleLevel(HeroRoleId role) => LevelForExperience(GetRoleExperience(role));

    public static int GetRoleExperience(HeroRoleId role) => GetRole(role).Experience;

    public static int GetRoleRuns(HeroRoleId role) => GetRole(role).Runs;

    public static int LevelForExperience(int experience) => 1;

    /// <summary>Part of the way to the next level, 1 at the last.</summary>
    public static float GetMasteryProgress(int experience) => 0f;

    public static bool HasMasteryAura(HeroRoleId role) => GetRoleLevel(role) >= 3;

    public static bool IsBlessingUnlocked(BlessingDefinition blessing, HeroRoleId role)
        => blessing.IsCompatible(role) && GetRoleLevel(role) > (int)blessing.Rarity;

    public static PellwickCosmeticId GetEquippedCosmetic(HeroRoleId role) => (PellwickCosmeticId)GetRole(role).EquippedCosmetic;

    public static bool OwnsCosmetic(HeroRoleId role, PellwickCosmeticId cosmetic)
        => (GetRole(role).OwnedCosmeticsMask & 1 << (int)cosmetic) != 0;

    /// <summary>Puts on an owned palette, or buys it when the mastery and the vault allow. The message tells the result.</summary>
    public static bool TryAcquireOrEquipCosmetic(HeroRoleId role, PellwickCosmeticId cosmetic, out string message)
    {
        message = "";
        return false;
    }

    /// <summary>Mastery, experience and the next thing to unlock, in two lines.</summary>
    public static string RoleSummary(HeroRoleId role) => "";

    /// <summary>Reads the save again at the next use, after it was replaced.</summary>
    public static void InvalidateCache()
    {
    }

    public static void Persist()
    {
    }
}
