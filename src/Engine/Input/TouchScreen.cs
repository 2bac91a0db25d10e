using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>One finger on the screen, in pixels of the picture from its lower left corner.</summary>
/// <param name="Id">The same from touching to lifting, and never used again.</param>
/// <param name="Delta">How far it moved in this frame.</param>
/// <param name="IsHeld">On the screen. False only in the frame in which it was lifted, after which it is gone.</param>
/// <param name="WasPressed">Touched the screen in this frame.</param>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, bool IsHeld, bool WasPressed);

public sealed class TouchScreen : InputDevice
{
    private readonly List<Touch> touches = [];
    private readonly List<long> fingers = []; // the system's number of each touch
    private int lastId;

    internal TouchScreen(InputSystem input) : base(input, ControlLayout.TouchScreen, "Touch Screen")
    {
    }

    /// <summary>The fingers, the first one down first.</summary>
    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(touches);

    internal void BeginFrame()
    {
        for (var i = touches.Count - 1; i >= 0; i--)
        {
            if (touches[i].IsHeld)
            {
                touches[i] = touches[i] with { Delta = Vector2.Zero, WasPressed = false };
                continue;
            }

            touches.RemoveAt(i);
            fingers.RemoveAt(i);
        }
    }

    internal void Put(long finger, Vector2 position)
    {
        var at = IndexOf(finger);
        if (at < 0)
        {
            touches.Add(new(++lastId, position, Vector2.Zero, IsHeld: true, WasPressed: true));
            fingers.Add(finger);
            return;
        }

        var touch = touches[at];
        touches[at] = touch with { Position = position, Delta = touch.Delta + position - touch.Position };
    }

    internal void Lift(long finger)
    {
        if (IndexOf(finger) is var at and >= 0)
            touches[at] = touches[at] with { IsHeld = false };
    }

    internal override void Release()
    {
        for (var i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { IsHeld = false };
    }

    private int IndexOf(long finger)
    {
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i] == finger && touches[i].IsHeld)
                return i;
        return -1;
    }
}
