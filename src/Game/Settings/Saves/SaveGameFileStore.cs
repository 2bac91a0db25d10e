using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Keeps the save root in a checksummed file with a backup, and a copy in the platform's cloud. No failure is thrown: it is
/// logged, and the best copy that is left serves.
/// </summary>
public sealed class SaveGameFileStore(string directory, string fileName)
{
    private const string Local = "local";
    private const string Backup = "backup";
    private const string Cloud = "cloud";

    /// <summary>One readable copy found during a load.</summary>
    /// <param name="Source">"local", "backup" or "cloud".</param>
    /// <param name="Fingerprint">SHA-256 of the bytes as 64 uppercase digits.</param>
    public sealed record Candidate(TovrinSaveData Data, byte[] Bytes, string Source, string Fingerprint);

    // What could not be used: damaged, locked, or written by a later version of the game. Someone may still want it.
    private readonly List<(string Source, byte[]? Bytes)> rejected = [];

    // The platform whose cloud can be written over: its copy took part in a choice, or there was none.
    private IPlatformService? knownCloud;

    // The save file as this game last read or wrote it. Another game on the same folder may have replaced it since.
    private byte[] knownPrimary = [];

    public string PrimaryPath => Path.Combine(directory, fileName);
    public string BackupPath => PrimaryPath + ".bak";
    public string TemporaryPath => PrimaryPath + ".tmp";
    public string ConflictDirectory => Path.Combine(directory, "Conflicts");

    /// <summary>Where the last load kept a divergent copy; empty when there was none.</summary>
    public string LastConflictPath { get; private set; } = "";

    public SaveCloudSyncState LastCloudSyncState { get; private set; }

    private static Files Files => App.Current.Files;
    private static Log Log => App.Current.Log;

    /// <summary>Finds the newest sound copy, and puts it where the others are.</summary>
    public bool TryLoadBest(IPlatformService? platform, [NotNullWhen(true)] out TovrinSaveData? data, out string source)
    {
        LastConflictPath = "";
        rejected.Clear();
        var found = new List<Candidate>();
        ConsiderFile(PrimaryPath, Local, found);
        ConsiderFile(BackupPath, Backup, found);
        LastCloudSyncState = SupportsCloud(platform) ? ConsiderCloud(platform, found) : SaveCloudSyncState.Unavailable;

        Candidate? best = null;
        foreach (var candidate in found)
            if (IsNewer(candidate, best))
                best = candidate;
        data = null;
        source = best?.Source ?? "";
        if (best == null)
            return false;

        // The save file is about to be replaced, and the player may have put it there: an older one is worth keeping, too.
        foreach (var candidate in found)
            if (candidate.Fingerprint != best.Fingerprint && (candidate.Data.Revision == best.Data.Revision || candidate.Source == Local))
                PreserveConflict(candidate);
        Promote(best);
        if (SupportsCloud(platform) && best.Source != Cloud)
        {
            var state = Upload(platform, best.Bytes, "Cloud save synchronization failed");
            if (state != SaveCloudSyncState.InSync || LastCloudSyncState != SaveCloudSyncState.ConflictResolved)
                LastCloudSyncState = state;
        }

        data = best.Data;
        return true;
    }

    /// <returns>False when the file could not be written. A failed upload fails no save.</returns>
    public bool TrySave(TovrinSaveData data, IPlatformService? platform, bool deferCloudWrite)
    {
        byte[] bytes;
        try
        {
            bytes = Encode(data);
            KeepRejected();
            KeepForeignSave();
            Files.Write(PrimaryPath, bytes, keepBackup: true);
            knownPrimary = bytes;
        }
        catch (Exception fault)
        {
            Log.Error($"Save write failed: {fault.Message}");
            return false;
        }

        LastConflictPath = "";
        LastCloudSyncState = deferCloudWrite ? SaveCloudSyncState.Deferred
            : SupportsCloud(platform) ? Upload(platform, bytes, "Cloud save upload failed")
            : SaveCloudSyncState.Unavailable;
        return true;
    }

    public static byte[] Encode(TovrinSaveData data)
    {
        var payload = JsonSerializer.Serialize(data, SaveFormat.Compact.TovrinSaveData);
        return JsonSerializer.SerializeToUtf8Bytes(
            new() { FormatVersion = SaveEnvelope.CurrentVersion, Payload = payload, Checksum = Checksum(payload) },
            SaveFormat.Indented.SaveEnvelope);
    }

    public static bool TryDecode(byte[] bytes, [NotNullWhen(true)] out TovrinSaveData? data)
    {
        data = null;
        try
        {
            if (JsonSerializer.Deserialize(bytes, SaveFormat.Compact.SaveEnvelope)
                    is { FormatVersion: SaveEnvelope.CurrentVersion, Payload: { } payload } envelope
                && envelope.Checksum == Checksum(payload)
                && JsonSerializer.Deserialize(payload, SaveFormat.Compact.TovrinSaveData)
                    is { Version: TovrinSaveData.CurrentVersion, Revision: >= 0, Progression: not null, Records: not null } root)
                data = root;
        }
        catch (JsonException)
        {
            // not JSON: refused like any other damaged file
        }

        return data != null;
    }

    public static string Checksum(string payload) => BytesChecksum(Encoding.UTF8.GetBytes(payload));

    public static string BytesChecksum(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes));

    public static bool SupportsCloud([NotNullWhen(true)] IPlatformService? platform)
        => platform is { IsInitialized: true } && platform.Capabilities.HasFlag(PlatformCapability.CloudStorage);

    /// <summary>By revision, then by time; of equals the local one, then the cloud's.</summary>
    public static bool IsNewer(Candidate candidate, Candidate? best)
        => best == null || Rank(candidate).CompareTo(Rank(best)) > 0;

    public static int SourcePriority(string source) => source switch
    {
        Local => 3,
        Cloud => 2,
        _ => 1,
    };

    private static (long, long, int) Rank(Candidate candidate)
        => (candidate.Data.Revision, candidate.Data.SavedUtcTicks, SourcePriority(candidate.Source));

    private void ConsiderFile(string path, string source, List<Candidate> found)
    {
        if (!Files.Exists(path))
            return;
        try
        {
            ConsiderBytes(Read(path), source, found);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Save candidate '{source}' could not be read: {fault.Message}");
            rejected.Add((source, null));
        }
    }

    private void ConsiderBytes(byte[] bytes, string source, List<Candidate> found)
    {
        if (TryDecode(bytes, out var data))
        {
            found.Add(new(data, bytes, source, BytesChecksum(bytes)));
            return;
        }

        Log.Warning($"Save candidate '{source}' failed checksum or schema validation.");
        rejected.Add((source, bytes));
    }

    private SaveCloudSyncState ConsiderCloud(IPlatformService platform, List<Candidate> found)
    {
        knownCloud = null;
        try
        {
            var hasCopy = platform.TryReadCloudFile(fileName, out var bytes);
            knownCloud = platform;
            if (!hasCopy)
                return SaveCloudSyncState.NoRemoteData;
            ConsiderBytes(bytes!, Cloud, found);
            return SaveCloudSyncState.InSync;
        }
        catch (Exception fault)
        {
            Log.Warning($"Cloud save download failed: {fault.Message}");
            return SaveCloudSyncState.UploadFailed;
        }
    }

    private void PreserveConflict(Candidate candidate)
    {
        try
        {
            var (data, bytes, source, _) = candidate;
            LastConflictPath = ConflictPath($"r{data.Revision}-{data.SavedUtcTicks}-{source}", bytes);
            LastCloudSyncState = SaveCloudSyncState.ConflictResolved;
            Keep(LastConflictPath, bytes);
            Log.Warning($"Divergent save revision {data.Revision} resolved in favor of a newer candidate; "
                + $"preserved {source} at {LastConflictPath}.");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Divergent save could not be preserved: {fault.Message}");
        }
    }

    /// <summary>Makes the chosen copy the save file. The backup stays as it is, in case the chosen copy was the wrong one.</summary>
    private void Promote(Candidate best)
    {
        try
        {
            KeepRejected();
            if (best.Source != Local)
                Files.Write(PrimaryPath, best.Bytes);
            knownPrimary = best.Bytes;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Save recovery could not promote the selected data locally: {fault.Message}");
        }
    }

    /// <summary>Puts what could not be used out of the way of the next write.</summary>
    private void KeepRejected()
    {
        while (rejected.Count > 0)
        {
            var (source, bytes) = rejected[^1];
            if (bytes != null)
                Keep(ConflictPath($"rejected-{source}", bytes), bytes);
            else
                MoveAway(source == Local ? PrimaryPath : BackupPath);
            rejected.RemoveAt(rejected.Count - 1);
        }
    }

    /// <summary>Copies a save that somebody else has written out of the way of the next write.</summary>
    private void KeepForeignSave()
    {
        if (!Files.Exists(PrimaryPath))
            return;
        byte[] found;
        try
        {
            found = Files.Read(PrimaryPath);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            MoveAway(PrimaryPath);
            return;
        }

        if (found.AsSpan().SequenceEqual(knownPrimary))
            return;
        var path = ConflictPath("replaced", found);
        Keep(path, found);
        Log.Warning($"The save has changed since this game last used it, maybe in a second game; preserved it at {path}.");
    }

    /// <summary>Renames a file that the disk does not give out: reading it again would stop all saving.</summary>
    private void MoveAway(string path)
    {
        if (!Files.Exists(path))
            return;
        var newPath = Path.Combine(ConflictDirectory, $"{Path.GetFileName(path)}-unreadable-{App.Current.Clock.UtcTicks}");
        Files.Move(path, newPath);
        Log.Warning($"A save that could not be read was moved to {newPath}.");
    }

    private byte[] Read(string path) => path == PrimaryPath ? knownPrimary = Files.Read(path) : Files.Read(path);

    private string ConflictPath(string reason, byte[] bytes)
        => Path.Combine(ConflictDirectory, $"{Path.GetFileNameWithoutExtension(fileName)}-{reason}-{BytesChecksum(bytes)[..8]}.json");

    private static void Keep(string path, byte[] bytes)
    {
        if (!Files.Exists(path))
            Files.Write(path, bytes);
    }

    /// <summary>
    /// Writes over the cloud's copy, but never over one that nobody has seen: after a failed download it may be newer than
    /// everything here.
    /// </summary>
    private SaveCloudSyncState Upload(IPlatformService platform, byte[] bytes, string complaint)
    {
        try
        {
            if (knownCloud != platform)
            {
                if (platform.TryReadCloudFile(fileName, out _))
                    throw new IOException("The cloud holds a copy that could not be read before. The next start compares it.");
                knownCloud = platform;
            }

            KeepRejected();
            if (platform.TryWriteCloudFile(fileName, bytes))
                return SaveCloudSyncState.InSync;
        }
        catch (Exception fault)
        {
            Log.Warning($"{complaint}: {fault.Message}");
        }

        return SaveCloudSyncState.UploadFailed;
    }
}
