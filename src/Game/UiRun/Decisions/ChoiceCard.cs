namespace Pellwicks.Tovrin.UiRun;

/// <summary>
/// A card to choose. The first line of its text stands on a band in the card's colour, the rest on dark ground, where it is read best.
/// </summary>
internal sealed class ChoiceCard
{
    private const float FaceInset = 3f;
    private const float HeadShare = 0.42f; // of the dark ground
    private const float NoteShare = 0.24f;

    private readonly UiLabel band;
    private readonly UiLabel head;
    private readonly UiLabel body;
    private readonly UiLabel note;
    private string copy = "";

    public ChoiceCard(string name, string title, UiRect parent, int fontSize, float bandHeight)
    {
        Button = CreateButton(name, parent, Color.White, out band, title);
        band.FontSize = fontSize + 1;
        (band.Rect.AnchorMin, band.Rect.AnchorMax) = (new(0f, 1f), Vector2.One);
        band.Rect.SetOffsets(new(8f, -bandHeight), new(-8f, 0f));

        var face = CreatePanel("Face", Button.Rect, new(0.022f, 0.032f, 0.078f, 0.93f));
        face.Get<UiImage>()!.CatchesPointer = false;
        face.Stretch(new Vector2(FaceInset), new Vector2(-FaceInset, -bandHeight));
        head = Line("Head", fontSize + 2, TextAlignment.LowerCenter, Color.White, new(0f, 1f - HeadShare), Vector2.One);
        head.Font = TovrinUiFonts.Emphasis;
        body = Line("Text", fontSize, TextAlignment.UpperCenter, new(0.74f, 0.81f, 0.95f), Vector2.Zero, new(1f, 1f - HeadShare));
        note = Line("Note", fontSize - 4, TextAlignment.LowerCenter, TroubleColor, Vector2.Zero, new(1f, NoteShare));
        Button.Tints = Button.Tints with { Disabled = new(0.7f, 0.7f, 0.7f) }; // a card that another chooses keeps its colour

        UiLabel Line(string name, int size, TextAlignment alignment, Color color, Vector2 from, Vector2 to)
        {
            var line = CreateText(name, face, size, alignment, color);
            line.LineSpacing = 1.1f;
            (line.Rect.AnchorMin, line.Rect.AnchorMax) = (from, to);
            line.Rect.SetOffsets(new(6f, 8f), new(-6f, -8f));
            return line;
        }
    }

    public UiButton Button { get; }

    public bool IsShown { get => Button.Owner.ActiveSelf; set => Button.Owner.ActiveSelf = value; }

    /// <summary>A remark at the foot of the card, which moves none of its lines.</summary>
    public string Note { set => note.Text = value; }

    public void Show(string text, Color color)
    {
        SetButtonColor(Button, color);
        if (copy == text)
            return;
        copy = text;
        var lines = text.Split('\n', 3);
        (band.Text, head.Text, body.Text) = (lines[0], lines.ElementAtOrDefault(1) ?? "", lines.ElementAtOrDefault(2)?.Trim() ?? "");
    }
}
