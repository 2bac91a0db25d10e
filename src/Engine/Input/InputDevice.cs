using System.Runtime.InteropServices;

namespace Tarnu.Engine;

public enum DeviceChange
{
    /// <summary>Joined the devices of the game.</summary>
    Added,

    /// <summary>Left the devices of the game.</summary>
    Removed,

    /// <summary>Lost its connection. Raised just before <see cref="Removed"/>.</summary>
    Disconnected,

    /// <summary>A device that was lost is back, with its old id. Raised just before <see cref="Added"/>.</summary>
    Reconnected,

    Enabled,
    Disabled,
}

/// <summary>One device that people play with: what it is called, and the controls on it.</summary>
public abstract class InputDevice
{
    private readonly List<InputControl> controls = []; // buttons, and sticks with buttons of their own
    private readonly List<ButtonControl> buttons = [];

    protected InputDevice(InputSystem input, ControlLayout layout, string displayName)
    {
        Input = input;
        Layout = layout;
        DisplayName = displayName;
        Id = input.NewDeviceId();
        foreach (var spec in layout.Controls)
            AddControl(spec);
    }

    public InputSystem Input { get; }
    public ControlLayout Layout { get; }

    /// <summary>Unique in the running game, never 0.</summary>
    public int Id { get; }

    public string DisplayName { get; }
    public string Product { get; protected init; } = "";
    public string Manufacturer { get; protected init; } = "";

    /// <summary>False once it was unplugged.</summary>
    public bool IsAdded { get; internal set; }

    /// <summary>A device that is switched off is not listened to.</summary>
    public bool Enabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Release();
            Input.Notify(this, value ? DeviceChange.Enabled : DeviceChange.Disabled);
        }
    } = true;

    public bool IsUsable => IsAdded && Enabled;

    /// <summary>Everything that can be pressed, directional pads included. Sticks lean instead and are left out.</summary>
    public ReadOnlySpan<ButtonControl> Buttons => CollectionsMarshal.AsSpan(buttons);

    /// <summary>Grows with every event of any device, so the greater one was used later. 0 before the first.</summary>
    public long LastUpdate { get; private set; }

    /// <summary>Sent something in this frame.</summary>
    public bool WasUpdated => updatedFrame == Input.Frame;

    private long updatedFrame = -1;

    /// <summary>A control by its path on the device, by names or aliases in any letter case.</summary>
    public InputControl? Find(ReadOnlySpan<char> path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var control in controls)
        {
            if (!control.Spec.IsCalled(name))
                continue;
            if (slash < 0)
                return control;
            return control is StickControl stick && control.Spec.Layout.Control(path[(slash + 1)..]) is { } direction
                ? stick.Direction(direction.Name)
                : null;
        }

        return null;
    }

    public override string ToString() => $"{DisplayName} ({Layout})";

    internal void MarkUpdated(long order)
    {
        LastUpdate = order;
        updatedFrame = Input.Frame;
    }

    /// <summary>Lets go of everything, when no release event will come any more.</summary>
    internal virtual void Release()
    {
        foreach (var control in controls)
        {
            if (control is ButtonControl button)
                button.Set(0f);
            else if (control is StickControl stick)
                stick.Release();
        }
    }

    protected ButtonControl Button(string name) => (ButtonControl)Find(name)!;

    protected StickControl Stick(string name) => (StickControl)Find(name)!;

    private void AddControl(ControlSpec spec)
    {
        if (!spec.Layout.Is(ControlLayout.Directions))
        {
            var button = new ButtonControl(this, spec.Name, spec);
            controls.Add(button);
            buttons.Add(button);
            return;
        }

        var stick = new StickControl(this, spec.Name, spec);
        controls.Add(stick);
        if (spec.Layout == ControlLayout.Dpad)
            buttons.AddRange([stick.Up, stick.Down, stick.Left, stick.Right]);
    }
}
