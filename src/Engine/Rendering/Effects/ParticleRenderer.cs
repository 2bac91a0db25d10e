namespace Tarnu.Engine;

/// <summary>
/// A short effect of many pieces: sparks, waves and signs of light. Everything follows from how long it has played, so it can begin at
/// any moment of its life, and a piece costs nothing while it isn't seen.
/// </summary>
public sealed class ParticleRenderer : EffectRenderer
{
    private float reach;
    private float? ground; // of the layers that lie on it
    private uint seed;

    /// <summary>What the effect is made of. Layers can be shared by any number of effects.</summary>
    public ReadOnlyMemory<ParticleLayer> Layers
    {
        get;
        set
        {
            field = value;
            Duration = reach = 0f;
            ground = null;
            foreach (var layer in value.Span)
                (Duration, reach, ground) = (MathF.Max(Duration, layer.Duration), MathF.Max(reach, layer.Reach), layer.Ground ?? ground);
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

    public override Bounds Bounds
    {
        get
        {
            var size = new Vector3(reach * 2f * LargestScale);
            var drop = Position.Y - (ground ?? Position.Y);
            return new(Position - Vectors.Up * (drop * 0.5f), size + Vectors.Up * MathF.Abs(drop));
        }
    }

    private float LargestScale
    {
        get
        {
            var scale = Vector3.Abs(Owner.Scale);
            return MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        }
    }

    /// <summary>Plays from the start, or from a later moment, each time with another seed.</summary>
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
            if (Time < layer.Duration)
                layer.Write(mesh, view, layer.Ground is { } height ? moment with { World = LaidFlat(height) } : moment);
    }

    private Matrix4x4 LaidFlat(float height)
        => Matrix4x4.CreateScale(Owner.Scale.X) * Matrix4x4.CreateFromQuaternion(Rotations.Euler(90f, Rotation.ToEuler().Y, 0f))
            * Matrix4x4.CreateTranslation(Position.WithY(height));
}
