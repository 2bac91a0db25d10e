namespace Tarnu.Engine;

/// <summary>Reads binding paths such as "&lt;Gamepad&gt;/dpad/up".</summary>
public static class InputPath
{
    /// <summary>Splits a path into its layout and the way to the control on it.</summary>
    public static bool TrySplit(string path, [NotNullWhen(true)] out ControlLayout? layout, out ReadOnlySpan<char> control)
    {
        layout = null;
        control = default;
        var end = path.StartsWith('<') ? path.IndexOf(">/", StringComparison.Ordinal) : -1;
        if (end < 2)
            return false;
        layout = ControlLayout.Find(path.AsSpan(1, end - 1));
        control = path.AsSpan(end + 2);
        return layout != null;
    }

    /// <summary>What to call the control that a path leads to, without the device.</summary>
    public static string DisplayName(string path)
    {
        if (!TrySplit(path, out var layout, out var rest))
            return path;
        var name = "";
        foreach (var part in rest.Split('/'))
        {
            if (layout.Control(rest[part]) is not { } found)
                return rest.ToString();
            name = name == "" ? found.DisplayName : $"{name} {found.DisplayName}";
            layout = found.Layout;
        }

        return name;
    }
}
