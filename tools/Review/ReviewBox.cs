namespace Pellwicks.Tovrin.Review;

/// <summary>A plain box of text over the review. Its words are for the team, and are not translated.</summary>
internal sealed class ReviewBox
{
    private static readonly Vector2 TopLeft = new(0f, 1f);

    private readonly UiImage back;
    private readonly UiLabel label;

    /// <param name="place">From the upper left corner of a picture of 1280 × 720.</param>
    public ReviewBox(SceneObject owner, Vector2 place, Vector2 size)
    {
        var screen = owner.Scene.Create<UiScreen>("Review Overlay", owner);
        screen.ReferenceSize = new(1280f, 720f);
        back = owner.Scene.Create<UiImage>("Box", screen.Owner);
        back.Color = new(0.03f, 0.04f, 0.07f, 0.8f);
        back.Rect.Place(TopLeft, place with { Y = -place.Y }, size);
        label = owner.Scene.Create<UiLabel>("Text", back.Owner);
        (label.Font, label.FontSize, label.Alignment, label.CatchesPointer) = (TovrinUiFonts.Body, 14, TextAlignment.UpperLeft, false);
        label.Rect.Stretch(new Vector2(8f, 0f), new(-8f, -4f));
    }

    public string Text { set => label.Text = value; }
    public Color Tint { set => label.Color = value; }
    public float Height { set => back.Rect.Height = value; }

    /// <summary>Makes the box a switch, with a mark at its right end.</summary>
    public UiToggle AddToggle(Action<bool> set)
    {
        var mark = back.Scene.Create<UiImage>("Mark", back.Owner);
        mark.Color = new(0.55f, 1f, 0.65f);
        mark.Rect.Place(new(1f, 0.5f), new(-6f, 0f), new(12f, 12f));
        var toggle = back.Add<UiToggle>();
        toggle.Mark = mark;
        toggle.Switched += isOn =>
        {
            set(isOn);
            back.App.Ui.Selected = null; // or the pad's attack button would switch it again
        };
        return toggle;
    }
}
