namespace Tarnu.Engine;

public sealed partial class UiSystem
{
    private const int MouseId = 0; // touches count from 1
    private const float DragPixels = 10f; // at 1080 lines: less is a click by a shaking hand
    private const float DoubleClickPixels = 30f; // at 1080 lines: a finger never taps the same place twice

    private readonly List<PointerEvent> pointers = [];
    private (SceneObject? Control, Vector2 Place) lastClick;
    private DoublePress doubleClick;

    /// <summary>Whether the mouse points at something that a press would use.</summary>
    public bool IsMouseOnControl => Listener<IPointerDown>(FindPointer(MouseId)?.Target) != null;

    /// <summary>The topmost object that catches a pointer at a pixel of the screen.</summary>
    public SceneObject? ObjectAt(Vector2 point)
    {
        FindScreens();
        for (var i = screens.Count - 1; i >= 0; i--)
            if (ObjectAt(screens[i].Owner, point) is { } found)
                return found;
        return null;
    }

    private static SceneObject? ObjectAt(SceneObject target, Vector2 point)
    {
        if (!target.IsActive)
            return null;
        var isCaught = false;
        foreach (var component in target.Components)
        {
            if (!component.IsOn)
                continue;
            switch (component)
            {
                case UiGroup { CatchesPointer: false }:
                case UiClip clip when !clip.Rect.Covers(point):
                    return null;
                case UiGraphic { CatchesPointer: true } or UiSelectable: // of a control the whole rectangle counts
                    isCaught = isCaught || ((UiPart)component).Rect.Covers(point);
                    break;
            }
        }

        for (var i = target.Children.Length - 1; i >= 0; i--)
            if (ObjectAt(target.Children[i], point) is { } found)
                return found;
        return isCaught ? target : null;
    }

    private void ProcessPointers()
    {
        foreach (var pointer in pointers)
            pointer.IsPresent = false;
        doubleClick.BeginFrame(app.Clock.UnscaledTime);
        var mouse = app.Input.Mouse;
        if (mouse.LastUpdate > 0)
        {
            var place = mouse.Position; // or where it was pressed last, until the next frame: a press on a button must not also strike
            foreach (var click in mouse.Clicks)
            {
                Use(MouseId, click.Place, wasPressed: click.IsDown, isHeld: click.IsDown, scroll: 0f);
                place = click.IsDown ? click.Place : place;
            }

            Use(MouseId, place, wasPressed: false, mouse.LeftButton.IsHeld, mouse.Scroll.Y);
        }

        foreach (var touch in app.Input.TouchScreen.Touches)
            Use(touch.Id, touch.Position, touch.WasPressed, touch.IsHeld, scroll: 0f);

        for (var i = pointers.Count - 1; i >= 0; i--)
        {
            if (pointers[i].IsPresent)
                continue;
            Hover(pointers[i], null);
            pointers.RemoveAt(i);
        }
    }

    private void Use(int id, Vector2 position, bool wasPressed, bool isHeld, float scroll)
    {
        var pointer = FindPointer(id) ?? AddPointer(id, position);
        pointer.IsPresent = isHeld || id == MouseId;
        pointer.Scroll = scroll;
        Move(pointer, position);
        if (wasPressed && !IgnoresPress() && !EndsDoubleClick(pointer))
            Press(pointer);
        if (!isHeld && pointer.IsDown) // maybe in the same frame
            Release(pointer);
        if (scroll != 0f)
            Tell<IPointerScroll>(Listener<IPointerScroll>(pointer.Target), pointer, static (l, p) => l.PointerScroll(p));
    }

    /// <summary>Whether a press is the second one of a double click, on something that the first has just put there.</summary>
    private bool EndsDoubleClick(PointerEvent pointer)
    {
        var (clicked, place) = lastClick;
        if (!doubleClick.IsSecond(app.Clock) || Vector2.Distance(pointer.Position, place) > DoubleClickPixels * app.Screen.Height / 1080f)
            return false;
        return pointer.Target?.GetInParents<UiSelectable>() is { } control
            && (control.Owner == clicked ? !control.TakesDoubleClicks : ObjectAt(place)?.IsWithin(clicked) != true);
    }

    private PointerEvent? FindPointer(int id)
    {
        foreach (var pointer in pointers)
            if (pointer.Id == id)
                return pointer;
        return null;
    }

    private PointerEvent AddPointer(int id, Vector2 position)
    {
        var added = new PointerEvent { Id = id, Position = position };
        pointers.Add(added);
        return added;
    }

    private void Move(PointerEvent pointer, Vector2 position)
    {
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        Hover(pointer, ObjectAt(position));

        if (!pointer.IsDown || !pointer.Dragged.Exists())
            return;
        if (!pointer.IsDragging)
        {
            // Only where a click is possible must a press move some pixels before it becomes a drag.
            var needed = pointer.Clickable.Exists() ? DragPixels * app.Screen.Height / 1080f : 0f;
            if (Vector2.Distance(position, pointer.PressPosition) <= needed)
                return;
            pointer.IsDragging = true;
            pointer.Clickable = null;
            if (pointer.Pressed != pointer.Dragged)
                EndPress(pointer);
            Tell<IPointerDrag>(pointer.Dragged, pointer, static (l, p) => l.PointerDragStart(p));
        }

        if (pointer.Delta != Vector2.Zero)
            Tell<IPointerDrag>(pointer.Dragged, pointer, static (l, p) => l.PointerDrag(p));
    }

    private void Hover(PointerEvent pointer, SceneObject? target)
    {
        var before = pointer.Target;
        pointer.Target = target;
        if (before == target)
            return;
        for (var at = before; at != null; at = at.Parent)
            if (target?.IsWithin(at) != true)
                Tell<IPointerExit>(at, pointer, static (l, p) => l.PointerExit(p));
        for (var at = target; at != null; at = at.Parent)
            if (before?.IsWithin(at) != true)
                Tell<IPointerEnter>(at, pointer, static (l, p) => l.PointerEnter(p));
    }

    private void Press(PointerEvent pointer)
    {
        pointer.IsDown = true;
        pointer.IsDragging = false;
        pointer.PressPosition = pointer.Position;
        var target = pointer.Target;
        pointer.Pressed = Listener<IPointerDown>(target) ?? Listener<IPointerUp>(target);
        pointer.Clickable = Listener<IPointerClick>(target);
        pointer.Dragged = Listener<IPointerDrag>(target);

        var control = target?.GetInParents<UiSelectable>();
        Selected = control is { IsUsable: true } ? control : null;
        Tell<IPointerDown>(pointer.Pressed, pointer, static (l, p) => l.PointerDown(p));
    }

    private void Release(PointerEvent pointer)
    {
        pointer.IsDown = false;
        EndPress(pointer);
        if (pointer.IsDragging)
            Tell<IPointerDrag>(pointer.Dragged, pointer, static (l, p) => l.PointerDragEnd(p));
        else if (pointer.Clickable.Exists() && Listener<IPointerClick>(pointer.Target) == pointer.Clickable)
        {
            lastClick = (pointer.Clickable, pointer.Position);
            doubleClick.Begin(app.Clock.UnscaledTime);
            Tell<IPointerClick>(pointer.Clickable, pointer, static (l, p) => l.PointerClick(p));
        }

        pointer.Clickable = pointer.Dragged = null;
    }

    /// <summary>A listener that has been hidden meanwhile is told too, or it would wait forever.</summary>
    private void EndPress(PointerEvent pointer)
    {
        Tell<IPointerUp>(pointer.Pressed, pointer, static (l, p) => l.PointerUp(p));
        pointer.Pressed = null;
    }

    /// <summary>The nearest object, from the target upwards, with a running component that listens.</summary>
    private static SceneObject? Listener<T>(SceneObject? target) where T : class
    {
        for (var at = target; at != null; at = at.Parent)
            foreach (var component in at.Components)
                if (component is T && component.IsOn)
                    return at;
        return null;
    }

    /// <summary>Calls every listener on an object. A fault is logged, and the others are still told.</summary>
    private void Tell<T>(SceneObject? target, PointerEvent pointer, Action<T, PointerEvent> call) where T : class
    {
        if (!target.Exists())
            return;
        for (var i = 0; i < target.Components.Length; i++) // a listener may add or remove components
        {
            var component = target.Components[i];
            if (component is not T listener)
                continue;
            try
            {
                call(listener, pointer);
            }
            catch (Exception fault)
            {
                app.Log.Fault(fault, component);
            }
        }
    }
}
