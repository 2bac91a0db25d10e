/*
 * Runs Tovrin.dll in a child process and judges it by its exit code, its printed lines and the
 * picture it saves. Begin launches it from the directory in installation, and Start also reads all
 * output and waits for the end. Tests that need a damaged game call CopyInstallation first, which
 * points installation at a copy, and then delete from it or name a bridge with UseBridge. The
 * expected codes are 0 for an orderly end, 2 for a wrong option and 1 when the game cannot start
 * or has to stop.
 */
using System.Diagnostics;
using System.Text.Json;
using Pellwicks.Tovrin.Gallery;
using SkiaSharp;

namespace Pellwicks.Tovrin.Tests;

/// <summary>Starts the program as a player does, in a process of its own.</summary>
[Collection(nameof(OneWindow))]
public sealed class ProgramTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tovrin");
    /// <summary>
    /// Where the game is launched from: the tests' own output directory until CopyInstallation
    /// changes it.
    /// </summary>
    private string installation = AppContext.BaseDirectory;

    [WindowFact]
    public void OpensAWindowDrawsAndEndsByItself()
    {
        var path = Path.Combine(folder.FullName, "picture.png");
        var (code, lines) = Start("--seconds", "1", "--size", "800x450", "--picture", path);

        Assert.True(code == 0, lines);
        Assert.DoesNotContain("earlier versions", lines); // there was nothing to take over
        using var picture = SKBitmap.Decode(path);
        Assert.Equal((800, 450), (picture.Width, picture.Height));
        Assert.True(picture.Pixels.Distinct().Count() > 1000, "The picture is nearly empty.");
    }

    [WindowFact]
    public void EndsInOrderWhenTheSystemAsksItTo()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Only Unix systems ask by signal.");
        using var game = Begin(hasScreen: true);
        // Waits for the first frame, so that the signal reaches a game that is already running. A
        // null line means the output ended early.
        while (game.StandardOutput.ReadLine() is { } line && !line.StartsWith(Program.FirstFrameLine))
        {
        }

        Process.Start("sh", ["-c", $"kill -TERM {game.Id}"]).WaitForExit(); // a slim system has only the shell's kill
        game.WaitForExit();
        Assert.Equal(0, game.ExitCode);
    }

    [Theory]
    [InlineData("--size", "0x0")]
    [InlineData("--seconds")]
    [InlineData("--nonsense")]
    public void AWrongOptionGetsOneLineAndNoGame(params string[] options)
    {
        var (code, lines) = Start(options);

        Assert.Equal(2, code);
        Assert.Contains(options[0], lines);
        // Start joins both outputs, so a stray line on either one fails this. Trim drops the final
        // line break, which would otherwise count as a second line.
        Assert.Single(lines.Trim().Split('\n'));
    }

    [WindowFact]
    public void AClosedConsoleChangesNothing()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Only Unix shells can close it.");
        Assert.Equal(0, Run(">&-", "--seconds", "1", "--data", folder.FullName));
        Assert.Equal(2, Run("2>&-", "--nonsense"));

        int Run(string closing, params string[] options)
        {
            // The shell gets the path as $0 and the options as $@, so spaces in them do no harm,
            // and exec puts dotnet in the shell's place, so the exit code is the game's own. ">&-"
            // closes standard output, "2>&-" standard error.
            using var game = Process.Start("sh", ["-c", $"exec dotnet \"$0\" \"$@\" {closing}", Path.Combine(installation, "Tovrin.dll"), .. options]);
            game.WaitForExit();
            return game.ExitCode;
        }
    }

    [Fact]
    public void WithoutAScreenOneLineSaysWhatIsMissing()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems always have a screen.");
        var (code, lines) = Start(hasScreen: false);

        Assert.Equal(1, code);
        Assert.Contains("screen", lines);
        Assert.Single(lines.Trim().Split('\n'));
    }

    [WindowFact]
    public void ACopyThatLostALibrarySaysSoAndEndsWithOne()
    {
        CopyInstallation();
        Array.ForEach(Directory.GetFiles(installation, "libSkiaSharp*", SearchOption.AllDirectories), File.Delete);

        AssertCannotStart("The game cannot start");
    }

    [WindowFact]
    public void ASceneThatCannotBeBuiltSaysWhyAndEndsWithOne()
    {
        CopyInstallation();
        UseBridge<BrokenBridge>();

        AssertCannotStart($"The game cannot start: DllNotFoundException: {BrokenBridge.Fault}");
    }

    [WindowFact]
    public void AFaultThatEndsTheGameInAFrameIsToldToThePlayer()
    {
        CopyInstallation();
        UseBridge<FrameBreaker>();

        var (code, lines) = Start("--seconds", "5");
        Assert.True(code == 1, lines);
        Assert.Contains($"The game had to end: {FrameBreaker.Fault}", lines);
    }

    public void Dispose() => folder.Delete(recursive: true);

    private void CopyInstallation()
    {
        installation = folder.CreateSubdirectory("damaged").FullName;
        foreach (var file in Directory.EnumerateFiles(AppContext.BaseDirectory, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(installation, Path.GetRelativePath(AppContext.BaseDirectory, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>Lets the game load a class of these tests.</summary>
    private void UseBridge<TBridge>() where TBridge : ISteamPlatformBridge
    {
        // Needs CopyInstallation first, or the file lands in the tests' own output directory. The
        // assembly-qualified name lets another process find TBridge, whose assembly was copied
        // along with the game.
        var config = new FileInfo(Path.Combine(installation, "assets", $"{SteamPlatformConfig.ResourcePath}.json"));
        config.Directory!.Create();
        File.WriteAllText(config.FullName, JsonSerializer.Serialize(new SteamPlatformConfig
        {
            AppId = 1, PreferSteamWhenBridgeAvailable = true, BridgeTypeName = typeof(TBridge).AssemblyQualifiedName,
        }));
    }

    private void AssertCannotStart(string line)
    {
        // The time limit matters only if the game starts after all: it then ends by itself, and
        // the test fails instead of hanging.
        var (code, lines) = Start("--seconds", "1");

        Assert.True(code == 1, lines);
        Assert.Contains(line, lines);
        Assert.DoesNotContain(Program.FirstFrameLine, lines);
    }

    private (int Code, string Lines) Start(params string[] options) => Start(hasScreen: true, options);

    private (int Code, string Lines) Start(bool hasScreen, params string[] options)
    {
        using var game = Begin(hasScreen, options);
        // Both pipes are read at once: if the errors had to wait for the output to end, a full
        // error pipe would block the game, and neither side would go on.
        var errors = game.StandardError.ReadToEndAsync();
        var lines = game.StandardOutput.ReadToEnd() + errors.GetAwaiter().GetResult();
        game.WaitForExit();
        return (game.ExitCode, lines);
    }

    private Process Begin(bool hasScreen, params string[] options)
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(installation, "Tovrin.dll"), .. options])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        start.Environment["XDG_DATA_HOME"] = start.Environment["LOCALAPPDATA"] = folder.FullName; // leaves the player's own files alone
        // Null takes a variable out of the child's environment. XDG_RUNTIME_DIR goes too, as
        // Wayland clients look there for a default socket when WAYLAND_DISPLAY is unset.
        if (!hasScreen)
            start.Environment["DISPLAY"] = start.Environment["WAYLAND_DISPLAY"] = start.Environment["XDG_RUNTIME_DIR"] = null;
        return Process.Start(start)!;
    }

    private sealed class BrokenBridge() : ScriptedSteamBridge(new(), ""), ISteamPlatformBridge
    {
        public const string Fault = "The bridge lacks its library.";

        /// <summary>
        /// Because the class names the interface again, this member answers calls through
        /// ISteamPlatformBridge in place of the base's.
        /// </summary>
        bool ISteamPlatformBridge.IsAvailable => throw new DllNotFoundException(Fault);
    }

    private sealed class FrameBreaker() : ScriptedSteamBridge(new(), ""), ISteamPlatformBridge
    {
        public const string Fault = "The picture fell off the wall.";

        bool ISteamPlatformBridge.IsAvailable
        {
            get
            {
                // The exception waits in the callback until the picture is taken. The getter
                // itself returns, so the start goes on and the test can expect "had to end" rather
                // than "cannot start".
                App.Current.Graphics.TakePicture(static _ => throw new InvalidOperationException(Fault));
                return false;
            }
        }
    }
}
