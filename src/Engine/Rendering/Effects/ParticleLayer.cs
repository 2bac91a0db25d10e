namespace Tarnu.Engine;

/// <summary>
/// One kind of pieces in a particle effect. A layer only says how they look at any moment, so it is written once, never changes and is
/// shared by every effect that plays it.
/// </summary>
public abstract class ParticleLayer
{
    /// <summary>Multiplies the colour of the effect.</summary>
    public Color Tint { get; init; } = Color.White;

    /// <summary>How far the colour is moved toward white.</summary>
    public float Whiteness { get; init; }

    /// <summary>Times the light, once it is tinted and whitened.</summary>
    public float Brightness { get; init; } = 1f;

    /// <summary>How much the pieces hide what lies behind them, as dust and cracks do. At 0 they only add light.</summary>
    public float Cover { get; init; }

    /// <summary>The height in the world at which the layer lies flat below its object, its y axis toward where the object looks.</summary>
    public float? Ground { get; init; }

    /// <summary>Seconds from the start of the effect until nothing is left of the layer.</summary>
    public abstract float Duration { get; }

    /// <summary>Metres from the object that the layer covers, at a scale of 1.</summary>
    public abstract float Reach { get; }

    private protected float Glow => 1f - Cover;

    internal abstract void Write(EffectMesh mesh, in EffectView view, in ParticleMoment moment);

    /// <summary>The layer's light at a strength of 0 to 1.</summary>
    private protected Color LightAt(in ParticleMoment moment, float strength)
    {
        var color = Color.Lerp(moment.Light * Tint, new(moment.Peak, moment.Peak, moment.Peak), Whiteness) * Brightness;
        return color.WithAlpha(Maths.Clamp01(moment.Light.A * Tint.A * strength));
    }
}

/// <summary>What the layers of an effect have to know when they are drawn.</summary>
/// <param name="Time">Seconds since the effect began.</param>
/// <param name="Seed">Of the random numbers; each play has another.</param>
/// <param name="Density">The share of the pieces that is shown, 0 to 1.</param>
/// <param name="Size">The scale of the object, for lengths that have no direction.</param>
/// <param name="Light">The colour of the effect, linear, times its strength; alpha is how much of it is seen.</param>
internal readonly record struct ParticleMoment(float Time, uint Seed, float Density, Matrix4x4 World, float Size, Color Light)
{
    public float Peak => MathF.Max(Light.R, MathF.Max(Light.G, Light.B));
}
