namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// A label that keeps the Korean text it was given and shows it in the player's language. Whoever reads <see cref="UiLabel.Text"/>
/// always gets the Korean one.
/// </summary>
public sealed class LocalizedUiText : UiLabel
{
    private const float WidestInset = 16f;

    private readonly TextBuffer translated = new(); // the Korean text that was translated last
    private readonly TextBuffer translation = new();
    private GameLanguage translatedInto;

    public string RenderedText => ShownText;

    /// <summary>Space that stays free at either side of wrapped text, up to 16.</summary>
    public float HorizontalGeometryInset { get; set => field = float.IsFinite(value) ? Math.Clamp(value, 0f, WidestInset) : 0f; }

    public bool GuardedWrap => HorizontalGeometryInset > 0f && Wraps && !HasBestFit;

    /// <summary>Gives a leading "[header]" a line of its own when the first line is too wide.</summary>
    public bool SeparateBracketedHeaderWhenWide { get; set; }

    public bool AlwaysUseCjkFont { get; set; }

    public override ReadOnlySpan<char> ShownSpan
    {
        get
        {
            var language = GameLocalization.Current;
            if (translated.Set(TextSpan) || translatedInto != language)
                translation.Set(GameLocalization.Translate(TextSpan));
            translatedInto = language;
            return SeparateBracketedHeaderWhenWide && !HasBestFit ? SeparateHeader(translation.Span) : translation.Span;
        }
    }

    public override UiFont? ShownFont
        => AlwaysUseCjkFont || GameLocalization.Current == GameLanguage.Japanese ? TovrinUiFonts.Japanese ?? Font : Font;

    protected override float SideInset => GuardedWrap ? HorizontalGeometryInset : 0f;

    /// <summary>Fits a label into a small button, between two font sizes.</summary>
    public static void ConfigureCompactButtonLabel(UiLabel label, int minimum, int maximum, float bottomInset)
    {
        label.Font = TovrinUiFonts.Body;
        label.FontSize = maximum;
        label.HasBestFit = true;
        (label.MinFontSize, label.MaxFontSize) = (minimum, maximum);
        label.Rect.SetOffsets(new(4f, bottomInset), new(-4f, -2f));
    }

    private ReadOnlySpan<char> SeparateHeader(ReadOnlySpan<char> text)
    {
        var lineEnd = text.IndexOf('\n');
        var space = text.StartsWith('[') ? text.IndexOf("] ") + 1 : 0;
        var isWide = space > 0 && space < lineEnd && Rect.Width > 0f && App.Ui.Measure(text[..lineEnd], Style).Width > Rect.Width;
        return isWide ? FrameText.Of($"{text[..space]}\n{text[(space + 1)..]}") : text;
    }
}
