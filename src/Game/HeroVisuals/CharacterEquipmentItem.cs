namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What the author of a piece of equipment says about it.</summary>
public sealed class CharacterEquipmentItem : Component
{
    /// <summary>The authored tip, or the part that is named one.</summary>
    public SceneObject? WeaponTip { get; set; }

    public bool VisibleInDistantLod { get; set; } = true;
}
