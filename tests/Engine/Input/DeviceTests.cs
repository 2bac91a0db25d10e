/*
 * Feeds window events and direct input into the input system and checks what its devices show
 * after the next frame. Input given between two frames is taken over by game.Frame(), so the tests
 * first give input, then run a frame, then look. The helpers Key and Finger build the library's
 * raw events; other tests use Press, Lean and the like and skip the window.
 */
using SDL;

namespace Pellwicks.Tovrin.Tests.Input;

public class DeviceTests
{
    [Fact]
    public void WindowEventsBecomeKeysTextPointerAndTouches()
    {
        using var game = new TestApp();
        var input = game.App.Input;

        input.Handle(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_Scancode.SDL_SCANCODE_BACKSPACE));
        input.Type("é한");
        input.Handle(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_Scancode.SDL_SCANCODE_BACKSPACE, repeat: true));
        input.Handle(new() { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 100, y = 20 } });
        input.Handle(new() { wheel = new() { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = -2 } });
        input.Handle(Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 7, x: 0.5f, y: 0.25f));
        input.Handle(Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 9, x: 1f, y: 1f));
        game.Frame();

        // Strokes keep keys and typed characters in one list in the order they came, and a
        // repeated key counts again. A typed character has no key, so its character is shown
        // instead.
        Assert.Equal("Backspace é 한 Backspace", string.Join(" ", input.Keyboard.Strokes.ToArray()
            .Select(s => s.Key == Tarnu.Engine.Key.None ? s.Character.ToString() : s.Key.ToString())));
        Assert.Equal(new(100, 700), input.Mouse.Position); // 720 high, from below
        Assert.Equal(-2, input.Mouse.Scroll.Y);
        // Fingers come as shares of the window, from the top: 0.5 × 1280 = 640, and (1 - 0.25) ×
        // 720 = 540.
        Assert.Equal(new(640, 540), input.TouchScreen.Touches[0].Position);

        input.Handle(Finger(SDL_EventType.SDL_EVENT_FINGER_UP, finger: 7, x: 0.5f, y: 0.25f));
        input.Handle(Finger(SDL_EventType.SDL_EVENT_FINGER_MOTION, finger: 9, x: 0.5f, y: 1f));
        game.Frame();
        // A lifted finger stays in the list for one more frame, no longer held, and is gone in the
        // frame after. Scroll and strokes last only for the frame they came in.
        var (first, second) = (input.TouchScreen.Touches[0], input.TouchScreen.Touches[1]);
        Assert.False(first.IsHeld);
        Assert.Equal((new Vector2(-640, 0), false), (second.Delta, second.WasPressed));
        Assert.Equal(Vector2.Zero, input.Mouse.Scroll);
        Assert.True(input.Keyboard.Strokes.IsEmpty);

        game.Frame();
        Assert.Equal(second.Id, Assert.Single(input.TouchScreen.Touches.ToArray()).Id);
    }

    [Theory]
    [InlineData("1", "1")]
    [InlineData("0", "0")]
    [InlineData("numpad1", "Numpad 1")]
    [InlineData("numpad0", "Numpad 0")]
    [InlineData("leftBracket", "[")]
    [InlineData("pageDown", "Page Down")]
    [InlineData("w", "W")]
    public void KeysAreShownAsTheyArePrinted(string path, string label)
        => Assert.Equal(label, InputPath.DisplayName($"<Keyboard>/{path}"));

    [Fact]
    public void SwitchedOffDeviceLetsGoAndIsNotHeard()
    {
        using var game = new TestApp();
        var input = game.App.Input;
        var pad = input.ConnectGamepad("Pad");
        input.Press(pad.South);
        // The stick is given a length of 5 and must be cut to 1.
        input.Lean(pad.LeftStick, new(3, 4));
        game.Frame();
        Assert.Equal(1f, pad.LeftStick.Value.Length(), 0.0001f);

        pad.Enabled = false;
        // The pad is already off, so this press must be ignored, while South, held from before,
        // must be let go.
        input.Press(pad.East);
        game.Frame();
        Assert.False(pad.South.IsHeld || pad.East.IsHeld);
        Assert.Equal(Vector2.Zero, pad.LeftStick.Value);
    }

    [Fact]
    public void BusyPlayAllocatesNothing()
    {
        using var game = new TestApp();
        var input = game.App.Input;
        var pad = input.ConnectGamepad("Pad");
        var map = new ActionMap(input, "Test");
        var move = map.Add("Move").BindDirections("<Keyboard>/w", "<Keyboard>/s", "<Keyboard>/a", "<Keyboard>/d").Bind("<Gamepad>/leftStick");
        var attack = map.Add("Attack").Bind("<Keyboard>/space").Bind("<Gamepad>/buttonSouth");
        map.Enable();

        var strikes = 0;

        void Play()
        {
            for (var i = 0; i < 500; i++)
            {
                // The second argument is how far the key is down: 0 in even rounds, 1 in odd ones.
                // Attack is therefore pressed anew in every second frame.
                input.Press(Tarnu.Engine.Key.W, i % 2);
                input.Lean(pad.LeftStick, new(0.3f, i % 3));
                input.Press(pad.South, i % 2);
                input.MoveMouse(new(i, i));
                input.PutFinger(1, new(i, i));
                game.Frame();
                if (attack.WasPressed && move.Direction != Vector2.Zero)
                    strikes++;
            }
        }

        Play();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        // 250 strikes from each of the two rounds. This shows that the input really arrived, as a
        // loop that did nothing would allocate nothing either.
        Assert.Equal(500, strikes);
    }

    /// <summary>
    /// Within this class the method hides the enum of the same name, so the enum is written with
    /// its namespace above.
    /// </summary>
    private static SDL_Event Key(SDL_EventType type, SDL_Scancode code, bool repeat = false)
        => new() { key = new() { type = type, scancode = code, down = type == SDL_EventType.SDL_EVENT_KEY_DOWN, repeat = repeat } };

    private static SDL_Event Finger(SDL_EventType type, ulong finger, float x, float y)
        => new() { tfinger = new() { type = type, touchID = (SDL_TouchID)1, fingerID = (SDL_FingerID)finger, x = x, y = y } };
}
