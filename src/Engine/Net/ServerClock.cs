namespace Tarnu.Engine;

/// <summary>A client's estimate of the host's clock. It never runs backwards.</summary>
internal sealed class ServerClock
{
    private const int KeptProbes = 16;
    private const double Slew = 0.1; // it catches up, or waits, by running this much faster or slower
    private const double JumpSeconds = 0.04; // further behind than this it jumps
    private const double UsualWaitSeconds = 1.0 / 30; // for a frame, at either end: that evens out

    private readonly (double RoundTrip, double Offset)[] probes = new (double, double)[KeptProbes];
    private double offset;
    private double wantedOffset;
    private double wantedTravel;

    public double Now { get; private set; }
    public int Probes { get; private set; }

    /// <summary>Of the last probe.</summary>
    public double RoundTrip { get; private set; }

    /// <summary>How long a packet from the host is under way.</summary>
    public double Travel { get; private set; }

    /// <summary>The host's time from its first message, which is late by the one-way delay.</summary>
    public void Start(double hostTime, double localTime) => (Now, offset, wantedOffset) = (hostTime, hostTime - localTime, hostTime - localTime);

    /// <param name="hostWait">The longest that the probe can have waited for the host's next frame.</param>
    public void Measure(double sentAt, double hostTime, double hostWait, double localTime)
    {
        RoundTrip = localTime - sentAt;
        var stall = Math.Clamp(hostWait - UsualWaitSeconds, 0, RoundTrip); // of the host; taken for travel, it would put this clock ahead
        probes[Probes++ % KeptProbes] = (RoundTrip, hostTime + (RoundTrip - stall) / 2 - localTime);

        var best = probes[0]; // the quickest probe was disturbed least
        foreach (var probe in probes.AsSpan(0, Math.Min(Probes, KeptProbes)))
            if (probe.RoundTrip < best.RoundTrip)
                best = probe;
        (wantedOffset, wantedTravel) = (best.Offset, best.RoundTrip / 2);
        if (wantedOffset - offset > JumpSeconds)
            (offset, Travel) = (wantedOffset, wantedTravel);
    }

    public void Advance(double localTime, double seconds)
    {
        offset += Math.Clamp(wantedOffset - offset, -Slew * seconds, Slew * seconds);
        Travel += Math.Clamp(wantedTravel - Travel, -Slew * seconds, Slew * seconds);
        Now = Math.Max(Now, localTime + offset);
    }
}
