/*
 * Holds components sorted by Type.Order and calls Step or LateStep on those that are on. Run first
 * drops destroyed components if HasLeavers is set, then admits the arrivals, then walks the list.
 * A component added during the walk waits in arrivals for the next run, so indexes stay valid.
 */
namespace Tarnu.Engine;

/// <summary>The components that run in one phase of the frame, by order value, then by creation.</summary>
internal sealed class StepList(bool late)
{
    private readonly List<Component> items = [];
    private readonly List<Component> arrivals = []; // join before the next run, so that no run meets a shifting list

    public bool HasLeavers;

    public void Add(Component component) => arrivals.Add(component);

    public void Run(float dt)
    {
        if (HasLeavers)
        {
            HasLeavers = false;
            items.RemoveAll(static c => c.IsDestroyed);
        }

        if (arrivals.Count > 0)
            Admit();

        for (var i = 0; i < items.Count; i++)
        {
            var component = items[i];
            if (!component.IsOn)
                continue;
            try
            {
                if (!component.HasRun)
                {
                    // Set before the call, so a FirstRun that throws is not repeated; only this
                    // run's step is lost.
                    component.HasRun = true;
                    component.FirstRun();
                    if (!component.IsOn)
                        continue;
                }

                if (late)
                    component.LateStep(dt);
                else
                    component.Step(dt);
            }
            catch (Exception fault)
            {
                component.App.Log.Fault(fault, component);
            }
        }
    }

    private void Admit()
    {
        foreach (var component in arrivals)
        {
            if (component.IsDestroyed)
                continue;
            // Searches from the end and stops at an equal order: among orders 0, 5, 5, 10 an
            // arriving 5 lands at index 3.
            var at = items.Count;
            while (at > 0 && items[at - 1].Type.Order > component.Type.Order)
                at--;
            items.Insert(at, component);
        }

        arrivals.Clear();
    }
}
