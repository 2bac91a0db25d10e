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
        // A glowing material gives its light in its own colour, times an intensity. Only the intensity is new here.
        var intensity = Peak(values.Emission) / MathF.Max(Peak(values.Color), 0.01f);
        var light = 1f + intensity * 0.6f;
        style.Start = Light(areSet ? start : values.Color, light, values.OcclusionFade);
        style.End = Light(areSet ? end : values.Color, light, values.OcclusionFade);
        style.Glow = Maths.Clamp01(intensity) * 0.5f;
    }

    private static float Peak(Color color) => MathF.Max(color.R, MathF.Max(color.G, color.B));

    private static Color Light(Color color, float light, float fade)
    {
        var linear = color.ToLinear();
        return new(linear.R * light, linear.G * light, linear.B * light, Maths.Clamp01(color.A * fade));
    }
}
