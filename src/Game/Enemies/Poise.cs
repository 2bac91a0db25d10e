namespace Pellwicks.Tovrin.Enemies;

/// <summary>Hits wear poise down. It breaks at zero, and cannot break again until it has grown back in full.</summary>
public sealed class Poise(float max, bool isBoss)
{
    private const float Empty = 0.001f;

    private readonly float max = max;
    private readonly float recoveryDelay = isBoss ? 2.8f : 1.7f; // seconds after the last hit
    private readonly float recoveryRate = isBoss ? 0.18f : 0.32f; // of the whole, each second

    private float current = max;
    private float delayRemaining;

    public bool IsBroken { get; private set; }
    public float Fraction => current / max;

    /// <summary>True when this hit broke it.</summary>
    public bool Lose(float damage, NetworkDamageKind kind)
    {
        current = MathF.Max(current - FactorOf(kind) * damage, 0f);
        delayRemaining = recoveryDelay;
        if (current > 0f || IsBroken)
            return false;
        return IsBroken = true;
    }

    /// <summary>True when it has just become full again.</summary>
    public bool Step(float dt)
    {
        if (current >= max)
            return false;
        if (delayRemaining > 0f)
        {
            delayRemaining -= dt;
            return false;
        }

        current = Maths.MoveTowards(current, max, max * recoveryRate * dt);
        if (current < max)
            return false;
        IsBroken = false;
        return true;
    }

    public void SetFraction(float fraction)
    {
        current = Maths.Clamp01(fraction) * max;
        IsBroken = current <= Empty;
        delayRemaining = 0f;
    }

    private static float FactorOf(NetworkDamageKind kind) => kind switch
    {
        NetworkDamageKind.Secondary => 0.82f,
        NetworkDamageKind.BasicProjectile => 0.72f,
        NetworkDamageKind.Skill => 1.35f,
        NetworkDamageKind.SkillProjectile => 1.05f,
        _ => 1f,
    };
}
