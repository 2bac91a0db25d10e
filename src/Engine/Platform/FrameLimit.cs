using static SDL.SDL3;

namespace Tarnu.Engine;

/// <summary>Waits at the end of a frame so that no more pictures are shown each second than the game asks for.</summary>
public sealed class FrameLimit
{
    private ulong due; // in nanoseconds, when the next frame may begin

    public void Wait(int framesPerSecond)
    {
        if (framesPerSecond <= 0)
            return;
        var now = SDL_GetTicksNS();
        if (due > now)
            SDL_DelayPrecise(due - now);
        due = Math.Max(due, now) + 1_000_000_000ul / (ulong)framesPerSecond; // a late frame is not made up for
    }
}
