namespace Tarnu.Engine;

/// <summary>
/// A text at a place in the world. It always faces the camera and is drawn below the rest of the interface, over the scene.
/// Its size follows the object's scale.
/// </summary>
public sealed class WorldText : Component
{
    private const float MetersPerUnit = 0.1f;

    private readonly TextLayout layout = new();

    public string Text { get; set; } = "";
    public UiFont? Font { get; set; }
    public int FontSize { get; set; } = 40;

    /// <summary>The em measures a tenth of this times the font size, in metres.</summary>
    public float CharacterSize { get; set; } = 0.07f;

    public bool IsBold { get; set; }

    /// <summary>Which point of the text stands at the object's place.</summary>
    public TextAlignment Alignment { get; set; } = TextAlignment.MiddleCenter;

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

    /// <summary>The box around the text as the object is turned, in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            var size = Size;
            var origin = new Vector2(0.5f - Column, Row - 0.5f) * size;
            return new Bounds(new(origin, 0f), new(size, 0f)).Transform(Owner.World);
        }
    }

    internal float Column => (int)Alignment % 3 * 0.5f;
    internal float Row => (int)Alignment / 3 * 0.5f;

    /// <summary>Metres for each unit of the layout.</summary>
    internal float Unit => CharacterSize * MetersPerUnit;

    internal TextLayout Layout
    {
        get
        {
            layout.Update(Text, new(Font, FontSize), float.PositiveInfinity);
            return layout;
        }
    }
}
