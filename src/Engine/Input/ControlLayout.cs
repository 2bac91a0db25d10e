namespace Tarnu.Engine;

/// <summary>One control that a layout offers.</summary>
public sealed record ControlSpec(string Name, ControlLayout Layout, string DisplayName, params string[] Aliases)
{
    public bool IsCalled(ReadOnlySpan<char> name)
    {
        if (name.Equals(Name, StringComparison.OrdinalIgnoreCase))
            return true;
        foreach (var alias in Aliases)
            if (name.Equals(alias, StringComparison.OrdinalIgnoreCase))
                return true;
        return false;
    }
}

/// <summary>
/// A kind of device or control: its name, the kind it is a variant of, and the controls on it.
/// Bindings name layouts, so that "&lt;Gamepad&gt;/buttonSouth" fits every make of gamepad.
/// </summary>
public sealed partial class ControlLayout
{
    private readonly ControlSpec[] controls;

    private ControlLayout(string name, ControlLayout? parent = null, params ControlSpec[] controls)
    {
        Name = name;
        Parent = parent;
        this.controls = [.. parent?.controls ?? [], .. controls];
    }

    public string Name { get; }
    public ControlLayout? Parent { get; }
    public ReadOnlySpan<ControlSpec> Controls => controls;

    /// <summary>The layout that the others of its family are variants of.</summary>
    public ControlLayout Root => Parent?.Root ?? this;

    public static ControlLayout? Find(ReadOnlySpan<char> name)
    {
        foreach (var layout in All)
            if (name.Equals(layout.Name, StringComparison.OrdinalIgnoreCase))
                return layout;
        return null;
    }

    /// <summary>Is the other layout, or a variant of it.</summary>
    public bool Is(ControlLayout other) => this == other || (Parent?.Is(other) ?? false);

    /// <summary>A control by its name or an alias, in any letter case.</summary>
    public ControlSpec? Control(ReadOnlySpan<char> name)
    {
        foreach (var control in controls)
            if (control.IsCalled(name))
                return control;
        return null;
    }

    public override string ToString() => Name;

    /// <summary>A variant whose controls have other labels.</summary>
    private ControlLayout Renamed(string name, params (string Control, string DisplayName)[] labels)
    {
        var variant = new ControlLayout(name, this);
        foreach (var (control, label) in labels)
        {
            var at = Array.FindIndex(variant.controls, c => c.Name == control);
            variant.controls[at] = variant.controls[at] with { DisplayName = label };
        }

        return variant;
    }
}
