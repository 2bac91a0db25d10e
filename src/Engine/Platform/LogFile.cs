using System.Runtime.CompilerServices;

namespace Tarnu.Engine;

/// <summary>
/// Writes what the running game reports: each message as one line to the console, and to a file with the stack traces.
/// The file of the start before is kept beside it. The game goes on without a file that cannot be written.
/// </summary>
public sealed class LogFile : IDisposable
{
    private const string FileName = "game.log";

    private readonly App app;
    private readonly TextWriter? console;
    private StreamWriter? file;

    /// <param name="console">Takes the lines in place of the standard output and error.</param>
    public LogFile(App app, TextWriter? console = null) : this(app, Open(app), console) { }

    /// <param name="stream">Takes the place of the file, and is closed with this.</param>
    public LogFile(App app, Stream? stream, TextWriter? console)
    {
        (this.app, this.console) = (app, console);
        file = stream == null ? null : new(stream) { AutoFlush = true };
        app.Log.Written += Write; // brings what was written before, which belongs into the file too
    }

    public void Dispose()
    {
        app.Log.Written -= Write;
        file?.Dispose();
    }

    private static FileStream? Open(App app)
    {
        if (app.Files.IsInMemory)
            return null;
        try
        {
            var path = app.Files.PathOf(FileName);
            Directory.CreateDirectory(app.Files.Folder);
            if (File.Exists(path))
                File.Move(path, Path.ChangeExtension(path, ".previous.log"), overwrite: true);
            return new(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0); // so that closing has nothing left to write
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            app.Log.Warning($"There will be no log file: {fault.Message}");
            return null;
        }
    }

    private void Write(LogLevel level, ReadOnlySpan<char> message, string trace)
    {
        Print(level, message);
        try
        {
            WriteLine($"{app.Clock.RealTime,9:0.000} {level,-7} {message}");
            if (trace != "")
                file?.WriteLine(trace);
        }
        catch (IOException fault) // such as a full disk
        {
            file!.BaseStream.Dispose();
            file = null;
            Print(LogLevel.Warning, $"The log file ends here: {fault.Message}");
        }
    }

    private void WriteLine(ref DefaultInterpolatedStringHandler line)
    {
        file?.WriteLine(line.Text);
        line.Clear();
    }

    private void Print(LogLevel level, ReadOnlySpan<char> message)
    {
        try
        {
            (console ?? (level == LogLevel.Error ? Console.Error : Console.Out)).WriteLine(message);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // The console is closed, or redirected to the same full disk, so this cannot be reported.
        }
    }
}
