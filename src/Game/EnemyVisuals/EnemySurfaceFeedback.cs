namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>What hitting a surface looks and sounds like.</summary>
public static class EnemySurfaceFeedback
{
    public static Color Primary(EnemySurfaceType surface) => Color.White;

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
