namespace Pellwicks.Tovrin.UiWorld;

/// <summary>A hero's name and state beside its head, with the line that leads back to it.</summary>
internal sealed class CompanionLabel
{
    private const int LongestLine = 3; // pieces

    private readonly UiRect[] pieces = new UiRect[LongestLine];

    public CompanionLabel(UiRect overlay, UiRect leaderLayer)
    {
        Backdrop = CreatePanel("Rescue Contrast", overlay, Color.White);
        var accent = CreatePanel("Companion Accent", Backdrop, Color.White);
        (accent.AnchorMin, accent.AnchorMax, accent.Pivot) = (Vector2.Zero, new(0f, 1f), new(0f, 0.5f));
        accent.SetOffsets(new(4f, 4f), new(8f, -4f));
        Accent = accent.Get<UiImage>()!;
        Text = CreateText("Companion Label", Backdrop, 16, TextAlignment.MiddleCenter, Color.White);
        (Text.Font, Text.LineSpacing) = (TovrinUiFonts.Emphasis, 1.05f);
        Text.Rect.Stretch();
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i] = CreatePanel("Companion Leader", leaderLayer, new(0.008f, 0.012f, 0.025f));
            var line = CreatePanel("Companion Role Line", pieces[i], Color.White);
            (line.AnchorMin, line.AnchorMax) = (new(0f, 0.5f), new(1f, 0.5f));
        }

        Hide();
    }

    public UiRect Backdrop { get; }
    public UiImage Accent { get; }
    public UiLabel Text { get; }
    public bool IsShown => Backdrop.Owner.ActiveSelf;

    /// <summary>The hero's head in the space of the overlay.</summary>
    public Vector2 Origin { get; set; }

    /// <summary>How far the label stands off the head, kept from frame to frame so that it does not jump.</summary>
    public Vector2 Offset { get; set; }

    public long PlacedFrame { get; set; } = -1;

    /// <summary>The hero lies on the ground, or calls for help. Such a label is never dropped.</summary>
    public bool IsRescue { get; set; }

    public Rect Bounds => Rect.FromCenter(Backdrop.AnchoredPosition, Backdrop.Size);

    public void Hide()
    {
        Backdrop.Owner.ActiveSelf = false;
        HideLeader();
    }

    public void HideLeader()
    {
        foreach (var piece in pieces)
            piece.Owner.ActiveSelf = false;
    }

    /// <summary>Draws a piece of the line, with a dark edge.</summary>
    public void ShowPiece(int index, Vector2 from, Vector2 to, float width, float edge)
    {
        var (piece, way) = (pieces[index], to - from);
        piece.Place(new(0.5f), (from + to) * 0.5f, new(way.Length(), width + 2f * edge));
        piece.Angle = MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees;
        piece.Owner.ActiveSelf = true;
        var line = piece.Owner.Children[0].Get<UiImage>()!;
        line.Color = Accent.Color.WithAlpha(0.92f);
        line.Rect.SetOffsets(new(0f, -width * 0.5f), new(0f, width * 0.5f));
    }
}
