namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Hangs masks, weapons and back ornaments that are models of their own on a hero's model.</summary>
public sealed class CharacterEquipmentSlots : Component
{
    private static readonly string[] EmbeddedNames = ["Mask", "Visor", "Blade", "Shield", "Staff", "Orb", "Crest", "Focus"];

    private readonly List<SceneObject> spawned = [];

    /// <summary>Pieces that are built into the hero's model.</summary>
    public int EmbeddedEquipmentCount { get; private set; }

    public int ExternalEquipmentCount => spawned.Count;

    /// <summary>The hero wears something, its own or the model's.</summary>
    public bool ContractReady { get; private set; }

    public void Configure(HeroRoleDefinition role, CharacterModelProfile profile)
    {
        EmbeddedEquipmentCount = CountEmbedded(Owner);
        Load("Mask", "Mask Equipment Slot", profile.HeadAnchor);
        var left = Load("LeftWeapon", "Left Weapon Equipment Slot", profile.LeftHandSocket);
        var right = Load("RightWeapon", "Right Weapon Equipment Slot", profile.RightHandSocket);
        Load("BackOrnament", "Back Ornament Equipment Slot", profile.CenterVfxAnchor);
        profile.LeftWeaponTip = left ?? profile.LeftWeaponTip;
        profile.RightWeaponTip = right ?? profile.RightWeaponTip;
        ContractReady = profile.LeftHandSocket.Exists() && profile.RightHandSocket.Exists() && (spawned.Count > 0 || EmbeddedEquipmentCount > 1);

        // Answers the tip of a weapon that has one.
        SceneObject? Load(string piece, string slotName, SceneObject? holder)
        {
            if (!holder.Exists() || Model.Load(App.Assets, $"Characters/Equipment/{role.DisplayName}/{piece}") is not { } model)
                return null;
            var made = model.Create(Scene, $"{role.DisplayName} {piece} (Replaceable)", Scene.Create(slotName, holder));
            spawned.Add(made);
            return made.Find("Weapon Tip");
        }
    }

    private static int CountEmbedded(SceneObject part)
    {
        var count = part.Get<Renderer>() != null && Array.Exists(EmbeddedNames, name => part.Name.Contains(name, StringComparison.OrdinalIgnoreCase)) ? 1 : 0;
        foreach (var child in part.Children)
            count += CountEmbedded(child);
        return count;
    }
}
