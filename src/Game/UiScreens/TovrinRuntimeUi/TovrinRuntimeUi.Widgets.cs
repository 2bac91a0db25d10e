/*
 * Creates the interface's basic parts and changes their look and visibility later. The factories
 * build on each other: CreateRect makes a child object, CreatePanel gives it an image, and buttons
 * and input fields add their control and labels to such a panel. They leave position and size to
 * the caller, who can use SetAnchored or Stretch.
 */
namespace Pellwicks.Tovrin.UiScreens;

public sealed partial class TovrinRuntimeUi
{
    /// <summary>
    /// A size of exactly 20 already takes Emphasis; 19 still takes Body.
    /// </summary>
    private const int EmphasisFrom = 20; // larger text takes the bolder font

    public static UiRect CreateRect(string name, UiRect parent) => parent.Scene.Create<UiRect>(name, parent.Owner);

    public static UiRect CreatePanel(string name, UiRect parent, Color color)
    {
        var panel = CreateRect(name, parent);
        panel.Add<UiImage>().Color = color;
        return panel;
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

    public static UiButton CreateButton(string name, UiRect parent, Color color, out UiLabel label)
    {
        var panel = CreatePanel(name, parent, color);
        var button = panel.Add<UiButton>();
        button.Tints = new()
        {
            Highlighted = color.Lighten(0.2f),
            Pressed = Color.Lerp(color, Color.Black, 0.25f),
            Disabled = new(0.12f, 0.14f, 0.2f, 0.72f),
        };
        // The interface is looked up at each click, not when the button is built. A button outside
        // any TovrinRuntimeUi records nothing.
        button.Clicked += () => button.Owner.GetInParents<TovrinRuntimeUi>()?.RecordDiagnosticClick(button.Name);

        label = CreateText("Label", panel, 18, TextAlignment.MiddleCenter, Color.White);
        // At size 18 CreateText picks Body, so the bolder font has to be set afterwards.
        label.Font = TovrinUiFonts.Emphasis;
        label.Rect.Stretch(4f);
        return button;
    }

    public static UiTextField CreateInputField(string name, UiRect parent, string initialValue, string placeholderText)
    {
        var panel = CreatePanel(name, parent, new(0.06f, 0.075f, 0.13f));
        // What the player types must not be translated, while the placeholder is copy and stays
        // localized.
        var text = CreateText("Text", panel, 16, TextAlignment.MiddleLeft, Color.White, localized: false);
        var placeholder = CreateText("Placeholder", panel, 16, TextAlignment.MiddleLeft, new(0.5f, 0.55f, 0.68f));
        placeholder.Text = placeholderText;
        // Insets of 10 left, 8 right and 2 above and below leave 182 by 26 in a panel of 200 by
        // 30. The placeholder uses the same ones, so typed text starts where the hint stood.
        text.Rect.Stretch(new Vector2(10f, 2f), new Vector2(-8f, -2f));
        placeholder.Rect.Stretch(new Vector2(10f, 2f), new Vector2(-8f, -2f));

        var field = panel.Add<UiTextField>();
        field.Label = text;
        field.Placeholder = placeholder;
        // Set last, when the field already has its label and placeholder.
        field.Text = initialValue;
        return field;
    }

    public static void Stretch(UiRect rect, float inset) => rect.Stretch(inset);

    public static void SetAnchored(UiRect rect, Vector2 anchor, Vector2 position, Vector2 size, Vector2 pivot)
        => rect.Place(anchor, position, size, pivot);

    /// <summary>Recolours a button that shows a state, such as the chosen role.</summary>
    public static void SetButtonColor(UiButton button, Color color)
    {
        // The alpha passed in is replaced by 0.96. Without an image only the tints change.
        if (button.Get<UiImage>() is { } image)
            image.Color = color.WithAlpha(0.96f);
        // The copy keeps the Disabled tint from CreateButton. Highlighted moves 18 percent from
        // white towards the colour: pure red gives (1, 0.82, 0.82).
        button.Tints = button.Tints with
        {
            Normal = Color.White,
            Highlighted = Color.Lerp(Color.White, color, 0.18f),
            Pressed = new(0.78f, 0.78f, 0.78f),
        };
    }

    /// <summary>Shows or hides a panel. A panel that appears takes the selection to its default control.</summary>
    public static void SetPanel(UiRect panel, bool visible, UiSelectable? defaultSelection = null)
    {
        // Makes repeated calls harmless: only a real change goes on, so a panel that stays open
        // does not pull the selection back each frame.
        if (panel.Owner.ActiveSelf == visible)
            return;
        panel.Owner.ActiveSelf = visible;
        if (visible && defaultSelection.Exists())
            defaultSelection.Select();
    }
}
