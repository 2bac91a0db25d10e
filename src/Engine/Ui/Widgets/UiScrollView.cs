namespace Tarnu.Engine;

/// <summary>Moves tall content up and down behind its own rectangle. Add a <see cref="UiClip"/> to cut it off there.</summary>
public sealed class UiScrollView : UiPart, IPointerDrag, IPointerScroll
{
    private const float UnitsPerNotch = 45f;

    /// <summary>What moves. Anchor it to the top of the view.</summary>
    public UiRect? Content { get; set; }

    /// <summary>How much taller the content is than the view, or 0.</summary>
    public float Overflow => Content.Exists() ? MathF.Max(Content.Height - Rect.Height, 0f) : 0f;

    /// <summary>1 shows the top of the content, 0 its bottom.</summary>
    public float ScrollPosition
    {
        get => Overflow is > 0f and var overflow ? 1f - Maths.Clamp01(Content!.AnchoredPosition.Y / overflow) : 1f;
        set => Move((1f - Maths.Clamp01(value)) * Overflow);
    }

    void IPointerScroll.PointerScroll(PointerEvent pointer) => MoveBy(-pointer.Scroll * UnitsPerNotch);

    void IPointerDrag.PointerDrag(PointerEvent pointer)
        => MoveBy(Rect.FromScreen(pointer.Position).Y - Rect.FromScreen(pointer.Position - pointer.Delta).Y);

    private void MoveBy(float up)
    {
        if (Content.Exists())
            Move(Content.AnchoredPosition.Y + up);
    }

    private void Move(float y)
    {
        if (Content.Exists())
            Content.AnchoredPosition = Content.AnchoredPosition with { Y = Math.Clamp(y, 0f, Overflow) };
    }
}
