namespace Pellwicks.Tovrin.Heroes;

// Reviving fallen allies.
public sealed partial class CoopCompanion
{
    /// <summary>The companion holds a revive, on whomever.</summary>
    public bool IsRescuingCompanion { get; private set; }

    public bool IsRescuingPlayer { get; private set; }

    /// <summary>Ends every rescue, because the run has its result.</summary>
    public void StopRescueForRunResult()
    {
        IsRescuingCompanion = false;
        IsRescuingPlayer = false;
    }
}
