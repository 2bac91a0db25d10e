/*
 * Plugs a made-up gamepad into the window library, so that its events take the same way as those
 * of a real one. Set changes a button or an axis, Deliver then polls the library and hands the
 * resulting events to an input system, and rumble comes back through a callback into Motors.
 * Unplug ends the pad's life, Dispose only the use of the library.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Pellwicks.Tovrin.Tests.Input;

/// <summary>A gamepad that the window library takes for a real one.</summary>
internal sealed unsafe class VirtualPad : IDisposable
{
    private readonly SDL_JoystickID id;
    private readonly SDL_Joystick* joystick;

    public VirtualPad(string name, ushort vendor, ushort product)
    {
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_GAMEPAD))
            throw new InvalidOperationException(SDL_GetError());
        // The library expects a text that ends in a zero byte. It is pinned only within this
        // block, so the pad has to be attached inside it.
        fixed (byte* text = Encoding.UTF8.GetBytes(name + "\0"))
        {
            var description = new SDL_VirtualJoystickDesc
            {
                version = (uint)sizeof(SDL_VirtualJoystickDesc),
                type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
                vendor_id = vendor,
                product_id = product,
                naxes = (ushort)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT,
                nbuttons = (ushort)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_COUNT,
                name = text,
                Rumble = &Rumble,
            };
            id = SDL_AttachVirtualJoystick(&description);
        }

        joystick = SDL_OpenJoystick(id);
        // Motors is shared by all pads, so a new one clears what the last was told.
        Motors = default;
    }

    /// <summary>What the motors of the last pad were told.</summary>
    public static (ushort Low, ushort High) Motors { get; private set; }

    /// <summary>
    /// The change turns into an event only when the library is next polled, in Deliver.
    /// </summary>
    public void Set(SDL_GamepadButton button, bool down) => SDL_SetJoystickVirtualButton(joystick, (int)button, down);

    public void Set(SDL_GamepadAxis axis, short value) => SDL_SetJoystickVirtualAxis(joystick, (int)axis, value);

    /// <summary>Hands everything that has happened to a game, as its window does.</summary>
    public static void Deliver(InputSystem input)
    {
        SDL_Event told;
        while (SDL_PollEvent(&told))
            input.Handle(told);
    }

    /// <summary>
    /// The handle is closed before the pad is detached. It is invalid from then on, so Set must not
    /// be called again.
    /// </summary>
    public void Unplug()
    {
        SDL_CloseJoystick(joystick);
        SDL_DetachVirtualJoystick(id);
    }

    /// <summary>
    /// The library counts how often a subsystem was started, so with two pads it goes down only
    /// with the second.
    /// </summary>
    public void Dispose() => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);

    /// <summary>
    /// Called from native code through a plain function pointer, so it must be static and cannot
    /// know its pad.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Rumble(nint data, ushort low, ushort high)
    {
        Motors = (low, high);
        return true;
    }
}
