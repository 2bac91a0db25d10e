namespace Tarnu.Engine;

/// <summary>The colours along a line or trail, and the light its material adds to them.</summary>
internal struct LineColors()
{
    private Color start = Color.White;
    private Color end = Color.White;
    private bool areSet;

    public Color Start { readonly get => start; set => (start, areSet) = (value, true); }
    public Color End { readonly get => end; set => (end, areSet) = (value, true); }

    public readonly void Apply(Renderer renderer, ref LineStyle style)
    {
        renderer.Resolve(0, renderer.SharedMaterial ?? Material.Default, out var values);
        var intensity = IntensityOf(values);
        var light = 1f + intensity * 0.6f;
        style.Start = Light(areSet ? start : values.Color, light, values.OcclusionFade);
        style.End = Light(areSet ? end : values.Color, light, values.OcclusionFade);
        style.Glow = Maths.Clamp01(intensity) * 0.5f;
    }

    /// <summary>The light of a particle effect: more than a line's, because its pieces are small and short-lived.</summary>
    public static Color LightOf(in MaterialValues values) => Light(values.Color, 1f + IntensityOf(values), values.OcclusionFade);

    /// <summary>A glowing material gives its light in its own colour, times this.</summary>
    private static float IntensityOf(in MaterialValues values) => Peak(values.Emission) / MathF.Max(Peak(values.Color), 0.01f);

    private static float Peak(Color color) => MathF.Max(color.R, MathF.Max(color.G, color.B));

    private static Color Light(Color color, float light, float fade)
    {
        var linear = color.ToLinear();
        return new(linear.R * light, linear.G * light, linear.B * light, Maths.Clamp01(color.A * fade));
    }
}
