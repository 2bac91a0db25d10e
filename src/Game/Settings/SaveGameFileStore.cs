namespace Pellwicks.Tovrin.Settings;

/// <summary>Keeps the save root in a checksummed file with a backup, and its twin in the platform's cloud.</summary>
public sealed class SaveGameFileStore(string directory, string fileName)
{
    /// <summary>One readable copy found during a load.</summary>
    /// <param name="Source">"local", "backup" or "cloud".</param>
    /// <param name="Fingerprint">SHA-256 of the bytes as 64 uppercase digits.</param>
    public sealed record Candidate(TovrinSaveData Data, byte[] Bytes, string Source, string Fingerprint);

    public string PrimaryPath => Path.Combine(directory, fileName);
    public string BackupPath => PrimaryPath + ".bak";
    public string TemporaryPath => PrimaryPath + ".tmp";
    public string ConflictDirectory => Path.Combine(directory, "Conflicts");

    /// <summary>Where the last load kept a copy that had gone its own way; empty when there was none.</summary>
    public string LastConflictPath { get; private set; } = "";

    public SaveCloudSyncState LastCloudSyncState { get; private set; }

    public bool TryLoadBest(IPlatformService? platform, [NotNullWhen(true)] out TovrinSaveData? data,
        out string source)
    {
        data = null;
        source = "";
        return false;
    }

    public bool TrySave(TovrinSaveData data, IPlatformService? platform, bool deferCloudWrite) => false;
    public static byte[] Encode(TovrinSaveData data) => [];

    public static bool TryDecode(byte[] bytes, [NotNullWhen(true)] out TovrinSaveData? data)
    {
        data = null;
        return false;
    }

    public static string Checksum(string payload) => "";
    public static string BytesChecksum(byte[] bytes) => "";
    public static bool SupportsCloud([NotNullWhen(true)] IPlatformService? platform) => false;
    public static bool IsNewer(Candidate candidate, Candidate? best) => false;
    public static int SourcePriority(string source) => 0;
}
