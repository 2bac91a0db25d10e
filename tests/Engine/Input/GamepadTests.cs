/*
 * Takes a virtual gamepad through being plugged in, used, unplugged and plugged in again, and
 * checks the device the game sees. The window library's event queue and VirtualPad.Motors are
 * shared by the whole process, so the class sits in a collection whose tests do not run side by
 * side.
 */
using SDL;

namespace Pellwicks.Tovrin.Tests.Input;

[Collection(nameof(OneWindow))]
public class GamepadTests
{
    [Fact]
    public void RealPadTellsItsTypePlaysRumblesAndReturnsAsTheSameDevice()
    {
        using var game = new TestApp();
        var input = game.App.Input;
        var changes = new List<DeviceChange>();
        input.DeviceChanged += (device, change) => changes.Add(change);
        using var real = new VirtualPad("PS4 Controller", 0x054c, 0x05c4);

        // Events must be delivered before the frame, as only then does the frame see them.
        void Frame()
        {
            VirtualPad.Deliver(input);
            game.Frame();
        }

        Frame();
        var pad = input.CurrentGamepad!;
        Assert.Equal("PS4 Controller", pad.DisplayName);
        Assert.Contains("PlayStation", pad.Product);
        Assert.Equal("Cross", pad.South.DisplayName);

        real.Set(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
        real.Set(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, short.MinValue);
        real.Set(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY, short.MinValue); // pushed away from the player
        real.Set(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, short.MaxValue);
        Frame();
        Assert.True(pad.South.WasPressed);
        Assert.True(pad.RightTrigger.IsHeld);
        Assert.Equal(-Vector2.UnitX, pad.LeftStick.Value);
        Assert.Equal(Vector2.UnitY, pad.RightStick.Value);

        pad.SetMotors(2f, -1f);
        // Strengths are held between 0 and 1 before they are scaled to 16 bits, so 2 becomes 65535
        // and -1 becomes 0.
        Assert.Equal((ushort.MaxValue, (ushort)0), VirtualPad.Motors);

        real.Unplug();
        Frame();
        Assert.False(pad.South.IsHeld);
        Assert.Null(input.CurrentGamepad);
        pad.SetMotors(1f, 1f); // nothing to run, and no harm

        // The same name, vendor and product as before, so the game must give back the very same
        // device object and not a second one.
        using var again = new VirtualPad("PS4 Controller", 0x054c, 0x05c4);
        Frame();
        Assert.Same(pad, input.CurrentGamepad);
        again.Set(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START, true);
        Frame();
        Assert.True(pad.Start.WasPressed);
        // No frame follows, so this unplugging is not delivered and the list of changes ends with
        // Added.
        again.Unplug();

        DeviceChange[] expected =
        [
            DeviceChange.Added, DeviceChange.Disconnected, DeviceChange.Removed, DeviceChange.Reconnected, DeviceChange.Added,
        ];
        Assert.Equal(expected, changes);
    }
}
