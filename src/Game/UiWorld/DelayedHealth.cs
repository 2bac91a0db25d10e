namespace Pellwicks.Tovrin.UiWorld;

/// <summary>
/// The pale part of a health bar: what was lost stays to be seen for a moment, then slides after the health.
/// </summary>
internal struct DelayedHealth(float health)
{
    private const float Noticeable = 0.0001f;

    private float current = health;
    private float delay;

    public float Delayed { get; private set; } = health;

    /// <param name="delaySeconds">How long a loss stays before the bar begins to follow.</param>
    public void Update(float health, float delaySeconds, float perSecond, float dt)
    {
        if (health < current - Noticeable)
            delay = delaySeconds;
        else if (health > Delayed)
            Delayed = health;
        current = health;
        if (delay > 0f)
            delay -= dt;
        else
            Delayed = Maths.MoveTowards(Delayed, health, perSecond * dt);
    }
}
