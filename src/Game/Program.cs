using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin;

/// <summary>The game as players start it: in a window, with sound, until they leave.</summary>
public static class Program
{
    /// <summary>Begins the line that says that the game can be seen. The benchmark waits for it.</summary>
    public const string FirstFrameLine = "Tovrin is running";

    private const string Title = "Tovrin";

    private static readonly (int Width, int Height) SmallestWindow = (960, 540); // unless the command line asks for less
    private static readonly TimeSpan MostTimeToLeave = TimeSpan.FromSeconds(10);

    public static int Main(string[] arguments)
    {
        try
        {
            var line = CommandLine.Read(arguments);
            if (!line.WantsHelp)
                return Play(line, arguments);
            Console.WriteLine(CommandLine.Help);
            return 0;
        }
        catch (FormatException fault)
        {
            Alert.Show(Title, $"{fault.Message} See --help.");
            return 2;
        }
        catch (NoWindowException fault)
        {
            Alert.Show(Title, fault.Message);
            return 1;
        }
        catch (Exception fault) // such as a copy of the game that lost some of its files
        {
            Alert.Show(Title, $"The game cannot start: {fault.Message}");
            return 1;
        }
    }

    private static int Play(CommandLine line, string[] arguments)
    {
        GameStart.ReadAhead(AppOptions.PackagedAssets);
        var app = new App(new()
        {
            Title = Title,
            Icon = "Icon",
            SmallestWindow = (Math.Min(line.Width, SmallestWindow.Width), Math.Min(line.Height, SmallestWindow.Height)),
            Arguments = arguments,
            DataFolder = line.DataFolder ?? Machine.DataFolder("Tarnu", "Tovrin"),
            Language = Machine.Language,
            IsDevelopment = Machine.IsDevelopmentBuild,
            FixedStep = line.HasFixedStep ? 1f / 60f : 0f,
            HasWindow = true,
            IsForPictures = line.Picture != null,
            HasSound = true,
            Width = line.Width,
            Height = line.Height,
            FollowsDisplaySettings = !line.HasSize,
        });
        using var log = new LogFile(app); // outlives the game, to hear how the last saving went
        string? failure = null;
        using (app)
        {
            try
            {
                Run(app, line);
            }
            catch (Exception fault) when (fault is not NoWindowException)
            {
                app.Log.Fault(fault); // with its stack trace in the log file
                failure = $"The game had to end: {fault.Message}";
            }
        }

        if (failure == null)
            return app.ExitCode;
        Alert.Show(Title, failure); // a message box waits, so the window is closed and friends are told before it
        return 1;
    }

    private static void Run(App app, CommandLine line)
    {
        // Ctrl+C, a closed terminal and a machine that shuts down leave time for the last saving.
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);

        if (!GameStart.Begin(app))
        {
            Alert.Show(Title, $"The game cannot start: {app.Log.FirstFault}");
            app.Quit(exitCode: 1);
            return;
        }

        app.Frame();
        app.Log.Info($"{FirstFrameLine}.");
        while (!app.IsQuitting && app.Clock.UnscaledTime < line.Seconds)
            app.Frame();

        if (line.Picture == null)
            return;
        app.Graphics.TakePicture(Save);
        app.Frame();

        void Save(Picture picture)
        {
            try
            {
                picture.Save(line.Picture);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                app.Log.Error($"The picture cannot be written: {fault.Message}");
                app.Quit(exitCode: 1);
            }
        }

        void Leave(PosixSignalContext signal)
        {
            signal.Cancel = true;
            app.Quit();
            if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
                Task.Delay(MostTimeToLeave).Wait(); // Windows ends the program as soon as this returns; the game ends it earlier
        }
    }
}
