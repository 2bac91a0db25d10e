using SDL;

namespace Tarnu.Engine;

/// <summary>Reads what the display under a window offers.</summary>
internal static unsafe class Displays
{
    private const float FrameWidth = 16f, FrameHeight = 56f; // enough for any desktop's: without it a window may lose its title bar

    /// <summary>Finds the part of a display that the desktop's bars leave to windows, and the largest size of one without its frame.</summary>
    /// <returns>
    /// False when that is a strip at most, and the room is the whole display then. X11 has one area for the windows of all displays, which
    /// may end at a bar between two of them.
    /// </returns>
    public static bool FindRoom(SDL_DisplayID display, out SDL_Rect room, out (int Width, int Height) largest)
    {
        SDL_Rect whole, free;
        SDL3.SDL_GetDisplayBounds(display, &whole);
        var isFree = SDL3.SDL_GetDisplayUsableBounds(display, &free) && free.w > whole.w / 2 && free.h > whole.h / 2;
        room = isFree ? free : whole;
        var scale = SDL3.SDL_GetDisplayContentScale(display); // frames grow with the texts
        largest = (room.w - (int)(FrameWidth * scale), room.h - (int)(FrameHeight * scale));
        return isFree;
    }

    /// <summary>Updates the screen's resolutions and safe area: at the start and whenever the system reports another display or place.</summary>
    public static void Read(SDL_Window* window, Screen screen)
    {
        var display = SDL3.SDL_GetDisplayForWindow(window);
        if (SDL3.SDL_GetDesktopDisplayMode(display) is var desktop && desktop != null)
            screen.Desktop = PixelsOf(*desktop);

        using var modes = SDL3.SDL_GetFullscreenDisplayModes(display);
        var offered = new List<Resolution>();
        for (var i = 0; i < (modes?.Count ?? 0); i++)
            offered.Add(PixelsOf(modes![i]));
        screen.Resolutions = offered.Count > 0 ? offered : [screen.Desktop];

        SDL_Rect safe;
        int windowWidth, windowHeight;
        if (SDL3.SDL_GetWindowSafeArea(window, &safe) && SDL3.SDL_GetWindowSize(window, &windowWidth, &windowHeight) && windowWidth > 0)
        {
            var density = (float)screen.Width / windowWidth;
            screen.SafeArea = new(safe.x * density, (windowHeight - safe.y - safe.h) * density, safe.w * density, safe.h * density);
        }
    }

    private static Resolution PixelsOf(SDL_DisplayMode mode)
        => new((int)MathF.Round(mode.w * mode.pixel_density), (int)MathF.Round(mode.h * mode.pixel_density),
            mode.refresh_rate > 0f ? mode.refresh_rate : 60f);
}
