namespace Tarnu.Engine;

public enum UiTextContent { Any, LettersAndDigits }

/// <summary>
/// One line of text that the player writes. Selecting the field doesn't start that: a click or the submit key does.
/// While the field is edited, it keeps all keys for itself.
/// </summary>
public sealed partial class UiTextField : UiSelectable, IPointerClick, IPointerDrag
{
    /// <summary>Raised when the player has finished, with the text as it is then.</summary>
    public event Action<string>? EditingEnded;

    /// <summary>The text. Setting it raises no event.</summary>
    public string Text
    {
        get;
        set
        {
            field = value;
            (caret, anchor) = (Math.Min(caret, value.Length), Math.Min(anchor, value.Length));
            Show();
        }
    } = "";

    /// <summary>Shows the text.</summary>
    public UiLabel? Label
    {
        get;
        set
        {
            field = value;
            if (value.Exists())
                value.Wraps = false;
            Show();
        }
    }

    /// <summary>Visible while the text is empty.</summary>
    public UiGraphic? Placeholder { get; set { field = value; Show(); } }

    public UiTextContent Content { get; set; }

    /// <summary>The most characters that fit, or 0 for any number.</summary>
    public int CharacterLimit { get; set; }

    public bool IsEditing => App.Ui.Edited == this;

    private void Show()
    {
        if (Label.Exists())
            Label.Text = composed.Length == 0 ? Text : Text.Insert(caret, composed);
        if (Placeholder.Exists())
            Placeholder.Enabled = Text.Length == 0 && composed.Length == 0;
    }
}
