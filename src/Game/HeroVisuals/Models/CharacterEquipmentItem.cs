namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What a piece of equipment says about itself.</summary>
public sealed class CharacterEquipmentItem : Component
{
    private sealed record Notes(string? WeaponTip, bool VisibleInDistantLod = true);

    /// <summary>Unless one is named, the first node that calls itself a weapon tip.</summary>
    public SceneObject? WeaponTip { get => field.Exists() ? field : FindTip(Owner); set; }

    public bool VisibleInDistantLod { get; set; } = true;

    public static Model? LoadModel(Assets assets, HeroRoleDefinition role, CharacterEquipmentSlotType slot)
        => Model.Load<Notes>(assets, $"Characters/Equipment/{role.DisplayName}/{slot}");

    public void Read(Model model)
    {
        if (model.ReadNotes<Notes>() is { } notes)
            (WeaponTip, VisibleInDistantLod) = (notes.WeaponTip == null ? null : Owner.Find(notes.WeaponTip), notes.VisibleInDistantLod);
    }

    private static SceneObject? FindTip(SceneObject part)
    {
        if (part.Name.Contains("Weapon Tip", StringComparison.OrdinalIgnoreCase))
            return part;
        foreach (var child in part.Children)
            if (FindTip(child) is { } tip)
                return tip;
        return null;
    }
}
