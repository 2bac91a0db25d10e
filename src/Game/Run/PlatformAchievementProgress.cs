/*
 * Turns finished runs into achievements, saves them and passes them on to the platform. RecordRun
 * picks the identifiers, Earn merges them into the save, and TrySynchronize unlocks the whole
 * saved list. A failed attempt loses nothing, because the save already holds the list and the next
 * call sends it again. Each attempt leaves its result in LastPendingCount and LastStatus.
 */
namespace Pellwicks.Tovrin.Run;

/// <summary>Earned achievements. The save keeps them; the platform is told again until it has them all.</summary>
public static class PlatformAchievementProgress
{
    private sealed class Outcome
    {
        public int Pending;
        public string Status = "ACHIEVEMENTS NOT SYNCHRONIZED";
    }

    private static readonly PerApp<Outcome> Last = new();

    public static int LastPendingCount => Last.Value.Pending;
    public static string LastStatus => Last.Value.Status;

    public static void RecordRun(HeroRoleId role, bool cleared, ExpeditionDifficultyId difficulty)
    {
        var earned = new List<string> { "FIRST_EXPEDITION" };
        if (cleared)
        {
            earned.Add("RIFT_PURIFIED");
            earned.Add(PlatformAchievementCatalog.RoleClear(role));
            if (difficulty == ExpeditionDifficultyId.Ascendant)
                earned.Add("ASCENDANT_CLEAR");
        }

        Earn(earned);
    }

    public static void Earn(IEnumerable<string> achievementIds)
    {
        var save = SaveGameRepository.Data;
        var before = save.EarnedAchievementIds;
        // Normalize removes repeats, so earning something twice changes nothing.
        save.EarnedAchievementIds = PlatformAchievementCatalog.Normalize(before.Concat(achievementIds));
        if (!save.EarnedAchievementIds.SequenceEqual(before))
            SaveGameRepository.Save();
        // Runs even when nothing new was earned, which retries what failed earlier.
        SynchronizeEarned();
    }

    public static bool SynchronizeEarned()
        => TrySynchronize(PlatformServices.Current, SaveGameRepository.Data.EarnedAchievementIds, out _);

    /// <summary>Unlocks all of them on the platform, also those that it already has.</summary>
    public static bool TrySynchronize(IPlatformService? platform, IEnumerable<string>? achievementIds, out int pendingCount)
    {
        var ids = PlatformAchievementCatalog.Normalize(achievementIds);
        pendingCount = ids.Length;
        // With nothing to unlock this succeeds, even without a platform.
        if (ids.Length == 0)
            return Report(0, "ACHIEVEMENTS CURRENT", synchronized: true);

        // The checks go from left to right, so UnlockAchievement is called only on a ready
        // platform with achievements. The first refusal ends the attempt, and the whole list
        // counts as pending: with the third of four refused, the count is 4.
        if (platform is not { IsInitialized: true }
            || !platform.Capabilities.HasFlag(PlatformCapability.Achievements)
            || !ids.All(platform.UnlockAchievement))
            return Report(pendingCount, $"ACHIEVEMENTS PENDING · {pendingCount}", synchronized: false);

        // Such a platform needs a separate store after the unlocks. Until that works, everything
        // stays pending.
        if (platform is IPlatformAchievementBatchService batch && !batch.StoreAchievementChanges())
            return Report(pendingCount, $"ACHIEVEMENTS STORE RETRY · {pendingCount}", synchronized: false);

        pendingCount = 0;
        return Report(0, $"ACHIEVEMENTS SYNCHRONIZED · {ids.Length}", synchronized: true);
    }

    private static bool Report(int pending, string status, bool synchronized)
    {
        Last.Value.Pending = pending;
        Last.Value.Status = status;
        return synchronized;
    }
}
