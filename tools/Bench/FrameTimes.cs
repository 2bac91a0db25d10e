namespace Pellwicks.Tovrin.Bench;

/// <summary>What one frame of a game costs once everything is compiled and every list has grown: the median of many.</summary>
internal sealed class FrameTimes
{
    private const double WarmUpSeconds = 1.5;
    private const int WarmUpFrames = 40; // the renderer makes one shader ready in each
    private const double Seconds = 3;
    private const int MostFrames = 20_000;

    public double Microseconds { get; private init; }
    public double Bytes { get; private init; }

    /// <summary>Processor time of our own code from the scene to the OpenGL calls. 0 without a window, like the draw calls.</summary>
    public double PrepareMs { get; private init; }

    /// <summary>Processor time of drawing the interface, until the driver has it all. 0 without a window.</summary>
    public double InterfaceMs { get; private init; }

    public int DrawCalls { get; private init; }

    /// <summary>Throws when anything failed meanwhile, because a broken frame is a fast one.</summary>
    /// <param name="others">Games that play along. Their frames are not measured.</param>
    public static FrameTimes Measure(App app, params App[] others)
    {
        var warmUp = Stopwatch.GetTimestamp();
        for (var frame = 0; frame < WarmUpFrames || Stopwatch.GetElapsedTime(warmUp).TotalSeconds < WarmUpSeconds; frame++)
        {
            app.Frame();
            PlayOthers();
        }

        var times = new double[MostFrames];
        var preparations = new double[MostFrames];
        var interfaces = new double[MostFrames];
        var (count, bytes) = (0, 0L);
        for (var start = Stopwatch.GetTimestamp(); count < MostFrames && Stopwatch.GetElapsedTime(start).TotalSeconds < Seconds; count++)
        {
            var (bytesBefore, before) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            app.Frame();
            times[count] = (Stopwatch.GetTimestamp() - before) * 1e6 / Stopwatch.Frequency;
            bytes += GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
            preparations[count] = app.Graphics.Statistics.PrepareMs;
            interfaces[count] = app.Ui.DrawMs;
            PlayOthers();
        }

        if (app.Log.Faults > 0)
            throw new InvalidOperationException($"{app.Log.Faults} faults during the measurement, the first: {app.Log.FirstFault}");
        return new()
        {
            Microseconds = Median(times),
            Bytes = (double)bytes / count,
            PrepareMs = Median(preparations),
            InterfaceMs = Median(interfaces),
            DrawCalls = app.Graphics.Statistics.DrawCalls,
        };

        void PlayOthers()
        {
            foreach (var other in others)
                other.Frame();
        }

        double Median(double[] values)
        {
            Array.Sort(values, 0, count);
            return values[count / 2];
        }
    }
}
