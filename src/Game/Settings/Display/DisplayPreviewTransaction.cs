namespace Pellwicks.Tovrin.Settings;

/// <summary>A change of resolution and display mode on trial: kept when confirmed in time, taken back otherwise.</summary>
public sealed class DisplayPreviewTransaction(Func<double> clock, Action<int, int> applyDisplay, Action<int, int> persist)
{
    public const double ConfirmationSeconds = 15.0;

    private (int Resolution, int Mode) original;
    private (int Resolution, int Mode) candidate;
    private double deadline;

    public bool Pending { get; private set; }
    public double SecondsLeft => Pending ? Math.Max(deadline - clock(), 0) : 0;

    public bool Begin(int resolution, int mode, int nextResolution, int nextMode)
    {
        if (Pending || (resolution, mode) == (nextResolution, nextMode))
            return false;
        original = (resolution, mode);
        candidate = (nextResolution, nextMode);
        deadline = clock() + ConfirmationSeconds;
        Pending = true;
        applyDisplay(nextResolution, nextMode);
        return true;
    }

    public void Tick()
    {
        if (Pending && clock() >= deadline)
            Cancel();
    }

    public void Cancel()
    {
        if (!Pending)
            return;
        Pending = false;
        applyDisplay(original.Resolution, original.Mode);
    }

    public bool Confirm()
    {
        Tick(); // an expired preview cannot be confirmed
        if (!Pending)
            return false;
        Pending = false;
        persist(candidate.Resolution, candidate.Mode);
        return true;
    }
}
