namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>How far an enemy's body is with an attack or a skill: a windup until it lands, then a recovery.</summary>
internal sealed class ActionTimer(float windup, float recovery)
{
    private float remaining;

    public float Windup { get; private set; } = windup;
    public float Recovery { get; private set; } = recovery;

    /// <summary>-1 before the first time.</summary>
    public long StartFrame { get; private set; } = -1;

    /// <summary>Events that its clip still raises are not shown.</summary>
    public bool IsCancelled { get; private set; }

    public bool IsRunning => remaining > 0f;
    public float Elapsed => Windup + Recovery - remaining;

    /// <summary>Negative once it has landed.</summary>
    public float SecondsToImpact => remaining - Recovery;

    /// <summary>How far the body leans into it: 1 as it lands.</summary>
    public float Lean => !IsRunning ? 0f
        : Elapsed <= Windup ? MathF.Sin(Maths.Clamp01(Elapsed / MathF.Max(Windup, 0.01f)) * MathF.PI * 0.5f)
        : MathF.Cos(Maths.Clamp01((Elapsed - Windup) / MathF.Max(Recovery, 0.01f)) * MathF.PI * 0.5f);

    /// <summary>However late it begins, it keeps its full recovery.</summary>
    public void Begin(float windup, float recovery, float elapsed, long frame)
    {
        (Windup, Recovery, StartFrame, IsCancelled) = (windup, recovery, frame, false);
        remaining = MathF.Max(recovery, windup + recovery - MathF.Max(elapsed, 0f));
    }

    public void Cancel() => (remaining, IsCancelled) = (0f, true);

    /// <summary>The frame in which it began does not count.</summary>
    public void Step(float dt, long frame)
    {
        if (frame != StartFrame)
            remaining -= dt;
    }
}
