using static SDL.SDL3;

namespace Pellwicks.Tovrin.Tests.Engine.Platform;

[Collection(nameof(OneWindow))]
public sealed class GameWindowTests
{
    [WindowFact]
    public unsafe void TheDriverWaitsForTheScreenWhenThePlayerWantsIt()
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
}
