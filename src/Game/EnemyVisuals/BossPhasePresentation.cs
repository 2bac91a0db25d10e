/*
 * Maps a phase number to a pair of colours; anything below 2, zero and negatives included, counts
 * as the first phase, anything above 2 as the last.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The colours of a boss's three phases.</summary>
public static class BossPhasePresentation
{
    public static Color Primary(int phase) => phase switch
    {
        < 2 => new(1f, 0.2f, 0.5f),
        2 => new(0.72f, 0.24f, 1f),
        _ => new(1f, 0.18f, 0.1f),
    };

    public static Color Secondary(int phase) => phase switch
    {
        < 2 => new(1f, 0.62f, 0.82f),
        2 => new(0.26f, 0.72f, 1f),
        _ => new(1f, 0.68f, 0.16f),
    };
}
