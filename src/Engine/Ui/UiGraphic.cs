namespace Tarnu.Engine;

/// <summary>A visible part of an element.</summary>
public abstract class UiGraphic : UiPart
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Whether pointers meet the graphic. Otherwise they reach what lies behind.</summary>
    public bool CatchesPointer { get; set; } = true;

    /// <summary>Multiplies the colour while a control shows its state.</summary>
    internal Color Tint { get; set; } = Color.White;

    internal Color ShownColor => Color * Tint;
}
