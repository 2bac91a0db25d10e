using System.Text.Json;

namespace Tarnu.Engine;

/// <summary>
/// The post-processing of the picture: bloom, exposure and colour grading. Read from a small file
/// in assets/Rendering. The values that stand here leave a picture plain.
/// </summary>
public sealed record PostProfile
{
    private static readonly JsonSerializerOptions Json = new()
    {
        PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
    };

    /// <summary>Stops of exposure: one more doubles the light.</summary>
    public float Exposure { get; init; }

    /// <summary>The strength of the glow around bright pixels.</summary>
    public float Bloom { get; init; }

    /// <summary>The brightness from which a pixel blooms.</summary>
    public float BloomThreshold { get; init; } = 1f;

    /// <summary>How far the bloom spreads, 0 to 1.</summary>
    public float BloomScatter { get; init; } = 0.65f;

    public float Contrast { get; init; } = 1f;
    public float Saturation { get; init; } = 1f;

    /// <summary>Red, green and blue that tint the dark parts, as display values added to them.</summary>
    public float[] Shadows { get; init; } = [0f, 0f, 0f];

    /// <summary>Red, green and blue that multiply the bright parts.</summary>
    public float[] Highlights { get; init; } = [1f, 1f, 1f];

    /// <summary>How dark the corners are, 0 to 1.</summary>
    public float Vignette { get; init; }

    /// <summary>Reads a profile of the game's assets; null when there is none.</summary>
    public static PostProfile? Load(Assets assets, string path) => assets.Load(path, Read);

    private static PostProfile Read(string file)
    {
        var profile = JsonSerializer.Deserialize<PostProfile>(File.ReadAllText(file), Json) ?? throw new InvalidDataException("It is empty.");
        return profile.Shadows.Length == 3 && profile.Highlights.Length == 3
            ? profile
            : throw new InvalidDataException("Shadows and Highlights take three numbers each.");
    }
}
