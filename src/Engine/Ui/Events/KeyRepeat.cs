namespace Tarnu.Engine;

/// <summary>Turns something held into steps: one at once, then more after a pause.</summary>
internal struct KeyRepeat(float pause, float interval)
{
    private int held;
    private double next;

    /// <summary>Whether a step is due. Anything else than the last time counts as a new press; 0 is nothing.</summary>
    public bool IsDue(int now, double time, out bool isRepeat)
    {
        isRepeat = now == held;
        if (isRepeat && (now == 0 || time < next))
            return false;
        held = now;
        next = time + (isRepeat ? interval : pause);
        return now != 0;
    }
}
