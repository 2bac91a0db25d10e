using System.Text;

namespace Tarnu.Engine;

public sealed partial class UiTextField
{
    private const double BlinkSeconds = 0.53;
    private const float CaretWidth = 2f;
    private const string PadCharacters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private const string MorePadCharacters = PadCharacters + ".:-";
    private static readonly Color MarkColor = new(0.25f, 0.72f, 1f, 0.4f);

    private int caret; // both are places between characters; what lies between them is marked
    private int anchor;
    private double lastMove;
    private string composed = ""; // what an input method is still putting together at the caret

    private Rect CaretRect => Label!.CaretAt(caret + composed.Length) with { Width = CaretWidth };
    private int MarkStart => Math.Min(caret, anchor);
    private int MarkEnd => Math.Max(caret, anchor);

    public void StartEditing()
    {
        if (IsEditing || !IsUsable)
            return;
        Select();
        App.Ui.Edited = this;
        (anchor, caret) = (0, Text.Length); // all marked: typing replaces the old text
        lastMove = Clock.UnscaledTime;
        KeepCaretInView();
    }

    /// <summary>Ends the editing and keeps the text as it is.</summary>
    public void StopEditing()
    {
        if (!IsEditing)
            return;
        App.Ui.Edited = null;
        composed = "";
        Show();
        if (Label.Exists())
            Label.Shift = 0f;
        EditingEnded?.Invoke(Text);
    }

    protected internal override void Created()
    {
        base.Created();
        Owner.GetOrAdd<UiClip>(); // a long line slides behind the frame
    }

    protected internal override void TurnedOff()
    {
        StopEditing();
        base.TurnedOff();
    }

    protected internal override void Submitted() => StartEditing();

    void IPointerClick.PointerClick(PointerEvent pointer) => StartEditing();

    protected override void Pressed(PointerEvent pointer)
    {
        if (IsEditing)
            MoveTo(PlaceAt(pointer.Position), marks: false);
    }

    void IPointerDrag.PointerDragStart(PointerEvent pointer)
    {
        if (IsEditing)
            return;
        StartEditing();
        anchor = PlaceAt(pointer.PressPosition);
    }

    void IPointerDrag.PointerDrag(PointerEvent pointer)
    {
        if (IsEditing)
            MoveTo(PlaceAt(pointer.Position), marks: true);
    }

    /// <summary>Takes what was typed in this frame.</summary>
    internal void Edit()
    {
        var keyboard = App.Input.Keyboard;
        foreach (var stroke in keyboard.Strokes)
        {
            if (stroke.Key == Key.None)
                Replace([stroke.Character]);
            else
                Edit(stroke);
            if (!IsEditing)
                return;
        }

        if (composed == keyboard.Composition)
            return;
        composed = keyboard.Composition;
        Show();
        KeepCaretInView();
    }

    /// <summary>
    /// Writes with a pad, a character at a time: left and right choose one, up and down change it. Behind the last there is room for another.
    /// </summary>
    internal void Turn(UiDirection direction)
    {
        var isWholeTextMarked = MarkEnd > After(MarkStart); // as when the editing begins
        var place = isWholeTextMarked ? Before(MarkEnd) : MarkStart;
        if (direction == UiDirection.Left)
            place = Before(place);
        else if (direction == UiDirection.Right)
            place = After(place);
        else
            CycleCharacter(place, direction == UiDirection.Up ? 1 : -1);
        MoveTo(place, marks: false);
        anchor = After(place);
    }

    private void CycleCharacter(int place, int way)
    {
        var choices = Content == UiTextContent.LettersAndDigits ? PadCharacters : MorePadCharacters;
        var end = After(place);
        var none = end == Text.Length ? -1 : 0; // only the last character can be removed
        var index = (place < end ? choices.IndexOf(char.ToUpperInvariant(Text[place])) : -1) + way;
        index = index < none ? choices.Length - 1 : index == choices.Length ? none : index;
        if (CharacterLimit <= 0 || place < CharacterLimit)
            Text = string.Concat(Text.AsSpan(0, place), index < 0 ? "" : choices.AsSpan(index, 1), Text.AsSpan(end));
    }

    private void Edit(in Keystroke stroke)
    {
        var isMarked = caret != anchor;
        switch (stroke.Key)
        {
            case Key.Enter or Key.NumpadEnter or Key.Escape or Key.Tab when !stroke.IsRepeat:
                StopEditing();
                break;
            case Key.LeftArrow:
                MoveTo(isMarked && !stroke.Shift ? MarkStart : Before(caret), stroke.Shift);
                break;
            case Key.RightArrow:
                MoveTo(isMarked && !stroke.Shift ? MarkEnd : After(caret), stroke.Shift);
                break;
            case Key.Home or Key.UpArrow:
                MoveTo(0, stroke.Shift);
                break;
            case Key.End or Key.DownArrow:
                MoveTo(Text.Length, stroke.Shift);
                break;
            case Key.Backspace:
                Erase(Before(caret));
                break;
            case Key.Delete:
                Erase(After(caret));
                break;
            case Key.A when stroke.Ctrl:
                (anchor, caret) = (0, Text.Length);
                break;
            case Key.C or Key.X when stroke.Ctrl && isMarked:
                App.Clipboard.Text = Text[MarkStart..MarkEnd];
                if (stroke.Key == Key.X)
                    Erase(caret);
                break;
            case Key.V when stroke.Ctrl:
                Replace([.. App.Clipboard.Text.EnumerateRunes()]);
                break;
        }
    }

    internal override void Draw(UiPainter painter)
    {
        if (!IsEditing || !Label.Exists())
            return;
        var space = Label.Rect.ToScreenMatrix;
        var saved = painter.SaveClip(Rect.ToScreenMatrix, Rect.LocalRect); // the text may be longer than the field
        if (caret != anchor)
        {
            Rect start = Label.CaretAt(MarkStart), end = Label.CaretAt(MarkEnd);
            painter.Fill(space, start with { Width = end.X - start.X }, MarkColor);
        }

        if ((Clock.UnscaledTime - lastMove) % (2 * BlinkSeconds) < BlinkSeconds)
            painter.Fill(space, CaretRect, Label.Color);
        painter.Restore(saved);
    }

    private void Erase(int until)
    {
        if (caret == anchor)
            anchor = until;
        Replace([]);
    }

    /// <summary>Puts accepted characters where the mark is.</summary>
    private void Replace(ReadOnlySpan<Rune> typed)
    {
        var room = CharacterLimit <= 0 ? int.MaxValue : CharacterLimit - (Text.Length - (MarkEnd - MarkStart));
        var accepted = new StringBuilder();
        foreach (var rune in typed)
            if (Accepts(rune) && accepted.Length + rune.Utf16SequenceLength <= room)
                accepted.Append(rune);
        if (accepted.Length == 0 && (typed.Length > 0 || caret == anchor))
            return;

        var start = MarkStart;
        Text = string.Concat(Text.AsSpan(0, start), accepted.ToString(), Text.AsSpan(MarkEnd));
        MoveTo(start + accepted.Length, marks: false);
    }

    private bool Accepts(Rune rune) => Content == UiTextContent.LettersAndDigits
        ? Rune.IsLetterOrDigit(rune)
        : !Rune.IsControl(rune) && rune.Value != 0xfffd;

    private void MoveTo(int place, bool marks)
    {
        caret = place;
        if (!marks)
            anchor = place;
        lastMove = Clock.UnscaledTime;
        KeepCaretInView();
    }

    private void KeepCaretInView()
    {
        if (!Label.Exists())
            return;
        Label.Shift = 0f;
        Label.Shift = MathF.Min(Label.Rect.LocalRect.Max.X - CaretRect.Max.X, 0f);
        App.Input.Keyboard.Caret = Label.Rect.ToScreen(CaretRect.Min);
    }

    private int Before(int place) => place > 1 && char.IsLowSurrogate(Text[place - 1]) ? place - 2 : Math.Max(place - 1, 0);

    private int After(int place)
        => place < Text.Length - 1 && char.IsHighSurrogate(Text[place]) ? place + 2 : Math.Min(place + 1, Text.Length);

    private int PlaceAt(Vector2 screenPoint)
        => Label.Exists() ? Math.Min(Label.IndexAt(Label.Rect.FromScreen(screenPoint).X), Text.Length) : Text.Length;
}
