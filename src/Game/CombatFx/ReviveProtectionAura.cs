/*
 * Draws three rings around a hero and a countdown ring on the ground while a protection time runs.
 * Configure gives it the body and colours and clears the time; SetRemaining starts or extends the
 * time. LateStep counts down, shows or hides the lines, gives the ending warning once and redraws.
 * The rings exist from Created on, so Configure must come after it. This class just presents the
 * time and decides nothing about damage.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>The shell of light that guards a hero who just rose. Before it ends it flickers and sounds.</summary>
[RunOrder(300)] // after the body has its place in this frame
public sealed class ReviveProtectionAura : Component
{
    private const float WarningSeconds = 0.24f;
    private const float FadeSeconds = 0.18f;

    private static readonly Color WarningColor = new(1f, 0.32f, 0.2f);

    // Three great circles of one sphere.
    private static readonly Quaternion[] Planes = [Quaternion.Identity, Rotations.Euler(90f, 0f, 0f), Rotations.Euler(0f, 0f, 90f)];

    private readonly LineRenderer[] circles = new LineRenderer[Planes.Length];
    private LineRenderer countdown = null!;
    private CharacterVisual? visual;
    private Color accent;
    private float remaining, duration = 0.7f;
    private int segments;
    private bool hasWarned;

    public int Presentations { get; private set; }
    public int EndingWarnings { get; private set; }
    public int EndingWarningTimelineSeeks { get; private set; }
    public float LastEndingWarningPresentationAge { get; private set; }

    public bool Active => remaining > 0f && circles[0].Owner.IsActive;
    public bool EndingWarningActive => Active && remaining <= WarningSeconds;

    /// <summary>How much of the protection is left, 0 to 1.</summary>
    public float Fraction => Maths.Clamp01(remaining / MathF.Max(duration, 0.01f));

    /// <summary>
    /// Also wipes a protection that is still running, so SetRemaining has to follow it, not precede
    /// it.
    /// </summary>
    public void Configure(CharacterVisual owner, Color color)
    {
        (visual, accent) = (owner, color.Lighten(0.48f));
        for (var i = 0; i < circles.Length; i++)
            RuntimeMaterials.ApplyGlow(circles[i], accent, i == 0 ? 2.6f : 2.1f);
        RuntimeMaterials.ApplyGlow(countdown, accent.Lighten(0.35f), 3f);
        remaining = 0f;
        Show(false);
    }

    /// <summary>Never shortens a protection that already runs longer.</summary>
    public void SetRemaining(float seconds, float fullDuration)
    {
        seconds = MathF.Max(seconds, 0f);
        // The full length is at least the time left, so a start with 0.7 of 0.5 seconds counts as
        // 0.7 and Fraction begins at 1.
        duration = MathF.Max(seconds, fullDuration);
        // Only a start from nothing counts as a presentation and arms the warning; more time given
        // while some is left does neither.
        if (seconds > 0f && remaining <= 0f)
        {
            hasWarned = false;
            Presentations++;
        }

        remaining = MathF.Max(remaining, seconds);
    }

    protected override void Created()
    {
        segments = App.IsMobile ? 24 : 40;
        circles[0] = MarkerLines.CreateLine(Owner, "Revive Guard Equator", 0.045f, isClosed: true);
        circles[1] = MarkerLines.CreateLine(Owner, "Revive Guard Meridian A", 0.035f, isClosed: true);
        circles[2] = MarkerLines.CreateLine(Owner, "Revive Guard Meridian B", 0.035f, isClosed: true);
        countdown = MarkerLines.CreateLine(Owner, "Revive Guard Countdown", 0.085f);
    }

    protected override void LateStep(float dt)
    {
        // The time stands still while there is no body to draw it on.
        if (visual.Exists())
            remaining = MathF.Max(remaining - dt, 0f);
        var isShown = remaining > 0f && visual.Exists();
        Show(isShown);
        if (!isShown)
            return;
        if (remaining <= WarningSeconds && !hasWarned)
            Warn();
        Draw();
    }

    private void Warn()
    {
        hasWarned = true;
        EndingWarnings++;
        // A frame seldom lands exactly on the threshold. If the time falls from 0.26 to 0.22, the
        // warning is already 0.02 seconds old, and the feedback is told so that it can start that
        // far in.
        var age = LastEndingWarningPresentationAge = MathF.Max(WarningSeconds - remaining, 0f);
        if (age > 0.001f)
            EndingWarningTimelineSeeks++;
        // A hero without a CoopNetworkPlayer on the same object counts as the local one.
        var isLocal = Get<CoopNetworkPlayer>() == null;
        CombatFeedback.PresentReviveProtectionEnding(visual!.CenterVfxPosition, isLocal, age);
    }

    private void Draw()
    {
        var isEnding = EndingWarningActive;
        var time = Clock.Time;
        var motion = AccessibilitySettings.MotionScale;
        // Swings between 0.72 and 1 at full motion scale. At scale 0 it holds at 0.72, so the
        // ending shows in colour without flashing.
        var flicker = isEnding ? 0.72f + 0.28f * MathF.Abs((float)Math.Sin(24 * time)) * motion : 1f;
        var swell = isEnding ? 0.07f * (float)Math.Sin(20 * time) : 0.035f * (float)Math.Sin(11 * time);
        // With 0.09 of the 0.18 seconds left the smooth step is 0.5 and the strength 0.51. The
        // base of 0.12 keeps a trace until the lines are hidden.
        var strength = 0.12f + 0.78f * Maths.SmoothStep(remaining / FadeSeconds);

        var color = isEnding ? Color.Lerp(WarningColor, Color.White, flicker) : accent;
        for (var i = 0; i < circles.Length; i++)
        {
            circles[i].Paint(color.WithAlpha(flicker * strength * (i == 0 ? 0.72f : 0.48f)));
            DrawRing(circles[i], visual!.CenterVfxPosition, Planes[i], 1.03f * (1f + motion * swell), segments, arc: 1f);
        }

        countdown.Paint((isEnding ? new Color(1f, flicker, flicker) : Color.White).WithAlpha(strength));
        // The points shrink with the arc, which keeps their spacing about even: half the time on
        // 40 segments gives 20 points. At least 3 remain, so an open ring does not divide by zero.
        DrawRing(countdown, visual!.GroundVfxPosition + Vectors.Up * 0.055f, Quaternion.Identity, 1.18f,
            Math.Max(3, Maths.CeilToInt(Fraction * segments)), Fraction);
    }

    /// <param name="arc">The part of the circle that is drawn.</param>
    private static void DrawRing(LineRenderer line, Vector3 center, Quaternion plane, float radius, int count, float arc)
    {
        line.PointCount = count;
        for (var i = 0; i < count; i++)
        {
            // A closed line joins its last point to the first by itself, so the last one stops a
            // step short; an open line must reach the end of its arc.
            var along = line.IsClosed ? (float)i / count : (float)i / (count - 1);
            var (sin, cos) = MathF.SinCos(along * arc * MathF.Tau - MathF.PI * 0.5f);
            line.Points[i] = center + Vector3.Transform(new(cos * radius, 0f, sin * radius), plane);
        }
    }

    private void Show(bool isShown)
    {
        foreach (var circle in circles)
            circle.Show(isShown);
        countdown.Show(isShown);
    }
}
