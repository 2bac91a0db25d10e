namespace Pellwicks.Tovrin.UiScreens;

/// <summary>What every screen is made of: panels, texts and controls in the look that all share.</summary>
public static class Widgets
{
    private const float PanelRounding = 9f;
    private const int EmphasisFrom = 20; // larger text takes the bolder font

    public static readonly Vector2 BottomLeft = new(0f, 0f);
    public static readonly Vector2 BottomRight = new(1f, 0f);
    public static readonly Vector2 TopLeft = new(0f, 1f);
    public static readonly Vector2 TopRight = new(1f, 1f);
    public static readonly Vector2 TopCenter = new(0.5f, 1f);
    public static readonly Vector2 BottomCenter = new(0.5f, 0f);
    public static readonly Vector2 MiddleLeft = new(0f, 0.5f);
    public static readonly Vector2 Center = new(0.5f, 0.5f);
    private static readonly Color MarkColor = new(0.25f, 0.72f, 1f); // what a slider or a toggle is set to
    public static readonly Color MenuOutlineColor = new(0.64f, 0.9f, 1f);
    public static readonly Color DarkInk = new(0.03f, 0.05f, 0.11f); // on the heroes' bright colours
    public static readonly Color TroubleColor = new(1f, 0.68f, 0.3f);

    public static UiRect CreateRect(string name, UiRect parent) => parent.Scene.Create<UiRect>(name, parent.Owner);

    public static UiRect CreatePanel(string name, UiRect parent, Color color)
    {
        var panel = CreateRect(name, parent);
        var image = panel.Add<UiImage>();
        (image.Color, image.Rounding) = (color, PanelRounding);
        return panel;
    }

    /// <summary>A panel with a bright upper edge, on which the player has something to decide.</summary>
    public static UiRect CreateDialog(string name, UiRect parent, Color color)
    {
        var dialog = CreatePanel(name, parent, color);
        var rim = dialog.Add<UiOutline>();
        (rim.Color, rim.Offset) = (new(0.4f, 0.56f, 0.86f, 0.34f), new(1.5f, -1.5f));
        var edge = CreatePanel("Bright Edge", dialog, new(0.5f, 0.72f, 1f, 0.62f));
        edge.Get<UiImage>()!.CatchesPointer = false;
        (edge.AnchorMin, edge.AnchorMax) = (TopLeft, TopRight);
        edge.SetOffsets(new(0f, -3f), Vector2.Zero);
        return dialog;
    }

    /// <param name="localized">Whether the text is Korean copy to be translated. Names and numbers are not.</param>
    public static UiLabel CreateText(string name, UiRect parent, int size, TextAlignment alignment, Color color, bool localized = true)
    {
        var rect = CreateRect(name, parent);
        UiLabel label = localized ? rect.Add<LocalizedUiText>() : rect.Add<UiLabel>();
        label.Font = size < EmphasisFrom ? TovrinUiFonts.Body : TovrinUiFonts.Emphasis;
        label.FontSize = size;
        label.Alignment = alignment;
        label.Color = color;
        return label;
    }

    /// <param name="title">What the button does, where its text does not say it all.</param>
    public static UiButton CreateButton(string name, UiRect parent, Color color, out UiLabel label, string? title = null)
    {
        var panel = CreatePanel(name, parent, color);
        var button = panel.Add<UiButton>();
        button.Title = title;
        button.Tints = new()
        {
            Highlighted = TintFor(color, color.Lighten(0.2f)),
            Pressed = TintFor(color, Color.Lerp(color, Color.Black, 0.25f)),
            Disabled = new(0.12f, 0.14f, 0.2f, 0.72f),
        };
        button.Clicked += () => button.Owner.GetInParents<TovrinRuntimeUi>()?.ControllerDiagnostics.RecordClick(button.Name);

        label = CreateText("Label", panel, 18, TextAlignment.MiddleCenter, Color.White);
        label.Font = TovrinUiFonts.Emphasis;
        label.Rect.Stretch(4f);
        return button;
    }

    public static UiTextField CreateInputField(string name, UiRect parent, string title, string initialValue, string placeholderText)
    {
        var panel = CreateWell(name, parent, new(0.06f, 0.075f, 0.13f));
        var text = CreateText("Text", panel, 16, TextAlignment.MiddleLeft, Color.White, localized: false);
        var placeholder = CreateText("Placeholder", panel, 16, TextAlignment.MiddleLeft, new(0.5f, 0.55f, 0.68f));
        placeholder.Text = placeholderText;
        text.Rect.Stretch(new Vector2(10f, 2f), new Vector2(-8f, -2f));
        placeholder.Rect.Stretch(new Vector2(10f, 2f), new Vector2(-8f, -2f));

        var field = panel.Add<UiTextField>();
        field.Title = title;
        field.Label = text;
        field.Placeholder = placeholder;
        field.Text = initialValue;
        return field;
    }

    public static UiSlider CreateSlider(string name, UiRect parent)
    {
        var panel = CreateWell(name, parent, new(0.09f, 0.11f, 0.18f));
        var fillArea = CreateRect("Fill Area", panel);
        fillArea.Stretch(4f);
        var fill = CreatePanel("Fill", fillArea, MarkColor);
        fill.Stretch();
        var track = CreateRect("Handle Slide Area", panel);
        track.Stretch(new Vector2(9f, 0f), new Vector2(-9f, 0f)); // so that the handle never leaves the slider
        var handle = CreatePanel("Handle", track, Color.White);
        handle.Place(Center, Vector2.Zero, new(18f, 30f));

        var slider = panel.Add<UiSlider>();
        (slider.FillRect, slider.HandleRect, slider.TintTarget) = (fill, handle, handle.Get<UiImage>());
        return slider;
    }

    public static UiToggle CreateToggle(string name, UiRect parent, string labelText)
    {
        var rect = CreateRect(name, parent);
        var box = CreateWell("Background", rect, new(0.09f, 0.11f, 0.18f));
        box.Place(new(0f, 0.5f), Vector2.Zero, new(30f, 30f));
        var mark = CreatePanel("Checkmark", box, MarkColor);
        mark.Stretch(6f);
        var label = CreateText("Label", rect, 17, TextAlignment.MiddleLeft, Color.White);
        (label.Text, label.HasBestFit, label.MinFontSize, label.MaxFontSize) = (labelText, true, 12, 17);
        label.Rect.Stretch(new Vector2(36f, 0f), Vector2.Zero);
        label.CatchesPointer = true; // a click on the word will do

        var toggle = rect.Add<UiToggle>();
        (toggle.TintTarget, toggle.Mark) = (box.Get<UiImage>(), mark.Get<UiImage>());
        return toggle;
    }

    /// <summary>Recolours a button that shows a state, such as the chosen role.</summary>
    public static void SetButtonColor(UiButton button, Color color)
    {
        if (button.Get<UiImage>() is { } image)
            image.Color = color.WithAlpha(0.96f);
        button.Tints = button.Tints with
        {
            Normal = Color.White,
            Highlighted = Color.Lerp(Color.White, color, 0.18f),
            Pressed = new(0.78f, 0.78f, 0.78f),
        };
    }

    /// <summary>Gives a text the height that it needs, and returns where it ends. Everything counts down from the parent's top.</summary>
    public static float LayoutStatusLine(UiLabel text, float left, float top, float width, float minimumHeight, float heightPadding)
    {
        text.Wraps = true;
        text.Rect.Width = width;
        var height = MathF.Max(minimumHeight, MathF.Ceiling(text.PreferredHeight + heightPadding));
        text.Rect.Place(TopLeft, new(left, -top), new(width, height));
        return top + height;
    }

    /// <summary>A rimmed panel for what the player fills in. It is nearly as dark as the panels that hold it.</summary>
    private static UiRect CreateWell(string name, UiRect parent, Color color)
    {
        var panel = CreatePanel(name, parent, color);
        var rim = panel.Add<UiOutline>();
        (rim.Color, rim.Offset) = (new(0.3f, 0.4f, 0.58f, 0.8f), new(1.5f, -1.5f));
        return panel;
    }

    /// <summary>What a colour has to be multiplied with to become another. What has none of a channel gains none.</summary>
    private static Color TintFor(Color fill, Color meant)
    {
        return new(Share(fill.R, meant.R), Share(fill.G, meant.G), Share(fill.B, meant.B), Share(fill.A, meant.A));

        static float Share(float from, float to) => from > 0f ? to / from : 1f;
    }
}
