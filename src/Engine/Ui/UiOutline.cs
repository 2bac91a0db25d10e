namespace Tarnu.Engine;

/// <summary>A rim around the graphics of its object. It fades with them.</summary>
public sealed class UiOutline : UiPart
{
    public Color Color { get; set; } = new(0f, 0f, 0f, 0.5f);

    /// <summary>The width of the rim to the sides and upwards.</summary>
    public Vector2 Offset { get; set; } = new(1f, -1f);

    internal override void Prepare(UiPainter painter) => painter.Outline = new(Color, Vector2.Abs(Offset));
}
