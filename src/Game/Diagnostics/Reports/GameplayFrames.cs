namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Measures the frames in which the player really plays.</summary>
internal sealed class GameplayFrames
{
    private const float WarmupSeconds = 2f; // a new room loads and compiles, which says nothing about play

    private float warmup = WarmupSeconds;
    private double seconds;

    public void Count(bool isGameplay, float dt, TesterDiagnostics.Report into)
    {
        if (!isGameplay || warmup > 0f)
        {
            warmup = isGameplay ? warmup - dt : WarmupSeconds;
            return;
        }

        if (!FramePerformanceSampler.IsValidFrameTime(dt))
            return;
        seconds += dt;
        into.GameplayFrames++;
        into.FramesOver50ms += dt > 0.05f ? 1 : 0;
        into.FramesOver100ms += dt > 0.1f ? 1 : 0;
        into.AverageGameplayFps = into.GameplayFrames / seconds;
    }
}
