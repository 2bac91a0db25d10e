using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnu.Engine;

/// <summary>
/// The player's small settings: integers, floats and texts by name. A value of another type reads as the default.
/// Changes count at once and reach the disk with <see cref="Flush"/>. Failures throw, and a later try may succeed.
/// </summary>
public sealed partial class Preferences(Files files, Log log)
{
    private const string FileName = "preferences.json";

    private Values? values;
    private bool changed;

    public int GetInt(string key, int fallback = 0) => Loaded.Integers.GetValueOrDefault(key, fallback);

    public float GetFloat(string key, float fallback = 0f) => Loaded.Floats.GetValueOrDefault(key, fallback);

    public string GetText(string key, string fallback = "") => Loaded.Texts.GetValueOrDefault(key) ?? fallback; // the file may hold a null

    public void SetInt(string key, int value) => Set(Loaded.Integers, key, value);

    public void SetFloat(string key, float value) => Set(Loaded.Floats, key, value);

    public void SetText(string key, string value) => Set(Loaded.Texts, key, value);

    public bool Has(string key)
        => Loaded.Integers.ContainsKey(key) || Loaded.Floats.ContainsKey(key) || Loaded.Texts.ContainsKey(key);

    public void Delete(string key) => changed |= Loaded.Integers.Remove(key) | Loaded.Floats.Remove(key) | Loaded.Texts.Remove(key);

    /// <summary>Writes every change to the disk.</summary>
    public void Flush()
    {
        if (!changed)
            return;
        files.Write(FileName, JsonSerializer.SerializeToUtf8Bytes(Loaded, Format.Default.Values), keepBackup: true);
        changed = false;
    }

    private void Set<T>(SortedDictionary<string, T> kind, string key, T value)
    {
        ArgumentException.ThrowIfNullOrEmpty(key);
        if (kind.TryGetValue(key, out var before) && EqualityComparer<T>.Default.Equals(before, value))
            return;
        Delete(key); // it may have had another type
        kind[key] = value;
        changed = true;
    }

    // Only damaged files are given up. While an intact file cannot be read, every call throws: to go on with
    // defaults would end in writing them over the player's settings.
    private Values Loaded => values ??= Read(FileName) ?? Read(FileName + ".bak") ?? new();

    private Values? Read(string name)
    {
        if (!files.Exists(name))
            return null;
        try
        {
            return JsonSerializer.Deserialize(files.Read(name), Format.Default.Values);
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException) // the second for a null in the wrong place
        {
            log.Warning($"The settings in {files.PathOf(name)} are damaged; an older copy or the defaults apply.");
            return null;
        }
    }

    private sealed class Values
    {
        [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
        public SortedDictionary<string, int> Integers { get; } = new(StringComparer.Ordinal);

        [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
        public SortedDictionary<string, float> Floats { get; } = new(StringComparer.Ordinal);

        [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
        public SortedDictionary<string, string> Texts { get; } = new(StringComparer.Ordinal);
    }

    [JsonSourceGenerationOptions(WriteIndented = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals)]
    [JsonSerializable(typeof(Values))]
    private sealed partial class Format : JsonSerializerContext;
}
