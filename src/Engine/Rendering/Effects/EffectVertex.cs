using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>How the picture inside a piece of an effect is formed. The effect shader knows the same numbers.</summary>
public enum EffectShape
{
    /// <summary>Full in the middle, ending at |u| = 1 within one pixel.</summary>
    Line,

    /// <summary>A glow that fades from the middle of the square to its rim.</summary>
    Glow,

    /// <summary>A disc with a sharp rim.</summary>
    Disc,

    /// <summary>A thin circle.</summary>
    Ring,

    /// <summary>A cloud with ragged edges.</summary>
    Smoke,

    /// <summary>A four-pointed star.</summary>
    Spark,

    /// <summary>A band that swells from nothing at u = 0 to a sharp bright edge at u = 1.</summary>
    Wave,

    /// <summary>The sweep of a blade: streaks of colour from u = 0 on, and a white core before u = 1.</summary>
    Blade,

    /// <summary>A line of light that frays and fades from its head at v = 1 to its tail at v = 0.</summary>
    Streak,

    /// <summary>A line that keeps its hue and has a dark edge, so that it can be read in front of anything bright.</summary>
    Inked,
}

/// <summary>
/// The one vertex that lines, trails and particles share. Colours are multiplied by their alpha already, so that
/// glowing and covering pieces mix in one draw: a glowing piece covers nothing because its alpha stays 0.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct EffectVertex
{
    public Vector3 Position;

    /// <summary>The place in the piece, -1 to 1 from edge to edge.</summary>
    public Half U, V;

    /// <summary>Pixels from the middle to the edge.</summary>
    public Half Pixels;

    public Half Shape;

    public Half R, G, B, A;

    /// <param name="color">Linear light, not yet multiplied by alpha.</param>
    /// <param name="glow">How much it adds light instead of covering what lies behind: 0 to 1.</param>
    public void SetColor(Color color, float glow)
    {
        R = (Half)(color.R * color.A);
        G = (Half)(color.G * color.A);
        B = (Half)(color.B * color.A);
        A = (Half)(color.A * (1f - glow));
    }
}
