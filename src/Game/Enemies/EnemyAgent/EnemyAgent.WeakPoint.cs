namespace Pellwicks.Tovrin.Enemies;

// A boss's weak point, and the trinity break that closes it.
public sealed partial class EnemyAgent
{
    public const float TrinityBreakHealingFraction = 0.03f;
    public const float TrinityBreakNextPatternDelay = 0.65f;

    private float weakPointRemaining;
    private float weakPointDuration;

    public void ExtendBossWeakPoint(float bonus)
    {
        if (bonus > 0f)
            OpenWeakPoint(MathF.Max(weakPointRemaining, 0f) + bonus);
    }

    /// <summary>Lets the boss recover after a failed volley.</summary>
    /// <returns>The part of its health that it got back.</returns>
    public float ApplyTrinityBreakRecovery(float healingFraction, float nextPatternDelay)
    {
        if (!IsBoss || AuthoritativeBossPhase < 3 || IsDying || finalExecutionActive)
            return 0f;
        CloseWeakPoint();
        var before = health;
        health = MathF.Min(maxHealth, health + Math.Clamp(healingFraction, 0f, 0.1f) * maxHealth);
        trinityRetaliationPending = true;
        patternCooldown = MathF.Min(patternCooldown, Math.Clamp(nextPatternDelay, 0.35f, 1.5f));
        Body?.PlaySkill(0f, 0f, elapsed: 0f);
        return maxHealth > 0f ? (health - before) / maxHealth : 0f;
    }

    /// <summary>An open window is replaced, never added to.</summary>
    private void OpenWeakPoint(float duration)
    {
        if (!IsBoss || AuthoritativeBossPhase < 2 || IsDying)
            return;
        weakPointRemaining = weakPointDuration = MathF.Max(duration, 0.1f);
        Body?.SetBossWeakPoint(true, weakPointDuration);
        Twin?.PublishWeakPointWindow(weakPointDuration);
    }

    private void CloseWeakPoint()
    {
        weakPointRemaining = weakPointDuration = 0f;
        Body?.SetBossWeakPoint(false, 0f);
        Twin?.CloseWeakPoint();
    }

    private void StepWeakPoint(float dt)
    {
        if (finalExecutionActive || weakPointRemaining <= 0f)
            return;
        weakPointRemaining -= dt;
        if (weakPointRemaining <= 0f)
            CloseWeakPoint();
    }

    /// <summary>The open weak point is hit from the front, in the last phase from the sides too.</summary>
    private bool IsWeakPointHit(Vector3 hitOrigin)
    {
        var toAttacker = (hitOrigin - Position).Flat();
        if (!IsBoss || weakPointRemaining <= 0f || AuthoritativeBossPhase < 2 || IsNowhere(hitOrigin)
            || toAttacker.LengthSquared() < 0.01f)
            return false;
        return Vector3.Dot(Forward, Vector3.Normalize(toAttacker)) >= (AuthoritativeBossPhase >= 3 ? -0.15f : 0.3f);
    }
}
