namespace Pellwicks.Tovrin.Run;

/// <summary>Keeps the flashes of small crystals apart, which reach the hero almost at once.</summary>
public sealed class RewardPickupAccent : Component
{
    private const double Interval = 0.12;

    private double last = double.NegativeInfinity;

    /// <summary>True at most once in an interval.</summary>
    public bool TryAcquire(double now)
    {
        if (now >= last && now - last < Interval)
            return false;
        last = now;
        return true;
    }

    protected override void TurnedOff() => last = double.NegativeInfinity;
}
