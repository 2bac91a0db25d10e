using SDL;

namespace Pellwicks.Tovrin.Tests;

/// <summary>
/// The collection of tests that open a window or attach devices. A process has one queue of window events, so they
/// run one after the other, and apart from all others.
/// </summary>
[CollectionDefinition(nameof(OneWindow), DisableParallelization = true)]
public sealed class OneWindow : ICollectionFixture<OneWindow.Connection>
{
    /// <summary>
    /// Stays connected to the screen from the first test to the last. A virtual screen starts afresh when nobody is left, and
    /// turns away whoever comes at that moment.
    /// </summary>
    public sealed class Connection : IDisposable
    {
        private readonly bool isOpen = WindowFactAttribute.HasScreen && GameWindow.ConnectToScreen();

        public void Dispose()
        {
            if (isOpen)
                SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        }
    }
}
