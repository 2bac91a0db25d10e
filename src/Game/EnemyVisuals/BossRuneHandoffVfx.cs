/*
 * Draws a curved trail between two heroes, with a short pulse and an orb that run along it.
 * Created builds the parts once for a pooled sign, Spawn gives them their ends and colours, and
 * Draw computes the curve anew in each frame, so it follows heroes on the move. HasLostSource is
 * not overridden, so the arc plays to its end even when a hero disappears.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The arc that passes a boss rune from one hero to the next.</summary>
public sealed class BossRuneHandoffVfx : BossRuneSignVfx<BossRuneHandoffVfx>
{
    private const float ChestHeight = 1.05f;
    private const float FullShare = 0.7f; // of the way, before the arc pales

    private LineRenderer trail = null!, pulse = null!;
    private MeshRenderer orb = null!;
    private SceneObject? from, to;
    private Vector3 fallbackFrom, fallbackTo;

    /// <summary>Follows the two heroes while they exist, and the two points otherwise.</summary>
    public static bool Spawn(SceneObject? previousTarget, SceneObject? nextTarget, Vector3 previousPoint,
        Vector3 nextPoint, HeroRoleId previousRole, HeroRoleId nextRole)
    {
        if (Take("Pooled Boss Rune Handoff") is not { } sign)
            return false;
        (sign.from, sign.to, sign.fallbackFrom, sign.fallbackTo) = (previousTarget, nextTarget, previousPoint, nextPoint);
        Color before = HeroRoleCatalog.Get(previousRole).AccentColor, after = HeroRoleCatalog.Get(nextRole).AccentColor;
        (sign.trail.StartColor, sign.trail.EndColor) = (before.WithAlpha(0.78f), after.WithAlpha(0.92f));
        (sign.pulse.StartColor, sign.pulse.EndColor) = (Color.White, after);
        RuntimeMaterials.ApplyGlow(sign.trail, Color.Lerp(before, after, 0.5f), 2.25f);
        RuntimeMaterials.ApplyGlow(sign.pulse, after, 2.8f);
        RuntimeMaterials.ApplyGlow(sign.orb, after, 2.6f);
        // Must follow the setup above, because it draws the first frame at once.
        sign.Begin(App.Current.IsMobile ? 0.36f : 0.44f, age: 0f);
        return true;
    }

    protected override void Created()
    {
        trail = CreateLine("Transfer Arc");
        pulse = CreateLine("Moving Pulse");
        orb = Scene.CreatePrimitive(Primitive.Sphere, "Transfer Pulse", Owner).Get<MeshRenderer>()!;
        orb.CastsShadow = orb.ReceivesShadow = false;
        // Sets how finely the arc is divided; Draw takes its step from the length of the point
        // array.
        trail.PointCount = App.IsMobile ? 9 : 13;
        pulse.PointCount = 2;
    }

    protected override void Draw(float progress)
    {
        // Chosen anew in each frame and for each end by itself, so if one hero vanishes only that
        // end jumps to its stored point.
        var start = (from.Exists() ? from.Position : fallbackFrom) + Vectors.Up * ChestHeight;
        var end = (to.Exists() ? to.Position : fallbackTo) + Vectors.Up * ChestHeight;
        // A distance of 4 gives 1.22. Below about 0.8 the lower bound holds, above about 7.7 the
        // upper one.
        var lift = Math.Clamp(0.7f + 0.13f * Vector3.Distance(start, end), 0.8f, 1.7f);
        var bend = (start + end) * 0.5f + Vectors.Up * lift;
        // Places the orb and the head of the pulse. The tail follows 0.11 behind and waits at the
        // start until the head is that far.
        var travelled = Maths.SmoothStep(progress);
        var shown = Maths.FadeOut(progress, from: FullShare);

        var points = trail.Points;
        for (var i = 0; i < points.Length; i++)
            points[i] = Along(i / (points.Length - 1f));
        trail.WidthMultiplier = shown * Maths.SmoothStep(progress / 0.18f) * 0.075f;
        (pulse.Points[0], pulse.Points[1]) = (Along(MathF.Max(travelled - 0.11f, 0f)), Along(travelled));
        pulse.WidthMultiplier = shown * 0.16f;
        orb.Position = Along(travelled);
        // Largest halfway, at 0.18 + 0.08 = 0.26.
        orb.Owner.LocalScale = new((0.18f + 0.08f * MathF.Sin(MathF.PI * progress)) * shown);

        // A quadratic Bézier curve: it starts and ends on the heroes but only nears the bend, so
        // at t = 0.5 it has risen by half of lift.
        Vector3 Along(float t) => Vector3.Lerp(Vector3.Lerp(start, bend, t), Vector3.Lerp(bend, end, t), t);
    }
}
