using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnu.Engine;

/// <summary>No picture can be shown on this machine. The message says why, in words for the player.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>
/// The native window with its OpenGL context. It applies what the screen requests, passes input events on, and shows
/// the finished picture. One game at most has one, and uses it on the thread that made it.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const ulong MostMillisecondsToWait = 500; // for the desktop to change the window
    private const int HiddenFrameRate = 30; // nothing waits for the display then, and the game would take a whole processor

    private readonly App app;
    private readonly FrameLimit limit = new();
    private readonly XErrors? xErrors;
    private readonly WaylandDesktop? wayland;
    private readonly SDL_GLContextState* context;
    private SDL_Window* window;
    private bool isShown;
    private WindowMode mode;
    private (int Width, int Height) size;

    internal GameWindow(App app)
    {
        this.app = app;
        if (!ConnectToScreen())
            throw new NoWindowException($"The game needs a screen, and none was found ({SDL_GetError()}).");
        if (SDL_GetCurrentVideoDriver() == "x11")
            xErrors = new(app.Log);
        if (SDL_GetCurrentVideoDriver() == "wayland")
            wayland = new(SDL_GetPointerProperty(SDL_GetGlobalProperties(), SDL_PROP_GLOBAL_VIDEO_WAYLAND_WL_DISPLAY_POINTER, 0));

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8); // the interface clips with it
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);

        size = (app.Options.Width, app.Options.Height);
        window = CreateHidden(size.Width, size.Height);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
        {
            var reason = SDL_GetError();
            Dispose();
            throw new NoWindowException(
                $"The game needs a graphics driver with OpenGL 3.3. Please update the driver and try again ({reason}).");
        }

        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD))
            app.Log.Warning($"Gamepads cannot be used: {SDL_GetError()}");

        app.Screen.KeepsResolution = SDL_GetCurrentVideoDriver() is "x11" or "wayland"; // X11 may end a game that changes it
        app.Screen.RequestChanged += ApplyRequests;
        SDL_GL_SetSwapInterval(app.Screen.VSync ? 1 : 0);
        if (app.Options.FollowsDisplaySettings)
            PlaceInTheMiddle();
        ReadSize();
    }

    public bool HasFocus { get; private set; } = true;

    /// <summary>Every window does this by itself. Whoever calls it apart from that quits SDL's video afterwards.</summary>
    /// <returns>False when there is no screen; SDL's last error says why.</returns>
    public static bool ConnectToScreen()
    {
        SDL_SetLogPriorities(SDL_LogPriority.SDL_LOG_PRIORITY_CRITICAL); // what goes wrong is said by the game, in the player's words
        if (OperatingSystem.IsLinux() && SDL_getenv("XDG_RUNTIME_DIR") == null && SDL_getenv("WAYLAND_DISPLAY") == null)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,kmsdrm"u8); // Wayland cannot be there, and its library would print a complaint
        return SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>Asks the desktop to show a folder.</summary>
    /// <exception cref="IOException">It would not.</exception>
    public void ShowFolder(string folder)
    {
        if (!SDL_OpenURL(new Uri(Path.GetFullPath(folder) + Path.DirectorySeparatorChar).AbsoluteUri))
            throw new IOException(SDL_GetError());
    }

    /// <summary>For libraries that look up OpenGL's functions themselves.</summary>
    internal static nint FunctionOf(string name) => SDL_GL_GetProcAddress(name);

    internal void PollEvents()
    {
        if (HasLostDesktop())
            return;
        SDL_Event e;
        var isFocused = HasFocus; // some desktops take it for a moment when the window's mode changes
        while (SDL_PollEvent(&e))
        {
            app.Input.Handle(e);
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    app.Quit();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    isFocused = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    isFocused = false;
                    break;
                case SDL_EventType.SDL_EVENT_WILL_ENTER_BACKGROUND: // only phones do that to a game
                    app.Scene.Notify(static c => c.PauseChanged(true));
                    break;
                case SDL_EventType.SDL_EVENT_DID_ENTER_FOREGROUND:
                    app.Scene.Notify(static c => c.PauseChanged(false));
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_SAFE_AREA_CHANGED:
                case SDL_EventType.SDL_EVENT_DISPLAY_ADDED:
                case SDL_EventType.SDL_EVENT_DISPLAY_REMOVED:
                    ReadSize();
                    break;
            }
        }

        ChangeFocus(isFocused);
    }

    /// <summary>Shows the picture that was drawn since the last call, and the window with the first one.</summary>
    internal void Show()
    {
        if (HasLostDesktop())
            return;
        if (!isShown) // once: a Mac also calls a window hidden when its player hides the game
        {
            isShown = true;
            SDL_ShowWindow(window);
            if (mode == WindowMode.Window)
                PlaceInTheMiddle(keepsSize: wayland == null); // only now are its frame's width and, on Wayland, its pixel density known
            else if (OperatingSystem.IsLinux())
                WaitFor(CoversTheDisplay); // or the picture would appear in an ordinary window first
        }

        SDL_GL_SwapWindow(window);
        limit.Wait(Is(SDL_WindowFlags.SDL_WINDOW_MINIMIZED) ? HiddenFrameRate : app.Screen.TargetFrameRate);
    }

    public void Dispose()
    {
        app.Screen.RequestChanged -= ApplyRequests;
        wayland?.Dispose();
        if (context != null)
            SDL_GL_DestroyContext(context);
        if (window != null)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD | SDL_InitFlags.SDL_INIT_VIDEO);
        xErrors?.Dispose();
    }

    /// <summary>Makes the window. It stays hidden until its first picture.</summary>
    private SDL_Window* CreateHidden(int width, int height)
    {
        var made = SDL_CreateWindow(app.Options.Title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL
            | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (made != null)
        {
            var (smallest, density) = (app.Options.SmallestWindow, SDL_GetWindowPixelDensity(made));
            smallest = ((int)(smallest.Width / density), (int)(smallest.Height / density));
            using var displays = SDL_GetDisplays();
            for (var i = 0; i < (displays?.Count ?? 0); i++)
            {
                Displays.FindRoom(displays![i], out _, out var largest); // a smaller display would show only a part of the window
                smallest = (Math.Min(smallest.Width, largest.Width), Math.Min(smallest.Height, largest.Height));
            }

            SDL_SetWindowMinimumSize(made, smallest.Width, smallest.Height);
            SetIcon(made);
        }

        return made;
    }

    private void SetIcon(SDL_Window* made)
    {
        if (app.Assets.Find(app.Options.Icon) is not { } file || SKBitmap.DecodeBounds(file) is not { IsEmpty: false } info)
            return;
        using var icon = SKBitmap.Decode(file, info.WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Unpremul));
        if (icon == null)
            return;
        var surface = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PIXELFORMAT_RGBA32, icon.GetPixels(), icon.RowBytes);
        SDL_SetWindowIcon(made, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>Ends the game with its desktop. To ask first keeps SDL from waiting for one that has ended.</summary>
    private bool HasLostDesktop()
    {
        if (wayland?.HasEnded() != true)
            return false;
        app.Quit();
        return true;
    }

    private void ChangeFocus(bool focused)
    {
        if (HasFocus == focused)
            return;
        HasFocus = focused;
        app.Scene.Notify(focused ? static c => c.FocusChanged(true) : static c => c.FocusChanged(false));
    }

    private void ReadSize()
    {
        int width, height;
        if (SDL_GetWindowSizeInPixels(window, &width, &height))
            app.Screen.Resize(width, height);
        Displays.Read(window, app.Screen);
    }

    private bool Is(SDL_WindowFlags state) => (SDL_GetWindowFlags(window) & state) != 0;

    private void ApplyRequests()
    {
        if (HasLostDesktop())
            return;
        var screen = app.Screen;
        SDL_GL_SetSwapInterval(screen.VSync ? 1 : 0);
        if (mode == screen.Mode && size == screen.Requested)
            return;
        (mode, size) = (screen.Mode, screen.Requested);
        if (mode == WindowMode.Window)
        {
            SDL_SetWindowFullscreen(window, false);
            WaitFor(() => !Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN));
            if (Is(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) && !Is(SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
            {
                SDL_RestoreWindow(window); // a maximised one would keep its size
                WaitFor(() => !Is(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED));
            }

            PlaceInTheMiddle();
        }
        else if (!screen.KeepsResolution || !Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN)) // or SDL may bring back a former size
        {
            CoverTheDisplay();
            if (isShown)
                WaitFor(CoversTheDisplay); // settings show the new size in the same frame
        }

        if (mode == WindowMode.Exclusive && !screen.KeepsResolution && !Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN))
            app.Log.Warning($"The display does not change to {size.Width} x {size.Height}; the game stays in its window.");
        ReadSize();
    }

    private void CoverTheDisplay()
    {
        var display = SDL_GetDisplayForWindow(window);
        SDL_DisplayMode exclusive = default;
        var hasMode = mode == WindowMode.Exclusive && !app.Screen.KeepsResolution
            && SDL_GetClosestFullscreenDisplayMode(display, size.Width, size.Height, 0f, true, &exclusive);
        SDL_Rect room;
        if (!isShown && SDL_GetDisplayBounds(display, &room))
        {
            // A hidden window covers the display only when it is shown, and its first picture needs that size before.
            SDL_SetWindowPosition(window, room.x, room.y); // first, or some desktops shorten it on a second display
            Resize(hasMode ? exclusive.w : room.w, hasMode ? exclusive.h : room.h);
        }

        SDL_SetWindowFullscreenMode(window, hasMode ? &exclusive : null); // null covers the desktop as it is
        SDL_SetWindowFullscreen(window, true);
    }

    private bool CoversTheDisplay()
    {
        SDL_Rect room, place;
        return SDL_GetDisplayBounds(SDL_GetDisplayForWindow(window), &room) && SDL_GetWindowPosition(window, &place.x, &place.y)
            && SDL_GetWindowSize(window, &place.w, &place.h) && (place.x, place.y, place.w, place.h) == (room.x, room.y, room.w, room.h);
    }

    /// <summary>Gives the window its size, or as much of it as the display has room for beside its bars, with the window's frame.</summary>
    /// <param name="keepsSize">Only moves it. The picture that was drawn for it would not fit otherwise.</param>
    private void PlaceInTheMiddle(bool keepsSize = false)
    {
        var isFree = Displays.FindRoom(SDL_GetDisplayForWindow(window), out var room, out var largest);
        if (room.w == 0)
            return; // no display is left

        var density = SDL_GetWindowPixelDensity(window);
        int smallestWidth, smallestHeight;
        SDL_GetWindowMinimumSize(window, &smallestWidth, &smallestHeight);
        var width = Fit(size.Width, smallestWidth, largest.Width);
        var height = Fit(size.Height, smallestHeight, largest.Height);
        if (keepsSize && isFree)
            SDL_GetWindowSize(window, &width, &height);
        else
            Resize(width, height); // also a new window, which the desktop makes small where it leaves no room
        if (isShown && !isFree)
            return; // the desktop finds a better place there than it lets the game choose

        int top, left, bottom, right;
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right); // 0 while they are not known
        SDL_SetWindowPosition(window, room.x + (room.w - width + left - right) / 2, room.y + (room.h - height + top - bottom) / 2);

        int Fit(int pixels, int least, int most) => Math.Max(least, Math.Min((int)MathF.Round(pixels / density), most));
    }

    private void Resize(int width, int height)
    {
        if (!isShown && HasSize())
            return;
        if (!isShown && wayland != null)
        {
            // The first picture there has the size in which its window was made, and would be cropped.
            var former = window;
            window = CreateHidden(width, height);
            SDL_GL_MakeCurrent(window, context);
            SDL_DestroyWindow(former);
        }

        SDL_SetWindowSize(window, width, height);
        WaitFor(HasSize);
        if (!isShown)
            SDL_GL_SwapWindow(window); // some drivers take the new size only now, and would crop the first picture

        bool HasSize()
        {
            int w, h;
            return SDL_GetWindowSize(window, &w, &h) && (w, h) == (width, height);
        }
    }

    /// <summary>Waits until the desktop has done what was asked, but not for long: it may decide otherwise.</summary>
    private void WaitFor(Func<bool> isDone)
    {
        if (SDL_GetCurrentVideoDriver() != "x11")
        {
            SDL_SyncWindow(window);
            return;
        }

        // SDL itself gives up after a tenth of a second there, and a slow desktop may then keep the window full screen.
        for (var end = SDL_GetTicks() + MostMillisecondsToWait; !isDone() && SDL_GetTicks() < end; SDL_Delay(1))
            SDL_PumpEvents();
    }
}
