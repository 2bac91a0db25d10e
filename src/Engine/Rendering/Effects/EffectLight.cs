namespace Tarnu.Engine;

/// <summary>How the materials of lines, trails and particles become light.</summary>
internal static class EffectLight
{
    /// <summary>A glowing material gives its light in its own colour, times this.</summary>
    public static float IntensityOf(in MaterialValues values) => Peak(values.Emission) / MathF.Max(Peak(values.Color), 0.01f);

    /// <summary>A colour as linear light, some times as strong.</summary>
    public static Color Of(Color color, float strength, float fade)
        => (color.ToLinear() * strength).WithAlpha(Maths.Clamp01(color.A * fade));

    private static float Peak(Color color) => MathF.Max(color.R, MathF.Max(color.G, color.B));
}
