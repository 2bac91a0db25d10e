namespace Pellwicks.Tovrin.Bench;

/// <summary>What one frame of a game costs once everything is compiled and every list has grown.</summary>
internal readonly record struct FrameTimes(double Microseconds, double Bytes)
{
    private const double WarmUpSeconds = 1;
    private const int MostFrames = 20_000;

    /// <summary>Takes the median frame. Throws when a component failed, because a broken frame is a fast one.</summary>
    public static FrameTimes Measure(App app, double seconds = 2)
    {
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < WarmUpSeconds;)
            app.Frame();

        var times = new double[MostFrames];
        var count = 0;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var start = Stopwatch.GetTimestamp(); count < MostFrames && Stopwatch.GetElapsedTime(start).TotalSeconds < seconds; count++)
        {
            var before = Stopwatch.GetTimestamp();
            app.Frame();
            times[count] = (Stopwatch.GetTimestamp() - before) * 1e6 / Stopwatch.Frequency;
        }

        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        if (app.Log.Faults > 0)
            throw new InvalidOperationException($"{app.Log.Faults} faults during the measurement, the first: {app.Log.FirstFault}");
        Array.Sort(times, 0, count);
        return new(times[count / 2], (double)bytes / count);
    }
}
