/*
 * Builds three actions from fixed bindings, so that menus can read one direction, one submit and
 * one cancel whether the player uses keyboard or gamepad.
 */
namespace Tarnu.Engine;

/// <summary>Menu navigation by keyboard and gamepad, the same in every game.</summary>
public sealed class NavigationActions
{
    internal NavigationActions(InputSystem input)
    {
        Move = new InputAction(input, null, "Move")
            .BindDirections("<Keyboard>/upArrow", "<Keyboard>/downArrow", "<Keyboard>/leftArrow", "<Keyboard>/rightArrow")
            .Bind("<Gamepad>/leftStick")
            .Bind("<Gamepad>/dpad");
        Submit = new InputAction(input, null, "Submit")
            .Bind("<Keyboard>/enter").Bind("<Keyboard>/numpadEnter").Bind("<Gamepad>/buttonSouth");
        Cancel = new InputAction(input, null, "Cancel")
            .Bind("<Keyboard>/escape").Bind("<Gamepad>/buttonEast");
        // Comes once all bindings are in place; the actions are on from construction, without a
        // call from the game.
        Move.Enabled = Submit.Enabled = Cancel.Enabled = true;
    }

    public InputAction Move { get; }
    public InputAction Submit { get; }
    public InputAction Cancel { get; }
}
