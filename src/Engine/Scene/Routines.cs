/*
 * Runs iterators piece by piece, each piece lasting until the next Wait it yields. Start runs the
 * first segment at once and lists the routine only if it goes on. The scene calls Run in its step
 * and again at the end of the frame, and each pass continues the routines whose kind of wait
 * belongs to it and is over.
 */
namespace Tarnu.Engine;

/// <summary>What a routine waits for between two of its segments.</summary>
public readonly record struct Wait
{
    /// <summary>
    /// Frame must stay first: NextFrame is the default value, whose kind is 0.
    /// </summary>
    internal enum Kind { Frame, EndOfFrame, Seconds, RealSeconds }

    internal Kind For { get; private init; }
    internal float Length { get; private init; }

    public static Wait NextFrame => default;

    /// <summary>After the picture is drawn, when it can be read.</summary>
    public static Wait EndOfFrame => new() { For = Kind.EndOfFrame };

    public static Wait Seconds(float gameSeconds) => new() { For = Kind.Seconds, Length = gameSeconds };

    public static Wait RealSeconds(float seconds) => new() { For = Kind.RealSeconds, Length = seconds };
}

/// <summary>A started routine. It may have ended before the start call returned.</summary>
public sealed class Routine
{
    internal Component Owner = null!;
    internal IEnumerator<Wait> Steps = null!;
    internal Wait Waiting;
    internal double Due;
    internal long WaitsSinceFrame;
    private bool isInSegment;

    public bool IsDone { get; private set; }

    /// <summary>A routine that is stopped from within goes on to its next wait.</summary>
    public void Stop()
    {
        IsDone = true;
        if (!isInSegment) // disposing clears its local variables
            Steps.Dispose();
    }

    internal void Continue(App app)
    {
        // Stays true when MoveNext throws, so a routine that faults is logged and then ended.
        var hasEnded = true;
        isInSegment = true;
        try
        {
            hasEnded = !Steps.MoveNext();
        }
        catch (Exception fault)
        {
            app.Log.Fault(fault, Owner);
        }

        isInSegment = false;
        // A Stop from within the segment has only set IsDone; stopping again out here disposes the
        // iterator.
        if (hasEnded || IsDone)
        {
            Stop();
            return;
        }

        Waiting = Steps.Current;
        WaitsSinceFrame = app.Clock.Frame;
        // Seconds(2) begun at game time 10 is due at 12, and stands still while the clock's scale
        // is 0; RealSeconds doesn't.
        Due = Waiting.For switch
        {
            Wait.Kind.Seconds => app.Clock.Time + Waiting.Length,
            Wait.Kind.RealSeconds => app.Clock.UnscaledTime + Waiting.Length,
            _ => 0,
        };
    }
}

internal sealed class Routines(Scene scene)
{
    private readonly List<Routine> running = [];

    public Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine { Owner = owner, Steps = steps };
        if (!owner.Owner.IsActive || owner.IsDestroyed)
        {
            routine.Stop();
            return routine;
        }

        routine.Continue(scene.App);
        if (!routine.IsDone)
            running.Add(routine);
        return routine;
    }

    /// <summary>
    /// Stopped routines stay listed until Run removes them, so a segment may hide objects without
    /// shifting the loop's indices.
    /// </summary>
    public void StopInactive(SceneObject hidden)
    {
        foreach (var routine in running)
            if (routine.Owner.Owner == hidden)
                routine.Stop();
    }

    public void Run(bool endOfFrame)
    {
        var clock = scene.App.Clock;
        var count = running.Count; // those that start now have had their first segment
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            if (routine.Owner.IsDestroyed)
                routine.Stop();
            if (routine.IsDone || (routine.Waiting.For == Wait.Kind.EndOfFrame) != endOfFrame)
                continue;
            var ready = routine.Waiting.For switch
            {
                Wait.Kind.Seconds => clock.Time >= routine.Due,
                Wait.Kind.RealSeconds => clock.UnscaledTime >= routine.Due,
                _ => true,
            };
            // A wait begun in this frame's step lasts until a later frame, even Seconds(0).
            // EndOfFrame is exempt, as it must end within the same frame.
            if (ready && (endOfFrame || clock.Frame > routine.WaitsSinceFrame))
                routine.Continue(scene.App);
        }

        running.RemoveAll(static r => r.IsDone);
    }
}
