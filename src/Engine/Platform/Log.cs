using System.Runtime.CompilerServices;

namespace Tarnu.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The lines a running game reports, on any thread. An interpolated line allocates nothing.</summary>
public sealed class Log
{
    private const int MostEarlyLines = 100;

    private readonly Lock gate = new();
    private readonly List<(LogLevel Level, string Message, string Trace)> early = [];
    private Action<LogLevel, ReadOnlySpan<char>, string>? written;

    /// <summary>
    /// Raised for every line, on the thread that wrote it: level, message, stack trace or "". The first listener also gets what
    /// was written before it came, while the game was being set up.
    /// </summary>
    public event Action<LogLevel, ReadOnlySpan<char>, string>? Written
    {
        add
        {
            lock (gate)
            {
                written += value;
                foreach (var line in early)
                    value?.Invoke(line.Level, line.Message, line.Trace);
                early.Clear();
            }
        }
        remove
        {
            lock (gate)
                written -= value;
        }
    }

    /// <summary>Faults of components and calls since the start. A test or a benchmark fails when there are any.</summary>
    public int Faults { get; private set; }

    /// <summary>The first fault in one line, or "".</summary>
    public string FirstFault { get; private set; } = "";

    public void Info(string message) => Write(LogLevel.Info, message, "");

    public void Info(ref DefaultInterpolatedStringHandler message) => Write(LogLevel.Info, ref message);

    public void Warning(string message) => Write(LogLevel.Warning, message, "");

    public void Warning(ref DefaultInterpolatedStringHandler message) => Write(LogLevel.Warning, ref message);

    public void Error(string message) => Write(LogLevel.Error, message, "");

    public void Error(ref DefaultInterpolatedStringHandler message) => Write(LogLevel.Error, ref message);

    public void Fault(Exception fault, object? source = null)
    {
        var where = source is Component component ? $" ({component.GetType().Name} on \"{component.Name}\")" : "";
        var message = $"{fault.GetType().Name}: {fault.Message}{where}"; // error reports are grouped by the first word
        lock (gate)
            if (++Faults == 1)
                FirstFault = message;
        Write(LogLevel.Error, message, fault.StackTrace ?? "");
    }

    private void Write(LogLevel level, ref DefaultInterpolatedStringHandler message)
    {
        Write(level, message.Text, "");
        message.Clear();
    }

    private void Write(LogLevel level, ReadOnlySpan<char> message, string trace)
    {
        lock (gate)
        {
            if (written != null)
                written(level, message, trace);
            else if (early.Count < MostEarlyLines)
                early.Add((level, message.ToString(), trace));
        }
    }
}
