namespace Pellwicks.Tovrin.HeroVisuals;

public enum CharacterEquipmentSlotType { Mask, LeftWeapon, RightWeapon, BackOrnament }

/// <summary>Hangs authored equipment on a hero model.</summary>
public sealed class CharacterEquipmentSlots : Component
{
    public int EmbeddedEquipmentCount { get; private set; }
    public int ExternalEquipmentCount => 0;
    public bool UsesExternalEquipment => ExternalEquipmentCount > 0;
    public bool ContractReady => false;

    public void Configure(HeroRoleDefinition role, CharacterModelProfile modelProfile) { }
    public void ClearSpawned() { }
}
