/*
 * Collects old progress from the preferences into a new save root. Read must run first: it fills
 * the data and notes in migrated the keys it took. HasFoundAny then tells whether there is
 * anything to save, and DeleteMigrated removes just the noted keys. Call it only after the new
 * root has been saved, since the old entries are the only other copy.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// The progress that early versions of the game kept among the settings. It is read once, and what was taken over is deleted
/// after the first save. The rest stays, for whoever can still make sense of it.
/// </summary>
internal sealed class LegacyProgress
{
    private const string ProgressionKey = "Tovrin.MetaProgression";
    private const string CheckpointKey = "Tovrin.ExpeditionCheckpoint.v1";
    private const string CheckpointChecksumKey = "Tovrin.ExpeditionCheckpointChecksum.v1";
    private const string RecordPrefix = "Tovrin.Record.";

    private readonly List<string> migrated = [];

    public bool HasFoundAny => migrated.Count > 0;

    public TovrinSaveData Read()
    {
        var data = new TovrinSaveData();
        try
        {
            // When nothing usable is stored, the progression that the new root came with stays.
            if (Parse(ProgressionKey, "progression", SaveFormat.Compact.MetaProgressionSave) is { } progression)
                data.Progression = progression;
            data.Records = new()
            {
                BestShards = Record("BestShards"),
                BestKills = Record("BestKills"),
                Clears = Record("Clears"),
                BestClearSeconds = Migrated<float>(App.Current.Preferences.GetFloat, "BestClearSeconds"),
                HighestDifficulty = Record("HighestDifficulty"),
                LastSeed = Record("LastSeed"),
            };

            var checksum = App.Current.Preferences.GetText(CheckpointChecksumKey);
            // The checkpoint is parsed only if its text matches the stored checksum. On a mismatch
            // neither key is noted, so both stay in the preferences.
            if (checksum == Checksum(App.Current.Preferences.GetText(CheckpointKey)))
                data.Checkpoint = Parse(CheckpointKey, "checkpoint", SaveFormat.Compact.ExpeditionCheckpointData);
            if (data.Checkpoint != null)
                migrated.Add(CheckpointChecksumKey);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            SettingsPersistence.ReportReadFailure(fault);
        }

        return data;
    }

    public void DeleteMigrated()
    {
        var preferences = App.Current.Preferences;
        foreach (var key in migrated)
            preferences.Delete(key);
        try
        {
            preferences.Flush();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            App.Current.Log.Warning($"Legacy progress could not be removed: {fault.Message}"); // it does no harm there
        }
    }

    /// <summary>FNV-1a over whole characters, as eight uppercase digits.</summary>
    public static string Checksum(string text)
    {
        var hash = 2166136261u;
        // The product has to wrap at 32 bits. Each UTF-16 character is mixed in as one unit rather
        // than byte by byte, so text beyond ASCII can differ from the usual byte-wise FNV-1a; "a"
        // gives E40C292C either way.
        foreach (var character in text)
            hash = (hash ^ character) * 16777619u;
        return hash.ToString("X8", CultureInfo.InvariantCulture);
    }

    private int Record(string name) => Migrated<int>(App.Current.Preferences.GetInt, name);

    private T Migrated<T>(Func<string, T, T> read, string record) where T : struct
    {
        var key = RecordPrefix + record;
        // Presence counts, not the value: a stored zero is noted for deletion too, while a missing
        // record reads as zero and is not noted.
        if (App.Current.Preferences.Has(key))
            migrated.Add(key);
        return read(key, default);
    }

    private T? Parse<T>(string key, string what, JsonTypeInfo<T> type) where T : class
    {
        var text = App.Current.Preferences.GetText(key);
        if (string.IsNullOrWhiteSpace(text))
            return null;
        try
        {
            // The JSON text null parses without an error but yields nothing, so its key is not
            // noted.
            if (JsonSerializer.Deserialize(text, type) is not { } parsed)
                return null;
            // Noted only after parsing has succeeded, so that a broken text is never deleted.
            migrated.Add(key);
            return parsed;
        }
        catch (JsonException fault)
        {
            // Caught here so that one unreadable part does not stop Read from taking over the
            // others.
            App.Current.Log.Warning($"Legacy {what} migration failed: {fault.Message}");
            return null;
        }
    }
}
