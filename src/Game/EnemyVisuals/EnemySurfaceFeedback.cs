/*
 * Maps a surface type to the colour and the sound cue of a hit through two stateless lookups.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>What hitting a surface looks and sounds like.</summary>
public static class EnemySurfaceFeedback
{
    /// <summary>
    /// A type without an entry falls back to white.
    /// </summary>
    public static Color Primary(EnemySurfaceType surface) => surface switch
    {
        EnemySurfaceType.Flesh => new(1f, 0.22f, 0.48f),
        EnemySurfaceType.Armor => new(1f, 0.68f, 0.2f),
        EnemySurfaceType.Stone => new(0.72f, 0.64f, 0.56f),
        EnemySurfaceType.Rift => new(0.68f, 0.3f, 1f),
        EnemySurfaceType.Shield => new(0.2f, 0.82f, 1f),
        _ => Color.White,
    };

    /// <summary>
    /// Keep its cases in step with Primary; an unlisted type gets the general EnemyHit cue instead
    /// of failing.
    /// </summary>
    public static CombatCue Cue(EnemySurfaceType surface) => surface switch
    {
        EnemySurfaceType.Flesh => CombatCue.EnemyHitFlesh,
        EnemySurfaceType.Armor => CombatCue.EnemyHitArmor,
        EnemySurfaceType.Stone => CombatCue.EnemyHitStone,
        EnemySurfaceType.Rift => CombatCue.EnemyHitRift,
        EnemySurfaceType.Shield => CombatCue.EnemyHitShield,
        _ => CombatCue.EnemyHit,
    };
}
