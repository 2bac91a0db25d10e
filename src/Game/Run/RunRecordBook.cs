namespace Pellwicks.Tovrin.Run;

/// <summary>The player's records, as they lie in the save file, their names in camel case.</summary>
public sealed record RunRecordSaveData
{
    public int BestShards { get; set; }
    public int BestKills { get; set; }
    public int Clears { get; set; }

    /// <summary>The fastest clear, or 0 while there is none.</summary>
    public float BestClearSeconds { get; set; }

    public int HighestDifficulty { get; set; }
    public int LastSeed { get; set; }
    public float BestRiduDamage { get; set; }
    public float BestZiduDefense { get; set; }
    public int BestNoxControl { get; set; }
}

/// <summary>The best contribution to a run.</summary>
/// <param name="Score">Comparable between the roles.</param>
/// <param name="Value">The damage, defence or control itself.</param>
public readonly record struct ContributionMvpResult(
    HeroRoleId Role, float Score, float Value, string ParticipantId = "", string DisplayName = "");

public static class RunRecordBook
{
    public static RunRecordSaveData Data => SaveGameRepository.Data.Records;

    public static int BestShards => Data.BestShards;
    public static int BestKills => Data.BestKills;
    public static int Clears => Data.Clears;
    public static float BestClearSeconds => Data.BestClearSeconds;
    public static ExpeditionDifficultyId HighestClearDifficulty => (ExpeditionDifficultyId)Data.HighestDifficulty;
    public static int LastSeed => Data.LastSeed;

    /// <summary>The records in one line.</summary>
    public static string Summary
    {
        get
        {
            var fastest = BestClearSeconds > 0f ? $"{BestClearSeconds:0.0}s" : "—";
            var peak = Clears > 0 ? ExpeditionDifficultyCatalog.Get(HighestClearDifficulty).DisplayName.ToUpperInvariant() : "—";
            return $"BEST  SHARDS {BestShards} · KILLS {BestKills} · CLEAR {Clears} · FAST {fastest} · PEAK {peak}";
        }
    }

    public static float BestContribution(HeroRoleId role) => role switch
    {
        HeroRoleId.Ridu => Data.BestRiduDamage,
        HeroRoleId.Zidu => Data.BestZiduDefense,
        _ => Data.BestNoxControl,
    };

    /// <summary>The best among the roles that took part, each a bit of the mask. Ties go to the lower role.</summary>
    public static ContributionMvpResult ResolveContributionMvp(
        float riduDamage, float ziduDefense, int noxControl, int participantMask)
    {
        var ridu = (participantMask & 1) != 0 ? MathF.Max(riduDamage, 0f) / 5000f : -1f;
        var zidu = (participantMask & 2) != 0 ? MathF.Max(ziduDefense, 0f) / 500f : -1f;
        var nox = (participantMask & 4) != 0 ? Math.Max(noxControl, 0) / 20f : -1f;

        if (zidu > ridu && zidu >= nox)
            return new(HeroRoleId.Zidu, zidu, MathF.Max(ziduDefense, 0f));
        if (nox > ridu && nox > zidu)
            return new(HeroRoleId.Nox, nox, Math.Max(noxControl, 0));
        return new(HeroRoleId.Ridu, ridu, MathF.Max(riduDamage, 0f));
    }

    /// <summary>Raises the bests and tells whether the run's best contribution is a new personal record.</summary>
    public static bool RecordContributions(
        float riduDamage, float ziduDefense, int noxControl, bool saveImmediately, int participantMask)
    {
        (riduDamage, ziduDefense) = (Amount(riduDamage), Amount(ziduDefense));
        var mvp = ResolveContributionMvp(riduDamage, ziduDefense, noxControl, participantMask);
        var previous = BestContribution(mvp.Role);

        var data = Data;
        var before = data with { };
        data.BestRiduDamage = MathF.Max(data.BestRiduDamage, riduDamage);
        data.BestZiduDefense = MathF.Max(data.BestZiduDefense, ziduDefense);
        data.BestNoxControl = Math.Max(data.BestNoxControl, noxControl);
        if (saveImmediately && data != before)
            SaveGameRepository.Save();
        return mvp.Value > previous + 0.01f;
    }

    public static void Record(int shards, int kills, float seconds, bool cleared, ExpeditionDifficultyId difficulty, int seed)
    {
        var data = Data;
        data.LastSeed = Math.Max(seed, 0);
        data.BestShards = Math.Max(data.BestShards, shards);
        data.BestKills = Math.Max(data.BestKills, kills);
        if (cleared)
        {
            data.Clears = Maths.AddCapped(data.Clears, 1);
            if (float.IsFinite(seconds) && (data.BestClearSeconds <= 0f || seconds < data.BestClearSeconds))
                data.BestClearSeconds = MathF.Max(seconds, 0f);
            data.HighestDifficulty = Math.Max(data.HighestDifficulty, (int)difficulty);
        }

        SaveGameRepository.Save();
    }

    /// <summary>A sum that is no number would stay a record for ever: nothing is greater.</summary>
    private static float Amount(float value) => SettingsValueSafety.FiniteRange(value, 0f, 0f, float.MaxValue);
}
