namespace Tarnu.Engine;

/// <summary>A rectangle filled with a colour, or with a picture that the colour multiplies.</summary>
public sealed class UiImage : UiGraphic
{
    public RenderTexture? Texture { get; set; }

    /// <summary>The share that is drawn, from the left: 1 is all of it.</summary>
    public float Fill { get; set; } = 1f;

    /// <summary>The radius of the corners of a plain rectangle. As much as half its shorter side makes it round.</summary>
    public float Rounding { get; set; }

    internal override void Draw(UiPainter painter)
    {
        var area = Rect.LocalRect;
        var share = Maths.Clamp01(Fill);
        if (Texture == null)
            painter.Fill(Rect.ToScreenMatrix, area with { Width = area.Width * share }, ShownColor, Rounding);
        else
            painter.Show(Texture, Rect.ToScreenMatrix, area, share, ShownColor);
    }
}
