using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Pellwicks.Tovrin.Tests.Engine.Platform;

[Collection(nameof(OneWindow))]
public sealed unsafe class GameWindowTests
{
    /// <summary>The virtual screen has neither bars nor frames, but a window leaves room for a desktop's frame.</summary>
    [WindowFact]
    public void AWindowFitsTheScreenAndStandsInItsMiddle()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180, SmallestWindow = (480, 270) });
        using var windows = SDL_GetWindows()!;
        var desktop = game.App.Screen.Desktop;
        foreach (var (width, height) in ((int, int)[])[(640, 360), (400, 300), (desktop.Width + 200, desktop.Height + 100)])
        {
            game.App.Screen.Request(width, height, WindowMode.Window);
            game.Frame();
            SDL_SyncWindow(windows[0]); // the screen answers late
            int x, y;
            SDL_GetWindowPosition(windows[0], &x, &y);
            var shown = (Math.Clamp(width, 480, desktop.Width - 16), Math.Clamp(height, 270, desktop.Height - 56));
            Assert.Equal(shown, (game.App.Screen.Width, game.App.Screen.Height));
            Assert.Equal(((desktop.Width - shown.Item1) / 2, (desktop.Height - shown.Item2) / 2), (x, y));
        }
    }

    /// <summary>X11 has one area for the windows of all displays. A bar between two leaves nothing of one of them, or a strip.</summary>
    [WindowFact]
    public void AWindowHasItsSizeWhereTheDesktopLeavesNoRoom()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
        Assert.SkipUnless(SDL_GetCurrentVideoDriver() == "x11", "This screen is not one of X11.");
        using var windows = SDL_GetWindows()!;
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(windows[0]), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        var (root, area) = (DefaultRootWindow(display), InternAtom(display, "_NET_WORKAREA", 0));
        var desktop = game.App.Screen.Desktop;
        try
        {
            foreach (var (height, free) in ((int, int)[])[(360, 0), (400, 40)])
            {
                ChangeProperty(display, root, area, Cardinal, 32, 0, [0, desktop.Height - free, desktop.Width, desktop.Height], 4);
                game.App.Screen.Request(640, height, WindowMode.Window);
                game.Frame();
                Assert.Equal((640, height), (game.App.Screen.Width, game.App.Screen.Height));
            }
        }
        finally
        {
            DeleteProperty(display, root, area);
        }
    }

    /// <summary>
    /// Whoever starts on a full screen would else see a small black window first, and then a cropped picture. So would they on a display
    /// that is smaller than the smallest window.
    /// </summary>
    [WindowFact]
    public void TheWindowAppearsWithItsFirstPictureWhichHasItsSize()
    {
        using var game = new App(new() { HasWindow = true, Width = 320, Height = 180, SmallestWindow = (9999, 9999), FixedStep = 0.02f });
        var desktop = game.Screen.Desktop;
        Picture? picture = null;

        game.Screen.Request(desktop.Width, desktop.Height, WindowMode.Borderless);
        game.Graphics.TakePicture(p => picture = p);
        Assert.True(IsHidden());
        game.Frame();

        Assert.False(IsHidden());
        Assert.Equal((desktop.Width, desktop.Height), (picture!.Width, picture.Height));

        static bool IsHidden()
        {
            using var windows = SDL_GetWindows()!;
            return (SDL_GetWindowFlags(windows[0]) & SDL_WindowFlags.SDL_WINDOW_HIDDEN) != 0;
        }
    }

    /// <summary>A Mac hides the window of a game that its player hides.</summary>
    [WindowFact]
    public void AHiddenWindowStaysHidden()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
        using var windows = SDL_GetWindows()!;
        SDL_HideWindow(windows[0]);
        game.Frame();
        Assert.True((SDL_GetWindowFlags(windows[0]) & SDL_WindowFlags.SDL_WINDOW_HIDDEN) != 0);
    }

    /// <summary>Some desktops take the focus for a moment when the window's mode changes, and a lost focus takes that change back.</summary>
    [WindowFact]
    public void AFocusThatComesBackAtOnceWasNotLost()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
        var told = game.Add<FocusWitness>().Told;
        Push(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST, SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
        Assert.Empty(told);
        Push(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST);
        Assert.Equal([false], told);
        Push(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
        Assert.Equal([false, true], told);

        void Push(params SDL_EventType[] types)
        {
            foreach (var type in types)
            {
                var e = new SDL_Event { window = new() { type = type } };
                SDL_PushEvent(&e);
            }

            game.Frame();
        }
    }

    private sealed class FocusWitness : Component
    {
        public List<bool> Told { get; } = [];
        protected override void FocusChanged(bool focused) => Told.Add(focused);
    }

    [WindowFact]
    public void TheDriverWaitsForTheScreenWhenThePlayerWantsIt()
    {
        SDL_SetHint(SDL_HINT_VIDEO_FORCE_EGL, "1"u8); // a virtual screen knows no waiting, but EGL remembers the wish
        try
        {
            using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
            foreach (var isOn in (bool[])[true, false])
            {
                game.App.Screen.VSync = isOn;
                game.Frame();
                int interval;
                SDL_GL_GetSwapInterval(&interval);
                Assert.Equal(isOn ? 1 : 0, interval);
            }
        }
        finally
        {
            SDL_ResetHint(SDL_HINT_VIDEO_FORCE_EGL);
        }
    }

    /// <summary>The desktop may remove what SDL is about to ask for. X11's library would end the whole program then, these tests too.</summary>
    [WindowFact]
    public void TheGameGoesOnAfterAnErrorOfX11()
    {
        using var game = new TestApp(options: new() { HasWindow = true, Width = 320, Height = 180 });
        Assert.SkipUnless(SDL_GetCurrentVideoDriver() == "x11", "This screen is not one of X11.");
        using var windows = SDL_GetWindows()!;
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(windows[0]), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        DestroyWindow(display, 0);
        Synchronize(display, 0);
        Assert.Contains(game.Lines, static line => line.Message == "X11 answered request 4 with error 3.");
    }

    private const nint Cardinal = 6; // the type of the numbers in a property

    [DllImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static extern nint DefaultRootWindow(nint display);

    [DllImport("libX11.so.6", EntryPoint = "XInternAtom")]
    private static extern nint InternAtom(nint display, string name, int onlyIfExists);

    [DllImport("libX11.so.6", EntryPoint = "XChangeProperty")]
    private static extern int ChangeProperty(nint display, nint window, nint name, nint type, int bits, int mode, nint[] values, int count);

    [DllImport("libX11.so.6", EntryPoint = "XDeleteProperty")]
    private static extern int DeleteProperty(nint display, nint window, nint name);

    [DllImport("libX11.so.6", EntryPoint = "XDestroyWindow")]
    private static extern int DestroyWindow(nint display, nint window);

    [DllImport("libX11.so.6", EntryPoint = "XSync")]
    private static extern int Synchronize(nint display, int discard);
}
