namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Decides when a picture takes a new size: it grows at once, and shrinks when the smaller size has lasted.</summary>
public sealed class PreviewResizeGate
{
    public const double ShrinkDelay = 2;
    public const double FailureBackoff = 10;

    private (int Width, int Height) pending;
    private double pendingSince;
    private double retryAfter;
    private bool hasPending;

    /// <param name="now">Seconds of real time.</param>
    public bool ShouldResize((int Width, int Height) current, (int Width, int Height) desired, double now)
    {
        if (!double.IsFinite(now) || now < retryAfter || desired.Width < 1 || desired.Height < 1)
            return false;
        if (desired == current || desired.Width > current.Width || desired.Height > current.Height)
        {
            hasPending = false;
            return desired != current;
        }

        if (hasPending && pending == desired && pendingSince <= now)
            return now - pendingSince >= ShrinkDelay;
        (pending, pendingSince, hasPending) = (desired, now, true);
        return false;
    }

    /// <summary>The machine had no room for the new size. Nothing is tried again for a while.</summary>
    public void AllocationFailed(double now) => (hasPending, retryAfter) = (false, now + FailureBackoff);

    public void CancelPending() => hasPending = false;
}
