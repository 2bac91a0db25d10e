namespace Tarnu.Engine;

/// <summary>A switch that shows its mark while it is on.</summary>
public sealed class UiToggle : UiSelectable, IPointerClick
{
    /// <summary>Raised when the player switches.</summary>
    public event Action<bool>? Switched;

    /// <summary>The state. Setting it raises no event.</summary>
    public bool IsChecked
    {
        get;
        set
        {
            field = value;
            if (Mark.Exists())
                Mark.Enabled = value;
        }
    }

    /// <summary>Visible while the toggle is on.</summary>
    public UiGraphic? Mark
    {
        get;
        set
        {
            field = value;
            if (value.Exists())
                value.Enabled = IsChecked;
        }
    }

    /// <summary>Does what a click does, if the toggle can be used.</summary>
    public void Click()
    {
        if (!IsUsable)
            return;
        IsChecked = !IsChecked;
        Switched?.Invoke(IsChecked);
    }

    void IPointerClick.PointerClick(PointerEvent pointer) => Click();

    protected internal override void Submitted() => Click();
}
