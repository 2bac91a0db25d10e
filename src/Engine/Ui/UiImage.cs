namespace Tarnu.Engine;

/// <summary>A filled rectangle.</summary>
public sealed class UiImage : UiGraphic
{
    /// <summary>The share that is drawn, from the left: 1 is all of it.</summary>
    public float Fill { get; set; } = 1f;

    internal override void Draw(UiPainter painter)
    {
        var area = Rect.LocalRect;
        painter.Fill(Rect.ToScreenMatrix, area with { Width = area.Width * Maths.Clamp01(Fill) }, ShownColor);
    }
}
