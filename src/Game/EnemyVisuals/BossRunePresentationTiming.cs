namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>All that shows how a boss rune ended keeps to the same deadline.</summary>
public static class BossRunePresentationTiming
{
    /// <summary>Seconds after which it would only confuse.</summary>
    public const float MaximumLateAge = 0.5f;
}
