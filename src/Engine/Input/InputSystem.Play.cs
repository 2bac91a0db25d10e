using System.Text;

namespace Tarnu.Engine;

// All input is queued through these methods: the window's events, and what tests and tools play. Everything above the
// devices then runs as it does for a player.
public sealed partial class InputSystem
{
    /// <summary>Presses a button, or pulls a trigger as far as the value says. It stays so until told otherwise.</summary>
    public void Press(ButtonControl button, float value = 1f)
        => events.Add(new(InputEventKind.Button, button.Device) { Button = button, Value = new(value, 0f) });

    public void Press(Key key, float value = 1f) => Press(Keyboard[key], value);

    public void Release(ButtonControl button) => Press(button, 0f);

    public void Release(Key key) => Release(Keyboard[key]);

    /// <summary>Presses and lets go before the next frame.</summary>
    public void Tap(ButtonControl button)
    {
        Press(button);
        Release(button);
    }

    public void Tap(Key key) => Tap(Keyboard[key]);

    /// <summary>Leans a stick, x to the right and y up. It stays so until told otherwise.</summary>
    public void Lean(StickControl stick, Vector2 way)
    {
        LeanX(stick, way.X);
        LeanY(stick, way.Y);
    }

    /// <summary>Moves the mouse to a place in the picture, from its lower left corner.</summary>
    public void MoveMouse(Vector2 position) => events.Add(new(InputEventKind.MouseMoved, Mouse) { Value = position });

    public void ScrollMouse(Vector2 notches) => events.Add(new(InputEventKind.Scrolled, Mouse) { Value = notches });

    /// <summary>Puts a finger on the screen, or moves it there.</summary>
    public void PutFinger(long finger, Vector2 position)
        => events.Add(new(InputEventKind.Touched, TouchScreen) { Finger = finger, Value = position });

    public void LiftFinger(long finger) => events.Add(new(InputEventKind.Lifted, TouchScreen) { Finger = finger });

    /// <summary>Sends characters as the system does while a text field is edited.</summary>
    public void Type(ReadOnlySpan<char> text)
    {
        foreach (var character in text.EnumerateRunes())
            Type(character);
    }

    /// <summary>Plugs in a gamepad that only this program plays.</summary>
    public Gamepad ConnectGamepad(string name, GamepadFamily family = GamepadFamily.Other)
    {
        var pad = new Gamepad(this, family, name, "", "");
        PlugIn(pad);
        return pad;
    }

    /// <summary>Plugs a gamepad in again.</summary>
    public void PlugIn(Gamepad pad) => events.Add(new(InputEventKind.Connected, pad));

    public void Unplug(Gamepad pad) => events.Add(new(InputEventKind.Disconnected, pad));

    private void LeanX(StickControl stick, float x)
    {
        Press(stick.Left, MathF.Max(-x, 0f));
        Press(stick.Right, MathF.Max(x, 0f));
    }

    private void LeanY(StickControl stick, float y)
    {
        Press(stick.Down, MathF.Max(-y, 0f));
        Press(stick.Up, MathF.Max(y, 0f));
    }

    private void Type(Rune character) => events.Add(new(InputEventKind.Character, Keyboard) { Character = character });
}
