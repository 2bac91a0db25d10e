namespace Pellwicks.Tovrin.Tests;

/// <summary>Packaged files with models that the game itself does not bring: all of them borrow the body of an enemy.</summary>
internal sealed class ModelFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("tovrin").FullName;

    /// <param name="companion">The data file beside the model.</param>
    public void AddModel(string path, string companion = "{}")
    {
        Write(path + ".json", companion);
        File.Copy(System.IO.Path.Combine(AppContext.BaseDirectory, "assets", "Models", "Enemies", "RiftlingChaser.glb"),
            System.IO.Path.Combine(Path, "Models", path + ".glb"));
    }

    public void Write(string path, string text)
    {
        var file = System.IO.Path.Combine(Path, "Models", path);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
