/*
 * Translates SDL events into the input system's own events. Handle sorts them by type, finds the
 * control or device they concern, and queues the result through the same methods that scripted
 * input uses. Opening and closing pads and reading key labels happen at once instead. Positions
 * are turned from SDL's top-left origin to pixels from the lower left. In the other direction,
 * UpdateTyping tells SDL when text input starts or stops and where the caret is, using the window
 * remembered from focus and key events.
 */
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Tarnu.Engine;

// Turns the window library's events into input events.
public sealed unsafe partial class InputSystem
{
    private readonly List<Gamepad> lost = []; // unplugged, but remembered: they may come back
    /// <summary>
    /// The window that last gained focus or sent a key, 0 before that. Text input is started and
    /// stopped on it.
    /// </summary>
    private SDL_WindowID window;
    /// <summary>
    /// What SDL was last told, while Keyboard.IsTyping is what is wanted now. UpdateTyping brings
    /// the two together.
    /// </summary>
    private bool isTyping;
    private Vector2 caret;

    /// <summary>Takes one event of the window library. Those that concern no device are left alone.</summary>
    public void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                window = e.window.windowID;
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                Handle(e.key);
                break;
            case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                ReadKeyLabels();
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Type(MemoryMarshal.CreateReadOnlySpanFromNullTerminated(e.text.text));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                // Decoded to a string now, because the event waits in the queue and SDL's text
                // buffer need not last that long.
                var composition = Encoding.UTF8.GetString(MemoryMarshal.CreateReadOnlySpanFromNullTerminated(e.edit.text));
                events.Add(new(InputEventKind.Composition, Keyboard) { Text = composition });
                break;

            // A touch comes as a mouse event too, and a mouse may come as a touch. Each counts once.
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                MoveMouse(InPixels(e.motion.windowID, e.motion.x, e.motion.y));
                break;
            // The move is queued before the press, so the click happens at its own position. A
            // button without a control still moves the mouse.
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when e.button.which != SDL_TOUCH_MOUSEID:
                MoveMouse(InPixels(e.button.windowID, e.button.x, e.button.y));
                if (MouseButton(e.button.button) is { } clicked)
                    Press(clicked, e.button.down ? 1f : 0f);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                ScrollMouse(new(e.wheel.x, e.wheel.y));
                break;
            // SDL gives finger positions as fractions from the top left. On a screen 1000 high, a
            // y of 0.25 becomes 750 from the bottom.
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                when e.tfinger.touchID != SDL_MOUSE_TOUCHID && e.tfinger.touchID != SDL_PEN_TOUCHID:
                PutFinger((long)e.tfinger.fingerID, new(e.tfinger.x * App.Screen.Width, (1f - e.tfinger.y) * App.Screen.Height));
                break;
            // A cancelled touch is lifted like a finished one, so that its finger does not stay on
            // the screen.
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                LiftFinger((long)e.tfinger.fingerID);
                break;

            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                Open(e.gdevice.which);
                break;
            // The handle is closed at once, while the removal waits in the queue. The pad is
            // captured first because closing takes its ID out of the opened pads.
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when Opened(e.gdevice.which) is { } pad:
                Close(pad);
                Unplug(pad);
                break;
            // Events from a pad that is not open, or for a button that has no control here, match
            // no case and are dropped.
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP
                when Opened(e.gbutton.which) is { } pad && PadButton(pad, e.gbutton.Button) is { } pressed:
                Press(pressed, e.gbutton.down ? 1f : 0f);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION when Opened(e.gaxis.which) is { } pad:
                // The axis runs from -32768 to 32767, so its lowest value would give slightly less
                // than -1 without the limit.
                MoveAxis(pad, e.gaxis.Axis, MathF.Max(e.gaxis.value / 32767f, -1f));
                break;
        }
    }

    private void Handle(in SDL_KeyboardEvent e)
    {
        window = e.windowID;
        // The scancode names the key's place on the keyboard, not its letter, so a binding keeps
        // its place under any keymap.
        var key = Keyboard.KeyAt((int)e.scancode);
        if (key == Key.None)
            return;
        // Button follows the place and Label the letter. On a French keyboard the key at the
        // English Q place is labelled A, so Label is Key.A. The sum needs the letter keys of Key
        // to be consecutive.
        events.Add(new(e.repeat ? InputEventKind.Repeat : InputEventKind.Button, Keyboard)
        {
            Button = Keyboard[key],
            Label = e.key is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z ? Key.A + (int)(e.key - SDL_Keycode.SDLK_A) : Key.None,
            Value = new(e.down ? 1f : 0f, 0f),
        });
    }

    private void Type(ReadOnlySpan<byte> text)
    {
        while (text.Length > 0)
        {
            // Invalid bytes decode to the replacement character and still use up at least one
            // byte, so the loop always ends.
            Rune.DecodeFromUtf8(text, out var character, out var length);
            Type(character);
            text = text[length..];
        }
    }

    /// <summary>Prompts show the labels on the player's own keys, which differ from country to country.</summary>
    private void ReadKeyLabels()
    {
        // Bindings cache their prompt text until this number changes. Raising it makes them read
        // the new labels when next asked.
        DevicesVersion++;
        foreach (var key in KeyNames.All)
        {
            var label = SDL_GetKeyName(SDL_GetKeyFromScancode((SDL_Scancode)key, SDL_Keymod.SDL_KMOD_NONE, false));
            // Only single visible characters are taken, such as "é", shown as "É". Keys with
            // longer names keep the label they have.
            if (label is { Length: 1 } && !char.IsWhiteSpace(label[0]) && !char.IsControl(label[0]))
                Keyboard[key].DisplayName = label.ToUpperInvariant();
        }
    }

    /// <summary>The system sends characters, and opens its input method, only while a text is edited.</summary>
    private void UpdateTyping()
    {
        // Nothing to tell SDL if the typing state agrees and the caret has not moved. The caret
        // only matters while typing.
        if (isTyping == Keyboard.IsTyping && (!isTyping || caret == Keyboard.Caret))
            return;
        var target = window == 0 ? null : SDL_GetWindowFromID(window);
        // Leaves before anything is recorded, so the next call tries again.
        if (target == null)
            return;

        caret = Keyboard.Caret;
        // SDL wants window units from the top, while the caret is in pixels from the bottom. At
        // density 2 and height 1000, a caret y of 200 becomes 400. The lower limit prevents a
        // division by zero.
        var density = MathF.Max(SDL_GetWindowPixelDensity(target), 0.01f);
        var place = new SDL_Rect { x = (int)(caret.X / density), y = (int)((App.Screen.Height - caret.Y) / density), w = 1, h = 1 };
        SDL_SetTextInputArea(target, &place, 0);
        // Only the caret moved, and the new area is enough. For a fresh start the area is set
        // first, so that the input method can open in the right place.
        if (isTyping == Keyboard.IsTyping)
            return;
        isTyping = Keyboard.IsTyping;
        if (isTyping)
            SDL_StartTextInput(target);
        else
            SDL_StopTextInput(target);
    }

    /// <summary>
    /// Turns window units into pixels and flips y. At density 2 and height 1000, (100, 50) becomes
    /// (200, 900). If the window is not found, a density of 1 is used.
    /// </summary>
    private Vector2 InPixels(SDL_WindowID id, float x, float y)
    {
        var target = SDL_GetWindowFromID(id);
        var density = target == null ? 1f : SDL_GetWindowPixelDensity(target);
        return new(x * density, App.Screen.Height - y * density);
    }

    private ButtonControl? MouseButton(int number) => number switch
    {
        SDL_BUTTON_LEFT => Mouse.LeftButton,
        SDL_BUTTON_RIGHT => Mouse.RightButton,
        SDL_BUTTON_MIDDLE => Mouse.MiddleButton,
        SDL_BUTTON_X1 => Mouse.BackButton,
        SDL_BUTTON_X2 => Mouse.ForwardButton,
        _ => null,
    };

    private static ButtonControl? PadButton(Gamepad pad, SDL_GamepadButton button) => button switch
    {
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => pad.South,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => pad.East,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => pad.West,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => pad.North,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => pad.Select,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => pad.Start,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK => pad.LeftStickPress,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK => pad.RightStickPress,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => pad.LeftShoulder,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => pad.RightShoulder,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => pad.Dpad.Up,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => pad.Dpad.Down,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => pad.Dpad.Left,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => pad.Dpad.Right,
        _ => null,
    };

    /// <summary>
    /// Each axis arrives in its own event and changes only its own pair of directions. Both sides
    /// of the pair are set: an x of -0.6 gives left 0.6 and right 0, so crossing the centre lets go
    /// of the opposite side.
    /// </summary>
    private void MoveAxis(Gamepad pad, SDL_GamepadAxis axis, float value)
    {
        switch (axis)
        {
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX: LeanX(pad.LeftStick, value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY: LeanY(pad.LeftStick, -value); break; // down is positive there
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX: LeanX(pad.RightStick, value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY: LeanY(pad.RightStick, -value); break;
            // SDL's trigger axes rest at 0 and only go up, so the value serves as the pull without
            // conversion.
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER: Press(pad.LeftTrigger, value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER: Press(pad.RightTrigger, value); break;
        }
    }
}
