namespace Pellwicks.Tovrin.World;

/// <summary>
/// Gives renderers their look. Almost everything that the game shows is built from simple shapes and coloured here; what a part
/// is made of is told by the name of its object: see <see cref="SurfaceLook"/>.
/// </summary>
public static class RuntimeMaterials
{
    private const float GlowSmoothness = 0.72f;
    private const float GlowRim = 0.3f;

    public static void ApplyTint(Renderer? renderer, Color color) => Tint(renderer, color, MaterialTemplates.MobileTint);

    /// <param name="intensity">Times the colour; above 1 it blooms.</param>
    public static void ApplyGlow(Renderer? renderer, Color color, float intensity)
    {
        ApplyTint(renderer, color);
        Glow(renderer, color, intensity);
    }

    /// <summary>The outlined look of enemy parts. Lines and trails have no outline and stay with the plain tint.</summary>
    public static void ApplyCharacterTint(Renderer? renderer, Color color)
        => Tint(renderer, color,
            renderer is LineRenderer or TrailRenderer ? MaterialTemplates.MobileTint : MaterialTemplates.EnemyToonPart);

    /// <inheritdoc cref="ApplyGlow"/>
    public static void ApplyCharacterGlow(Renderer? renderer, Color color, float intensity)
    {
        ApplyCharacterTint(renderer, color);
        Glow(renderer, color, intensity);
    }

    public static void ApplyContactShadow(Renderer? renderer)
    {
        if (renderer.Exists())
            renderer.SharedMaterial = MaterialTemplates.ContactShadow;
    }

    private static void Tint(Renderer? renderer, Color color, Material template)
    {
        if (!renderer.Exists())
            return;
        if (renderer.SharedMaterial?.Shader != template.Shader)
            renderer.Material = new(template);

        var material = renderer.Material; // keeps the settings of a material that is already of this kind
        material.Values.Color = color;
        SurfaceLook.Of(renderer.Name).ApplyTo(material, renderer.App.IsMobile);
    }

    private static void Glow(Renderer? renderer, Color color, float intensity)
    {
        if (!renderer.Exists() || !renderer.Material.Has(MaterialProperty.Emission))
            return;

        var material = renderer.Material;
        material.Glows = true;
        material.Values.Emission = color * MathF.Max(intensity, 0f);
        material.Values.Smoothness = GlowSmoothness;
        material.Values.RimStrength = GlowRim;
        if (material.Has(MaterialProperty.OutlineWidth))
        {
            material.Values.OutlineWidth = 0f;
            material.DrawsOutline = false;
        }
    }
}
