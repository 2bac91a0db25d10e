/*
 * Presents a gamepad as typed buttons and sticks, together with two rumble motors. The family
 * picks a control layout, the base class builds the controls from it, and the constructor then
 * looks them up by name for its properties. Presses and leans reach those controls through the
 * input system's event queue, whereas motor speeds go straight to SDL whenever a native handle is
 * set.
 */
using SDL;

namespace Tarnu.Engine;

/// <summary>Which button labels a gamepad has.</summary>
public enum GamepadFamily { Other, Xbox, PlayStation, Steam }

public sealed unsafe class Gamepad : InputDevice
{
    private const uint LongestRumble = 65_535; // milliseconds; the library stops the motors after that

    /// <summary>
    /// The base constructor has already built the controls when these lookups run. Each name must
    /// exist in the family's layout: a missing one would leave null in its property, and one of the
    /// wrong kind would fail the cast.
    /// </summary>
    internal Gamepad(InputSystem input, GamepadFamily family, string displayName, string product, string manufacturer)
        : base(input, LayoutOf(family), displayName)
    {
        Product = product;
        Manufacturer = manufacturer;
        South = Button("buttonSouth");
        East = Button("buttonEast");
        West = Button("buttonWest");
        North = Button("buttonNorth");
        LeftShoulder = Button("leftShoulder");
        RightShoulder = Button("rightShoulder");
        LeftTrigger = Button("leftTrigger");
        RightTrigger = Button("rightTrigger");
        LeftStickPress = Button("leftStickPress");
        RightStickPress = Button("rightStickPress");
        Start = Button("start");
        Select = Button("select");
        Dpad = Stick("dpad");
        LeftStick = Stick("leftStick");
        RightStick = Stick("rightStick");
    }

    public ButtonControl South { get; }
    public ButtonControl East { get; }
    public ButtonControl West { get; }
    public ButtonControl North { get; }
    public ButtonControl LeftShoulder { get; }
    public ButtonControl RightShoulder { get; }
    public ButtonControl LeftTrigger { get; }
    public ButtonControl RightTrigger { get; }
    public ButtonControl LeftStickPress { get; }
    public ButtonControl RightStickPress { get; }
    public ButtonControl Start { get; }
    public ButtonControl Select { get; }
    public StickControl Dpad { get; }
    public StickControl LeftStick { get; }
    public StickControl RightStick { get; }

    /// <summary>The speeds at which the heavy and the light motor run, 0 to 1.</summary>
    public float LowMotor { get; private set; }

    /// <inheritdoc cref="LowMotor"/>
    public float HighMotor { get; private set; }

    /// <summary>
    /// Set when SDL opens the pad and null again once it is closed. A lost pad can only be taken up
    /// again while this is null.
    /// </summary>
    internal SDL_Gamepad* Native { get; set; } // none for a pad that is played by a script
    internal Guid Hardware { get; init; }

    /// <summary>Lets both motors run until told otherwise.</summary>
    public void SetMotors(float low, float high)
    {
        // Clamping comes first so that the scaled speed fits a ushort: 0.5 becomes 32767, and 1.7
        // is cut to 1 and becomes 65535.
        LowMotor = Math.Clamp(low, 0f, 1f);
        HighMotor = Math.Clamp(high, 0f, 1f);
        // Without a handle the speeds are only stored, where they can still be read back.
        if (Native != null)
            SDL3.SDL_RumbleGamepad(Native, (ushort)(LowMotor * ushort.MaxValue), (ushort)(HighMotor * ushort.MaxValue), LongestRumble);
    }

    private static ControlLayout LayoutOf(GamepadFamily family) => family switch
    {
        GamepadFamily.Xbox => ControlLayout.XboxGamepad,
        GamepadFamily.PlayStation => ControlLayout.PlayStationGamepad,
        GamepadFamily.Steam => ControlLayout.SteamGamepad,
        _ => ControlLayout.Gamepad,
    };
}
