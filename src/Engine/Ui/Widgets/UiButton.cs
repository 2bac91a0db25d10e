namespace Tarnu.Engine;

public sealed class UiButton : UiSelectable, IPointerClick
{
    /// <summary>Raised for each click, whether it came from a pointer, a key or a pad.</summary>
    public event Action? Clicked;

    /// <summary>Does what a click does, if the button can be used.</summary>
    public void Click()
    {
        if (IsUsable)
            Clicked?.Invoke();
    }

    void IPointerClick.PointerClick(PointerEvent pointer) => Click();

    protected internal override void Submitted() => Click();
}
