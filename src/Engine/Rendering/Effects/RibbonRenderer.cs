namespace Tarnu.Engine;

/// <summary>Shows a row of points as a ribbon that always turns its broad side to the viewer.</summary>
public abstract class RibbonRenderer : EffectRenderer
{
    private Color start = Color.White, end = Color.White;
    private bool hasColors;

    /// <summary>How it looks from edge to edge: a plain line, a glow, a streak or an inked line.</summary>
    public EffectShape Shape { get; set; }

    /// <summary>The width along the ribbon, from 0 at its start to 1 at its end.</summary>
    public Curve Width { get; set; } = Curve.One;

    /// <summary>Metres, times <see cref="Width"/>.</summary>
    public float WidthMultiplier { get; set; } = 1f;

    /// <summary>The colour at the start. A ribbon without colours of its own takes the material's.</summary>
    public Color StartColor { get => start; set => (start, hasColors) = (value, true); }

    /// <inheritdoc cref="StartColor"/>
    public Color EndColor { get => end; set => (end, hasColors) = (value, true); }

    /// <summary>Vertices that round a sharp corner. Without any, corners are pointed.</summary>
    public int CornerVertices { get; set; }

    /// <summary>Vertices that round the ends. Without any, they are cut.</summary>
    public int CapVertices { get; set; }

    /// <param name="points">In the world.</param>
    private protected void Write(EffectMesh mesh, ReadOnlySpan<Vector3> points, in EffectView view, bool isClosed = false)
    {
        Resolve(0, SharedMaterial ?? Material.Default, out var values);
        var intensity = EffectLight.IntensityOf(values);
        var strength = 1f + intensity * 0.6f;
        var style = new LineStyle
        {
            IsClosed = isClosed, Shape = Shape, Width = Width, WidthMultiplier = WidthMultiplier,
            Start = EffectLight.Of(hasColors ? start : values.Color, strength, values.OcclusionFade),
            End = EffectLight.Of(hasColors ? end : values.Color, strength, values.OcclusionFade),
            Glow = Shape switch
            {
                EffectShape.Inked => 0f,
                EffectShape.Glow or EffectShape.Streak => 1f,
                _ => Maths.Clamp01(intensity) * 0.5f,
            },
            CornerVertices = CornerVertices, CapVertices = CapVertices,
        };
        Ribbon.Write(mesh, points, style, view);
    }
}
