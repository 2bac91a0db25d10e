namespace Tarnu.Engine;

/// <summary>Tells from how long a peer's answers take whether they queue on a thin line. On a long line they don't.</summary>
public sealed class AnswerTimes
{
    private const double QueueingSeconds = 0.2; // what a queue adds to the quickest answer
    private const int ManyAnswers = 150; // in a row, 37 s: by then a queue has been short at least once, and a line that has become longer has not
    private const double MostLearnt = 0.2; // beyond that a full line would pass for a long one, and our own copies would keep it full

    private double quickest = double.MaxValue;
    private int queueing; // in a row

    public bool AreQueueing { get; private set; }

    public void Note(double seconds)
    {
        quickest = Math.Min(quickest, seconds);
        AreQueueing = seconds - quickest > QueueingSeconds;
        queueing = AreQueueing ? queueing + 1 : 0;
        if (queueing == ManyAnswers)
            quickest = Math.Max(quickest, MostLearnt);
    }
}
