using System.Diagnostics;

namespace Tarnu.Engine;

/// <summary>
/// The time of one running game. With a fixed step it moves only when told, at any speed; otherwise it follows the machine.
/// </summary>
public sealed class Clock
{
    private const float LongestStep = 0.1f; // after a hitch the fight goes on where it was, instead of jumping

    private readonly Stopwatch? watch;
    private readonly long startTicks;

    /// <summary>A clock that follows the machine.</summary>
    public Clock()
    {
#pragma warning disable RS0030 // the one place that asks the machine
        startTicks = DateTime.UtcNow.Ticks;
#pragma warning restore RS0030
        watch = Stopwatch.StartNew();
    }

    /// <param name="fixedStep">Seconds of each frame.</param>
    public Clock(float fixedStep, DateTime startDate) => (FixedStep, startTicks) = (fixedStep, startDate.Ticks);

    /// <summary>Seconds of the next frame, unless the clock follows the machine.</summary>
    public float FixedStep { get; set; }

    /// <summary>Seconds of game time. Stands still while the scale is 0.</summary>
    public double Time { get; private set; }

    /// <summary>The scaled step of this frame, at most 0.1 s.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds since the start, fixed within a frame, whatever the scale.</summary>
    public double UnscaledTime { get; private set; }

    public float UnscaledDelta { get; private set; }

    /// <summary>Seconds since the start at the moment of the call.</summary>
    public double RealTime => watch?.Elapsed.TotalSeconds ?? UnscaledTime;

    public long Frame { get; private set; }

    /// <summary>How fast game time runs. At 0 the steps still run, with a step of 0.</summary>
    public float Scale { get; set => field = Math.Clamp(value, 0f, 100f); } = 1f;

    public long UtcTicks => startTicks + (long)(RealTime * TimeSpan.TicksPerSecond);

    internal void Advance()
    {
        var now = watch?.Elapsed.TotalSeconds ?? UnscaledTime + FixedStep;
        UnscaledDelta = (float)(now - UnscaledTime);
        UnscaledTime = now;
        Delta = MathF.Min(UnscaledDelta * Scale, LongestStep);
        Time += Delta;
        Frame++;
    }
}
