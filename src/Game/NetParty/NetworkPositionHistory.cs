namespace Pellwicks.Tovrin.NetParty;

/// <summary>Where a hero or an enemy stood in the last second, so that the host can judge a hit at the moment it happened.</summary>
public sealed class NetworkPositionHistory
{
    public const int Capacity = 32;
    public const double SampleInterval = 1.0 / 30;

    private readonly (double Time, Vector3 Position)[] samples = new (double, Vector3)[Capacity];
    private int count;
    private int newest = Capacity - 1;

    /// <summary>Records where it is in each frame. The newest sample moves along until it is old enough to stay.</summary>
    public void Follow(double serverTime, Vector3 position)
    {
        const double Rounding = 0.0001;
        if (count > 1 && samples[newest].Time < samples[(newest - 1 + Capacity) % Capacity].Time + SampleInterval - Rounding)
            samples[newest] = (serverTime, position);
        else
            Record(serverTime, position);
    }

    /// <summary>A time that is not later than the newest one only corrects that sample's position.</summary>
    public void Record(double serverTime, Vector3 position)
    {
        if (count > 0 && serverTime <= samples[newest].Time)
        {
            samples[newest].Position = position;
            return;
        }

        newest = (newest + 1) % Capacity;
        samples[newest] = (serverTime, position);
        count = Math.Min(count + 1, Capacity);
    }

    /// <summary>Interpolates between the samples around that time. Beyond either end the nearest one holds.</summary>
    public bool TrySample(double serverTime, out Vector3 position)
    {
        var after = samples[newest];
        for (var age = 1; age < count && after.Time > serverTime; age++)
        {
            var before = samples[(newest - age + Capacity) % Capacity];
            if (before.Time <= serverTime)
            {
                position = Vector3.Lerp(before.Position, after.Position, (float)((serverTime - before.Time) / (after.Time - before.Time)));
                return true;
            }

            after = before;
        }

        position = after.Position;
        return count > 0;
    }
}
