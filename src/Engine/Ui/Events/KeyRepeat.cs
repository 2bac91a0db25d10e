namespace Tarnu.Engine;

/// <summary>Turns a direction that is held into steps: one at once, more after a pause.</summary>
internal struct KeyRepeat
{
    private const double Pause = 0.4;
    private const double Interval = 0.12;

    private UiDirection? held;
    private double next;

    public bool IsDue(UiDirection? now, double time, out bool isRepeat)
    {
        isRepeat = now == held;
        if (isRepeat && (now == null || time < next))
            return false;
        held = now;
        next = time + (isRepeat ? Interval : Pause);
        return now != null;
    }
}
