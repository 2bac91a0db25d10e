namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>One material of one renderer of an enemy body, as it looks when nothing happens, and how far it has faded.</summary>
internal sealed class BodySurface
{
    public readonly Renderer Renderer;
    public readonly int Slot;
    public readonly bool IsBossCore;
    public readonly bool IsBossShell;

    /// <summary>Its colours lie in the mesh. Colouring the material can darken them and not whiten them.</summary>
    public readonly bool IsPainted;

    /// <summary>Fades before the rest when the camera comes close.</summary>
    public readonly bool IsPeripheral;

    /// <summary>The body of a Custodian, which fills the picture while it warns.</summary>
    public readonly bool IsWarningBody;

    private readonly Material captured;
    private readonly bool wasEnabled;
    private readonly bool castsShadow;

    public float WarningVisibility = 1f;
    public float PeripheralVisibility = 1f;
    public float NearFadeStart;
    private bool isSwitchedOff;

    public BodySurface(Renderer renderer, int slot, bool isBossCore, bool isBossShell, bool isPeripheral)
    {
        (Renderer, Slot, IsBossCore, IsBossShell, IsPeripheral) = (renderer, slot, isBossCore, isBossShell, isPeripheral);
        IsPainted = renderer is MeshRenderer { Mesh.Colors.Length: > 0 };
        IsWarningBody = renderer is SkinnedMeshRenderer && renderer.Name == "Demon";
        captured = Material;
        wasEnabled = renderer.Enabled;
        castsShadow = renderer.CastsShadow;
        Remember();
    }

    public Color BaseColor { get; private set; }
    public Color BaseEmission { get; private set; }
    public float BaseRim { get; private set; }
    public bool IsFirstSlot => Slot == 0;

    /// <summary>The values that only this body wears.</summary>
    public ref MaterialValues Values => ref Renderer.SlotOverrides(Slot);

    public bool CanOcclude => Renderer.Exists() && (Renderer.Enabled || isSwitchedOff) && Renderer.Owner.IsActive;

    /// <summary>Effects lay their values over the material and leave it as it is.</summary>
    public bool KeepsMaterial => Material == captured;

    private Material Material => Renderer.SharedMaterials[Slot] ?? Material.Default;

    public bool Has(MaterialProperty property) => Material.Has(property);

    /// <summary>Takes the material as it is now for the resting look.</summary>
    public void Remember()
    {
        ref readonly var values = ref Material.Values;
        BaseColor = values.Color;
        BaseEmission = Material.Glows ? values.Emission : Color.Black;
        BaseRim = values.RimStrength;
    }

    /// <summary>If the surface shines, as claws, eyes and cracks do, it shines in another colour from now on, as brightly as before.</summary>
    public void RecolorGlow(Color color)
    {
        var brightness = MathF.Max(BaseEmission.R, MathF.Max(BaseEmission.G, BaseEmission.B));
        if (brightness <= 0f)
            return;
        BaseEmission = (color * brightness).WithAlpha(BaseEmission.A);
        BaseColor = Color.Black; // the mesh is painted in the old colour
    }

    /// <summary>Fades by leaving out pixels, and gives up the shadow.</summary>
    public void Fade(float shown, bool isWhole)
    {
        Values.OcclusionFade = shown;
        Renderer.CastsShadow = castsShadow && isWhole;
    }

    /// <summary>For what cannot fade.</summary>
    public void Switch(bool isShown)
    {
        if (isShown && isSwitchedOff)
            Renderer.Enabled = wasEnabled;
        else if (!isShown && wasEnabled && Renderer.Enabled)
            Renderer.Enabled = false;
        else
            return;
        isSwitchedOff = !isShown;
    }

    public void Restore()
    {
        if (!Renderer.Exists())
            return;
        Switch(isShown: true);
        WarningVisibility = PeripheralVisibility = 1f;
        NearFadeStart = 0f;
        if (!Has(MaterialProperty.OcclusionFade))
            return;
        Fade(1f, isWhole: true);
        if (Has(MaterialProperty.NearCameraFadeStart))
            Values.NearCameraFadeStart = 0f;
    }
}
