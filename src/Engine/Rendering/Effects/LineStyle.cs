namespace Tarnu.Engine;

/// <summary>From where a view looks, as far as flat effects need it to turn toward it.</summary>
public readonly record struct EffectView(Vector3 Eye, Vector3 Forward, Vector3 Right, Vector3 Up, float PixelSize)
{
    /// <summary>The direction from a point toward the viewer.</summary>
    public Vector3 Toward(Vector3 point) => (Eye - point).Normalized();

    /// <summary>Metres that one pixel covers at a point.</summary>
    public float PixelAt(Vector3 point) => PixelSize * MathF.Max(Vector3.Dot(point - Eye, Forward), 0.05f);
}

/// <summary>How the points of a line become a ribbon.</summary>
public struct LineStyle
{
    public bool IsClosed;
    public EffectShape Shape;
    public Curve Width;
    public float WidthMultiplier;

    /// <summary>Colours at both ends, as the shader adds them: linear, not yet multiplied by alpha.</summary>
    public Color Start, End;

    /// <summary>How much light the line adds instead of covering what lies behind: 0 to 1.</summary>
    public float Glow;

    /// <summary>Vertices that round a sharp corner or an end. Without any, corners are pointed and ends cut.</summary>
    public int CornerVertices, CapVertices;
}
