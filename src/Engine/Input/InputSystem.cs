using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>
/// The devices of one running game. What they tell between two frames takes effect at the start of the next one,
/// and holds until that frame has ended.
/// </summary>
public sealed partial class InputSystem : IDisposable
{
    private readonly List<InputDevice> devices = [];
    private readonly List<Gamepad> gamepads = [];
    private readonly List<InputEvent> events = [];
    private readonly List<BindingListener> listeners = [];
    private int lastDeviceId;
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
            ReadKeySigns();
    }

    /// <summary>Told at the start of the frame in which a device comes, goes, or is switched on or off.</summary>
    public event Action<InputDevice, DeviceChange>? DeviceChanged;

    public App App { get; }
    public Keyboard Keyboard { get; }
    public Mouse Mouse { get; }
    public TouchScreen TouchScreen { get; }

    /// <summary>The way through menus.</summary>
    public NavigationActions Navigation { get; }

    public ReadOnlySpan<InputDevice> Devices => CollectionsMarshal.AsSpan(devices);
    public ReadOnlySpan<Gamepad> Gamepads => CollectionsMarshal.AsSpan(gamepads);

    /// <summary>The gamepad that was used or plugged in last.</summary>
    public Gamepad? CurrentGamepad { get; private set; }

    /// <summary>The frame whose steps meet the present state.</summary>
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

    internal void Tell(InputDevice device, DeviceChange change)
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
        for (var i = 0; i < events.Count; i++)
            Apply(events[i]);
        events.Clear();

        for (var i = listeners.Count - 1; i >= 0; i--)
            if (!listeners[i].Update())
                listeners.RemoveAt(i);
        UpdateTyping();
    }

    private void Apply(in InputEvent told)
    {
        switch (told.Kind)
        {
            case InputEventKind.Connected:
                Connect((Gamepad)told.Device);
                return;
            case InputEventKind.Disconnected:
                Disconnect((Gamepad)told.Device);
                return;
        }

        if (!told.Device.IsUsable)
            return;
        told.Device.MarkUpdated(++lastUpdate);
        if (told.Device is Gamepad pad)
            CurrentGamepad = pad;

        switch (told.Kind)
        {
            case InputEventKind.Button when Keyboard.IsTyping && told.Value.X > 0f && Keyboard.Types(told.Button!):
                Keyboard.AddStroke(told.Button!, isRepeat: false); // and no button: writing an H must not do what H does
                break;
            case InputEventKind.Button:
                var wasHeld = told.Button!.IsHeld;
                told.Button.Set(told.Value.X);
                if (told.Device == Keyboard && told.Button.IsHeld && !wasHeld)
                    Keyboard.AddStroke(told.Button, isRepeat: false);
                break;
            case InputEventKind.Repeat:
                Keyboard.AddStroke(told.Button!, isRepeat: true);
                break;
            case InputEventKind.Character:
                Keyboard.AddStroke(told.Character);
                break;
            case InputEventKind.Composition:
                Keyboard.Composition = told.Text!;
                break;
            case InputEventKind.MouseMoved:
                Mouse.MoveTo(told.Value);
                break;
            case InputEventKind.Scrolled:
                Mouse.Turn(told.Value);
                break;
            case InputEventKind.Touched:
                TouchScreen.Put(told.Finger, told.Value);
                break;
            case InputEventKind.Lifted:
                TouchScreen.Lift(told.Finger);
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
        if (lost.Remove(pad))
            Tell(pad, DeviceChange.Reconnected);
        Tell(pad, DeviceChange.Added);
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
        if (CurrentGamepad == pad)
            CurrentGamepad = gamepads.Count > 0 ? gamepads[^1] : null;
        Tell(pad, DeviceChange.Disconnected);
        Tell(pad, DeviceChange.Removed);
    }
}
