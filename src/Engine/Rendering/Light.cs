namespace Tarnu.Engine;

public enum LightKind { Directional, Point, Spot }

public enum ShadowKind { None, Hard, Soft }

/// <summary>A lamp. It shines along its object's z axis, or to all sides.</summary>
public sealed class Light : Component
{
    public LightKind Kind { get; set; } = LightKind.Point;
    public Color Color { get; set; } = Color.White;
    public float Intensity { get; set; } = 1f;

    /// <summary>Metres that a point or spot light reaches.</summary>
    public float Range { get; set; } = 10f;

    /// <summary>The full angle of a spot light's cone, in degrees.</summary>
    public float SpotAngle { get; set; } = 30f;

    /// <summary>The angle up to which a spot light's cone is full, in degrees.</summary>
    public float InnerSpotAngle { get; set; } = 22f;

    /// <summary>Layers that are lit, one bit for each.</summary>
    public int Layers { get; set; } = -1;

    /// <summary>Decorative: machines without a graphics card leave it out.</summary>
    public bool IsOrnament { get; set; }

    /// <summary>Only the strongest directional light of the game's view throws shadows.</summary>
    public ShadowKind Shadows { get; set; }

    /// <summary>How dark shadows are, 0 to 1.</summary>
    public float ShadowStrength { get; set; } = 1f;
}
