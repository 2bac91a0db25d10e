namespace Tarnu.Engine;

/// <summary>Fades, disables or opens to pointers everything on its object and below it.</summary>
public sealed class UiGroup : UiPart
{
    /// <summary>0 hides, 1 shows. Groups within groups multiply.</summary>
    public float Opacity { get; set; } = 1f;

    /// <summary>Whether the controls inside can be used.</summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>Whether the graphics inside catch pointers, as far as they do themselves.</summary>
    public bool CatchesPointer { get; set; } = true;

    internal override void Prepare(UiPainter painter)
    {
        painter.Opacity *= Maths.Clamp01(Opacity);
        painter.IsInteractable &= IsInteractable;
    }
}
