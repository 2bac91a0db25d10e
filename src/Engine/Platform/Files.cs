using System.Collections.Concurrent;

namespace Tarnu.Engine;

/// <summary>
/// The player's files. A write replaces the whole file or changes nothing, whatever happens in between.
/// A game without a data folder keeps everything in memory, so that tests and tools leave no trace.
/// Failures throw; the caller decides whether to try again.
/// </summary>
public sealed class Files(string? folder)
{
    private readonly ConcurrentDictionary<string, byte[]>? memory = folder == null ? new() : null;

    /// <summary>The data folder; "" in memory. Relative paths begin here.</summary>
    public string Folder => folder ?? "";

    public bool IsInMemory => memory != null;

    /// <summary>Makes every write fail, to try out a full disk.</summary>
    public bool RefusesWrites { get; set; }

    public string PathOf(string path) => Path.Combine(Folder, path);

    public bool Exists(string path) => memory?.ContainsKey(Key(path)) ?? File.Exists(PathOf(path));

    /// <summary>A file, and neither a folder nor a link to somewhere else.</summary>
    public bool IsRegular(string path) => Exists(path) && !IsLink(path);

    public bool IsLink(string path) => !IsInMemory && new FileInfo(PathOf(path)).LinkTarget != null;

    /// <summary>In bytes.</summary>
    public long SizeOf(string path) => IsInMemory ? Read(path).Length : new FileInfo(PathOf(path)).Length;

    /// <summary>When the file was last written. In memory all files are equally old.</summary>
    public DateTime WrittenAt(string path) => IsInMemory ? default : File.GetLastWriteTimeUtc(PathOf(path));

    public byte[] Read(string path)
    {
        if (memory == null)
            return File.ReadAllBytes(PathOf(path));
        return memory.TryGetValue(Key(path), out var content) ? [.. content]
            : throw new FileNotFoundException($"There is no file \"{path}\".", path);
    }

    /// <summary>Replaces the file in one step, by way of a ".tmp" file beside it.</summary>
    /// <param name="keepBackup">Keeps what was there before as ".bak".</param>
    public void Write(string path, ReadOnlySpan<byte> content, bool keepBackup = false)
    {
        if (RefusesWrites)
            throw new IOException("Writing is refused.");
        if (memory != null)
        {
            if (keepBackup && memory.TryGetValue(Key(path), out var before))
                memory[Key(path + ".bak")] = before;
            memory[Key(path)] = content.ToArray();
            return;
        }

        path = PathOf(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var file = new FileStream(path + ".tmp", FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        if (keepBackup && File.Exists(path) && TryReplaceWithBackup(path))
            return;
        File.Move(path + ".tmp", path, overwrite: true);
    }

    /// <summary>Renames a file, also one whose content cannot be read.</summary>
    public void Move(string path, string newPath)
    {
        if (memory == null)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(PathOf(newPath))!);
            File.Move(PathOf(path), PathOf(newPath), overwrite: true);
        }
        else if (memory.TryRemove(Key(path), out var content))
            memory[Key(newPath)] = content;
    }

    public void Delete(string path)
    {
        if (memory != null)
            memory.TryRemove(Key(path), out _);
        else if (File.Exists(PathOf(path)))
            File.Delete(PathOf(path));
    }

    /// <summary>The files directly in a folder, by their full paths, in the order of their names.</summary>
    public string[] List(string inFolder, string ending = "")
    {
        string[] found;
        if (memory != null)
            found = [.. memory.Keys.Where(k => Key(Path.GetDirectoryName(k)!) == Key(inFolder))];
        else
            found = Directory.Exists(PathOf(inFolder)) ? Directory.GetFiles(PathOf(inFolder)) : [];
        found = Array.FindAll(found, f => f.EndsWith(ending, StringComparison.Ordinal));
        Array.Sort(found, StringComparer.Ordinal);
        return found;
    }

    private static bool TryReplaceWithBackup(string path)
    {
        try
        {
            File.Replace(path + ".tmp", path, path + ".bak", ignoreMetadataErrors: true);
            return true;
        }
        catch (Exception fault) when (fault is IOException or PlatformNotSupportedException)
        {
            // Some file systems cannot swap files. The copy costs a moment, and the old content stays safe all the same.
            if (File.Exists(path))
                File.Copy(path, path + ".bak", overwrite: true);
            return false;
        }
    }

    private static string Key(string path) => path.Replace('\\', '/').TrimEnd('/');
}
