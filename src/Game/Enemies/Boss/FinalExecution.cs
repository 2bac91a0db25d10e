namespace Pellwicks.Tovrin.Enemies;

/// <summary>The end of a boss: hits on its weak point open a few seconds in which it stands still and can be beaten.</summary>
public sealed class FinalExecution
{
    public const float Duration = 6f;
    public const float DamageFactor = 1.35f;

    // Parts of the boss's full health.
    public const float HealthGate = 0.12f; // it cannot fall below this outside the execution
    public const float TimeoutHealing = 0.04f; // it gets this back when the party was too slow
    private const float ChargeBelow = 0.25f;
    private const float ChargeNeeded = 0.06f;

    private float charge;

    public float Remaining { get; private set; }
    public bool IsActive => Remaining > 0f;

    /// <summary>Counts a hit on the weak point. True when it began the execution.</summary>
    public bool Charge(float damage, EnemyHealth health)
    {
        if (IsActive || health.Fraction > ChargeBelow)
            return false;
        charge += damage;
        if (charge < ChargeNeeded * health.Max)
            return false;
        charge = 0f;
        Remaining = Duration;
        return true;
    }

    public void Step(float dt) => Remaining = MathF.Max(Remaining - dt, 0f);

    public void End() => Remaining = 0f;
}
