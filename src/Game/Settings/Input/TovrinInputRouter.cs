namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Turns keyboard, mouse and gamepad into the actions of the game. There is one, for as long as the program runs.
/// The queries filter neither sticks nor the combat gate of <see cref="PcGamepadSupport"/>: both are the caller's duty.
/// </summary>
public sealed partial class TovrinInputRouter : Component
{
    internal const string KeyboardMouse = "KeyboardMouse";
    internal const string Gamepad = "Gamepad";

    private static readonly PerApp<State> Here = new();

    private ActionMap gameplay = null!;
    private InputAction move = null!, aim = null!;
    private InputAction attack = null!, dash = null!, skill = null!, revive = null!;
    private InputAction focus = null!, rally = null!, danger = null!, pause = null!;

    /// <summary>The living router, or null.</summary>
    public static TovrinInputRouter? Current
    {
        get
        {
            var state = Here.Value;
            if (!state.Instance.Exists())
                state.Instance = App.Current.Scene.First<TovrinInputRouter>();
            return state.Instance;
        }
    }

    public static Vector2 ReadMove() => Current?.move.Direction ?? Vector2.Zero;

    public static Vector2 ReadAim() => Current?.aim.Direction ?? Vector2.Zero;

    public static bool AttackPressed() => Current is { attack.WasPressed: true, IsClickOnControl: false };

    /// <summary>An attack button is down, also on a control.</summary>
    public static bool AttackHeld() => Current?.attack is { IsHeld: true } or { WasPressed: true };

    public static bool DashPressed() => Current is { dash.WasPressed: true, IsClickOnControl: false };

    public static bool SkillPressed() => Current?.skill.WasPressed ?? false;

    public static bool FocusPressed() => Current?.focus.WasPressed ?? false;

    public static bool RallyPressed() => Current?.rally.WasPressed ?? false;

    public static bool DangerPressed() => Current?.danger.WasPressed ?? false;

    public static bool PausePressed() => Current?.pause.WasPressed ?? false;

    public static bool ReviveHeld() => Current?.revive.IsHeld ?? false;

    /// <summary>A mouse button went down on a button of the interface, which must not also attack or dash.</summary>
    private bool IsClickOnControl
        => (App.Input.Mouse.LeftButton.WasPressed || App.Input.Mouse.RightButton.WasPressed) && App.Ui.IsMouseOnControl;

    public InputAction ActionFor(RebindableAction target) => target switch
    {
        RebindableAction.Attack => attack,
        RebindableAction.Dash => dash,
        RebindableAction.Skill => skill,
        _ => revive,
    };

    /// <summary>
    /// The binding that labels show and the player may change, or -1: the first one of the group, so the key and never
    /// the mouse button.
    /// </summary>
    public int FindPrimaryBinding(InputAction action, string group) => InputBindingRestore.PrimaryBinding(action, group);

    protected override void Created()
    {
        if (Here.Value.Instance.Exists())
        {
            Owner.Destroy();
            return;
        }

        Here.Value.Instance = this;
        BuildActions();
        LoadOverrides();
        gameplay.Enable();
    }

    protected override void Step(float dt) => RunningRebind?.Step();

    protected override void Destroyed()
    {
        if (Here.Value.Instance != this)
            return;
        DropRebind();
        gameplay.Disable();
        Here.Value.Instance = null;
    }

    private void BuildActions()
    {
        gameplay = new(App.Input, "Gameplay");
        move = gameplay.Add("Move")
            .BindDirections("<Keyboard>/w", "<Keyboard>/s", "<Keyboard>/a", "<Keyboard>/d")
            .BindDirections("<Keyboard>/upArrow", "<Keyboard>/downArrow", "<Keyboard>/leftArrow", "<Keyboard>/rightArrow")
            .Bind("<Gamepad>/leftStick", Gamepad)
            .Bind("<Gamepad>/dpad", Gamepad);
        aim = gameplay.Add("Aim").Bind("<Gamepad>/rightStick", Gamepad);

        attack = Button("Attack", "<Keyboard>/space", "<Mouse>/leftButton", "<Gamepad>/buttonSouth");
        dash = Button("Dash", "<Keyboard>/leftShift", "<Mouse>/rightButton", "<Gamepad>/buttonEast");
        skill = Button("Skill", "<Keyboard>/e", null, "<Gamepad>/buttonWest");
        revive = Button("Revive", "<Keyboard>/f", null, "<Gamepad>/buttonNorth");
        focus = Button("Focus", "<Keyboard>/q", null, "<Gamepad>/dpad/up");
        rally = Button("Rally", "<Keyboard>/r", null, "<Gamepad>/dpad/down");
        danger = Button("Danger", "<Keyboard>/g", null, "<Gamepad>/dpad/left");
        pause = Button("Pause", "<Keyboard>/escape", null, "<Gamepad>/start");
    }

    private InputAction Button(string name, string key, string? mouse, string pad)
    {
        var action = gameplay.Add(name).Bind(key, KeyboardMouse);
        if (mouse != null)
            action.Bind(mouse, KeyboardMouse);
        return action.Bind(pad, Gamepad);
    }

    private sealed class State
    {
        public TovrinInputRouter? Instance;
        public bool BindingsRecoveredOnLoad;
    }
}
