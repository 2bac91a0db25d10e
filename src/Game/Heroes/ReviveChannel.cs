namespace Pellwicks.Tovrin.Heroes;

/// <summary>A rescuer's work on a fallen hero: it grows while somebody holds on, and fades when nobody does. Times are the game's.</summary>
/// <param name="seconds">How long a whole revive takes.</param>
internal sealed class ReviveChannel(float seconds, float fadePerSecond)
{
    /// <summary>The part of the full health with which a revived hero gets up.</summary>
    public const float RevivedHealth = 0.55f;

    private const float IdleSeconds = 0.09f; // without a rescuer, after which the work begins to fade
    private const double BreakableSeconds = 0.12; // a rescuer that left longer ago has nothing to break
    private const float LostByBreak = 0.14f;
    private const double LongAgo = -10;

    private double lastHeld = LongAgo;

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; set => field = Maths.Clamp01(value); }

    public bool IsComplete => Progress >= 1f;

    public void Hold(float dt, double now)
    {
        lastHeld = now;
        Progress += dt / seconds;
    }

    /// <summary>The rescuer was interrupted, and some of its work is lost. False when nobody was at work.</summary>
    public bool Break(double now)
    {
        if (now - lastHeld > BreakableSeconds)
            return false;
        Release();
        Progress -= LostByBreak;
        return true;
    }

    /// <summary>Lets the work fade. False while somebody holds on.</summary>
    public bool Fade(float dt, double now)
    {
        if (now - lastHeld <= IdleSeconds)
            return false;
        Progress -= fadePerSecond * dt;
        return true;
    }

    /// <summary>The rescuer lets go; its work stays.</summary>
    public void Release() => lastHeld = LongAgo;

    public void Reset()
    {
        Release();
        Progress = 0f;
    }
}
