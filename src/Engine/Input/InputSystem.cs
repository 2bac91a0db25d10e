/*
 * Applies queued device events once per frame, in Update. That call first clears the per-frame
 * state of keyboard, mouse and touch screen, then runs the queue in order through Apply, and then
 * updates the binding listeners and the typing state. Apply hands gamepads that come or go to
 * Connect and Disconnect, which keep the device lists and CurrentGamepad in step and report
 * through Notify; other events change the state of their device.
 */
using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>
/// The devices of one running game. Their events between two frames take effect at the start of the next one,
/// and hold until that frame has ended.
/// </summary>
public sealed partial class InputSystem : IDisposable
{
    private readonly List<InputDevice> devices = [];
    private readonly List<Gamepad> gamepads = [];
    private readonly List<InputEvent> events = [];
    private readonly List<BindingListener> listeners = [];
    private int lastDeviceId;
    /// <summary>
    /// Counts applied events over all devices, so a higher mark means a later use.
    /// </summary>
    private long lastUpdate;

    public InputSystem(App app)
    {
        App = app;
        Keyboard = new(this);
        Mouse = new(this);
        TouchScreen = new(this);
        foreach (var device in (InputDevice[])[Keyboard, Mouse, TouchScreen])
        {
            device.IsAdded = true;
            devices.Add(device);
        }

        Navigation = new(this);
        if (app.Window != null)
            ReadKeyLabels();
    }

    /// <summary>Raised at the start of the frame in which a device comes, goes, or is switched on or off.</summary>
    public event Action<InputDevice, DeviceChange>? DeviceChanged;

    public App App { get; }
    public Keyboard Keyboard { get; }
    public Mouse Mouse { get; }
    public TouchScreen TouchScreen { get; }

    /// <summary>The actions that navigate menus.</summary>
    public NavigationActions Navigation { get; }

    /// <summary>
    /// A view of the list's own array: use it at once, since a pad that comes or goes leaves an
    /// older span outdated.
    /// </summary>
    public ReadOnlySpan<InputDevice> Devices => CollectionsMarshal.AsSpan(devices);
    public ReadOnlySpan<Gamepad> Gamepads => CollectionsMarshal.AsSpan(gamepads);

    /// <summary>The gamepad that was used or plugged in last.</summary>
    public Gamepad? CurrentGamepad { get; private set; }

    /// <summary>The frame that the present state belongs to.</summary>
    internal long Frame => App.Clock.Frame;

    /// <summary>Rises when devices come or go, so that bindings look for their controls anew.</summary>
    internal int DevicesVersion { get; private set; }

    public void Dispose()
    {
        foreach (var pad in gamepads)
            Close(pad);
    }

    internal int NewDeviceId() => ++lastDeviceId;

    internal void Listen(BindingListener listener) => listeners.Add(listener);

    /// <summary>
    /// The version rises before the handlers run. A handler that throws is logged, and the events
    /// still waiting in the queue get applied.
    /// </summary>
    internal void Notify(InputDevice device, DeviceChange change)
    {
        DevicesVersion++;
        try
        {
            DeviceChanged?.Invoke(device, change);
        }
        catch (Exception fault)
        {
            App.Log.Fault(fault, device);
        }
    }

    internal void Update()
    {
        Keyboard.BeginFrame();
        Mouse.BeginFrame();
        TouchScreen.BeginFrame();
        // Reads the count anew on each pass, so an event queued by a DeviceChanged handler would
        // be applied in this frame, where foreach would throw.
        for (var i = 0; i < events.Count; i++)
            Apply(events[i]);
        events.Clear();

        // Backwards, so that removing a listener shifts none that are still to be visited.
        for (var i = listeners.Count - 1; i >= 0; i--)
            if (!listeners[i].Update())
                listeners.RemoveAt(i);
        UpdateTyping();
    }

    private void Apply(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputEventKind.Connected:
                Connect((Gamepad)e.Device);
                return;
            case InputEventKind.Disconnected:
                Disconnect((Gamepad)e.Device);
                return;
        }

        // Connected and Disconnected were dealt with above, so a pad can come and go even while
        // unusable; other events of such a device are dropped.
        if (!e.Device.IsUsable)
            return;
        e.Device.MarkUpdated(++lastUpdate);
        if (e.Device is Gamepad pad)
            CurrentGamepad = pad;

        switch (e.Kind)
        {
            // Only presses are kept from the buttons: a key held since before typing began still
            // gets its release, with X at 0, through the next case.
            case InputEventKind.Button when Keyboard.IsTyping && e.Value.X > 0f && Keyboard.Types(e.Button!):
                Keyboard.AddStroke(e); // and no button: writing an H must not do what H does
                break;
            case InputEventKind.Button:
                // Read before Set, so that only a real change adds a stroke or a click.
                var wasHeld = e.Button!.IsHeld;
                e.Button.Set(e.Value.X);
                if (e.Device == Keyboard && e.Button.IsHeld && !wasHeld)
                    Keyboard.AddStroke(e);
                if (e.Button == Mouse.LeftButton && e.Button.IsHeld != wasHeld)
                    Mouse.Clicks.Add((Mouse.Position, e.Button.IsHeld));
                break;
            case InputEventKind.Repeat:
                Keyboard.AddStroke(e);
                break;
            case InputEventKind.Character:
                Keyboard.AddStroke(e.Character);
                break;
            case InputEventKind.Composition:
                Keyboard.Composition = e.Text!;
                break;
            case InputEventKind.MouseMoved:
                Mouse.MoveTo(e.Value);
                break;
            case InputEventKind.Scrolled:
                Mouse.Turn(e.Value);
                break;
            case InputEventKind.Touched:
                TouchScreen.Put(e.Finger, e.Value);
                break;
            case InputEventKind.Lifted:
                TouchScreen.Lift(e.Finger);
                break;
        }
    }

    private void Connect(Gamepad pad)
    {
        if (pad.IsAdded)
            return;
        pad.IsAdded = true;
        devices.Add(pad);
        gamepads.Add(pad);
        CurrentGamepad = pad;
        // A pad that was lost raises Reconnected and then Added, so DevicesVersion rises by two.
        if (lost.Remove(pad))
            Notify(pad, DeviceChange.Reconnected);
        Notify(pad, DeviceChange.Added);
    }

    private void Disconnect(Gamepad pad)
    {
        if (!pad.IsAdded)
            return;
        pad.Release();
        pad.IsAdded = false;
        devices.Remove(pad);
        gamepads.Remove(pad);
        lost.Add(pad);
        // The fallback is the newest pad left, not the last used: with A, B and C connected in
        // turn and A current, losing A selects C.
        if (CurrentGamepad == pad)
            CurrentGamepad = gamepads.Count > 0 ? gamepads[^1] : null;
        Notify(pad, DeviceChange.Disconnected);
        Notify(pad, DeviceChange.Removed);
    }
}
