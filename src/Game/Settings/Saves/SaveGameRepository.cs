namespace Pellwicks.Tovrin.Settings;

/// <summary>The running game's save root. Its parts are changed in place by their owners, who then call <see cref="Save"/>.</summary>
public static class SaveGameRepository
{
    public const string CloudFileName = "tovrin-save-v1.json";

    private sealed class State
    {
        public readonly SaveGameFileStore Store = new(Path.Combine(DevelopmentStorageScope.PersistentPath, "Saves"), CloudFileName);
        public TovrinSaveData Data = new();
        public bool IsInitialized;
        public bool CloudWritesDeferred;
        public string LoadedSource = "";
        public bool IsSaved = true;
        public int Holds; // see SaveTogether
        public bool IsSaveHeld;
    }

    public readonly struct Hold : IDisposable
    {
        public void Dispose()
        {
            var state = Here.Value;
            if (--state.Holds > 0 || !state.IsSaveHeld)
                return;
            state.IsSaveHeld = false;
            Save();
        }
    }

    private static readonly PerApp<State> Here = new();

    public static TovrinSaveData Data
    {
        get
        {
            Initialize();
            return Here.Value.Data;
        }
    }

    public static bool CloudWritesDeferred => Here.Value.CloudWritesDeferred;
    public static SaveCloudSyncState CloudSyncState => Here.Value.Store.LastCloudSyncState;
    public static string LocalPath => Here.Value.Store.PrimaryPath;

    /// <summary>False from a save that failed until the next one that works.</summary>
    public static bool IsSaved => Here.Value.IsSaved;

    /// <summary>Where the root came from: "local", "backup", "cloud", or empty when it is new.</summary>
    public static string LoadedSource => Here.Value.LoadedSource;

    /// <summary>Loads the progress once. A game that has no save file yet takes over what earlier versions kept elsewhere.</summary>
    public static void Initialize()
    {
        var state = Here.Value;
        if (state.IsInitialized)
            return;
        state.IsInitialized = true; // a start that failed is not tried again in this run

        if (state.Store.TryLoadBest(PlatformServices.Current, out var data, out var source))
        {
            (state.Data, state.LoadedSource) = (data, source);
            Normalize(data);
            App.Current.Log.Info($"Save data loaded from {source}: revision {data.Revision}");
            return;
        }

        var legacy = new LegacyProgress();
        state.Data = legacy.Read();
        Normalize(state.Data);
        (state.Data.Revision, state.Data.SavedUtcTicks) = (1, App.Current.Clock.UtcTicks);
        state.IsSaved = state.Store.TrySave(state.Data, PlatformServices.Current, deferCloudWrite: false);
        if (!state.IsSaved)
            return;
        legacy.DeleteMigrated();
        App.Current.Log.Info(legacy.HasFoundAny ? "Save data initialized; progress of earlier versions was taken over." : "Save data initialized.");
    }

    /// <summary>
    /// Until this is disposed of, saves wait, and then reach the disk as one: a crash leaves all of them or none. Each one makes
    /// the frame wait for the disk, too.
    /// </summary>
    public static Hold SaveTogether()
    {
        Here.Value.Holds++;
        return new();
    }

    /// <returns>False when nothing reached the disk. The progress stays in memory, and the next save takes it along.</returns>
    public static bool Save()
    {
        var (data, state) = (Data, Here.Value);
        if (state.Holds > 0)
        {
            state.IsSaveHeld = true;
            return false;
        }

        Normalize(data);
        if (data.Revision < long.MaxValue)
            data.Revision++; // stays up when the write fails, so that the next one is newer than every copy
        data.SavedUtcTicks = App.Current.Clock.UtcTicks;
        return state.IsSaved = state.Store.TrySave(data, PlatformServices.Current, state.CloudWritesDeferred);
    }

    public static void SetCheckpoint(ExpeditionCheckpointData? checkpoint)
    {
        Data.Checkpoint = checkpoint;
        Save();
    }

    /// <summary>Reads the best copy again after the cloud changed.</summary>
    public static bool ReloadFromPlatform(out string source)
    {
        Initialize();
        var state = Here.Value;
        if (!state.Store.TryLoadBest(PlatformServices.Current, out var data, out source))
            return false;
        state.Data = data;
        Normalize(data);
        MetaProgression.InvalidateCache();
        ExpeditionCheckpoint.InvalidateCache();
        App.Current.Log.Info($"Save data reloaded after platform cloud change from {source}: revision {data.Revision}");
        return true;
    }

    /// <summary>Holds cloud copies back while an expedition runs.</summary>
    public static void SetCloudWritesDeferred(bool deferred) => Here.Value.CloudWritesDeferred = deferred;

    /// <summary>Mends what belongs to nobody else. Progression and checkpoint are checked by their owners.</summary>
    private static void Normalize(TovrinSaveData data)
    {
        data.Version = TovrinSaveData.CurrentVersion;
        data.Revision = Math.Max(data.Revision, 0);
        data.EarnedAchievementIds = PlatformAchievementCatalog.Normalize(data.EarnedAchievementIds);

        var records = data.Records;
        records.BestShards = Math.Max(records.BestShards, 0);
        records.BestKills = Math.Max(records.BestKills, 0);
        records.Clears = Math.Max(records.Clears, 0);
        records.LastSeed = Math.Max(records.LastSeed, 0);
        records.BestNoxControl = Math.Max(records.BestNoxControl, 0);
        records.BestClearSeconds = Amount(records.BestClearSeconds);
        records.BestRiduDamage = Amount(records.BestRiduDamage);
        records.BestZiduDefense = Amount(records.BestZiduDefense);
        records.HighestDifficulty = Math.Clamp(records.HighestDifficulty, 0, ExpeditionDifficultyCatalog.All.Count - 1);

        static float Amount(float value) => SettingsValueSafety.FiniteRange(value, 0f, 0f, float.MaxValue);
    }
}
