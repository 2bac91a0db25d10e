/*
 * Builds the table of layouts once, as static fields that refer to one another. Simple kinds come
 * first, then the devices made of them, then the gamepads derived from Gamepad by Renamed, and at
 * last the array of them all. Static fields are set in the order of the text, and one that is read
 * too early is still null.
 */
namespace Tarnu.Engine;

// Every layout there is. Later ones build on earlier ones, so the order of the fields matters.
public sealed partial class ControlLayout
{
    public static readonly ControlLayout Button = new("Button");
    /// <summary>
    /// Button must be set by now. Null is accepted in this place, as Directions shows, so a wrong
    /// order would still compile.
    /// </summary>
    public static readonly ControlLayout Key = new("Key", Button);

    /// <summary>
    /// Each entry gives a control's name, its layout and a text for it.
    /// </summary>
    public static readonly ControlLayout Directions = new("Directions", null,
        new("up", Button, "Up"), new("down", Button, "Down"), new("left", Button, "Left"), new("right", Button, "Right"));

    /// <summary>
    /// Stick and Dpad list no controls here and differ only in name; both pass Directions, so that
    /// must stand above them.
    /// </summary>
    public static readonly ControlLayout Stick = new("Stick", Directions);
    public static readonly ControlLayout Dpad = new("Dpad", Directions);

    /// <summary>
    /// Controls runs while this class is still being initialised, so Key has to be set before, and
    /// fields further down are still null during the call.
    /// </summary>
    public static readonly ControlLayout Keyboard = new("Keyboard", null, KeyNames.Controls(Key));

    /// <summary>
    /// Only buttons are listed; movement and the wheel have no entry.
    /// </summary>
    public static readonly ControlLayout Mouse = new("Mouse", null,
        new("leftButton", Button, "Left Button"),
        new("rightButton", Button, "Right Button"),
        new("middleButton", Button, "Middle Button"),
        new("backButton", Button, "Back"),
        new("forwardButton", Button, "Forward"));

    public static readonly ControlLayout TouchScreen = new("TouchScreen");

    /// <summary>
    /// The face buttons are named by position, because their labels differ: south is A on one pad
    /// and Cross on another. The pad and the sticks use the composite layouts from above, while
    /// pressing a stick is a button of its own.
    /// </summary>
    public static readonly ControlLayout Gamepad = new("Gamepad", null,
        new("buttonSouth", Button, "Button South", "a", "cross"),
        new("buttonEast", Button, "Button East", "b", "circle"),
        new("buttonWest", Button, "Button West", "x", "square"),
        new("buttonNorth", Button, "Button North", "y", "triangle"),
        new("leftShoulder", Button, "Left Shoulder"),
        new("rightShoulder", Button, "Right Shoulder"),
        new("leftTrigger", Button, "Left Trigger"),
        new("rightTrigger", Button, "Right Trigger"),
        new("dpad", Dpad, "D-Pad"),
        new("leftStick", Stick, "Left Stick"),
        new("rightStick", Stick, "Right Stick"),
        new("leftStickPress", Button, "Left Stick Press"),
        new("rightStickPress", Button, "Right Stick Press"),
        new("start", Button, "Start", "menu", "options"),
        new("select", Button, "Select", "view", "share"));

    /// <summary>
    /// The first text of each pair has to be a control's name as written in Gamepad, and the second
    /// is its new label: "start" turns from Start into Menu.
    /// </summary>
    public static readonly ControlLayout XboxGamepad = Gamepad.Renamed("XboxGamepad",
        ("buttonSouth", "A"), ("buttonEast", "B"), ("buttonWest", "X"), ("buttonNorth", "Y"), ("start", "Menu"), ("select", "View"));

    /// <summary>
    /// Covers all of Gamepad's controls except the directional pad and the two sticks.
    /// </summary>
    public static readonly ControlLayout PlayStationGamepad = Gamepad.Renamed("PlayStationGamepad",
        ("buttonSouth", "Cross"), ("buttonEast", "Circle"), ("buttonWest", "Square"), ("buttonNorth", "Triangle"),
        ("leftShoulder", "L1"), ("rightShoulder", "R1"), ("leftTrigger", "L2"), ("rightTrigger", "R2"),
        ("leftStickPress", "L3"), ("rightStickPress", "R3"), ("start", "Options"), ("select", "Share"));

    /// <summary>
    /// A mixture: face buttons, Menu and View as on the Xbox pad, shoulders, triggers and stick
    /// presses as on the PlayStation one.
    /// </summary>
    public static readonly ControlLayout SteamGamepad = Gamepad.Renamed("SteamGamepad",
        ("buttonSouth", "A"), ("buttonEast", "B"), ("buttonWest", "X"), ("buttonNorth", "Y"),
        ("leftShoulder", "L1"), ("rightShoulder", "R1"), ("leftTrigger", "L2"), ("rightTrigger", "R2"),
        ("leftStickPress", "L3"), ("rightStickPress", "R3"), ("start", "Menu"), ("select", "View"));

    /// <summary>
    /// Has to stay below the other fields, since it takes their values at this moment and would
    /// hold null for a later one. A new layout must be entered here by hand.
    /// </summary>
    private static readonly ControlLayout[] All =
    [
        Button, Key, Directions, Stick, Dpad, Keyboard, Mouse, TouchScreen,
        Gamepad, XboxGamepad, PlayStationGamepad, SteamGamepad,
    ];
}
