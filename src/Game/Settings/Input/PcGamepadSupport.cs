/*
 * Keeps one State, shared by the static members and the component: the family of devices in use,
 * the pad used last and whether a lost one is awaited. Each Step hands the pad played last to
 * Follow, then lets keyboard and mouse take over. Unplugging and return arrive in DeviceChanged
 * and go on to the two transitions, which update the state, suppress combat for the frame and
 * raise the event. Created registers the component and Destroyed undoes it.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// Knows which family of devices the player uses right now, follows the gamepad through unplugging and return, and runs
/// its motors.
/// </summary>
public sealed partial class PcGamepadSupport : Component
{
    private const float StickActive = 0.2f; // beyond the tremble of a resting stick
    private const float DpadActive = 0.1f;  // squared
    private const float TriggerActive = 0.15f;
    /// <summary>
    /// About 1.7 pixels of way: a move of (1, 1) gives 2 and is ignored, (2, 0) gives 4 and counts.
    /// </summary>
    private const float MouseActive = 3f;   // squared pixels

    private static readonly PerApp<State> Here = new();

    /// <summary>A gamepad in use was lost, or one came back: whether it is there, its family, its name.</summary>
    public static event Action<bool, InputPromptScheme, string>? GamepadConnectionChanged
    {
        add => Here.Value.ConnectionChanged += value;
        remove => Here.Value.ConnectionChanged -= value;
    }

    public static InputPromptScheme ActiveScheme
    {
        get => Here.Value.ActiveScheme;
        set => Here.Value.ActiveScheme = value;
    }

    /// <summary>The gamepad in use; null while the player uses keyboard and mouse.</summary>
    public static Gamepad? ActiveGamepad
    {
        get
        {
            var state = Here.Value;
            if (state.ActiveScheme == InputPromptScheme.KeyboardMouse || state.AwaitingReconnect)
                return null;
            // Looked up by id in every call, so a pad that is gone or not usable gives null even
            // while the prompts still show its family.
            foreach (var pad in App.Current.Input.Gamepads)
                if (pad.Id == state.TrackedId && pad.IsUsable)
                    return pad;
            return null;
        }
    }

    public static bool IsGamepadActive => ActiveGamepad != null;
    public static bool IsGamepadReconnectPending => Here.Value.AwaitingReconnect;

    /// <summary>The id of the gamepad that was used last, or -1.</summary>
    public static int TrackedGamepadDeviceId => Here.Value.TrackedId;

    /// <summary>The gamepad in use, with what happened in this frame taken in.</summary>
    public static Gamepad? PollActiveGamepad()
    {
        // Without a registered component that is on, the answer rests on the state as it was last
        // left.
        if (Here.Value.Instance is { IsOn: true })
            RefreshGamepadActivity();
        return ActiveGamepad;
    }

    /// <summary>Makes the gamepad that the player used last in this frame the active one.</summary>
    public static void RefreshGamepadActivity()
    {
        Gamepad? latest = null;
        // Only a later time replaces the candidate, so of two pads with the same time the first in
        // the list wins. If no pad was played, family and tracked id stay as they are.
        foreach (var pad in App.Current.Input.Gamepads)
            if (pad.IsUsable && pad.WasUpdated && IsPlayed(pad) && pad.LastUpdate > (latest?.LastUpdate ?? 0))
                latest = pad;
        if (latest != null)
            Follow(latest);
    }

    public static InputPromptScheme SchemeFor(Gamepad? pad)
        => pad == null ? InputPromptScheme.Xbox : SchemeForIdentity($"{pad.DisplayName} {pad.Product} {pad.Manufacturer}");

    /// <summary>Chooses the prompts by the gamepad's name, product and maker.</summary>
    public static InputPromptScheme SchemeForIdentity(string? identity)
    {
        // Must come first: "Steam Deck Xbox 360 Emulated Controller" also contains "xbox" and
        // would get the Xbox signs.
        if (Says("steam deck") || Says("neptune"))
            return InputPromptScheme.SteamDeck;
        if (Says("xbox") || Says("xinput")) // before the next line: one of them is an "Xbox Wireless Controller"
            return InputPromptScheme.Xbox;
        // A bare "Wireless Controller" counts as PlayStation; null or a name with none of these
        // words falls to Xbox.
        return Says("dualshock") || Says("dualsense") || Says("playstation") || Says("wireless controller")
            ? InputPromptScheme.PlayStation
            : InputPromptScheme.Xbox;

        bool Says(string word) => identity?.Contains(word, StringComparison.OrdinalIgnoreCase) ?? false;
    }

    protected override void Created()
    {
        Here.Value.Instance = this;
        LoadSettings();
        App.Input.DeviceChanged += DeviceChanged;
    }

    protected override void Step(float dt)
    {
        RefreshGamepadActivity();

        var (keyboard, mouse) = (App.Input.Keyboard, App.Input.Mouse);
        // Follows the pad check, so keyboard and mouse win if both were used in this step. Only
        // the family changes; the tracked id and a pending wait stay.
        if (keyboard.AnyKeyWasPressed || mouse.Delta.LengthSquared() > MouseActive
            || mouse.LeftButton.WasPressed || mouse.RightButton.WasPressed)
            ActiveScheme = InputPromptScheme.KeyboardMouse;

        // An end time of 0 means that no pulse runs. StopRumble sets it back to 0, so a finished
        // pulse is stopped once.
        if (rumbleEndTime > 0 && Clock.RealTime >= rumbleEndTime)
            StopRumble();
    }

    protected override void FocusChanged(bool focused)
    {
        if (!focused)
            StopRumble();
    }

    protected override void TurnedOff() => StopRumble();

    protected override void Destroyed()
    {
        App.Input.DeviceChanged -= DeviceChanged;
        StopRumble();
        // A newer component may have registered itself meanwhile and must stay registered.
        if (Here.Value.Instance == this)
            Here.Value.Instance = null;
    }

    /// <summary>
    /// Sticks, d-pad and triggers count as long as they are beyond their limits, buttons only by
    /// their press. A button merely held therefore doesn't take the prompts back from the keyboard.
    /// </summary>
    private static bool IsPlayed(Gamepad pad)
        => pad.LeftStick.Value.Length() > StickActive || pad.RightStick.Value.Length() > StickActive
            || pad.South.WasPressed || pad.East.WasPressed || pad.West.WasPressed || pad.North.WasPressed
            || pad.Start.WasPressed || pad.Select.WasPressed || pad.LeftShoulder.WasPressed || pad.RightShoulder.WasPressed
            || pad.Dpad.Value.LengthSquared() > DpadActive
            || pad.LeftTrigger.Value > TriggerActive || pad.RightTrigger.Value > TriggerActive;

    private static void Follow(Gamepad pad)
    {
        var state = Here.Value;
        // Must precede the new id: afterwards both ids would be equal, and the old pad would
        // rumble on until its pulse ends.
        if (pad.Id != state.TrackedId)
            state.Instance?.StopRumble();
        if (pad != state.Identified) // its texts never change, and this runs in every frame
            (state.Identified, state.IdentifiedScheme) = (pad, SchemeFor(pad));
        (state.TrackedId, state.ActiveScheme) = (pad.Id, state.IdentifiedScheme);
        // Has an effect only while a lost pad is awaited; playing another pad that was plugged in
        // all along ends the wait too.
        TransitionReconnected(state.IdentifiedScheme, pad.DisplayName, pad.Id);
    }

    private void DeviceChanged(InputDevice device, DeviceChange change)
    {
        if (device is not Gamepad pad)
            return;
        switch (change)
        {
            case DeviceChange.Removed or DeviceChange.Disconnected or DeviceChange.Disabled:
                if (pad == rumbleDevice)
                    StopRumble();
                // A disabled pad only stops rumbling. A loss counts if the pad is the tracked one
                // and the player isn't on keyboard and mouse.
                if (change != DeviceChange.Disabled && ActiveScheme != InputPromptScheme.KeyboardMouse && pad.Id == TrackedGamepadDeviceId)
                    TransitionDisconnected(pad.DisplayName, pad.Id);
                break;
            case DeviceChange.Added or DeviceChange.Reconnected:
                // Without a pending wait this changes nothing, so plugging in a spare pad doesn't
                // switch the prompts until it is played.
                TransitionReconnected(SchemeFor(pad), pad.DisplayName, pad.Id);
                break;
        }
    }

    private static void TransitionDisconnected(string displayName, int deviceId)
    {
        var state = Here.Value;
        if (state.AwaitingReconnect)
            return;
        // Has to be read before the family is overwritten below; the event and the return both use
        // it.
        state.DisconnectedScheme = state.ActiveScheme == InputPromptScheme.KeyboardMouse ? InputPromptScheme.Xbox : state.ActiveScheme;
        state.AwaitingReconnect = true;
        state.TrackedId = deviceId;
        state.ActiveScheme = InputPromptScheme.KeyboardMouse;
        SuppressCombatForCurrentFrame();
        state.Instance?.StopRumble();
        // Raised last, so listeners already find KeyboardMouse as the active family, while the
        // argument names the lost one.
        state.Raise(false, state.DisconnectedScheme, displayName);
    }

    /// <summary>Any gamepad ends the wait for a lost one.</summary>
    private static void TransitionReconnected(InputPromptScheme scheme, string displayName, int deviceId)
    {
        var state = Here.Value;
        if (!state.AwaitingReconnect)
            return;
        state.AwaitingReconnect = false;
        state.ActiveScheme = scheme == InputPromptScheme.KeyboardMouse ? state.DisconnectedScheme : scheme;
        state.TrackedId = deviceId;
        SuppressCombatForCurrentFrame();
        state.Raise(true, state.ActiveScheme, displayName);
    }

    private sealed class State
    {
        public PcGamepadSupport? Instance;
        /// <summary>
        /// Starts as KeyboardMouse, the first value of the enum.
        /// </summary>
        public InputPromptScheme ActiveScheme;
        public int TrackedId = -1;
        public bool AwaitingReconnect;
        public InputPromptScheme DisconnectedScheme = InputPromptScheme.Xbox;
        public Gamepad? Identified;
        public InputPromptScheme IdentifiedScheme;

        public long SuppressedFrame = -1;
        public bool UiCombatBlocked;
        public float StickDeadzone = DefaultDeadzone;
        /// <summary>
        /// Set by the first LoadSettings, whether Created, FilterStick or SetStickDeadzone calls
        /// it.
        /// </summary>
        public bool Loaded;

        public event Action<bool, InputPromptScheme, string>? ConnectionChanged;

        public void Raise(bool connected, InputPromptScheme scheme, string displayName)
            => ConnectionChanged?.Invoke(connected, scheme, string.IsNullOrWhiteSpace(displayName) ? "CONTROLLER" : displayName);
    }
}
