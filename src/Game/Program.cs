namespace Pellwicks.Tovrin;

/// <summary>The game as players start it: in a window, with sound, until they leave.</summary>
public static class Program
{
    /// <summary>Begins the line that tells that the game can be seen. The benchmark waits for it.</summary>
    public const string FirstFrameLine = "Tovrin is running";

    public static int Main(string[] arguments)
    {
        CommandLine line;
        try
        {
            line = CommandLine.Read(arguments);
        }
        catch (FormatException fault)
        {
            Console.Error.WriteLine($"{fault.Message} See --help.");
            return 2;
        }

        if (line.WantsHelp)
        {
            Console.WriteLine(CommandLine.Help);
            return 0;
        }

        using var app = new App(new()
        {
            Arguments = arguments,
            HasWindow = true,
            HasSound = true,
            Width = line.Width,
            Height = line.Height,
        });
        GameStart.Begin(app);
        app.Frame();
        app.Log.Info($"{FirstFrameLine} at {app.Screen.Width} x {app.Screen.Height}.");
        while (!app.IsQuitting && app.Clock.UnscaledTime < line.Seconds)
            app.Frame();
        return app.ExitCode;
    }
}
