namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The streak that a swung weapon leaves behind.</summary>
public sealed class WeaponMotionTrail : Component
{
    /// <summary>False when no trail started.</summary>
    public static bool Spawn(CharacterVisual visual, bool rightHand, Color color, float width, float emitDuration,
        CombatVfxPriority priority = CombatVfxPriority.Decorative) => false;
}
