namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What fills the dark behind a hero on a stage: a soft light, and dust that rises through it.</summary>
internal sealed class StageAir : EffectRenderer
{
    private const int Motes = 18;

    private float radius;

    /// <summary>The colour of the light, as the interface shows it.</summary>
    public Color Color { get; set; }

    /// <summary>0 at rest. At 1 the light is twice as strong.</summary>
    public float Flare { get; set; }

    public override Bounds Bounds => new(Position, new(radius * 2f));

    public static StageAir Add(SceneObject stage, Vector3 place, float radius)
    {
        var air = stage.Scene.Create<StageAir>("Stage Air", stage);
        air.Owner.LocalPosition = place;
        air.radius = radius;
        return air;
    }

    public override void Write(EffectMesh mesh, in EffectView view)
    {
        var light = Color.ToLinear();
        mesh.AddSquare(Position, radius, 0f, EffectShape.Glow, light.WithAlpha(0.11f * (1f + Flare)), glow: 1f, view);
        mesh.AddSquare(Position - view.Up * (radius * 0.35f), radius * 0.6f, 0f, EffectShape.Glow, light.WithAlpha(0.07f * (1f + Flare)),
            glow: 1f, view);
        var time = Clock.UnscaledTime;
        for (var i = 0; i < Motes; i++)
        {
            // Irrational steps spread them evenly, and no two look alike.
            var (across, deep, pace) = (i * 0.618034f % 1f, i * 0.754878f % 1f, i * 0.569840f % 1f);
            var rise = (float)((time * (0.035 + 0.05 * pace) + across * 7.0) % 1.0);
            var sway = MathF.Sin((float)(time * (0.3 + pace) % Math.Tau) + i) * 0.05f;
            var place = Position + new Vector3((across - 0.5f) * 1.5f + sway, rise * 1.5f - 0.75f, deep * 0.9f) * radius;
            var shown = MathF.Sin(MathF.PI * rise);
            mesh.AddSquare(place, 0.014f + 0.022f * pace, 0f, EffectShape.Glow, light.WithAlpha(0.9f * shown), glow: 1f, view);
        }
    }
}
