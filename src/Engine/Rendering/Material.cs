namespace Tarnu.Engine;

/// <summary>
/// A shader, its values and how it is drawn. Several renderers may share one; <see cref="Renderer.Material"/> is a
/// renderer's own copy. Nothing here belongs to OpenGL, so materials need no freeing.
/// </summary>
public sealed class Material
{
    /// <summary>What new primitives wear.</summary>
    public static readonly Material Default = new(Shader.Plain) { Name = "Default" };

    /// <summary>Read and written in place: <c>material.Values.Metallic = 0.7f</c>.</summary>
    public MaterialValues Values;

    public Material(Shader shader)
    {
        Shader = shader;
        Name = shader.Name;
        Queue = shader.Queue;
        Values = shader.Defaults;
    }

    public Material(Material source)
    {
        Shader = source.Shader;
        Name = source.Name;
        Queue = source.Queue;
        Values = source.Values;
        Glows = source.Glows;
        DrawsOutline = source.DrawsOutline;
    }

    public string Name { get; set; }
    public Shader Shader { get; }

    /// <summary>One of <see cref="RenderQueue"/>'s numbers, or a number near it.</summary>
    public int Queue { get; set; }

    /// <summary>Whether <see cref="MaterialValues.Emission"/> counts.</summary>
    public bool Glows { get; set; }

    /// <summary>Whether the outline pass is drawn, where the shader has one.</summary>
    public bool DrawsOutline { get; set; } = true;

    /// <summary>Whether the shader knows the value. Writing another does no harm and shows nothing.</summary>
    public bool Has(MaterialProperty property) => (Shader.Properties & property) == property;

    public override string ToString() => Name;
}
