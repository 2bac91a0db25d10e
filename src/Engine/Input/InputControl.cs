namespace Tarnu.Engine;

/// <summary>One control of a device.</summary>
public abstract class InputControl(InputDevice device, string path, ControlSpec spec)
{
    public InputDevice Device => device;

    /// <summary>Its place on the device, such as "dpad/up".</summary>
    public string Path => path;

    /// <summary>The path that binds this control on every device of the family, such as "&lt;Gamepad&gt;/dpad/up".</summary>
    public string BindingPath => $"<{device.Layout.Root}>/{path}";

    public ControlSpec Spec => spec;

    /// <summary>The label on the player's own device.</summary>
    public string DisplayName { get; internal set; } = spec.DisplayName;

    public override string ToString() => BindingPath;
}

/// <summary>A button, a key, a trigger, or one direction of a stick.</summary>
public sealed class ButtonControl(InputDevice device, string path, ControlSpec spec) : InputControl(device, path, spec)
{
    /// <summary>How far a trigger or a stick must go to count as pressed.</summary>
    public const float PressPoint = 0.5f;

    private const float ReleasePoint = 0.4f; // lower, so that a trembling finger presses once

    private long releasedFrame = -1;

    /// <summary>0 when released, 1 when pressed to the end.</summary>
    public float Value { get; private set; }

    public bool IsHeld { get; private set; }

    /// <summary>Went down in this frame, even if it is up again.</summary>
    public bool WasPressed => PressedFrame == Device.Input.Frame;

    /// <summary>Went up in this frame.</summary>
    public bool WasReleased => releasedFrame == Device.Input.Frame;

    /// <summary>The frame in which it last went down, or -1.</summary>
    public long PressedFrame { get; private set; } = -1;

    internal void Set(float value)
    {
        Value = value;
        var held = value >= (IsHeld ? ReleasePoint : PressPoint);
        if (held == IsHeld)
            return;
        IsHeld = held;
        if (held)
            PressedFrame = Device.Input.Frame;
        else
            releasedFrame = Device.Input.Frame;
    }
}

/// <summary>A stick or a directional pad: a button for each direction, and what they give together.</summary>
public sealed class StickControl(InputDevice device, string path, ControlSpec spec) : InputControl(device, path, spec)
{
    public ButtonControl Up { get; } = Direction(device, path, spec, 0);
    public ButtonControl Down { get; } = Direction(device, path, spec, 1);
    public ButtonControl Left { get; } = Direction(device, path, spec, 2);
    public ButtonControl Right { get; } = Direction(device, path, spec, 3);

    /// <summary>x to the right, y up, never longer than 1.</summary>
    public Vector2 Value => Vectors.ClampLength(new Vector2(Right.Value - Left.Value, Up.Value - Down.Value), 1f);

    internal ButtonControl Direction(string name) => name switch
    {
        "up" => Up,
        "down" => Down,
        "left" => Left,
        _ => Right,
    };

    internal void Release()
    {
        Up.Set(0f);
        Down.Set(0f);
        Left.Set(0f);
        Right.Set(0f);
    }

    private static ButtonControl Direction(InputDevice device, string path, ControlSpec spec, int index)
    {
        var direction = spec.Layout.Controls[index];
        return new(device, $"{path}/{direction.Name}", direction with { DisplayName = $"{spec.DisplayName} {direction.DisplayName}" });
    }
}
