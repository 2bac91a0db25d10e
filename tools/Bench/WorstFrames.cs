using System.Text.Json;

namespace Pellwicks.Tovrin.Bench;

/// <summary>
/// The frames of a whole run that a player would feel, the first time that a machine plays one: its driver still has every shader
/// to compile.
/// </summary>
internal static class WorstFrames
{
    private const double FeltMs = 33;

    public static void Measure(Figures figures)
    {
        var cache = Directory.CreateTempSubdirectory("tovrin-bench-");
        try
        {
            var frames = Play(cache.FullName);
            figures.Add("worst_frame_ms", frames.Max(), "ms");
            figures.Add("felt_frames", frames.Count(static ms => ms > FeltMs), "frames");
        }
        finally
        {
            cache.Delete(recursive: true);
        }
    }

    private static double[] Play(string shaderCache)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Tovrin.Playthrough.dll");
        using var run = Process.Start(new ProcessStartInfo("dotnet", [program, "--worst-frames"])
        {
            RedirectStandardOutput = true, Environment = { ["MESA_SHADER_CACHE_DIR"] = shaderCache },
        })!;
        using var record = JsonDocument.Parse(run.StandardOutput.ReadToEnd().TrimEnd().Split('\n')[^1]);
        run.WaitForExit();
        if (run.ExitCode != 0)
            throw new InvalidOperationException($"The run failed: {record.RootElement.GetProperty("reason")}");
        return [.. record.RootElement.GetProperty("worstFrames").EnumerateArray().Select(static frame => frame.GetProperty("ms").GetDouble())];
    }
}
