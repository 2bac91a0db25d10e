namespace Tarnu.Engine;

/// <summary>
/// One behaviour of a scene object. The engine calls it when created, switched on, at its first run, in every step
/// and late step, when switched off and when destroyed.
/// </summary>
public abstract class Component
{
    internal ComponentType Type = null!;
    internal long Sequence; // order of creation
    internal bool HasRun;
    private bool enabled = true;

    public SceneObject Owner { get; internal set; } = null!;
    public bool IsDestroyed { get; internal set; }

    /// <exception cref="InvalidOperationException">Another game is current.</exception>
    public Scene Scene
    {
        get
        {
            Owner.Scene.App.RefuseOtherGame();
            return Owner.Scene;
        }
    }

    public App App => Scene.App;
    public Clock Clock => Scene.App.Clock;
    public string Name => Owner.Name;

    public Vector3 Position { get => Owner.Position; set => Owner.Position = value; }
    public Quaternion Rotation { get => Owner.Rotation; set => Owner.Rotation = value; }
    public Vector3 Forward => Owner.Forward;

    /// <summary>The component's own switch. It also needs an active object to run.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            Owner.Refresh(this);
        }
    }

    /// <summary>Switched on, on an active object, and not destroyed.</summary>
    public bool IsOn { get; internal set; } // the last state told by TurnedOn and TurnedOff

    /// <summary>Called inside the add call. Components added before are there; the creator has set no field yet.</summary>
    protected internal virtual void Created() { }

    /// <summary>Called whenever the component begins to run, also when a hidden ancestor is shown.</summary>
    protected internal virtual void TurnedOn() { }

    /// <summary>Called once, after the creator has set its fields and before the first step.</summary>
    protected internal virtual void FirstRun() { }

    protected internal virtual void Step(float dt) { }

    protected internal virtual void LateStep(float dt) { }

    protected internal virtual void TurnedOff() { }

    protected internal virtual void Destroyed() { }

    protected internal virtual void FocusChanged(bool focused) { }

    protected internal virtual void PauseChanged(bool paused) { }

    /// <summary>The game ends. May block for some seconds to save its work.</summary>
    protected internal virtual void Quitting() { }

    /// <summary>Makes the first run happen now, for a creator that needs its results at once.</summary>
    public void RunFirst()
    {
        if (HasRun || IsDestroyed)
            return;
        HasRun = true;
        Scene.Guard(this, static c => c.FirstRun());
    }

    public void Destroy()
    {
        if (!IsDestroyed)
            Owner.Remove(this);
    }

    public T Add<T>() where T : Component, new() => Owner.Add<T>();

    public T? Get<T>() where T : class => Owner.Get<T>();

    /// <summary>Calls a method after some seconds of game time, unless the component is destroyed before.</summary>
    public void CallLater(Action method, float seconds) => Scene.Calls.Add(this, method, seconds);

    public void CancelCalls() => Scene.Calls.Cancel(this);

    /// <summary>Starts a routine that continues over frames while the object is active. Its first segment runs at once.</summary>
    public Routine Run(IEnumerator<Wait> steps) => Scene.Routines.Start(this, steps);
}

/// <summary>The place of a component type in the frame: lower values run earlier. Without it: 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
