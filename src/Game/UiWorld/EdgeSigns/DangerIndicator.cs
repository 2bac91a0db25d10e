namespace Pellwicks.Tovrin.UiWorld;

/// <summary>A sign at the edge of the screen: a text beside a coloured bar.</summary>
internal sealed class DangerIndicator
{
    private readonly OverlayCanvas canvas;
    private readonly UiImage accent;

    /// <param name="bar">The width of the coloured bar at the left, which the text keeps off at either side.</param>
    public DangerIndicator(OverlayCanvas canvas, string name, Color color, float bar, bool isEmphasized)
    {
        this.canvas = canvas;
        Root = OverlayCanvas.CreatePanel(name, canvas.Root, color).Rect;
        accent = OverlayCanvas.CreatePanel("Accent", Root, Color.White);
        (accent.Rect.AnchorMin, accent.Rect.AnchorMax) = (Vector2.Zero, new(0f, 1f));
        accent.Rect.SetOffsets(Vector2.Zero, new(bar, 0f));
        Label = canvas.CreateText("Direction and Danger", Root, 15, Color.White);
        (Label.Font, Label.LineSpacing) = (isEmphasized ? TovrinUiFonts.Emphasis : Label.Font, 1.05f);
        Label.Rect.Stretch(bar);
        canvas.Hud.Register(HudKind.EdgeSign, Root);
        Hide();
    }

    public UiRect Root { get; }
    public LocalizedUiText Label { get; }

    public void Show(ReadOnlySpan<char> text, int fontSize, Color color)
    {
        Label.SetText(text);
        (Label.FontSize, accent.Color, Root.Owner.ActiveSelf) = (fontSize, color, true);
    }

    public void Hide() => Root.Owner.ActiveSelf = false;

    /// <summary>Sizes the sign for its text.</summary>
    public void Fit(float narrowest, float widest, float lowest)
    {
        Root.Width = MathF.Max(narrowest, MathF.Min(MathF.Ceiling(Label.PreferredWidth) + 36f, MathF.Min(widest, canvas.Safe.Width - 32f)));
        Root.Height = MathF.Max(lowest, MathF.Ceiling(Label.PreferredHeight) + 24f);
    }

    public void Pulse(float full, float reduced, float speed, float strength = 1f, float offset = 0f)
        => Root.Scale = new(1f + OverlayCanvas.PulseAmplitude(full, reduced) * canvas.Wave(speed, offset) * strength);
}
