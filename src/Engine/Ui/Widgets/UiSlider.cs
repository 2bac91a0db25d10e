namespace Tarnu.Engine;

/// <summary>A value between two ends that the player drags, or moves with left and right.</summary>
public sealed class UiSlider : UiSelectable, IPointerDrag
{
    private const float KeyStep = 0.05f; // of the way between the ends

    private float grabOffset; // from the middle of the handle, in its own track

    /// <summary>Raised for each new value that the player chooses.</summary>
    public event Action<float>? Changed;

    public float Min { get; set { field = value; Show(); } }
    public float Max { get; set { field = value; Show(); } } = 1f;

    /// <summary>The value. Setting it raises no event.</summary>
    public float Value
    {
        get => Math.Clamp(field, Min, MathF.Max(Min, Max));
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Grows from the left of its parent with the value.</summary>
    public UiRect? FillRect { get; set { field = value; Show(); } }

    /// <summary>Slides along its parent with the value.</summary>
    public UiRect? HandleRect { get; set { field = value; Show(); } }

    private float Share => Maths.InverseLerp(Min, Max, Value);

    /// <summary>Does what a drag does: takes the value, within the limits, and raises the event.</summary>
    public void Choose(float value)
    {
        var before = Value;
        Value = value;
        if (Value != before)
            Changed?.Invoke(Value);
    }

    protected override void Pressed(PointerEvent pointer)
    {
        grabOffset = 0f;
        if (HandleRect.Exists() && HandleRect.Covers(pointer.Position) && HandleRect.Parent is { } track)
            grabOffset = track.FromScreen(pointer.Position).X - HandleRect.To(track, HandleRect.LocalRect.Center).X;
        else
            Follow(pointer);
    }

    void IPointerDrag.PointerDrag(PointerEvent pointer)
    {
        if (IsUsable)
            Follow(pointer);
    }

    protected internal override bool Moved(UiDirection direction, bool isRepeat)
    {
        if (direction is not (UiDirection.Left or UiDirection.Right))
            return false;

        // At its end a new press leads on to the neighbour. A held one stops there.
        var isAtEnd = Share == (direction == UiDirection.Left ? 0f : 1f);
        if (isAtEnd)
            return isRepeat;
        Choose(Value + (Max - Min) * (direction == UiDirection.Left ? -KeyStep : KeyStep));
        return true;
    }

    private void Follow(PointerEvent pointer)
    {
        var track = HandleRect?.Parent ?? Rect;
        var area = track.LocalRect;
        var share = (track.FromScreen(pointer.Position).X - grabOffset - area.X) / MathF.Max(area.Width, Maths.Tiny);
        Choose(Maths.Lerp(Min, Max, share));
    }

    private void Show()
    {
        var share = Share;
        if (FillRect.Exists())
            FillRect.AnchorMax = FillRect.AnchorMax with { X = share };
        if (HandleRect.Exists())
        {
            HandleRect.AnchorMin = HandleRect.AnchorMin with { X = share };
            HandleRect.AnchorMax = HandleRect.AnchorMax with { X = share };
        }
    }
}
