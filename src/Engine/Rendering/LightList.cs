using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>The lights of a frame, and which of them reach each body most strongly.</summary>
internal sealed class LightList
{
    public const int Most = 64;
    public const int PerBody = 8;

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

    /// <summary>How many shine from far away on everything. They come first; lamps that stand somewhere follow.</summary>
    public int DistantCount { get; private set; }

    /// <summary>The directional light whose shadows are drawn; it always has the number 0.</summary>
    public Light? Sun { get; private set; }

    /// <param name="view">Lights that reach nothing in it are left out: shaders walk through the others for every pixel.</param>
    /// <param name="ornaments">Whether decorative lights count.</param>
    public void Gather(Scene scene, RenderView view, bool ornaments)
    {
        count = 0;
        Sun = null;
        foreach (var component in scene.Family<Light>())
        {
            var light = (Light)component;
            if (light.IsOn && light.Kind == LightKind.Directional && light.Shadows != ShadowKind.None
                && light.Intensity > (Sun?.Intensity ?? 0f))
                Sun = light;
        }

        if (Sun != null)
            Add(Sun);
        AddAll(areDistant: true);
        DistantCount = count;
        AddAll(areDistant: false);

        void AddAll(bool areDistant)
        {
            foreach (var component in scene.Family<Light>())
            {
                var light = (Light)component;
                if (light.IsOn && light != Sun && count < Most && light.Kind == LightKind.Directional == areDistant
                    && (ornaments || !light.IsOrnament) && Reaches(light, view))
                    Add(light);
            }
        }
    }

    private static bool Reaches(Light light, RenderView view)
        => (light.Layers & view.Layers) != 0
            && (light.Kind == LightKind.Directional || view.Sees(new(light.Position, new(2f * light.Range))));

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
            var outer = MathF.Cos(light.SpotAngle * 0.5f * Maths.DegreesToRadians);
            var inner = MathF.Cos(MathF.Min(light.InnerSpotAngle, light.SpotAngle) * 0.5f * Maths.DegreesToRadians);
            shine.SpotFactor = 1f / MathF.Max(inner - outer, 0.001f);
            shine.SpotOffset = -outer * shine.SpotFactor;
        }

        shines[count] = shine;
        reaches[count++] = new() { Layers = light.Layers, Power = power };
    }

    /// <summary>
    /// The strongest lights that reach a body, a bit for each. Shaders walk through all lights and skip the others: that way they
    /// read the same light for every pixel, which costs a fifth of looking up numbers of their own.
    /// </summary>
    public ulong Choose(in Bounds bounds, int layer)
    {
        var chosen = 0ul;
        for (var i = 0; i < count; i++)
            if (StrengthAt(bounds, layer, i) > 0f)
                chosen |= 1ul << i;

        while (BitOperations.PopCount(chosen) > PerBody)
        {
            var (weakest, least) = (0, float.MaxValue);
            for (var rest = chosen; rest != 0; rest &= rest - 1)
            {
                var i = BitOperations.TrailingZeroCount(rest);
                if (StrengthAt(bounds, layer, i) is var strength && strength < least)
                    (weakest, least) = (i, strength);
            }

            chosen &= ~(1ul << weakest);
        }

        return chosen;
    }

    private float StrengthAt(in Bounds bounds, int layer, int number)
    {
        if ((reaches[number].Layers >> layer & 1) == 0)
            return 0f;
        ref var shine = ref shines[number];
        if (shine.RangeFactor == 0f)
            return reaches[number].Power;
        var away = Vector3.Max(Vector3.Abs(shine.Position - bounds.Center) - bounds.Extents, Vector3.Zero).LengthSquared();
        return away * shine.RangeFactor < 1f ? reaches[number].Power / (away + 1f) : 0f;
    }
}
