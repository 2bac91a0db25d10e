namespace Tarnu.Engine;

/// <summary>
/// A text. What doesn't fit its rectangle reaches out of it and is never dropped. A derived label may show another text
/// than the one it was given.
/// </summary>
public class UiLabel : UiGraphic
{
    private readonly TextBuffer given = new();
    private readonly TextLayout natural = new(); // without a limit to the line
    private readonly TextLayout fitted = new(); // as it is drawn
    private readonly TextLayout measured = new(); // at the label's width, for its preferred height
    private readonly TextInk ink = new();
    private (int Version, Vector2 Room, int Min, int Max) bestFitKey;
    private int bestFitSize;

    /// <summary>For text that seldom changes. What ticks goes through <see cref="SetText"/> and <see cref="TextSpan"/>.</summary>
    public string Text
    {
        get => given.ToString();
        set => given.Set(value);
    }

    public ReadOnlySpan<char> TextSpan => given.Span;

    /// <summary>Without one the engine's own is used.</summary>
    public UiFont? Font { get; set; }

    public int FontSize { get; set; } = 14;
    public bool IsBold { get; set; }
    public float LineSpacing { get; set; } = 1f;
    public TextAlignment Alignment { get; set; }

    /// <summary>Breaks lines at the label's width. Otherwise only line feeds do.</summary>
    public bool Wraps { get; set; } = true;

    /// <summary>Reads colour tags: see <see cref="TextStyle"/>.</summary>
    public bool IsRich { get; set; }

    /// <summary>Takes the largest size between the two limits at which the wrapped text fits.</summary>
    public bool HasBestFit { get; set; }

    public int MinFontSize { get; set; } = 10;
    public int MaxFontSize { get; set; } = 40;

    /// <summary>The text as it is drawn.</summary>
    public virtual ReadOnlySpan<char> ShownSpan => TextSpan;

    /// <summary>The same as a new string, for checks.</summary>
    public string ShownText => ShownSpan.ToString();

    /// <summary>The font in which it is drawn.</summary>
    public virtual UiFont? ShownFont => Font;

    /// <summary>What stays free at either side.</summary>
    protected virtual float SideInset => 0f;

    /// <summary>The width of the widest line if nothing wraps.</summary>
    public float PreferredWidth => natural.Update(ShownSpan, Style, float.PositiveInfinity).Width;

    /// <summary>The height that the text takes at the label's present width.</summary>
    public float PreferredHeight => measured.Update(ShownSpan, Style, LineWidth).Height;

    /// <summary>The lines that the text takes as it is drawn.</summary>
    public int LineCount => Fit().Size.Lines;

    /// <summary>The size in which the text is drawn: see <see cref="HasBestFit"/>.</summary>
    public float ShownFontSize => Fit().Style.Size;

    /// <summary>How the label measures its text. For trying others, see <see cref="UiSystem.Measure"/>.</summary>
    public TextStyle Style => new(ShownFont, FontSize, LineSpacing, IsRich);

    /// <summary>Moves the text sideways, for a line longer than its field.</summary>
    internal float Shift { get; set; }

    private float Column => (int)Alignment % 3 * 0.5f;
    private float LineWidth => Wraps ? MathF.Max(Rect.Width - 2f * SideInset, 1f) : float.PositiveInfinity;

    /// <summary>Copies a text, such as one of <see cref="FrameText"/>. False when it is the same again, which costs a comparison.</summary>
    public bool SetText(ReadOnlySpan<char> text) => given.Set(text);

    protected internal override void Created()
    {
        base.Created();
        CatchesPointer = false;
    }

    protected internal override void Destroyed() => ink.Dispose();

    internal override void Draw(UiPainter painter)
    {
        var text = Fit();
        if (text.Plain.Length > 0)
            painter.Write(ink, text, Column, IsBold, Rect.ToScreenMatrix, OriginOf(text), ShownColor);
    }

    /// <summary>The place of a caret before a character of a single line, without a width.</summary>
    internal Rect CaretAt(int index)
    {
        var text = Fit();
        var origin = OriginOf(text);
        var x = origin.X - Column * text.Size.Width + text.WidthUpTo(Math.Min(index, text.Plain.Length));
        return new(x, origin.Y - text.Size.Height, 0f, text.Size.Height);
    }

    /// <summary>The character of a single line before which a caret would stand nearest to a place.</summary>
    internal int IndexAt(float x) => Fit().IndexAt(x - CaretAt(0).X);

    /// <summary>The top of the first line, at the left, the middle or the right as the alignment says.</summary>
    private Vector2 OriginOf(TextLayout text)
    {
        var area = Rect.LocalRect;
        var inset = SideInset;
        var row = (int)Alignment / 3 * 0.5f;
        return new(
            area.X + inset + (area.Width - 2f * inset) * Column + Shift,
            area.Max.Y - (area.Height - text.Size.Height) * row);
    }

    private TextLayout Fit()
    {
        if (!HasBestFit)
        {
            fitted.Update(ShownSpan, Style, LineWidth);
            return fitted;
        }

        // The unwrapped layout tells cheaply whether text or style have changed.
        natural.Update(ShownSpan, Style, float.PositiveInfinity);
        var room = new Vector2(LineWidth, Rect.Height);
        var key = (natural.Version, room, MinFontSize, MaxFontSize);
        if (bestFitSize == 0 || key != bestFitKey)
        {
            bestFitKey = key;
            bestFitSize = Math.Max(MaxFontSize, MinFontSize);
            while (bestFitSize > MinFontSize && !Fits(bestFitSize, room))
                bestFitSize--;
        }

        fitted.Update(ShownSpan, Style with { Size = bestFitSize }, room.X);
        return fitted;
    }

    private bool Fits(int size, Vector2 room)
    {
        var needed = fitted.Update(ShownSpan, Style with { Size = size }, room.X);
        return needed.Height <= room.Y + 0.5f && needed.Width <= Rect.Width + 0.5f && !fitted.CutsWords;
    }
}
