namespace Tarnu.Engine;

/// <summary>A mouse or a finger. A finger that has left the screen is missing from the list.</summary>
/// <param name="Position">Pixels from the lower left of the screen.</param>
public readonly record struct UiPointer(int Id, Vector2 Position, bool IsDown);

/// <summary>Keys that edit text, as far as they are held.</summary>
[Flags]
public enum UiKeys
{
    None = 0,
    Left = 1 << 0,
    Right = 1 << 1,
    Home = 1 << 2,
    End = 1 << 3,
    Backspace = 1 << 4,
    Delete = 1 << 5,
    Enter = 1 << 6,
    Escape = 1 << 7,

    /// <summary>The selection grows instead of the caret moving alone.</summary>
    Shift = 1 << 8,

    SelectAll = 1 << 9,
    Copy = 1 << 10,
    Cut = 1 << 11,
    Paste = 1 << 12,
}

/// <summary>Everything that the interface wants to know of the devices in one frame.</summary>
public ref struct UiInput
{
    public ReadOnlySpan<UiPointer> Pointers;

    /// <summary>Notches of the wheel since the last frame, up positive.</summary>
    public float Scroll;

    /// <summary>Arrows, pad or stick, as long as they are held. The interface repeats the step itself.</summary>
    public Vector2 Move;

    /// <summary>The key or button that uses the selected control, as long as it is held.</summary>
    public bool Submit;

    public UiKeys Keys;

    /// <summary>Text typed since the last frame.</summary>
    public ReadOnlySpan<char> Text;
}
