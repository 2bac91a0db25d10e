using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>The lights of a frame, and which of them each body feels most.</summary>
internal sealed class LightList
{
    public const int Most = 64;
    public const int PerBody = 8;
    public const ulong None = ulong.MaxValue;

    /// <summary>As the shaders read it.</summary>
    [StructLayout(LayoutKind.Sequential)]
    public struct Shine
    {
        public Vector3 Position;
        public float RangeFactor; // 1 / range², or 0 for light from everywhere
        public Vector3 Color;
        public float SpotFactor;
        public Vector3 Direction; // toward the light
        public float SpotOffset;
    }

    private struct Reach
    {
        public int Layers;
        public float Power;
    }

    private readonly Shine[] shines = new Shine[Most];
    private readonly Reach[] reaches = new Reach[Most];
    private int count;

    public ReadOnlySpan<Shine> Shines => shines.AsSpan(0, count);

    /// <summary>The directional light whose shadows are drawn; it always has the number 0.</summary>
    public Light? Sun { get; private set; }

    public void Gather(Scene scene)
    {
        count = 0;
        Sun = null;
        var lights = scene.Family<Light>();
        foreach (var component in lights)
        {
            var light = (Light)component;
            if (light.IsOn && light.Kind == LightKind.Directional && light.Shadows != ShadowKind.None
                && light.Intensity > (Sun?.Intensity ?? 0f))
                Sun = light;
        }

        if (Sun != null)
            Add(Sun);
        foreach (var component in lights)
            if (component.IsOn && component != Sun && count < Most)
                Add((Light)component);
    }

    private void Add(Light light)
    {
        var color = light.Color.ToLinear();
        var shine = new Shine { Color = new Vector3(color.R, color.G, color.B) * light.Intensity };
        var power = MathF.Max(shine.Color.X, MathF.Max(shine.Color.Y, shine.Color.Z));
        if (!(power > 0f))
            return;

        shine.Direction = -light.Owner.Forward;
        shine.SpotOffset = 1f;
        if (light.Kind != LightKind.Directional)
        {
            shine.Position = light.Position;
            shine.RangeFactor = 1f / MathF.Max(light.Range * light.Range, 0.0001f);
        }

        if (light.Kind == LightKind.Spot)
        {
            // Full light up to four fifths of the cone, none at its rim.
            var half = light.SpotAngle * 0.5f * Maths.DegreesToRadians;
            var (outer, inner) = (MathF.Cos(half), MathF.Cos(half * 0.8f));
            shine.SpotFactor = 1f / MathF.Max(inner - outer, 0.001f);
            shine.SpotOffset = -outer * shine.SpotFactor;
        }

        shines[count] = shine;
        reaches[count++] = new() { Layers = light.Layers, Power = power };
    }

    /// <summary>The strongest lights that reach a body, a byte for each.</summary>
    public ulong Choose(in Bounds bounds, int layer)
    {
        Span<float> strengths = stackalloc float[PerBody];
        var chosen = None;
        var found = 0;
        for (var i = 0; i < count; i++)
        {
            if ((reaches[i].Layers >> layer & 1) == 0)
                continue;
            ref var shine = ref shines[i];
            var strength = reaches[i].Power;
            if (shine.RangeFactor > 0f)
            {
                var away = Vector3.Max(Vector3.Abs(shine.Position - bounds.Center) - bounds.Extents, Vector3.Zero).LengthSquared();
                if (away * shine.RangeFactor >= 1f)
                    continue;
                strength /= away + 1f;
            }

            var at = found;
            while (at > 0 && strengths[at - 1] < strength)
                at--;
            if (at == PerBody)
                continue;
            for (var j = Math.Min(found, PerBody - 1); j > at; j--)
                strengths[j] = strengths[j - 1];
            strengths[at] = strength;
            found = Math.Min(found + 1, PerBody);

            var shift = at * 8;
            var stronger = (1ul << shift) - 1;
            chosen = chosen & stronger | (ulong)i << shift | (chosen & ~stronger) << 8;
        }

        return chosen;
    }
}
