/*
 * Shows a short-lived crack as a flat ribbon mesh that is built anew for each use and then only
 * scaled and recoloured. Play takes an idle fissure from the pool or creates one, places it and
 * starts it at the age given. Step advances the time and calls Show until the duration is over,
 * then switches the object off and returns it to the pool.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>A glowing crack that runs over the ground.</summary>
public sealed class GroundFissureVfx : Component
{
    private const float Lift = 0.07f;
    private const float FullShare = 0.48f; // of its time, before it dies away
    private const float Brightness = 0.92f;
    private const float StartWidth = 0.24f;

    private static readonly PerApp<Stack<GroundFissureVfx>> Pool = new();
    private static readonly Color Ember = new(1f, 0.22f, 0.08f);

    private readonly Mesh ribbon = new("Ground Fissure Ribbon");
    private MeshRenderer surface = null!;
    private Color color;
    private float elapsed, duration, maximumWidth;
    private bool isPlaying;

    /// <param name="presentationAge">Seconds ago that it broke open.</param>
    public static void Play(Vector3 origin, Vector3 direction, float length, float width, Color warningColor,
        float presentationAge)
    {
        var seconds = App.Current.IsMobile ? 0.58f : 0.82f;
        // An age below zero counts as just begun. One past the end returns before a fissure is
        // taken from the pool.
        var age = MathF.Max(presentationAge, 0f);
        if (age >= seconds)
            return;
        if (!Pool.Value.TryTake(out var fissure))
            fissure = App.Current.Scene.Create<GroundFissureVfx>("Ground Fissure Impact");

        fissure.Owner.SetPlacement(origin + Vectors.Up * Lift, Rotations.Look(direction.FlatDirection(Vectors.Forward)));
        fissure.color = Color.Lerp(warningColor, Ember, 0.32f);
        (fissure.elapsed, fissure.duration, fissure.maximumWidth) = (age, seconds, width * 1.18f);
        fissure.BuildRibbon(MathF.Max(length, 0.5f), MathF.Max(width, 0.08f));
        fissure.isPlaying = true;
        fissure.Owner.ActiveSelf = true;
        // Shown at once, so that a reused fissure does not appear with the width and colour its
        // last run ended with.
        fissure.Show();
    }

    /// <summary>
    /// Done once for each object; the renderer and the ribbon stay with it through all its uses.
    /// </summary>
    protected override void Created()
    {
        surface = Add<MeshRenderer>();
        surface.Mesh = ribbon;
        surface.SharedMaterial = MaterialTemplates.Telegraph;
        surface.CastsShadow = surface.ReceivesShadow = false;
        surface.Overrides.ShapeMode = 1f;
        surface.Overrides.Detail = App.IsMobile ? 6f : 10f;
    }

    protected override void Step(float dt)
    {
        if (!isPlaying)
            return;
        elapsed += dt;
        if (elapsed < duration)
        {
            Show();
            return;
        }

        isPlaying = false;
        Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }

    /// <summary>It tears open quickly, glows, and goes out.</summary>
    private void Show()
    {
        surface.Overrides.Progress = Maths.Clamp01(elapsed / 0.18f);
        surface.Overrides.Color = color.WithAlpha(Brightness * Maths.FadeOut(elapsed / duration, from: FullShare));
        // A quarter of a sine wave, fast at first and slowing: after 0.11 seconds the crack has
        // opened by about 71%.
        var opened = MathF.Sin(Maths.Clamp01(elapsed / 0.22f) * MathF.PI * 0.5f);
        // The scale is a share of the full width: with a maximum of 1.18 it grows from about 0.2
        // to 1.
        Owner.LocalScale = new(Maths.Lerp(StartWidth, maximumWidth, opened) / MathF.Max(maximumWidth, 0.01f), 1f, 1f);
    }

    /// <summary>A jagged band along z, straight at both ends.</summary>
    private void BuildRibbon(float length, float width)
    {
        var segments = App.IsMobile ? 7 : 12;
        // Two vertices for each cross line and two triangles between neighbours: 12 segments make
        // 26 vertices and 72 indices.
        Span<Vector3> vertices = stackalloc Vector3[(segments + 1) * 2];
        Span<Vector2> uvs = stackalloc Vector2[vertices.Length];
        Span<int> triangles = stackalloc int[segments * 6];
        for (var i = 0; i <= segments; i++)
        {
            var t = (float)i / segments;
            // Zero at both ends and 1 halfway. The clamp removes the tiny negative value that
            // rounding gives at the far end.
            var swell = Maths.Clamp01(MathF.Sin(MathF.PI * t));
            // The jags follow from length and index alone, so equal measures always give the same
            // crack.
            var middle = MathF.Sin(length * 1.31f + i * 8.73f) * width * 0.38f * swell;
            // The whole band is 0.56 of the width at its ends and the full width in the middle.
            var half = (0.28f + 0.22f * swell) * width;
            vertices[2 * i] = new(middle - half, 0f, t * length);
            vertices[2 * i + 1] = new(middle + half, 0f, t * length);
            (uvs[2 * i], uvs[2 * i + 1]) = (new(0f, t), new(1f, t));
            // The last cross line only closes the segment before it and starts none.
            if (i < segments)
                ((ReadOnlySpan<int>)[2 * i, 2 * i + 2, 2 * i + 1, 2 * i + 1, 2 * i + 2, 2 * i + 3]).CopyTo(triangles[(i * 6)..]);
        }

        ribbon.Clear();
        ribbon.Vertices = vertices;
        ribbon.Uvs = uvs;
        ribbon.Triangles = triangles;
    }
}
