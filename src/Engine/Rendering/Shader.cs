namespace Tarnu.Engine;

/// <summary>When a material is drawn. Lower numbers come first; from <see cref="Transparent"/> on, far before near.</summary>
public static class RenderQueue
{
    public const int Solid = 2000;
    public const int Sky = 2500;
    public const int Transparent = 3000;
}

/// <summary>How a surface is drawn: a program, the values it knows, and what they are when nobody sets them.</summary>
public sealed class Shader
{
    /// <summary>The look of scenery and effects: surface classes, glow, rim, relief and wear.</summary>
    public static readonly Shader Tint = new("Tint", Surface, SurfaceDefaults) { HasSurfaces = true };

    /// <summary>What a primitive wears before anybody gives it a look. Drawn like <see cref="Tint"/>.</summary>
    public static readonly Shader Plain = new("Plain", Surface, SurfaceDefaults, program: "Tint") { HasSurfaces = true };

    /// <summary>Stone with a pattern cut into it, whatever its surface class. The shape mode chooses the pattern.</summary>
    public static readonly Shader Masonry = new("Masonry", Surface | MaterialProperty.ShapeMode, SurfaceDefaults, program: "Tint")
    {
        Defines = "MASONRY", FixedSurface = 1,
    };

    /// <summary>Signs that shine in their colour under any light, with a halo for an outline.</summary>
    public static readonly Shader Unlit = new("Unlit", MaterialProperty.Color | MaterialProperty.OutlineWidth,
        new() { Color = Color.White, OutlineWidth = 0.022f, OcclusionFade = 1f }) { HasOutline = true, Defines = "HALO" };

    /// <summary>The look of characters: banded light and an outline.</summary>
    public static readonly Shader Toon = new("Toon",
        Surface | MaterialProperty.OutlineWidth | MaterialProperty.RimPower | MaterialProperty.HighlightCompression
        | MaterialProperty.NearCameraFadeStart,
        SurfaceDefaults with { OutlineWidth = 0.018f, RimPower = 3f }) { HasOutline = true };

    /// <summary>A soft dark round patch under a body.</summary>
    public static readonly Shader ContactShadow = new("ContactShadow", MaterialProperty.Color,
        new() { Color = new(0f, 0f, 0f, 0.55f), OcclusionFade = 1f }) { Queue = RenderQueue.Transparent - 100, Defines = "DECAL" };

    /// <summary>
    /// The ground under an attack that is about to fall. Progress fills it; shape 0 is a circle, 1 a line. Without a boundary contrast
    /// it is no warning but a glowing crack along the mesh.
    /// </summary>
    public static readonly Shader Telegraph = new("Telegraph",
        MaterialProperty.Color | MaterialProperty.Progress | MaterialProperty.ShapeMode | MaterialProperty.Detail
        | MaterialProperty.HazardPattern | MaterialProperty.BoundaryContrast,
        new() { Color = Color.White, Detail = 9f, OcclusionFade = 1f }) { Queue = RenderQueue.Transparent - 50, Defines = "DECAL" };

    /// <summary>The sky around the temple: the picture of this name in assets/Sky.</summary>
    public static readonly Shader Rift = new("Rift", MaterialProperty.None, default) { Queue = RenderQueue.Sky };

    private const MaterialProperty Surface = MaterialProperty.Color | MaterialProperty.Emission | MaterialProperty.Metallic
        | MaterialProperty.Smoothness | MaterialProperty.RimStrength | MaterialProperty.SurfaceClass
        | MaterialProperty.SurfaceVariation | MaterialProperty.SurfaceScale | MaterialProperty.WearStrength
        | MaterialProperty.SurfaceRelief | MaterialProperty.ReliefFrequency | MaterialProperty.OcclusionFade;

    private static MaterialValues SurfaceDefaults => new()
    {
        Color = Color.White, Smoothness = 0.3f, SurfaceScale = 1f, ReliefFrequency = 6f, OcclusionFade = 1f, RimPower = 3f,
    };

    /// <param name="name">Also the name of the file in assets/Shaders, unless <paramref name="program"/> gives another.</param>
    public Shader(string name, MaterialProperty properties, in MaterialValues defaults, string? program = null)
    {
        Name = name;
        Properties = properties;
        Defaults = defaults;
        Program = program ?? name;
    }

    public string Name { get; }
    public MaterialProperty Properties { get; }
    public MaterialValues Defaults { get; }
    public string Program { get; }
    public int Queue { get; init; } = RenderQueue.Solid;
    public bool HasOutline { get; init; }

    /// <summary>Whether each surface class is a program of its own, with SURFACE defined as its number.</summary>
    public bool HasSurfaces { get; init; }

    /// <summary>The surface class of a shader that has only one.</summary>
    public int FixedSurface { get; init; }

    /// <summary>Names that both stages of the program find defined, with spaces between them.</summary>
    public string Defines { get; init; } = "";

    /// <summary>A number given by the graphics system that draws with it.</summary>
    internal int Index { get; set; }

    public override string ToString() => Name;
}
