using System.Text;

namespace Pellwicks.Tovrin.Tests.Engine.Platform;

public sealed class FileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tovrin-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WritesReplaceTheWholeFileOrNothing(bool onDisk)
    {
        var files = new Files(onDisk ? folder : null);
        files.Write("Saves/one.json", "first"u8, keepBackup: true);
        Assert.False(files.Exists("Saves/one.json.bak"));
        files.Write("Saves/one.json", "second"u8, keepBackup: true);
        files.Write("Saves/one.json", "third"u8);
        Assert.Equal("third", Encoding.UTF8.GetString(files.Read("Saves/one.json")));
        Assert.Equal("first", Encoding.UTF8.GetString(files.Read("Saves/one.json.bak")));
        Assert.Equal(["one.json", "one.json.bak"], files.List("Saves").Select(Path.GetFileName));

        files.RefusesWrites = true;
        Assert.Throws<IOException>(() => files.Write("Saves/one.json", "fourth"u8));
        Assert.Equal("third", Encoding.UTF8.GetString(files.Read("Saves/one.json")));
        files.Delete("Saves/one.json");
        files.Delete("Saves/one.json");
        Assert.Throws<FileNotFoundException>(() => files.Read("Saves/one.json"));
    }

    [Fact]
    public void TheLogFileHoldsWhatWasWrittenBeforeItWasOpened()
    {
        for (var start = 1; start <= 2; start++)
        {
            using var app = new App(new() { DataFolder = folder });
            app.Log.Info($"early {start}");
            using var log = new LogFile(app, console: TextWriter.Null);
            app.Log.Info($"late {start}");
        }

        Assert.Equal(["early 1", "late 1"], Lines("game.previous.log"));
        Assert.Equal(["early 2", "late 2"], Lines("game.log"));

        IEnumerable<string> Lines(string name) => File.ReadLines(Path.Combine(folder, name))
            .Select(l => l.Split(" ", StringSplitOptions.RemoveEmptyEntries)).Select(w => $"{w[^2]} {w[^1]}");
    }

    [Fact]
    public void AFullDiskEndsTheLogFileAndNothingElse()
    {
        using var app = new App(new());
        var console = new StringWriter();
        using var log = new LogFile(app, new FullDisk(), console);
        app.Log.Info("first");
        app.Log.Info("second");
        Assert.Equal(["first", "The log file ends here: No space left.", "second", ""], console.ToString().Split(Environment.NewLine));
    }

    [Fact]
    public void PreferencesKeepTheirTypesAndSurviveDamage()
    {
        var log = new Log();
        var lines = 0;
        log.Written += (_, _, _) => lines++;
        Preferences Open() => new(new(folder), log);

        var first = Open();
        first.SetInt("count", 3);
        first.SetFloat("volume", 1f);
        first.SetFloat("broken", float.NaN);
        first.SetText("name", "녹스 \"\n");
        first.SetInt("name2", 1);
        first.SetText("name2", "now a text");
        first.Flush();

        var second = Open();
        Assert.Equal((3, 1f, "녹스 \"\n"), (second.GetInt("count"), second.GetFloat("volume"), second.GetText("name")));
        Assert.Equal((7, 7f, "x"), (second.GetInt("volume", 7), second.GetFloat("count", 7f), second.GetText("count", "x")));
        Assert.Equal((9, "now a text"), (second.GetInt("name2", 9), second.GetText("name2")));
        Assert.True(float.IsNaN(second.GetFloat("broken")));
        second.Delete("name");
        second.Flush();
        Assert.False(Open().Has("name"));

        File.WriteAllText(Path.Combine(folder, "preferences.json"), """{ "Texts": { "name": null } }""");
        Assert.Equal("x", Open().GetText("name", "x"));

        // Damaged: the copy from before the last write. That one too: the defaults. One line for each.
        foreach (var damage in (string[])["", "null", "{ \"Integers\": null }", "{ \"Integers\": { \"count\": "])
        {
            File.WriteAllText(Path.Combine(folder, "preferences.json"), damage);
            Assert.Equal((3, "녹스 \"\n"), (Open().GetInt("count"), Open().GetText("name")));
        }

        File.WriteAllText(Path.Combine(folder, "preferences.json.bak"), "");
        lines = 0;
        Assert.Equal(5, Open().GetInt("count", 5));
        Assert.Equal(2, lines);
    }

    [Fact]
    public void AFailedFlushThrowsAndCanBeRepeated()
    {
        var files = new Files(folder);
        var preferences = new Preferences(files, new());
        preferences.SetInt("count", 3);
        files.RefusesWrites = true;
        Assert.Throws<IOException>(preferences.Flush);
        Assert.Equal(3, preferences.GetInt("count"));
        files.RefusesWrites = false;
        preferences.Flush();
        Assert.Equal(3, new Preferences(files, new()).GetInt("count"));
    }

    [Fact]
    public void AssetsAreFoundWithoutTheirEndingAndAbsenceCostsNothing()
    {
        Directory.CreateDirectory(Path.Combine(folder, "Shaders"));
        File.WriteAllText(Path.Combine(folder, "Shaders", "Lit.frag"), "fragments");
        File.WriteAllText(Path.Combine(folder, "Shaders", "Lit.vert"), "vertices");
        var lines = new List<string>();
        var log = new Log();
        log.Written += (_, message, _) => lines.Add(message.ToString());
        var assets = new Assets(folder, log);

        Assert.Equal(("fragments", "vertices"), (assets.Text("Shaders/Lit"), assets.Text("Shaders/Lit.vert")));
        Assert.Null(assets.Text("Shaders/Missing"));

        var reads = 0;
        for (var i = 0; i < 3; i++)
        {
            Assert.Null(assets.Load<string>("Shaders/Lit", _ => throw new InvalidDataException($"damaged {++reads}")));
            Assert.Same(assets.Load("Shaders/Lit.vert", f => new FileInfo(f)), assets.Load("Shaders/Lit.vert", f => new FileInfo(f)));
        }

        Assert.Equal("The asset \"Shaders/Lit\" cannot be read, the game goes on without it: damaged 1", Assert.Single(lines));

        // Another game hears of it too, though it does not read the file again.
        Assert.Null(new Assets(folder, log).Load("Shaders/Lit", static file => file));
        Assert.Equal([lines[0], lines[0]], lines);
    }

    private sealed class FullDisk : MemoryStream
    {
        public override void Write(ReadOnlySpan<byte> buffer) => throw new IOException("No space left.");
    }
}
