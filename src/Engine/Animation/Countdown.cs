namespace Tarnu.Engine;

/// <summary>The time that is left of a movement. The default one has run out.</summary>
/// <param name="elapsed">Seconds that have already passed, for a movement that begins in the middle.</param>
public struct Countdown(float duration, float elapsed = 0f)
{
    private const float ShortestDuration = 0.01f;

    public float Duration { get; } = duration;

    /// <summary>Goes on below zero.</summary>
    public float Remaining { get; private set; } = duration - elapsed;

    public readonly bool IsRunning => Remaining > 0f;

    /// <summary>From 0 at the start to 1 at the end.</summary>
    public readonly float Progress => 1f - Remaining / MathF.Max(Duration, ShortestDuration);

    /// <summary>Rises to 1 and falls back to 0 while it runs.</summary>
    public readonly float Arc => IsRunning ? MathF.Sin(MathF.PI * Progress) : 0f;

    public void Step(float dt) => Remaining -= dt;
}
