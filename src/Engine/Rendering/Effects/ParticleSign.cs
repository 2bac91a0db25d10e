namespace Tarnu.Engine;

/// <summary>A figure of thin lines that light draws into the air: a rune, a shield's honeycomb, a streak.</summary>
public sealed class ParticleSign : ParticleLayer
{
    private readonly Vector3[][] lines;
    private readonly int mostPoints;
    private readonly float farthest;

    /// <param name="lines">In the object's space. A line that ends where it began is closed.</param>
    public ParticleSign(params Vector3[][] lines)
    {
        this.lines = lines;
        mostPoints = lines.Max(line => line.Length);
        farthest = lines.Max(line => line.Max(point => point.Length()));
    }

    /// <summary>Seconds.</summary>
    public float Life { get; init; } = 0.4f;

    /// <summary>The part of its life that it takes to draw the lines. At 0 they are there at once.</summary>
    public float DrawnAt { get; init; }

    /// <summary>Metres at a scale of 1 across the object.</summary>
    public float Width { get; init; } = 0.03f;

    /// <summary>Times <see cref="Width"/>, along each line.</summary>
    public Curve Shape { get; init; } = Curve.One;

    /// <summary>Times the figure, over its life.</summary>
    public Curve Growth { get; init; } = Curve.One;

    public Curve Fade { get; init; } = new((0f, 1f), (0.6f, 0.8f), (1f, 0f));

    /// <summary>Degrees about the z axis over its life.</summary>
    public float Turn { get; init; }

    public override float Duration => Life;
    public override float Reach => farthest * MathF.Max(Growth.At(0f), MathF.Max(Growth.At(0.5f), Growth.At(1f))) + Width;

    internal override void Write(EffectMesh mesh, in EffectView view, in ParticleMoment moment)
    {
        var t = moment.Time / Life;
        var share = DrawnAt > 0f ? MathF.Min(t / DrawnAt, 1f) : 1f;
        var light = LightAt(moment, Fade.At(t));
        var style = new LineStyle
        {
            Width = Shape, WidthMultiplier = Width * moment.Size, Start = light, End = light, Glow = Glow,
        };
        var placement = Matrix4x4.CreateScale(Growth.At(t)) * Matrix4x4.CreateRotationZ(Turn * t * Maths.DegreesToRadians) * moment.World;
        Span<Vector3> drawn = stackalloc Vector3[mostPoints];
        foreach (var line in lines)
        {
            var length = (line.Length - 1) * share;
            var whole = (int)length;
            var count = whole + (whole < line.Length - 1 ? 2 : 1);
            for (var i = 0; i < count; i++)
                drawn[i] = Vector3.Transform(i <= whole ? line[i] : Vector3.Lerp(line[whole], line[i], length - whole), placement);

            style.IsClosed = share >= 1f && line.Length > 3 && line[0] == line[^1];
            Ribbon.Write(mesh, drawn[..(style.IsClosed ? count - 1 : count)], style, view);
        }
    }

    /// <summary>A closed polygon or circle in the x-y plane.</summary>
    /// <param name="degrees">Where the first corner lies, from the x axis toward the y axis.</param>
    public static Vector3[] Polygon(int corners, float radius, float degrees = 90f, Vector2 middle = default, int stride = 1)
    {
        var line = new Vector3[corners + 1];
        for (var i = 0; i <= corners; i++)
        {
            var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians + MathF.Tau * (i % corners) * stride / corners);
            line[i] = new(middle.X + cos * radius, middle.Y + sin * radius, 0f);
        }

        return line;
    }
}
