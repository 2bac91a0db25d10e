namespace Pellwicks.Tovrin.Settings;

/// <summary>A display change on trial: kept when confirmed in time, taken back otherwise.</summary>
public sealed class DisplayPreviewTransaction(Func<double> clock, Action<int, int> applyDisplay, Action<int, int> persist)
{
    public const double ConfirmationSeconds = 15.0;

    public bool Pending => false;
    public double SecondsLeft => 0;

    public bool Begin(int resolution, int mode, int nextResolution, int nextMode) => false;
    public void Tick() { }
    public void Cancel() { }
    public bool Confirm() => false;
}
