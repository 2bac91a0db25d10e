namespace Tarnu.Engine;

/// <summary>A band of light around the middle of the object's x-y plane: a shock wave, the arc of a blade, or the field of a shield.</summary>
public sealed class ParticleWave : ParticleLayer
{
    private const float TowardViewer = 0.05f; // metres, so that waves on the floor don't sink into its plates

    /// <summary>Seconds.</summary>
    public float Life { get; init; } = 0.3f;

    /// <summary>Metres from the middle to the bright outer edge, over the life.</summary>
    public Curve Radius { get; init; } = Curve.One;

    /// <summary>The breadth of the band in parts of its radius, over the life. At 1 it fills the middle.</summary>
    public Curve Breadth { get; init; } = new((0f, 0.3f));

    public Curve Fade { get; init; } = new((0f, 1f), (1f, 0f));

    /// <summary>Sides of the band. A few make it a polygon.</summary>
    public int Sides { get; init; } = 48;

    /// <summary>Degrees of the circle. Open bands run out into points.</summary>
    public float Arc { get; init; } = 360f;

    /// <summary>How many equal bands share the circle.</summary>
    public int Copies { get; init; } = 1;

    /// <summary>Where the middle of the first band lies, in degrees from the x axis toward the y axis.</summary>
    public float Angle { get; init; } = 90f;

    /// <summary>Degrees by which the band turns over its life, ever more slowly.</summary>
    public float Turn { get; init; }

    /// <summary>Metres by which each band is drawn back toward the middle, so that a blade's arc runs through what it hits.</summary>
    public float Setback { get; init; }

    public override float Duration => Life;
    public override float Reach => MathF.Max(MathF.Max(Radius.At(0f), Radius.At(0.5f)), Radius.At(1f));

    internal override void Write(EffectMesh mesh, in EffectView view, in ParticleMoment moment)
    {
        var t = moment.Time / Life;
        var radius = Radius.At(t);
        var breadth = Breadth.At(t);
        var turned = Angle + Turn * (1f - (1f - t) * (1f - t));
        for (var copy = 0; copy < Copies; copy++)
            WriteBand(mesh, view, moment, radius, breadth, turned + copy * 360f / Copies, Fade.At(t));
    }

    private void WriteBand(EffectMesh mesh, in EffectView view, in ParticleMoment moment, float radius, float breadth, float angle, float strength)
    {
        var isOpen = Arc < 360f;
        var middle = moment.World.Translation;
        var lift = view.Toward(middle) * TowardViewer;
        var color = LightAt(moment, strength);
        var pixels = MathF.Min(radius * breadth * moment.Size / view.PixelAt(middle), 1000f);
        var vertex = new EffectVertex { Shape = (Half)(float)(isOpen ? EffectShape.Blade : EffectShape.Wave), Pixels = (Half)pixels };
        var (up, right) = MathF.SinCos(angle * Maths.DegreesToRadians);
        var back = new Vector3(right, up, 0f) * Setback;
        var last = -1;
        for (var i = 0; i <= Sides; i++)
        {
            var along = (float)i / Sides;
            var (sin, cos) = MathF.SinCos((angle + (along - 0.5f) * Arc) * Maths.DegreesToRadians);
            // An open band is a crescent: broadest just behind the tip that leads, and running out into a long tail.
            var lead = Turn < 0f ? 1f - along : along;
            var body = isOpen ? MathF.Sin(MathF.Pow(lead, 1.6f) * MathF.PI) : 1f;
            vertex.SetColor(color.WithAlpha(color.A * Maths.Clamp01(body * 4f)), Glow);
            vertex.V = (Half)lead;
            var outer = new Vector3(cos * radius, sin * radius, 0f);
            vertex.Position = Vector3.Transform(outer * (1f - breadth * body) - back, moment.World) + lift;
            vertex.U = default;
            var inside = mesh.Add(vertex);
            vertex.Position = Vector3.Transform(outer - back, moment.World) + lift;
            vertex.U = Half.One;
            mesh.Add(vertex);
            if (last >= 0)
            {
                mesh.Triangle(last, last + 1, inside + 1);
                mesh.Triangle(last, inside + 1, inside);
            }

            last = inside;
        }
    }
}
