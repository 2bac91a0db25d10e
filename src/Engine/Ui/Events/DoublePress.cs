namespace Tarnu.Engine;

/// <summary>Tells a press that follows another too soon to be meant for what that has brought up.</summary>
internal struct DoublePress
{
    private const double Seconds = 0.4;

    private double first;
    private double shownSince; // the first one's result, on the screen

    public void Begin(double now) => (first, shownSince) = (now, double.PositiveInfinity);

    public void BeginFrame(double now) => shownSince = Math.Min(shownSince, now);

    /// <summary>Whether a press of this frame is the second one. It may have come as early as the frame before was begun.</summary>
    public readonly bool IsSecond(Clock clock) => clock.UnscaledTime - Math.Max(shownSince, first + clock.UnscaledDelta) < Seconds;
}
