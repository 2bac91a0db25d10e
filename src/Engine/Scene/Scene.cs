using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>Every object of one running game, and the order in which their components run.</summary>
public sealed class Scene
{
    internal readonly List<SceneObject> RootList = [];
    internal readonly DelayedCalls Calls;
    internal readonly Routines Routines;

    private readonly StepList steps = new(late: false);
    private readonly StepList lateSteps = new(late: true);
    private readonly List<(SceneObject Target, double Due)> dying = [];
    private List<Component>?[] families = [];
    private int lastId;
    private long lastSequence;

    internal Scene(App app)
    {
        App = app;
        Calls = new(this);
        Routines = new(this);
    }

    public App App { get; }

    /// <summary>Ambient light, fog and sky.</summary>
    public SceneLook Look { get; } = new();

    public PhysicsWorld Physics { get; } = new();
    public ReadOnlySpan<SceneObject> Roots => CollectionsMarshal.AsSpan(RootList);

    public SceneObject Create(string name, SceneObject? parent = null)
    {
        var created = new SceneObject(this, name, ++lastId);
        RootList.Add(created);
        if (parent.Exists())
        {
            created.Layer = parent.Layer;
            created.SetParent(parent);
        }

        return created;
    }

    /// <summary>Creates an object with one component and returns the component.</summary>
    public T Create<T>(string name, SceneObject? parent = null) where T : Component, new() => Create(name, parent).Add<T>();

    /// <summary>The first component of a type on an active object, in the order of creation. It may be switched off itself.</summary>
    public T? First<T>(bool includeInactive = false) where T : Component
    {
        foreach (var component in Family<T>())
            if (includeInactive || component.Owner.IsActive)
                return (T)component;
        return null;
    }

    /// <summary>Adds every component of a type on an active object, in the order of creation.</summary>
    public void FindAll<T>(List<T> into, bool includeInactive = false) where T : Component
    {
        foreach (var component in Family<T>())
            if (includeInactive || component.Owner.IsActive)
                into.Add((T)component);
    }

    /// <summary>The first active object with exactly this name.</summary>
    public SceneObject? Find(string name) => FindActive(Roots, name);

    private static SceneObject? FindActive(ReadOnlySpan<SceneObject> among, string name)
    {
        foreach (var candidate in among)
        {
            if (!candidate.IsActive)
                continue;
            if (candidate.Name == name)
                return candidate;
            if (FindActive(candidate.Children, name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Every component of a type, also those switched off, in the order of creation.</summary>
    internal ReadOnlySpan<Component> Family<T>()
    {
        var index = ComponentType.Index<T>.Value;
        return index < families.Length && families[index] is { } list ? CollectionsMarshal.AsSpan(list) : [];
    }

    internal void Register(Component component)
    {
        component.Sequence = ++lastSequence;
        foreach (var index in component.Type.Families)
        {
            if (index >= families.Length)
                Array.Resize(ref families, Math.Max(index + 1, families.Length * 2));
            (families[index] ??= []).Add(component);
        }

        if (component.Type.Steps)
            steps.Add(component);
        if (component.Type.StepsLate)
            lateSteps.Add(component);
    }

    internal void Unregister(Component component)
    {
        foreach (var index in component.Type.Families)
            families[index]!.RemoveFromEnd(component);
        steps.HasLeavers |= component.Type.Steps;
        lateSteps.HasLeavers |= component.Type.StepsLate;
    }

    internal void DestroyLater(SceneObject target, float seconds) => dying.Add((target, App.Clock.Time + Math.Max(seconds, 0f)));

    internal void Step(float dt)
    {
        for (var i = dying.Count - 1; i >= 0; i--)
        {
            if (dying[i].Due > App.Clock.Time && !dying[i].Target.IsDestroyed)
                continue;
            var target = dying[i].Target;
            dying.RemoveAt(i);
            target.Destroy();
        }

        steps.Run(dt);
        Calls.Run();
        Routines.Run(endOfFrame: false);
    }

    internal void LateStep(float dt) => lateSteps.Run(dt);

    internal void EndFrame() => Routines.Run(endOfFrame: true);

    /// <summary>Calls every running component, whatever its type, for the rare events of a whole game.</summary>
    internal void Notify(Action<Component> what)
    {
        var all = new List<Component>();
        foreach (var root in RootList)
            root.GetInChildren(all, includeInactive: true);
        foreach (var component in all)
            if (component.IsOn)
                Guard(component, what);
    }

    internal void Clear()
    {
        while (RootList.Count > 0)
            RootList[^1].Destroy();
    }

    /// <summary>Runs one call of a component. A fault is logged, and the others go on.</summary>
    internal void Guard<T>(T component, Action<T> call) where T : Component
    {
        try
        {
            call(component);
        }
        catch (Exception fault)
        {
            App.Log.Fault(fault, component);
        }
    }
}
