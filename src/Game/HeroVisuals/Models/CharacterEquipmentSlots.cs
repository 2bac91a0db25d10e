namespace Pellwicks.Tovrin.HeroVisuals;

public enum CharacterEquipmentSlotType { Mask, LeftWeapon, RightWeapon, BackOrnament }

/// <summary>Hangs masks, weapons and back ornaments that are models of their own on a hero's model.</summary>
public sealed class CharacterEquipmentSlots : Component
{
    private static readonly string[] EmbeddedNames = ["Mask", "Visor", "Blade", "Shield", "Staff", "Orb", "Crest", "Focus"];

    private readonly List<SpawnedEquipment> spawned = [];
    private bool hasAllSlots;

    private readonly record struct SpawnedEquipment(CharacterEquipmentSlotType Type, CharacterEquipmentItem Item);

    /// <summary>Pieces that are built into the hero's model.</summary>
    public int EmbeddedEquipmentCount { get; private set; }

    public int ExternalEquipmentCount => spawned.Count;
    public bool UsesExternalEquipment => spawned.Count > 0;

    /// <summary>The hero has every slot, and wears something, its own or the model's.</summary>
    public bool ContractReady => hasAllSlots && (UsesExternalEquipment || EmbeddedEquipmentCount > 1);

    public void Configure(HeroRoleDefinition role, CharacterModelProfile profile)
    {
        ClearSpawned();
        EmbeddedEquipmentCount = CountEmbeddedEquipment(Owner);
        hasAllSlots = profile.LeftHandSocket.Exists() && profile.RightHandSocket.Exists();
        TryLoad(role, CharacterEquipmentSlotType.Mask, EnsureSlot("Mask Equipment Slot", profile.HeadAnchor));
        TryLoad(role, CharacterEquipmentSlotType.LeftWeapon, EnsureSlot("Left Weapon Equipment Slot", profile.LeftHandSocket));
        TryLoad(role, CharacterEquipmentSlotType.RightWeapon, EnsureSlot("Right Weapon Equipment Slot", profile.RightHandSocket));
        TryLoad(role, CharacterEquipmentSlotType.BackOrnament, EnsureSlot("Back Ornament Equipment Slot", profile.CenterVfxAnchor));
        profile.AssignWeaponTips(TipOf(CharacterEquipmentSlotType.LeftWeapon) ?? profile.LeftWeaponTip,
            TipOf(CharacterEquipmentSlotType.RightWeapon) ?? profile.RightWeaponTip);
        RegisterExternalRenderersWithLods();

        SceneObject? TipOf(CharacterEquipmentSlotType type) => spawned.Find(piece => piece.Type == type).Item?.WeaponTip;
    }

    public void ClearSpawned()
    {
        foreach (var piece in spawned)
            if (piece.Item.Exists())
                piece.Item.Owner.Destroy();
        spawned.Clear();
    }

    private SceneObject? EnsureSlot(string name, SceneObject? parent) => parent.Exists() ? parent.Find(name) ?? Scene.Create(name, parent) : null;

    private void TryLoad(HeroRoleDefinition role, CharacterEquipmentSlotType type, SceneObject? slot)
    {
        if (slot == null || CharacterEquipmentItem.LoadModel(App.Assets, role, type) is not { } model)
            return;
        var item = model.Create(Scene, $"{role.DisplayName} {type} (Replaceable)", slot).Add<CharacterEquipmentItem>();
        item.Read(model);
        spawned.Add(new(type, item));
    }

    /// <summary>From the greatest distance only weapons are still seen.</summary>
    private void RegisterExternalRenderersWithLods()
    {
        if (Owner.GetInChildren<DetailLevels>(includeInactive: true) is not { } details)
            return;
        foreach (var (type, item) in spawned)
        {
            var isSeenFromAfar = type is CharacterEquipmentSlotType.LeftWeapon or CharacterEquipmentSlotType.RightWeapon && item.VisibleInDistantLod;
            var renderers = new List<MeshRenderer>();
            item.Owner.GetInChildren(renderers, includeInactive: true);
            for (var level = 0; level < details.Levels.Count - (isSeenFromAfar ? 0 : 1); level++)
                foreach (var renderer in renderers)
                    details.Include(level, renderer);
        }
    }

    private static int CountEmbeddedEquipment(SceneObject part)
    {
        var count = part.Get<Renderer>() != null
            && Array.Exists(EmbeddedNames, name => part.Name.Contains(name, StringComparison.OrdinalIgnoreCase)) ? 1 : 0;
        foreach (var child in part.Children)
            count += CountEmbeddedEquipment(child);
        return count;
    }
}
