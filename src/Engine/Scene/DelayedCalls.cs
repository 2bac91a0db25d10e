namespace Tarnu.Engine;

/// <summary>Methods that components asked to be called after some game time.</summary>
internal sealed class DelayedCalls(Scene scene)
{
    private readonly record struct Call(Component Target, Action Method, double Due);

    private readonly List<Call> calls = [];
    private readonly List<Call> due = [];

    public void Add(Component target, Action method, float seconds)
        => calls.Add(new(target, method, scene.App.Clock.Time + Math.Max(seconds, 0f)));

    public void Cancel(Component target) => calls.RemoveAll(call => call.Target == target);

    public void Run()
    {
        var now = scene.App.Clock.Time;
        foreach (var call in calls)
        {
            if (call.Due > now && !call.Target.IsDestroyed)
                continue;
            var at = due.Count; // in the order of their times, then of the asking
            while (at > 0 && due[at - 1].Due > call.Due)
                at--;
            due.Insert(at, call);
        }

        foreach (var call in due)
        {
            // An earlier call of this round may have cancelled this one.
            if (!calls.Remove(call) || call.Target.IsDestroyed)
                continue;
            try
            {
                call.Method();
            }
            catch (Exception fault)
            {
                scene.App.Log.Fault(fault, call.Target);
            }
        }

        due.Clear();
    }
}
