namespace Pellwicks.Tovrin.Settings;

/// <summary>The running game's save root. Its parts are changed in place by their owners, who then call <see cref="Save"/>.</summary>
public static class SaveGameRepository
{
    private static readonly PerApp<TovrinSaveData> Root = new();

    public const string CloudFileName = "tovrin-save-v1.json";

    public static TovrinSaveData Data => Root.Value;
    public static bool CloudWritesDeferred => false;
    public static SaveCloudSyncState CloudSyncState => SaveCloudSyncState.Unavailable;
    public static string LastConflictPath => "";
    public static string LocalPath => "";

    /// <summary>Where the root came from: "local", "backup", "cloud", or empty when it is new.</summary>
    public static string LoadedSource => "";

    public static void Initialize() { }
    public static bool Save() => false;
    public static void SetCheckpoint(ExpeditionCheckpointData? checkpoint) => Data.Checkpoint = checkpoint;

    /// <summary>Reads the best copy again after the cloud changed.</summary>
    public static bool ReloadFromPlatform(out string source)
    {
        source = "";
        return false;
    }

    /// <summary>Holds cloud copies back while an expedition runs.</summary>
    public static void SetCloudWritesDeferred(bool deferred) { }
}
