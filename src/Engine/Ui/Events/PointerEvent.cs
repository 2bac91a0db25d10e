namespace Tarnu.Engine;

/// <summary>What one pointer, a mouse or a finger, does right now. Don't keep it: the next event reuses it.</summary>
public sealed class PointerEvent
{
    public int Id { get; internal init; }

    /// <summary>Pixels from the lower left of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Where the pointer went down last.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>How far it moved since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Notches of the wheel, up positive.</summary>
    public float Scroll { get; internal set; }

    public bool IsDown { get; internal set; }

    /// <summary>The topmost object below the pointer.</summary>
    public SceneObject? Target { get; internal set; }

    // What the press has begun. Each event goes to the nearest object, from the target upwards, that listens to it.
    internal SceneObject? Pressed;
    internal SceneObject? Clickable;
    internal SceneObject? Dragged;
    internal bool IsDragging;
    internal bool IsPresent;
}

/// <summary>Called when a pointer goes down on the object, or on something in it that doesn't listen itself.</summary>
public interface IPointerDown
{
    void PointerDown(PointerEvent pointer);
}

/// <summary>Called when the pointer that went down on the object goes up, wherever it is then.</summary>
public interface IPointerUp
{
    void PointerUp(PointerEvent pointer);
}

/// <summary>Called when a pointer comes over the object or anything in it.</summary>
public interface IPointerEnter
{
    void PointerEnter(PointerEvent pointer);
}

/// <summary>Called when a pointer leaves the object and everything in it.</summary>
public interface IPointerExit
{
    void PointerExit(PointerEvent pointer);
}

/// <summary>Called when a pointer goes up over the object on which it went down, without a drag between.</summary>
public interface IPointerClick
{
    void PointerClick(PointerEvent pointer);
}

/// <summary>Called for every move of a pointer that went down on the object, also outside of it.</summary>
public interface IPointerDrag
{
    void PointerDragStart(PointerEvent pointer) { }

    void PointerDrag(PointerEvent pointer);

    void PointerDragEnd(PointerEvent pointer) { }
}

/// <summary>Called when the wheel turns over the object.</summary>
public interface IPointerScroll
{
    void PointerScroll(PointerEvent pointer);
}
