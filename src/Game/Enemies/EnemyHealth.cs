namespace Pellwicks.Tovrin.Enemies;

/// <summary>An enemy's health, and the shield that a Bulwark carries in front of it.</summary>
public sealed class EnemyHealth
{
    private float shield;
    private float maxShield;

    public float Current { get; private set; }

    /// <summary>0 until the enemy's first run.</summary>
    public float Max { get; private set; }

    public bool IsShielded => shield > 0f;
    public float Fraction => Max > 0f ? Current / Max : 1f;
    public float ShieldFraction => maxShield > 0f ? shield / maxShield : 0f;

    /// <summary>Health and shield as one bar.</summary>
    public float DurabilityFraction => Max > 0f ? (Current + shield) / (Max + maxShield) : 1f;

    /// <summary>Health and shield together, at these parts of both.</summary>
    public float DurabilityAt(float health, float shieldPart) => health * Max + shieldPart * maxShield;

    public void Fill(float health, float withShield)
    {
        Current = Max = health;
        shield = maxShield = withShield;
    }

    /// <returns>How much of the damage the shield took.</returns>
    public float Absorb(float damage)
    {
        var absorbed = MathF.Min(shield, damage);
        shield -= absorbed;
        return absorbed;
    }

    /// <param name="floor">Holds the health up, and never lifts it.</param>
    /// <returns>How much was really lost.</returns>
    public float Lose(float damage, float floor)
    {
        var before = Current;
        Current = MathF.Max(Current - damage, MathF.Min(before, floor));
        return before - Current;
    }

    /// <returns>The part of the full health that really came back.</returns>
    public float Heal(float fraction)
    {
        var before = Current;
        Current = MathF.Min(Max, Current + Max * fraction);
        return (Current - before) / Max;
    }

    public void SetFraction(float fraction) => Current = fraction * Max;
}
