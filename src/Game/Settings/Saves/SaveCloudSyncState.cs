namespace Pellwicks.Tovrin.Settings;

/// <summary>What became of the cloud copy in the last load or save.</summary>
public enum SaveCloudSyncState
{
    /// <summary>No platform with cloud storage.</summary>
    Unavailable,
    NoRemoteData,
    InSync,
    UploadFailed,
    /// <summary>The upload waits until the expedition is over.</summary>
    Deferred,
    /// <summary>Two copies had gone apart; the older one was kept as a conflict file.</summary>
    ConflictResolved,
}
