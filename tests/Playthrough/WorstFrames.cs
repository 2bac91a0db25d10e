using System.Runtime.InteropServices;

namespace Pellwicks.Tovrin.Playthrough;

/// <summary>What one frame cost the thread that plays and draws, in processor time.</summary>
internal readonly record struct FrameCost(double GameSeconds, double Ms);

/// <summary>
/// Finds the frames that a player would feel, from the first fight on. Processor time leaves out what other programs do meanwhile,
/// and the driver's own threads.
/// </summary>
internal sealed class WorstFrames
{
    private const int Most = 20;

    private static readonly int ThreadClock = OperatingSystem.IsMacOS() ? 16 : 3; // CLOCK_THREAD_CPUTIME_ID

    private readonly List<FrameCost> frames = [];
    private bool hasFought;
    private double start;

    /// <summary>The worst first.</summary>
    public FrameCost[] Found => [.. frames.OrderByDescending(static frame => frame.Ms).Take(Most)];

    public void BeginFrame() => start = ThreadMs();

    public void EndFrame(TovrinGame game)
    {
        hasFought |= game.IsFightOn;
        if (hasFought)
            frames.Add(new(Math.Round(game.Clock.UnscaledTime, 2), Math.Round(ThreadMs() - start, 1)));
    }

    private static double ThreadMs()
    {
        _ = GetTime(ThreadClock, out var time);
        return time.Seconds * 1e3 + time.Nanoseconds * 1e-6;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out Time time);

    private readonly record struct Time(nint Seconds, nint Nanoseconds);
}
