namespace Tarnu.Engine;

/// <summary>An sRGB colour with alpha: 0 to 1, more where light glows.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1f)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => new(R, G, B, alpha);

    /// <summary>Blends all four channels, alpha included.</summary>
    public static Color Lerp(Color from, Color to, float t)
    {
        t = Maths.Clamp01(t);
        return new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t,
            from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
    }

    /// <summary>Moves all four channels toward white, alpha included.</summary>
    public Color Lighten(float t) => Lerp(this, White, t);

    /// <summary>From sRGB to linear, as the shaders convert it.</summary>
    public Color ToLinear() => new(ToLinear(R), ToLinear(G), ToLinear(B), A);

    private static float ToLinear(float shown)
        => shown <= 0.04045f ? MathF.Max(shown, 0f) / 12.92f : MathF.Pow((shown + 0.055f) / 1.055f, 2.4f);

    public static Color operator *(Color color, float factor)
        => new(color.R * factor, color.G * factor, color.B * factor, color.A * factor);

    /// <summary>Adds all four channels, alpha included.</summary>
    public static Color operator +(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static implicit operator Vector4(Color color) => new(color.R, color.G, color.B, color.A);
}
