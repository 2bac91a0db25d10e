/*
 * Gives keys their numbers and names. The numbers are SDL scancodes, which Keyboard uses as
 * indices into its array of buttons. KeyNames derives binding paths and most labels from the names
 * of the enum members, so renaming a member also changes the path that bindings must use for it.
 */
using SDL;

namespace Tarnu.Engine;

/// <summary>A key by its place on the keyboard, named as on an English one. The numbers are those of the window library.</summary>
public enum Key
{
    None = SDL_Scancode.SDL_SCANCODE_UNKNOWN,
    /// <summary>
    /// Members without a value count up by one from the one before, so their order must follow
    /// SDL's.
    /// </summary>
    A = SDL_Scancode.SDL_SCANCODE_A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    /// <summary>
    /// Digit0 comes last, as in SDL, so the range from Digit1 to Digit0 covers all ten.
    /// </summary>
    Digit1 = SDL_Scancode.SDL_SCANCODE_1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter = SDL_Scancode.SDL_SCANCODE_RETURN, Escape, Backspace, Tab, Space,
    Minus, Equals, LeftBracket, RightBracket, Backslash,
    /// <summary>
    /// Starts anew because SDL has another scancode between Backslash and Semicolon.
    /// </summary>
    Semicolon = SDL_Scancode.SDL_SCANCODE_SEMICOLON, Quote, Backquote, Comma, Period, Slash,
    CapsLock, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    PrintScreen, ScrollLock, Pause, Insert, Home, PageUp, Delete, End, PageDown,
    RightArrow, LeftArrow, DownArrow, UpArrow,
    NumLock, NumpadDivide, NumpadMultiply, NumpadMinus, NumpadPlus, NumpadEnter,
    Numpad1, Numpad2, Numpad3, Numpad4, Numpad5, Numpad6, Numpad7, Numpad8, Numpad9, Numpad0, NumpadPeriod,
    Oem1 = SDL_Scancode.SDL_SCANCODE_NONUSBACKSLASH, ContextMenu,
    /// <summary>
    /// The highest numbers: Keyboard.Types takes keys below LeftCtrl for text, so a key added after
    /// it would stay a button while typing.
    /// </summary>
    LeftCtrl = SDL_Scancode.SDL_SCANCODE_LCTRL, LeftShift, LeftAlt, LeftMeta, RightCtrl, RightShift, RightAlt, RightMeta,
}

/// <summary>What keys are called in bindings and on the screen.</summary>
internal static class KeyNames
{
    public static readonly Key[] All = [.. Enum.GetValues<Key>().Where(k => k != Key.None)];

    public static ControlSpec[] Controls(ControlLayout layout)
        => [.. All.Select(k => new ControlSpec(PathName(k), layout, DisplayName(k), Aliases(k)))];

    /// <summary>"w", "7", "leftShift".</summary>
    public static string PathName(Key key)
    {
        // Digit7 gives "7" and Numpad7 gives "numpad7", so the two do not clash.
        var name = key.ToString();
        return key is >= Key.Digit1 and <= Key.Digit0 ? name[^1..] : char.ToLowerInvariant(name[0]) + name[1..];
    }

    /// <summary>"W", "7", "Left Shift". A window replaces the labels by those of the player's own keyboard.</summary>
    private static string DisplayName(Key key) => key switch
    {
        >= Key.Digit1 and <= Key.Digit0 => PathName(key),
        >= Key.Numpad1 and <= Key.Numpad0 => "Numpad " + key.ToString()[^1],
        Key.Minus => "-",
        Key.Equals => "=",
        Key.LeftBracket => "[",
        Key.RightBracket => "]",
        Key.Backslash or Key.Oem1 => "\\",
        Key.Semicolon => ";",
        Key.Quote => "'",
        Key.Backquote => "`",
        Key.Comma => ",",
        Key.Period => ".",
        Key.Slash => "/",
        _ => Spaced(key.ToString()),
    };

    private static string[] Aliases(Key key) => key switch
    {
        Key.Enter => ["return"],
        Key.Escape => ["esc"],
        Key.LeftCtrl => ["leftControl"],
        Key.RightCtrl => ["rightControl"],
        Key.RightAlt => ["altGr"],
        Key.LeftMeta => ["leftWindows", "leftCommand"],
        Key.RightMeta => ["rightWindows", "rightCommand"],
        _ => [],
    };

    /// <summary>
    /// A space goes before each capital but the first: PageUp becomes "Page Up", while F1 stays
    /// whole.
    /// </summary>
    private static string Spaced(string name)
        => string.Concat(name.Select((c, i) => i > 0 && char.IsUpper(c) ? " " + c : c.ToString()));
}
