/*
 * Keeps two lines on a Nox hero: a thread from the staff's crystal through the rune to an end
 * point, and the hexagonal rune itself. Windup and Fire both go through Begin, which checks the
 * input, gets or adds the one conduit of that hero, takes a budget slot if it is idle and draws at
 * once. LateStep ages and redraws it, and calls Stop when time is up or the hero no longer fits. A
 * Fire during a wind-up takes over the running conduit and its slot. Stop gives the slot back.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The thread of light between Nox's staff and the rune that it casts. While the hero winds up it ends at the rune, then it follows the
/// shot for a moment.
/// </summary>
[RunOrder(240)] // after the staff has its place in this frame
public sealed class NoxStaffConduit : Component
{
    public const float BasicLifetime = 0.22f;
    public const float SkillLifetime = 0.34f;
    public const float SkillRuneOffset = 0.18f;

    /// <summary>
    /// The arc fills points 0 to 8 and the straight part points 9 to 16, 17 in all.
    /// </summary>
    private const int ArcPoints = 8, PointCount = 17;

    private LineRenderer? thread, rune;
    private CharacterVisual? source;
    /// <summary>
    /// The two release points are fixed in Begin and used after the shot; during a wind-up the hand
    /// is read anew in each Draw.
    /// </summary>
    private Vector3 direction, releaseRune, releaseEnd;
    private float duration, scale;

    /// <summary>The crystal of the staff, where the thread begins.</summary>
    public Vector3 CrystalPoint { get; private set; }
    public Vector3 RunePoint { get; private set; }
    public Vector3 EndPoint { get; private set; }
    public bool Playing { get; private set; }
    public bool Winding { get; private set; }
    public float Age { get; private set; }

    public static bool Begin(CharacterVisual visual, Vector3 direction, Color color, float lifetime, float age,
        bool windup, Vector3 endpoint, float intensity, float runeOffset)
    {
        age = MathF.Max(age, 0f);
        // Written as a negation so that a lifetime or age that is not a number fails too. An
        // infinite lifetime is refused separately, as it would never run out.
        if (!visual.Exists() || !visual.IsOn || visual.RoleId != HeroRoleId.Nox || !(lifetime > age) || !float.IsFinite(lifetime)
            || !Maths.IsFinite(endpoint) || !Maths.IsFinite(direction))
            return false;

        var conduit = visual.Owner.GetOrAdd<NoxStaffConduit>();
        // A conduit that is playing already holds its slot, so a restart must not acquire a second
        // one: Stop releases just one.
        if (!conduit.IsOn || (!conduit.Playing && !CombatVfxBudget.TryAcquire()))
            return false;
        conduit.Playing = true;
        conduit.source = visual;
        conduit.direction = direction.LengthSquared() > 0.0001f ? direction.Normalized() : visual.Forward;
        (conduit.duration, conduit.Age, conduit.Winding) = (lifetime, age, windup);
        conduit.scale = RoleSkillVfx.PresentationScale(visual.Owner.Parent ?? visual.Owner) * intensity;
        conduit.releaseRune = visual.GetHandVfxPosition(true) + conduit.direction * runeOffset;
        conduit.releaseEnd = endpoint;
        conduit.Wear(color);
        conduit.Draw();
        return true;
    }

    /// <summary>
    /// The zero endpoint is not used, because a winding thread ends at its rune.
    /// </summary>
    public static bool Windup(CharacterVisual visual, Vector3 direction, Color color, float duration, float age)
        => Begin(visual, direction, color, MathF.Max(duration, 0.16f), age, windup: true, Vector3.Zero, 1f, SkillRuneOffset);

    public static bool Fire(CharacterVisual visual, Vector3 endpoint, Vector3 direction, Color color, bool skill, float age) => skill
        ? Begin(visual, direction, color, SkillLifetime, age, windup: false, endpoint, 1f, SkillRuneOffset)
        : Begin(visual, direction, color, BasicLifetime, age, windup: false, endpoint, 0.72f, 0f);

    /// <summary>Ends the thread of a cast that was broken off. A rune that has left keeps its own.</summary>
    public void CancelWindup()
    {
        // Begin clears Winding when the shot is fired, so a late cancel leaves the thread of the
        // shot alone.
        if (Winding)
            Stop();
    }

    /// <summary>
    /// May be called repeatedly: without Playing there is no slot to release. Begin sets Playing
    /// and then calls Wear, which makes the lines, so they exist here.
    /// </summary>
    public void Stop()
    {
        Winding = false;
        if (!Playing)
            return;
        Playing = false;
        thread!.Enabled = rune!.Enabled = false;
        CombatVfxBudget.Release();
    }

    protected override void LateStep(float dt)
    {
        if (!Playing)
            return;
        Age += dt;
        if (Age < duration && source is { IsDestroyed: false, IsOn: true, RoleId: HeroRoleId.Nox })
            Draw();
        else
            Stop();
    }

    protected override void TurnedOff() => Stop();

    private void Wear(Color color)
    {
        // The lines are made at the first cast and kept for later ones, which just get new
        // colours.
        thread ??= CreateLine("Nox Crystal Conduit", PointCount, new((0f, 1f), (1f, 0.45f)));
        rune ??= CreateLine("Nox Live Cast Rune", 6, Curve.One);
        rune.IsClosed = true;
        RuntimeMaterials.ApplyGlow(thread, color.Lighten(0.18f), 1.3f);
        RuntimeMaterials.ApplyGlow(rune, color.Lighten(0.4f), 1.5f);
        thread.Enabled = rune.Enabled = true;
    }

    private LineRenderer CreateLine(string name, int points, Curve width)
    {
        var line = Scene.Create<LineRenderer>(name, Owner);
        (line.PointCount, line.Width, line.CornerVertices, line.CapVertices) = (points, width, 2, 2);
        line.CastsShadow = line.ReceivesShadow = false;
        return line;
    }

    private void Draw()
    {
        var t = Maths.Clamp01(Age / duration);
        CrystalPoint = source!.GetWeaponVfxPosition(true);
        RunePoint = Winding ? source.GetHandVfxPosition(true) + direction * SkillRuneOffset : releaseRune;
        // When both points are the same, the straight part of the thread collapses into the rune.
        EndPoint = Winding ? RunePoint : releaseEnd;

        var fade = Maths.FadeOut(t, from: 0.6f);
        // A wind-up swells from 0.7 to full width at half time and back to 0.7; a shot holds full
        // width until the fade.
        var pulse = Winding ? 0.7f + 0.3f * MathF.Sin(t * MathF.PI) : 1f;
        thread!.WidthMultiplier = pulse * fade * 0.024f * scale;
        rune!.WidthMultiplier = fade * 0.018f * scale;
        DrawThread(thread.Points);
        DrawRune(rune.Points, scale * (Winding ? 0.11f + 0.05f * t : 0.16f + 0.06f * t), 0.35f * t);
    }

    /// <summary>An arc from the crystal to the rune, then straight on.</summary>
    private void DrawThread(Span<Vector3> points)
    {
        // Control point of a quadratic curve. The arc passes its middle at half of this lift, 0.07
        // above the straight line.
        var bend = (CrystalPoint + RunePoint) * 0.5f + Vectors.Up * 0.14f;
        for (var i = 0; i <= ArcPoints; i++)
        {
            var u = (float)i / ArcPoints;
            points[i] = CrystalPoint * ((1f - u) * (1f - u)) + bend * (2f * u * (1f - u)) + RunePoint * (u * u);
        }

        // Starts one past the arc, whose last point is the rune itself; point 9 lies an eighth of
        // the way on and point 16 at the end.
        for (var i = ArcPoints + 1; i < PointCount; i++)
            points[i] = Vectors.Lerp(RunePoint, EndPoint, (float)(i - ArcPoints) / ArcPoints);
    }

    private void DrawRune(Span<Vector3> points, float radius, float turned)
    {
        var across = Vector3.Cross(Vectors.Up, direction);
        // A direction that is nearly vertical has no usable cross product with up, so the hero's
        // right takes its place.
        across = across.LengthSquared() < 0.001f ? source!.Owner.Right : across.Normalized();
        var upward = Vector3.Cross(direction, across).Normalized();
        for (var i = 0; i < points.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(turned + MathF.Tau * i / points.Length);
            points[i] = RunePoint + (across * cos + upward * sin) * radius;
        }
    }
}
