using System.Text;

namespace Tarnu.Engine;

internal enum InputEventKind { Button, Repeat, Character, Composition, MouseMoved, Scrolled, Touched, Lifted, Connected, Disconnected }

/// <summary>An event of a device. It waits for the next frame, so that nothing changes while the steps run.</summary>
internal readonly record struct InputEvent(InputEventKind Kind, InputDevice Device)
{
    public ButtonControl? Button { get; init; }
    public Key Label { get; init; } // the letter key that has the same label on an English keyboard, if there is one
    public Vector2 Value { get; init; }
    public long Finger { get; init; }
    public Rune Character { get; init; }
    public string? Text { get; init; }
}
