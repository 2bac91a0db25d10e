using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>
/// One way to trigger an action: a control, or a composite whose parts follow it in the action's list.
/// The player may override the built-in control.
/// </summary>
public sealed class InputBinding
{
    private readonly InputSystem input;
    private readonly List<InputControl> controls = [];
    private int controlsVersion = -1;
    private string capitalText = "";

    internal InputBinding(InputSystem input, string id, string path, string group = "", string part = "", bool isComposite = false)
    {
        this.input = input;
        Id = id;
        Path = path;
        Group = group;
        Part = part;
        IsComposite = isComposite;
    }

    public string Id { get; }
    public string Path { get; }

    /// <summary>The family of devices it belongs to, in the game's own words.</summary>
    public string Group { get; }

    /// <summary>Which side of its composite it gives, or "".</summary>
    public string Part { get; }

    public bool IsComposite { get; }
    public bool IsPart => Part != "";

    /// <summary>The player's own choice, or null while the built-in path holds.</summary>
    public string? OverridePath
    {
        get;
        set
        {
            field = value;
            controlsVersion = -1;
        }
    }

    public string EffectivePath => OverridePath ?? Path;

    /// <summary>The label of the control on the player's device, or its common name while there is none. In capitals, as prompts show it.</summary>
    public string CapitalText
    {
        get
        {
            Refresh();
            return capitalText;
        }
    }

    /// <summary>The controls that the path means right now, on every device that has them.</summary>
    public ReadOnlySpan<InputControl> Controls
    {
        get
        {
            Refresh();
            return CollectionsMarshal.AsSpan(controls);
        }
    }

    private void Refresh()
    {
        if (controlsVersion == input.DevicesVersion)
            return;
        controlsVersion = input.DevicesVersion;
        controls.Clear();
        if (!IsComposite && InputPath.TrySplit(EffectivePath, out var layout, out var path))
            foreach (var device in input.Devices)
                if (device.Enabled && device.Layout.Is(layout) && device.Find(path) is { } control)
                    controls.Add(control);
        capitalText = (controls is [var first, ..] ? first.DisplayName : InputPath.DisplayName(EffectivePath)).ToUpperInvariant();
    }
}
