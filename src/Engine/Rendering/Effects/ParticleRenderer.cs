namespace Tarnu.Engine;

/// <summary>
/// A short effect of many pieces: sparks, waves and signs of light. Everything follows from how long it has played, so it can begin at
/// any moment of its life, and a piece costs nothing while it isn't seen.
/// </summary>
public sealed class ParticleRenderer : EffectRenderer
{
    private float reach;
    private uint seed;

    /// <summary>What the effect is made of. Layers can be shared by any number of effects.</summary>
    public ReadOnlyMemory<ParticleLayer> Layers
    {
        get;
        set
        {
            field = value;
            Duration = reach = 0f;
            foreach (var layer in value.Span)
                (Duration, reach) = (MathF.Max(Duration, layer.Duration), MathF.Max(reach, layer.Reach));
        }
    }

    /// <summary>Seconds of game time since it began, times <see cref="Speed"/>.</summary>
    public float Time { get; set; }

    /// <summary>Seconds after which nothing is left, at a speed of 1.</summary>
    public float Duration { get; private set; }

    public float Speed { get; set; } = 1f;

    /// <summary>The share of the pieces that is shown, 0 to 1.</summary>
    public float Density { get; set; } = 1f;

    public bool IsPlaying { get; private set; }

    public override Bounds Bounds => new(Position, new(reach * 2f * LargestScale));

    private float LargestScale
    {
        get
        {
            var scale = Vector3.Abs(Owner.Scale);
            return MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        }
    }

    /// <summary>Plays from the start, or from a later moment, each time with other chances.</summary>
    public void Play(float from = 0f)
    {
        (Time, IsPlaying) = (from, true);
        seed += 0x9E3779B9u;
    }

    public void Stop() => IsPlaying = false;

    protected internal override void Created() => seed = (uint)Owner.Id * 747796405u;

    protected internal override void Step(float dt)
    {
        if (!IsPlaying)
            return;
        Time += dt * Speed;
        IsPlaying = Time < Duration;
    }

    public override void Write(EffectMesh mesh, in EffectView view)
    {
        if (!IsPlaying)
            return;
        Resolve(0, SharedMaterial ?? Material.Default, out var values);
        var light = EffectLight.Of(values.Color, 1f + EffectLight.IntensityOf(values), values.OcclusionFade);
        var moment = new ParticleMoment(Time, seed, Density, Owner.World, Owner.Scale.X, light);
        foreach (var layer in Layers.Span)
            if (Time >= layer.Delay && Time < layer.Duration)
                layer.Write(mesh, view, moment);
    }
}
