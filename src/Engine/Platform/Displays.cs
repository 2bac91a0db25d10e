using SDL;

namespace Tarnu.Engine;

/// <summary>Reads what the display under a window offers.</summary>
internal static unsafe class Displays
{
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
