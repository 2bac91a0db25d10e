using System.Runtime.InteropServices;
using System.Text;

namespace Tarnu.Engine;

/// <summary>
/// A typed character, or a key that went down or repeats, in the order in which they came. Text fields read these;
/// everything else asks the buttons.
/// </summary>
/// <param name="Key">The key, a letter by its label and not by its place, or <see cref="Key.None"/> for a character.</param>
public readonly record struct Keystroke(Key Key, Rune Character, bool Shift, bool Ctrl, bool IsRepeat);

public sealed class Keyboard : InputDevice
{
    private readonly ButtonControl?[] keys = new ButtonControl?[(int)KeyNames.All.Max() + 1];
    private readonly List<Keystroke> strokes = [];

    internal Keyboard(InputSystem input) : base(input, ControlLayout.Keyboard, "Keyboard")
    {
        foreach (var key in KeyNames.All)
            keys[(int)key] = Button(KeyNames.PathName(key));
    }

    public ButtonControl this[Key key] => keys[(int)key]!;

    /// <summary>What was typed in this frame.</summary>
    public ReadOnlySpan<Keystroke> Strokes => CollectionsMarshal.AsSpan(strokes);

    /// <summary>Any key went down in this frame.</summary>
    public bool AnyKeyWasPressed
    {
        get
        {
            if (!WasUpdated)
                return false;
            foreach (var key in Buttons)
                if (key.WasPressed)
                    return true;
            return false;
        }
    }

    /// <summary>Set by a text field while it is edited. Only then does the system send characters.</summary>
    public bool IsTyping { get; set; }

    /// <summary>Where the text is edited, in pixels of the picture: the input method shows its candidates beside it.</summary>
    public Vector2 Caret { get; set; }

    /// <summary>What an input method is still putting together, such as a Korean syllable. To be shown at the caret.</summary>
    public string Composition { get; internal set; } = "";

    internal Key KeyAt(int code) => code > 0 && code < keys.Length && keys[code] != null ? (Key)code : Key.None;

    /// <summary>Whether the button is one of the keys that a text field wants for itself. Shift and its like stay buttons.</summary>
    internal bool Types(ButtonControl button) => button.Device == this && Array.IndexOf(keys, button) < (int)Key.LeftCtrl;

    internal void BeginFrame() => strokes.Clear();

    internal void AddStroke(in InputEvent e)
        => AddStroke(e.Label != Key.None ? e.Label : (Key)Array.IndexOf(keys, e.Button), default, e.Kind == InputEventKind.Repeat);

    internal void AddStroke(Rune character) => AddStroke(Key.None, character, isRepeat: false);

    private void AddStroke(Key key, Rune character, bool isRepeat)
    {
        var isCtrlHeld = this[Key.LeftCtrl].IsHeld || this[Key.RightCtrl].IsHeld || this[Key.LeftMeta].IsHeld || this[Key.RightMeta].IsHeld;
        var isAltHeld = this[Key.LeftAlt].IsHeld || this[Key.RightAlt].IsHeld; // on Windows both together write letters, as AltGr does
        strokes.Add(new(key, character, this[Key.LeftShift].IsHeld || this[Key.RightShift].IsHeld, isCtrlHeld && !isAltHeld, isRepeat));
    }
}
