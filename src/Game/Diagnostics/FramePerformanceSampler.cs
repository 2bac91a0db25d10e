namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Measures the lengths of frames for a while.</summary>
public static class FramePerformanceSampler
{
    /// <summary>Lengths are milliseconds.</summary>
    public readonly record struct Report(string Scenario, int Frames, float AverageMs, float P95Ms, float P99Ms, float MaximumMs,
        float SlowFrameRatio, int VfxPeak, int VfxRejected, int CriticalVfxRejected);

    public static IEnumerator<Wait> Measure(string scenario, float duration, Action<Report>? completed)
    {
        yield break;
    }

    /// <summary>Leaves out coming frames that do extra work, such as taking a picture.</summary>
    public static void ExcludeNextCaptureFrames(int count) { }

    public static bool IsValidFrameTime(float milliseconds) => float.IsFinite(milliseconds) && milliseconds > 0f;
}
