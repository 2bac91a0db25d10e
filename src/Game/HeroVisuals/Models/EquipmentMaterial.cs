using System.Text.Json;

namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>The file of a material for pieces that the game itself adds to a hero's model.</summary>
/// <param name="Color">Red, green and blue.</param>
public sealed record EquipmentMaterial(float[] Color, float Metallic, float Smoothness)
{
    /// <summary>Reads a material of assets/Models; null when there is none.</summary>
    public static Material? Load(Assets assets, string path) => assets.Load($"Models/{path}", static file =>
    {
        var read = JsonSerializer.Deserialize<EquipmentMaterial>(File.ReadAllText(file), JsonSerializerOptions.Web)!;
        var material = new Material(Shader.Toon) { Name = Path.GetFileNameWithoutExtension(file) };
        material.Values.Color = new(read.Color[0], read.Color[1], read.Color[2]);
        (material.Values.Metallic, material.Values.Smoothness) = (read.Metallic, read.Smoothness);
        return material;
    });
}
