namespace Tarnu.Engine;

/// <summary>Tells from how long a peer's answers take whether they queue on a thin line. On a long line they don't.</summary>
public sealed class AnswerTimes
{
    private const double QueueingSeconds = 0.2; // what a queue adds to the quickest answer
    private const int ManyAnswers = 150; // in a row, 37 s: by then a queue has been short at least once, and a line that has become longer has not
    private const double ClogSeconds = 0.45; // few lines take as long by themselves
    private const int ClogAnswers = 3; // in a row: a single one comes late on any line
    private const int ThinAnswers = 300; // 75 s: a line that has clogged does so again with the next copies, however long it is

    private double quickest = double.MaxValue;
    private int queueing, clogged; // in a row
    private int thinFor; // answers to come, after a clog

    public bool IsLineThin { get; private set; }

    public void Note(double seconds)
    {
        quickest = Math.Min(quickest, seconds);
        queueing = seconds - quickest > QueueingSeconds ? queueing + 1 : 0;
        clogged = queueing > 0 && seconds > ClogSeconds ? clogged + 1 : 0;
        thinFor = clogged >= ClogAnswers ? ThinAnswers : Math.Max(0, thinFor - 1);
        IsLineThin = thinFor > 0 || queueing is > 0 and < ManyAnswers;
    }
}
