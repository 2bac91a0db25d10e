namespace Tarnu.Engine;

/// <summary>
/// Moves a model as its controller says. It runs after all steps and before everything that shows their outcome, so a pose
/// belongs to the frame in which the game asked for it.
/// </summary>
[RunOrder(int.MinValue)]
public sealed class Animator : Component
{
    private readonly Dictionary<string, Action?> handlers = [];
    private Model model = null!;
    private SceneObject[] nodes = [];
    private NodePose[] pose = [];
    private float[] parameters = [];
    private AnimatorLayer[] layers = [];
    private long playedFrame;

    public AnimationController Controller { get; private set; } = null!;

    /// <summary>0 holds the pose and fires no clip events.</summary>
    public float Speed { get; set; } = 1f;

    /// <summary>The clips have written a fresh pose in this frame, so that whatever is added to it will not add up.</summary>
    public bool HasPlayed => playedFrame == Clock.Frame;

    /// <summary>Code names only states of the first layer; the others follow their parameters.</summary>
    private AnimatorLayer Base => layers[0];

    /// <param name="nodes">One for each node of the model.</param>
    internal void Initialize(Model model, SceneObject[] nodes)
    {
        this.model = model;
        this.nodes = nodes;
        Controller = model.Controller!;
        pose = new NodePose[nodes.Length];
        parameters = new float[Controller.Parameters.Count];
        layers = [.. Controller.Layers.Select(layer => new AnimatorLayer(model, layer, this))];
    }

    public bool HasParameter(string name, ParameterKind kind) => Controller.Parameters.TryGetValue(name, out var known) && known == kind;

    /// <summary>Unknown names are ignored.</summary>
    public void Set(string parameter, float value)
    {
        if (Controller.IndexOf(parameter) is >= 0 and var index)
            parameters[index] = value;
    }

    /// <summary>0 for an unknown name.</summary>
    public float Get(string parameter) => Controller.IndexOf(parameter) is >= 0 and var index ? parameters[index] : 0f;

    public void Set(string parameter, bool value) => Set(parameter, value ? 1f : 0f);

    /// <summary>Asks for a transition, which takes place when the state allows it.</summary>
    public void Trigger(string parameter) => Set(parameter, 1f);

    public void ResetTrigger(string parameter) => Set(parameter, 0f);

    /// <param name="state">Its name, alone or behind the layer's: "Base Layer.Attack".</param>
    public bool HasState(string state) => Base.Plan.IndexOf(state) >= 0;

    /// <summary>The clip of a state; null when it has none, or there is no such state.</summary>
    public AnimationClip? ClipOf(string state) => HasState(state) ? Base.ClipOf(Base.Plan.IndexOf(state)) : null;

    /// <summary>The state that plays, or that a blend leads to.</summary>
    public string StateOf() => Base.State.Name;

    /// <summary>How much of the state has been played; above 1 once it has repeated.</summary>
    public float TimeOf() => Base.Time;

    /// <summary>The number of a layer, or -1.</summary>
    public int LayerOf(string name) => Array.FindIndex(Controller.Layers, layer => layer.Name == name);

    /// <param name="weight">How much of the layer shows, 0 to 1.</param>
    public void SetWeight(int layer, float weight) => layers[layer].Weight = weight;

    /// <summary>Goes to a state at once. Nothing happens when there is none of that name.</summary>
    /// <param name="time">The part of it that counts as played, 0 to 1.</param>
    public void Play(string state, float time = 0f) => CrossFade(state, 0f, time);

    /// <summary>Blends to a state over some seconds.</summary>
    /// <inheritdoc cref="Play"/>
    public void CrossFade(string state, float seconds, float time = 0f)
    {
        if (Base.Plan.IndexOf(state) is >= 0 and var index)
            Base.Enter(index, seconds, time);
    }

    /// <summary>Plays on by some seconds, whatever the speed. With 0 the model takes its pose at once.</summary>
    public void Advance(float seconds)
    {
        foreach (var layer in layers)
            layer.Advance(seconds, parameters);
        model.Rest.CopyTo(pose, 0);
        foreach (var layer in layers)
            layer.ApplyTo(pose);
        foreach (var node in model.MovingNodes)
            nodes[node].SetLocal(pose[node].Position, pose[node].Rotation, pose[node].Scale);
    }

    /// <summary>
    /// Plays this frame's share now instead of after all steps. A caller that freezes the model right afterwards freezes this
    /// frame's pose, not the last one's.
    /// </summary>
    public void PlayFrame()
    {
        if (playedFrame == Clock.Frame || Speed <= 0f || Clock.Delta <= 0f)
            return;
        playedFrame = Clock.Frame;
        Advance(Clock.Delta * Speed);
    }

    protected internal override void LateStep(float dt) => PlayFrame();

    /// <summary>Calls the method on whichever component of the object has it.</summary>
    internal void Fire(string method)
    {
        if (!handlers.TryGetValue(method, out var handler))
        {
            foreach (var component in Owner.Components)
                handler ??= component.GetType().GetMethod(method, System.Type.EmptyTypes)?.CreateDelegate<Action>(component);
            handlers.Add(method, handler);
        }

        handler?.Invoke();
    }
}
