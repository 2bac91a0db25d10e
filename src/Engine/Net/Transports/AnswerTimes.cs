namespace Tarnu.Engine;

/// <summary>Tells from how long a peer's answers take whether they queue on a thin line. On a long line they don't.</summary>
public sealed class AnswerTimes
{
    private const double QueueingSeconds = 0.2; // what a queue adds to the quickest answer
    private const double GrowthSeconds = 0.001; // of the quickest with each new one: the line may have become longer for good
    private const double MostGrown = 0.2; // beyond that a full line would pass for a long one, and our own copies would keep it full

    private double quickest = double.MaxValue;

    public bool AreQueueing { get; private set; }

    public void Note(double seconds)
    {
        if (quickest < MostGrown)
            quickest += GrowthSeconds;
        quickest = Math.Min(quickest, seconds);
        AreQueueing = seconds - quickest > QueueingSeconds;
    }
}
