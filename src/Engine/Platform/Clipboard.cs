using SDL;

namespace Tarnu.Engine;

/// <summary>The text that the player copies and pastes. A game without a window has a clipboard of its own.</summary>
public sealed class Clipboard(bool ofSystem)
{
    public string Text
    {
        get => ofSystem ? SDL3.SDL_GetClipboardText() ?? "" : field;
        set
        {
            field = value;
            if (ofSystem)
                SDL3.SDL_SetClipboardText(value);
        }
    } = "";
}
