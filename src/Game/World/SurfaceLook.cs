using System.Buffers;

namespace Pellwicks.Tovrin.World;

/// <summary>How a surface is shaded. The numbers are those that the shaders know.</summary>
public enum SurfaceClass { Plain, Stone, Metal, Rune }

/// <summary>
/// The surface of a part, chosen by words in its name: a "Gate Pillar" is stone and a "Shield Rim" metal without the builder saying so.
/// Phones show less variation and wear.
/// </summary>
public readonly record struct SurfaceLook(
    SurfaceClass Class, float Metallic, float Smoothness, float RimStrength,
    float Variation, float MobileVariation, float Scale, float Wear, float MobileWear)
{
    private static readonly SurfaceLook Rune = new(SurfaceClass.Rune, 0.18f, 0.8f, 0.28f, 0.055f, 0.035f, 3.8f, 0.08f, 0.08f);
    private static readonly SurfaceLook Metal = new(SurfaceClass.Metal, 0.68f, 0.72f, 0.16f, 0.075f, 0.045f, 4.6f, 0.16f, 0.1f);
    public static readonly SurfaceLook Stone = new(SurfaceClass.Stone, 0.025f, 0.2f, 0.09f, 0.09f, 0.055f, 0.72f, 0.075f, 0.045f);
    private static readonly SurfaceLook Cloth = new(SurfaceClass.Plain, 0f, 0.2f, 0.12f, 0f, 0f, 1f, 0f, 0f);
    private static readonly SurfaceLook Plain = new(SurfaceClass.Plain, 0.04f, 0.28f, 0.1f, 0f, 0f, 1f, 0f, 0f);

    // Asked in this order: a "Crystal Pillar" is a rune, and an "Armor Plate" is cloth because of its "arm".
    private static readonly (SearchValues<string> Words, SurfaceLook Look)[] ByName =
    [
        (Words("crystal", "shard", "orb", "eye", "rune", "core", "crest", "prism", "sigil", "beacon", "spire", "seal", "beam", "rift spawn"), Rune),
        (Words("blade", "shield", "guard", "hammer", "visor", "mask", "boss", "inlay", "rim segment", "crown", "lid"), Metal),
        (Words("temple", "stone", "foundation", "floor", "deck", "relief", "shrine", "pillar", "gate", "arch", "ruin", "step",
            "dais", "plinth", "obelisk", "throne", "altar", "sanctum"), Stone),
        (Words("robe", "cloak", "body", "torso", "leg", "arm"), Cloth),
    ];

    public static SurfaceLook Of(string name)
    {
        foreach (var (words, look) in ByName)
            if (name.AsSpan().ContainsAny(words))
                return look;
        return Plain;
    }

    /// <summary>Gives the surface to a material, without any glow.</summary>
    public void ApplyTo(Material material, bool isMobile)
    {
        ref var values = ref material.Values;
        values.Metallic = Metallic;
        values.Smoothness = Smoothness;
        values.RimStrength = RimStrength;
        values.Emission = Color.Black;
        values.SurfaceVariation = isMobile ? MobileVariation : Variation;
        values.SurfaceScale = Scale;
        values.WearStrength = isMobile ? MobileWear : Wear;
        values.SurfaceClass = (float)Class;
    }

    private static SearchValues<string> Words(params string[] words) => SearchValues.Create(words, StringComparison.OrdinalIgnoreCase);
}
