using System.Collections.Concurrent;
using System.Text;

namespace Tarnu.Engine;

/// <summary>
/// The game's packaged files, named by their path without the ending: "Audio/RiduAttack". Most are optional and asked
/// for again and again, so what is absent or damaged is remembered, and asking for it costs nothing.
/// </summary>
public sealed class Assets(string folder, Log log)
{
    // A packaged folder never changes, so every game in the process shares one look at it.
    private static readonly ConcurrentDictionary<string, Dictionary<string, string>> Indices = [];

    private static readonly ConcurrentDictionary<(Type, string), Lazy<object?>> Shared = [];

    private readonly Dictionary<string, string> files = Indices.GetOrAdd(folder, IndexOf);
    private readonly Dictionary<(Type, string), object?> loaded = [];

    public bool Has(string path) => files.ContainsKey(path);

    /// <summary>The full path of the file itself, for libraries that read files on their own.</summary>
    public string? Find(string path) => files.GetValueOrDefault(path);

    public string? Text(string path) => Find(path) is { } file ? Read(path, file, static f => File.ReadAllText(f, Encoding.UTF8)) : null;

    /// <summary>Reads an asset on the first call and answers the same object from then on; null when absent or damaged.</summary>
    /// <param name="read">Makes the object from the full path of its file.</param>
    public T? Load<T>(string path, Func<string, T> read) where T : class
    {
        if (loaded.TryGetValue((typeof(T), path), out var known))
            return (T?)known;
        var made = Find(path) is { } file ? Read(path, file, read) : null;
        loaded.Add((typeof(T), path), made);
        return made;
    }

    /// <summary>
    /// Like <see cref="Load"/>, for what never changes: one object serves every game in the process. Any thread may ask, so
    /// that a big file can be read before it is needed.
    /// </summary>
    public T? LoadShared<T>(string path, Func<string, T> read) where T : class => Find(path) is { } file
        ? (T?)Shared.GetOrAdd((typeof(T), file), _ => new(() => Read(path, file, read))).Value
        : null;

    private T? Read<T>(string path, string file, Func<string, T> read) where T : class
    {
        try
        {
            return read(file);
        }
        catch (Exception fault)
        {
            log.Warning($"The asset \"{path}\" cannot be read, the game goes on without it: {fault.Message}");
            return null;
        }
    }

    /// <summary>Every file under its path, both without and with its ending, since some share a name: Lit.vert, Lit.frag.</summary>
    private static Dictionary<string, string> IndexOf(string folder)
    {
        var index = new Dictionary<string, string>(StringComparer.Ordinal);
        if (!Directory.Exists(folder))
            return index;
        var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
        Array.Sort(files, StringComparer.Ordinal);
        foreach (var file in files)
        {
            var path = Path.GetRelativePath(folder, file).Replace('\\', '/');
            index[path] = file;
            index.TryAdd(path[..^Path.GetExtension(path).Length], file);
        }

        return index;
    }
}
