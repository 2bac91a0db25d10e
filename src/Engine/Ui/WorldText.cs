namespace Tarnu.Engine;

/// <summary>
/// A text around a place in the world. It always faces the camera and is drawn below the rest of the interface, over the scene.
/// Its size follows the object's scale.
/// </summary>
public sealed class WorldText : Component
{
    private const float MetersPerUnit = 0.1f;

    private const int SmallestPixels = 5; // smaller text cannot be read

    private static readonly Color RimColor = new(0f, 0f, 0f, 0.85f); // light text stands before light floors and bodies too

    private readonly TextBuffer given = new();
    private readonly TextLayout layout = new();
    private readonly TextInk ink = new();

    public string Text
    {
        get => given.ToString();
        set => given.Set(value);
    }

    public UiFont? Font { get; set; }
    public int FontSize { get; set; } = 40;

    /// <summary>The em measures a tenth of this times the font size, in metres.</summary>
    public float CharacterSize { get; set; } = 0.07f;

    public bool IsBold { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <summary>The width and height in metres, before the object's scale.</summary>
    public Vector2 Size
    {
        get
        {
            var size = Layout.Size;
            return new Vector2(size.Width, size.Height) * Unit;
        }
    }

    /// <summary>Metres for each unit of the layout.</summary>
    private float Unit => CharacterSize * MetersPerUnit;

    private TextLayout Layout
    {
        get
        {
            layout.Update(given.Span, new(Font, FontSize), float.PositiveInfinity);
            return layout;
        }
    }

    /// <inheritdoc cref="UiLabel.SetText"/>
    public bool SetText(ReadOnlySpan<char> text) => given.Set(text);

    protected internal override void Destroyed() => ink.Dispose();

    /// <param name="pixelsPerMeter">At the depth at which the text stands.</param>
    internal void Draw(UiPainter painter, Vector2 place, float pixelsPerMeter)
    {
        // Whole sizes: the letters of each size are drawn once and kept.
        var em = MathF.Round(FontSize * Unit * Owner.Scale.Y * pixelsPerMeter);
        if (em < SmallestPixels || given.Span.IsEmpty)
            return;
        var text = Layout;
        var toScreen = Matrix3x2.CreateScale(em / FontSize);
        toScreen.Translation = Vector2.Round(place); // likewise whole pixels: a text that moves by them is not laid out anew
        painter.Outline = new(RimColor, new(FontSize * 0.075f));
        painter.Write(ink, text, align: 0.5f, IsBold, toScreen, new(0f, text.Size.Height * 0.5f), Color);
        painter.Outline = null;
    }
}
