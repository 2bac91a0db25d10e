namespace Tarnu.Engine;

public enum UiDirection { Up, Down, Left, Right }

/// <summary>
/// Where arrows, pad and stick lead from a control. By default that follows from where the controls stand.
/// </summary>
public readonly record struct UiNavigation
{
    public bool IsExplicit { get; private init; }
    public UiSelectable? Up { get; private init; }
    public UiSelectable? Down { get; private init; }
    public UiSelectable? Left { get; private init; }
    public UiSelectable? Right { get; private init; }

    /// <summary>Leads to these controls and nowhere else.</summary>
    public static UiNavigation Explicit(UiSelectable? up = null, UiSelectable? down = null, UiSelectable? left = null,
        UiSelectable? right = null) => new() { IsExplicit = true, Up = up, Down = down, Left = left, Right = right };

    public UiSelectable? this[UiDirection direction] => direction switch
    {
        UiDirection.Up => Up,
        UiDirection.Down => Down,
        UiDirection.Left => Left,
        _ => Right,
    };
}
