namespace Pellwicks.Tovrin.CombatFx;

/// <summary>How many effects a machine can carry, and how rich they are.</summary>
public static class CombatVfxQuality
{
    private const int DesktopFrom = 3; // of the graphics quality levels

    /// <param name="MaxActiveEffects">Live effects that a critical request may use up.</param>
    /// <param name="ReservedCriticalEffects">Kept free of standard and decorative requests.</param>
    /// <param name="ReservedStandardEffects">Kept free of decorative requests as well.</param>
    /// <param name="BurstDensity">Times the sparks of a burst.</param>
    /// <param name="LifetimeScale">Times the life of an effect.</param>
    /// <param name="ImpactScale">Times the size of impacts, shards and trails.</param>
    /// <param name="SecondaryRings">Rings get a second, inner ring.</param>
    public readonly record struct Profile(int MaxActiveEffects, int ReservedCriticalEffects,
        int ReservedStandardEffects, float BurstDensity, float LifetimeScale, float ImpactScale, bool SecondaryRings);

    public static Profile Mobile { get; } = new(30, 8, 5, 0.65f, 0.72f, 0.86f, false);
    public static Profile Desktop { get; } = new(96, 14, 8, 1.45f, 1.08f, 1.08f, true);

    /// <summary>The profile in force right now; a change of the graphics quality shows with the next effect.</summary>
    public static Profile Active => IsLight ? Mobile : Desktop;

    /// <summary>Phones, and computers that are set to a low quality, show fewer and shorter effects.</summary>
    public static bool IsLight => App.Current.IsMobile || App.Current.Graphics.QualityLevel < DesktopFrom;
}
