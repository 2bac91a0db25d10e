using System.Collections.Concurrent;
using System.Text;

namespace Tarnu.Engine;

/// <summary>
/// The game's packaged files, named by their path without the ending: "Audio/RiduAttack". Most are optional and asked
/// for again and again, so what is absent or damaged is remembered, and asking for it costs nothing.
/// They never change, so every game in the process shares them.
/// </summary>
public sealed class Assets(string folder, Log log)
{
    private static readonly ConcurrentDictionary<string, Dictionary<string, string>> Indices = [];
    private static readonly ConcurrentDictionary<(Type, string), Lazy<object>> Loaded = []; // or the exception that reading threw

    private readonly Dictionary<string, string> files = Indices.GetOrAdd(folder, IndexOf);
    private readonly ConcurrentDictionary<string, bool> reported = []; // each game logs a damaged file, whichever read it

    public bool Has(string path) => files.ContainsKey(path);

    /// <summary>The full path of the file itself, for libraries that read files on their own.</summary>
    public string? Find(string path) => files.GetValueOrDefault(path);

    public string? Text(string path)
        => Find(path) is { } file ? Accept<string>(path, Read(file, static f => File.ReadAllText(f, Encoding.UTF8))) : null;

    /// <summary>
    /// Reads an asset on the first call and answers the same object from then on; null when absent or damaged. Any thread may ask,
    /// so that a file can be read before it is needed.
    /// </summary>
    /// <param name="read">Makes the object from the full path of its file. Nobody may change it afterwards.</param>
    public T? Load<T>(string path, Func<string, T> read) where T : class
    {
        if (Find(path) is not { } file)
            return null;
        return Accept<T>(path, (Loaded.TryGetValue((typeof(T), file), out var known) ? known : Add(file, read)).Value);
    }

    private static Lazy<object> Add<T>(string file, Func<string, T> read) where T : class
        => Loaded.GetOrAdd((typeof(T), file), new Lazy<object>(() => Read(file, read)));

    private static object Read(string file, Func<string, object> read)
    {
        try
        {
            return read(file);
        }
        catch (Exception fault)
        {
            return fault;
        }
    }

    private T? Accept<T>(string path, object result) where T : class
    {
        if (result is Exception fault && reported.TryAdd(path, true))
            log.Warning($"The asset \"{path}\" cannot be read, the game goes on without it: {fault.Message}");
        return result as T;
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
