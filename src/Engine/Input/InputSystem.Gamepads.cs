/*
 * Opens and closes SDL gamepads and ties each handle to a Gamepad object. Opening first looks
 * among the lost pads for one with the same hardware GUID and otherwise builds a new one from
 * SDL's type and vendor. The pad is then kept under its joystick ID, by which later SDL events
 * find it, and its connection is queued as an input event.
 */
using SDL;
using static SDL.SDL3;

namespace Tarnu.Engine;

// Gamepads come and go while the game runs.
public sealed unsafe partial class InputSystem
{
    private const int SteamDeck = 0x1205;

    private readonly Dictionary<SDL_JoystickID, Gamepad> opened = [];

    /// <summary>Controllers that the system knows and that have no gamepad's layout, so that the game cannot use them.</summary>
    public int JoystickCount
    {
        get
        {
            // The array from SDL must be freed, which the using does. Without a window SDL is not
            // asked and the answer is 0.
            using var all = App.Window == null ? null : SDL_GetJoysticks();
            return Math.Max((all?.Count ?? 0) - opened.Count, 0);
        }
    }

    private Gamepad? Opened(SDL_JoystickID id) => opened.GetValueOrDefault(id);

    private void Open(SDL_JoystickID id)
    {
        // Opening the same ID twice would put a second pad in place of the first.
        if (opened.ContainsKey(id))
            return;
        var native = SDL_OpenGamepad(id);
        if (native == null)
        {
            App.Log.Warning($"A gamepad cannot be used: {SDL_GetError()}");
            return;
        }

        var guid = SDL_GetJoystickGUIDForID(id);
        var hardware = new Guid(new ReadOnlySpan<byte>(&guid, 16));
        var pad = Returning(hardware) ?? Describe(native, hardware);
        // Setting the handle at once keeps a returning pad from being matched again before the
        // queued connection is handled.
        pad.Native = native;
        opened[id] = pad;
        PlugIn(pad);
    }

    private void Close(Gamepad pad)
    {
        if (pad.Native == null)
            return;
        // The ID has to be read from the handle before closing makes the handle invalid.
        opened.Remove(SDL_GetGamepadID(pad.Native));
        SDL_CloseGamepad(pad.Native);
        pad.Native = null;
    }

    /// <summary>
    /// Pads of the same model can share a GUID, so the check for a missing handle keeps one object
    /// from serving two connected pads.
    /// </summary>
    private Gamepad? Returning(Guid hardware)
    {
        foreach (var pad in lost)
            if (pad.Hardware == hardware && pad.Native == null)
                return pad;
        return null;
    }

    private Gamepad Describe(SDL_Gamepad* native, Guid hardware)
    {
        // Names say little ("PS4 Controller", "Wireless Controller"); the type is what prompts are chosen by.
        var (family, product) = SDL_GetGamepadType(native) switch
        {
            SDL_GamepadType.SDL_GAMEPAD_TYPE_XBOX360 or SDL_GamepadType.SDL_GAMEPAD_TYPE_XBOXONE => (GamepadFamily.Xbox, "Xbox"),
            SDL_GamepadType.SDL_GAMEPAD_TYPE_PS3 => (GamepadFamily.PlayStation, "PlayStation 3"),
            SDL_GamepadType.SDL_GAMEPAD_TYPE_PS4 => (GamepadFamily.PlayStation, "PlayStation 4"),
            SDL_GamepadType.SDL_GAMEPAD_TYPE_PS5 => (GamepadFamily.PlayStation, "PlayStation 5"),
            SDL_GamepadType.SDL_GAMEPAD_TYPE_STEAM
                => (GamepadFamily.Steam, SDL_GetGamepadProduct(native) == SteamDeck ? "Steam Deck" : "Steam Controller"),
            _ => (GamepadFamily.Other, ""),
        };
        // Looked up apart from the type, so a pad of family Other can still have a known maker.
        var manufacturer = SDL_GetGamepadVendor(native) switch
        {
            0x045e => "Microsoft",
            0x054c => "Sony",
            0x28de => "Valve",
            _ => "",
        };
        return new(this, family, SDL_GetGamepadName(native) ?? "", product, manufacturer) { Hardware = hardware };
    }
}
