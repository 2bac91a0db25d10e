/*
 * Collects frame times over a span of real time and sums them up in a Report. Measure is an
 * iterator, so nothing happens until its caller advances it, and each step waits for one frame.
 * Frames announced through ExcludeNextCaptureFrames are left out by a counter that belongs to the
 * app and not to one measurement. After the deadline the samples are sorted, which Percentile
 * relies on, then the result is logged and handed to the callback.
 */
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Measures the lengths of frames for a while, and judges them against the budgets of a phone.</summary>
public static class FramePerformanceSampler
{
    /// <summary>
    /// Far above each budget, so a measurement without samples cannot pass.
    /// </summary>
    private const float NoSampleMs = 999f;
    /// <summary>
    /// Just above 1000 / 30 = 33.33, so a steady 30 frames per second is not slow.
    /// </summary>
    private const float SlowMs = 33.34f;
    private const int MostFramesPerSecond = 65;

    /// <summary>
    /// Only a running Measure counts this down; what is left over applies to the next one.
    /// </summary>
    private static readonly PerApp<StrongBox<int>> ExcludedCaptureFrames = new();

    /// <summary>Lengths are milliseconds.</summary>
    public readonly record struct Report(string Scenario, int Frames, float AverageMs, float P95Ms, float P99Ms, float MaximumMs,
        float SlowFrameRatio, int VfxPeak, int VfxRejected, int CriticalVfxRejected)
    {
        /// <summary>
        /// At least 180 frames are needed, about 3 seconds at 60 per second. Of 300 frames 10 may
        /// be slow (0.033), but not 11 (0.037). The effects limit is that of the quality active
        /// when this is read.
        /// </summary>
        public bool Passed
            => this is { Frames: >= 180, AverageMs: <= 20.5f, P95Ms: <= 26f, P99Ms: <= 42f, SlowFrameRatio: <= 0.035f, CriticalVfxRejected: 0 }
                && VfxPeak <= CombatVfxQuality.Active.MaxActiveEffects;
    }

    /// <summary>A routine that the caller starts. It ends with one line in the log.</summary>
    public static IEnumerator<Wait> Measure(string scenario, float duration, Action<Report>? completed)
    {
        var app = App.Current;
        // The rejection counters run on between measurements, so their start values are subtracted
        // at the end. The peak is reported as it stands.
        var (rejected, criticalRejected) = (CombatVfxBudget.RejectedCount, CombatVfxBudget.CriticalRejectedCount);
        // Only a first capacity: 10 seconds reserve 650 places, and the list grows if more frames
        // come.
        var samples = new List<float>((int)MathF.Ceiling(duration * MostFramesPerSecond));
        for (var deadline = app.Clock.RealTime + duration; app.Clock.RealTime < deadline;)
        {
            yield return Wait.NextFrame;
            var milliseconds = app.Clock.UnscaledDelta * 1000f;
            // An excluded frame still uses up measuring time, so it lowers the number of frames.
            if (ExcludedCaptureFrames.Value.Value > 0)
                ExcludedCaptureFrames.Value.Value--;
            else if (IsValidFrameTime(milliseconds))
                samples.Add(milliseconds);
        }

        samples.Sort();
        var isEmpty = samples.Count == 0;
        var r = new Report(scenario, samples.Count, isEmpty ? NoSampleMs : samples.Average(),
            Percentile(samples, 0.95f), Percentile(samples, 0.99f), Percentile(samples, 1f),
            isEmpty ? 1f : (float)samples.Count(sample => sample > SlowMs) / samples.Count, CombatVfxBudget.PeakActiveCount,
            CombatVfxBudget.RejectedCount - rejected, CombatVfxBudget.CriticalRejectedCount - criticalRejected);
        // The invariant culture keeps a point in the decimals whatever the player's language.
        app.Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"[MobilePerformance] scenario={scenario} frames={r.Frames} avg={r.AverageMs:0.00}ms p95={r.P95Ms:0.00}ms p99={r.P99Ms:0.00}ms "
            + $"max={r.MaximumMs:0.00}ms slow33={r.SlowFrameRatio * 100f:0.00}% vfxPeak={r.VfxPeak}/{CombatVfxQuality.Active.MaxActiveEffects} "
            + $"vfxRejected={r.VfxRejected} criticalRejected={r.CriticalVfxRejected} resolution={app.Screen.Width}x{app.Screen.Height} "
            + $"passed={r.Passed}"));
        completed?.Invoke(r);
    }

    /// <summary>Leaves out coming frames that do extra work, such as taking a picture.</summary>
    public static void ExcludeNextCaptureFrames(int count)
        => ExcludedCaptureFrames.Value.Value = Math.Max(ExcludedCaptureFrames.Value.Value, count);

    /// <summary>
    /// Holds for any unit: GameplayFrames passes seconds, so a limit in milliseconds does not
    /// belong here.
    /// </summary>
    public static bool IsValidFrameTime(float milliseconds) => float.IsFinite(milliseconds) && milliseconds > 0f;

    /// <summary>The nearest rank in samples that are sorted.</summary>
    public static float Percentile(IReadOnlyList<float> samples, float percentile)
        => samples.Count == 0 ? NoSampleMs : samples[Math.Clamp((int)MathF.Ceiling(samples.Count * percentile) - 1, 0, samples.Count - 1)];
}
