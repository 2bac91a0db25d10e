/*
 * Starts the game three times as a process of its own and takes the median time until it prints
 * the line of its first frame. The starts share one temporary data folder, which is deleted even
 * when a start fails.
 */
namespace Pellwicks.Tovrin.Bench;

/// <summary>From the start of the real program to the first frame in its window.</summary>
internal static class StartTime
{
    private const int Starts = 3;

    public static void Measure(Figures figures)
    {
        var times = new double[Starts];
        var data = Directory.CreateTempSubdirectory("tovrin-bench-"); // the player's own settings neither count nor change
        try
        {
            for (var i = 0; i < Starts; i++)
                times[i] = Start(data.FullName);
        }
        finally
        {
            data.Delete(recursive: true);
        }

        // Sorted, index 3 / 2 = 1 is the middle time, so one slow start does not move the figure.
        Array.Sort(times);
        figures.Add("start_ms", times[Starts / 2], "ms");
    }

    private static double Start(string data)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Tovrin.dll");
        var start = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo("dotnet",
            [program, "--seconds", "0", "--data", data]) { RedirectStandardOutput = true })!;
        var elapsed = 0d;
        // Reading goes on to the end of the output after the line is found, so the game cannot
        // block on a full pipe before it exits.
        while (game.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith(Program.FirstFrameLine, StringComparison.Ordinal))
                elapsed = Stopwatch.GetElapsedTime(start).TotalMilliseconds;

        game.WaitForExit();
        if (game.ExitCode != 0 || elapsed == 0)
            throw new InvalidOperationException($"The game ended with code {game.ExitCode} {(elapsed == 0 ? "before" : "after")} its first frame.");
        return elapsed;
    }
}
