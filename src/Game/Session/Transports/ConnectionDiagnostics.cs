/*
 * Samples the session's round trip every half second at most, smooths it and turns it into labels
 * for display. UpdateNetworkDiagnostics feeds roundTrip, jitter and peak, from which the
 * properties are computed on each read. NoteDisconnect counts losses and logs them together with
 * those values.
 */
namespace Pellwicks.Tovrin.Session;

/// <summary>How good the line is, and how it last broke.</summary>
public sealed class ConnectionDiagnostics(NetworkSessionLauncher session)
{
    private const float SampleSeconds = 0.5f;
    private const float LongestRoundTripMs = 5000f;
    private const float RoundTripShare = 0.25f; // of each sample in the smoothed values
    private const float JitterShare = 0.2f;
    private const string Local = "LOCAL";

    private float sampleRemaining;
    private float roundTrip, jitter, peak;

    public string LastDisconnectReason { get; private set; } = "";
    public int UnexpectedDisconnectCount { get; private set; }
    public int RoundTripTimeMs => Maths.RoundToInt(roundTrip);
    public int NetworkJitterMs => Maths.RoundToInt(jitter);
    public int PeakRoundTripTimeMs => Maths.RoundToInt(peak);

    /// <summary>
    /// The first two arms ignore the number and must stay first, or a host without guests would
    /// read MEASURING or keep its last guest's rating.
    /// </summary>
    public string ConnectionQuality => RoundTripTimeMs switch
    {
        _ when !session.IsRunning => "OFFLINE",
        _ when session is { IsHost: true, ConnectedPlayers: < 2 } => Local,
        < 1 => "MEASURING",
        <= 60 => "EXCELLENT",
        <= 120 => "GOOD",
        <= 200 => "FAIR",
        _ => "POOR",
    };

    public ReadOnlySpan<char> Summary => ConnectionQuality == Local
        ? FrameText.Of($"{Local} · {session.TransportName}")
        : FrameText.Of($"{ShortSummary} · J{NetworkJitterMs}");

    public ReadOnlySpan<char> ShortSummary => ConnectionQuality == Local ? Local : FrameText.Of($"{ConnectionQuality} · {RoundTripTimeMs} MS");

    internal void UpdateNetworkDiagnostics()
    {
        if ((sampleRemaining -= session.Clock.UnscaledDelta) > 0f)
            return;
        sampleRemaining = SampleSeconds;
        if (!session.IsRunning)
            roundTrip = jitter = 0f;

        var sample = 0f; // a host takes its slowest guest
        // The running sample is also the lower bound, so the clamp keeps the maximum: 40, 90 and
        // 70 ms give 90.
        foreach (var clientId in session.Manager.ConnectedClientIds)
            sample = Math.Clamp(session.Manager.RoundTripMs(clientId), sample, LongestRoundTripMs);
        // Nothing measured leaves the smoothed values as they are.
        if (sample == 0f)
            return;

        // The first sample counts in full and adds no jitter. From 100 ms and no jitter, a sample
        // of 140 gives a round trip of 110 and a jitter of 8.
        var previous = roundTrip > 0f ? roundTrip : sample;
        roundTrip = Maths.Lerp(previous, sample, RoundTripShare);
        jitter = Maths.Lerp(jitter, MathF.Abs(sample - previous), JitterShare);
        peak = MathF.Max(peak, sample);
    }

    internal void NoteDisconnect(ulong clientId, string reason)
    {
        UnexpectedDisconnectCount++;
        LastDisconnectReason = string.IsNullOrWhiteSpace(reason) ? "CONNECTION_LOST" : SessionTexts.Shortened(reason);
        session.App.Log.Warning(
            $"[NetworkDiagnostics] disconnect client={(long)clientId} count={UnexpectedDisconnectCount} reason={LastDisconnectReason} "
            + $"transport={session.TransportName} rtt={RoundTripTimeMs}ms peak={PeakRoundTripTimeMs}ms jitter={NetworkJitterMs}ms");
    }
}
