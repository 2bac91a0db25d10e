using System.Globalization;

namespace Tarnu.Engine;

/// <summary>
/// Writes what the running game reports: each message as one line to the console, and to a file with the stack traces.
/// The file of the start before is kept beside it.
/// </summary>
public sealed class LogFile : IDisposable
{
    private readonly App app;
    private readonly StreamWriter? file;

    public LogFile(App app, string name = "game.log")
    {
        this.app = app;
        if (!app.Files.IsInMemory)
            file = Open(app.Files.PathOf(name));
        app.Log.Written += Write; // brings what was written before, which belongs into the file too
    }

    public void Dispose()
    {
        app.Log.Written -= Write;
        file?.Dispose();
    }

    private StreamWriter? Open(string path)
    {
        try
        {
            Directory.CreateDirectory(app.Files.Folder);
            if (File.Exists(path))
                File.Move(path, Path.ChangeExtension(path, ".previous.log"), overwrite: true);
            return new(path) { AutoFlush = true };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            app.Log.Warning($"There will be no log file: {fault.Message}");
            return null;
        }
    }

    private void Write(LogLevel level, string message, string trace)
    {
        (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(message);
        file?.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{app.Clock.RealTime,9:0.000} {level,-7} {message}"));
        if (trace != "")
            file?.WriteLine(trace);
    }
}
