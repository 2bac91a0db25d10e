namespace Tarnu.Engine;

/// <summary>Whatever a camera can see: meshes, lines, trails, particles. Holds the materials and the values laid over them.</summary>
public abstract class Renderer : Component
{
    /// <summary>
    /// Values that win over those of every material, for this renderer alone. Read and written in place, every frame if need be:
    /// <c>renderer.Overrides.Color = color</c>.
    /// </summary>
    public MaterialValues Overrides;

    private Material?[] materials = [null];
    private MaterialValues[]? slotOverrides;
    private uint own; // one bit for each slot whose material nobody else uses

    public bool CastsShadow { get; set; } = true;
    public bool ReceivesShadow { get; set; } = true;

    /// <summary>Among transparent renderers of one queue the higher number is drawn later.</summary>
    public int SortingOrder { get; set; }

    /// <summary>The box around everything drawn, in the world, right at once after a move.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>The material of the first slot, which others may wear too.</summary>
    public Material? SharedMaterial
    {
        get => materials[0];
        set => SetMaterial(0, value);
    }

    /// <summary>The first slot's own material. The first request copies the shared one; without any it is a plain one.</summary>
    public Material Material
    {
        get => OwnMaterial(0);
        set
        {
            SetMaterial(0, value);
            own |= 1;
        }
    }

    /// <summary>One material for each slot of the mesh.</summary>
    public ReadOnlySpan<Material?> SharedMaterials
    {
        get => materials;
        set
        {
            materials = value.Length == 0 ? [null] : value.ToArray();
            own = 0;
            if (slotOverrides != null)
                Array.Resize(ref slotOverrides, materials.Length);
        }
    }

    public void SetMaterial(int slot, Material? material)
    {
        materials[slot] = material;
        own &= ~(1u << slot);
    }

    public Material OwnMaterial(int slot)
    {
        if ((own & (1u << slot)) == 0)
        {
            materials[slot] = new(materials[slot] ?? Material.Default);
            own |= 1u << slot;
        }

        return materials[slot]!;
    }

    /// <summary>Values that win over <see cref="Overrides"/> in one slot. Read and written in place.</summary>
    public ref MaterialValues SlotOverrides(int slot) => ref (slotOverrides ??= new MaterialValues[materials.Length])[slot];

    /// <summary>The values that the slot is drawn with.</summary>
    internal void Resolve(int slot, Material material, out MaterialValues values)
    {
        values = material.Values;
        values.Lay(in Overrides);
        if (slotOverrides != null)
            values.Lay(in slotOverrides[slot]);
        if (!material.Glows)
            values.Emission = default;
    }
}
