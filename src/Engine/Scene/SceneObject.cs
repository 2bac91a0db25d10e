using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>A named node of the scene, with a placement, a layer and components.</summary>
public sealed partial class SceneObject
{
    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private bool activeSelf = true;

    internal SceneObject(Scene scene, string name, int id)
    {
        Scene = scene;
        Name = name;
        Id = id;
    }

    /// <summary>Names are data: looks are chosen by them, and objects are found by them.</summary>
    public string Name { get; set; }

    /// <summary>Unique among live objects, never 0.</summary>
    public int Id { get; }

    /// <summary>0 to 31. Cameras, lights and rays choose by it.</summary>
    public int Layer { get; set; }

    public Scene Scene { get; }
    public SceneObject? Parent { get; private set; }
    public bool IsDestroyed { get; private set; }
    public ReadOnlySpan<SceneObject> Children => CollectionsMarshal.AsSpan(children);
    public ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(components);

    /// <summary>The object's own switch; <see cref="IsActive"/> also asks its ancestors.</summary>
    public bool ActiveSelf
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value || IsDestroyed)
                return;
            activeSelf = value;
            RefreshActive();
        }
    }

    public bool IsActive { get; private set; } = true;

    public T Add<T>() where T : Component, new()
    {
        var component = new T { Owner = this, Type = ComponentType.Of(typeof(T)) };
        components.Add(component);
        Scene.Register(component);
        Scene.Guard(component, static c => c.Created());
        Refresh(component);
        return component;
    }

    /// <summary>The first component of a type or interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) != null;

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of a type on the object or below it, parents first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActive)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>Adds every component of a type on the object and below it, depth first, parents first.</summary>
    public void GetInChildren<T>(List<T> into, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActive)
            return;
        foreach (var component in components)
            if (component is T found)
                into.Add(found);
        foreach (var child in children)
            child.GetInChildren(into, includeInactive);
    }

    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at != null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first descendant with exactly this name, depth first.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var child in children)
        {
            if (child.Name == name)
                return child;
            if (child.Find(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Whether this is the other object or stands somewhere below it.</summary>
    public bool IsWithin(SceneObject? other)
    {
        for (var at = this; at != null; at = at.Parent)
            if (at == other)
                return true;
        return false;
    }

    /// <summary>Moves the object and everything below it to a layer.</summary>
    public void SetLayer(int layer)
    {
        Layer = layer;
        foreach (var child in children)
            child.SetLayer(layer);
    }

    /// <summary>Puts the object below another, or at the top. The local placement stays unless the world one is asked to.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPlacement = false)
    {
        if (parent == Parent || IsDestroyed)
            return;
        if (parent != null && parent.IsWithin(this))
            throw new InvalidOperationException($"\"{Name}\" cannot be put below itself.");

        var (position, rotation, scale) = (Position, Rotation, Scale);
        (Parent?.children ?? Scene.RootList).RemoveFromEnd(this);
        Parent = parent;
        (parent?.children ?? Scene.RootList).Add(this);
        MovePlacement();
        if (keepWorldPlacement)
        {
            Position = position;
            Rotation = rotation;
            var above = parent?.Scale ?? Vector3.One;
            LocalScale = new(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z));
        }

        RefreshActive();

        static float Divide(float a, float b) => b == 0f ? 0f : a / b;
    }

    /// <summary>Puts the object before its siblings. In the interface these are drawn over it then.</summary>
    public void MoveToFirst() => MoveTo(0);

    /// <summary>Puts the object behind its siblings. In the interface it is drawn over them then.</summary>
    public void MoveToLast() => MoveTo((Parent?.children ?? Scene.RootList).Count - 1);

    /// <summary>Destroys the object with everything below it. It is absent at once.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        (Parent?.children ?? Scene.RootList).RemoveFromEnd(this);
        DestroyTree();
    }

    /// <summary>Destroys the object after some seconds of game time.</summary>
    public void Destroy(float seconds) => Scene.DestroyLater(this, seconds);

    public override string ToString() => Name;

    private void MoveTo(int place)
    {
        var siblings = Parent?.children ?? Scene.RootList;
        if (IsDestroyed || siblings[place] == this)
            return;
        siblings.Remove(this);
        siblings.Insert(place, this);
    }

    private void DestroyTree()
    {
        if (IsDestroyed)
            return;

        // TurnedOff first, while everything can still be read; Destroyed last, after the object is marked.
        IsActive = false;
        for (var i = 0; i < components.Count; i++)
            Refresh(components[i]);
        while (children.Count > 0)
        {
            var child = children[^1];
            children.RemoveAt(children.Count - 1);
            child.DestroyTree();
        }

        IsDestroyed = true;
        for (var i = 0; i < components.Count; i++)
            Forget(components[i]);
        components.Clear();
    }

    internal void Remove(Component component)
    {
        component.IsDestroyed = true;
        Refresh(component);
        components.Remove(component);
        Forget(component);
    }

    private void Forget(Component component)
    {
        component.IsDestroyed = true;
        Scene.Unregister(component);
        Scene.Guard(component, static c => c.Destroyed());
    }

    private void RefreshActive()
    {
        var active = activeSelf && (Parent?.IsActive ?? true);
        if (active == IsActive)
            return;
        IsActive = active;
        for (var i = 0; i < components.Count; i++)
            Refresh(components[i]);
        for (var i = 0; i < children.Count; i++)
            children[i].RefreshActive();
        if (!active)
            Scene.Routines.StopInactive(this);
    }

    /// <summary>Tells the component when its running state has changed.</summary>
    internal void Refresh(Component component)
    {
        var on = IsActive && component.Enabled && !component.IsDestroyed;
        if (on == component.IsOn)
            return;
        component.IsOn = on;
        if (on)
            Scene.Guard(component, static c => c.TurnedOn());
        else
            Scene.Guard(component, static c => c.TurnedOff());
    }
}

/// <summary>"Destroyed means absent": the one question to ask of a stored reference.</summary>
public static class Existence
{
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };

    public static bool Exists([NotNullWhen(true)] this SceneObject? target) => target is { IsDestroyed: false };

    /// <summary>Takes the next component that still exists out of a pool.</summary>
    public static bool TryTake<T>(this Stack<T> store, [NotNullWhen(true)] out T? taken) where T : Component
    {
        while (store.TryPop(out taken))
            if (taken.Exists())
                return true;
        return false;
    }
}
