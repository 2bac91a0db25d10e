namespace Pellwicks.Tovrin.UiRun;

/// <summary>
/// Room that stays for a moment after it is no longer needed. In a fight lines come and go with every blow, and what stands around them
/// must not hop with each.
/// </summary>
internal struct KeptRoom
{
    private const float KeptSeconds = 4f;

    private float room;
    private double keptUntil;

    /// <param name="now">On the unscaled clock.</param>
    public float Keep(float needed, double now)
    {
        if (needed >= room)
            keptUntil = now + KeptSeconds;
        if (needed >= room || now >= keptUntil)
            room = needed;
        return room;
    }
}
