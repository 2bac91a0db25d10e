/*
 * Draws a ring, a star and a shrinking arc on the floor around a boss while its grace runs out.
 * Present turns the grace and the age of the message into an end time on the unscaled clock.
 * LateStep then redraws from that time in each frame and hides the marker when the time is
 * reached, or sooner if the boss is dying.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Counts down on the floor until a boss that held back attacks again.</summary>
public sealed class BossRecoveryResumeWorldIndicator : Component
{
    public const float Radius = 3.15f;

    /// <summary>
    /// Keeps duration above zero, because Draw divides by it.
    /// </summary>
    private const float ShortestGrace = 0.1f;
    private const float Lift = 0.07f;

    private SceneObject root = null!;
    private LineRenderer outerRing = null!, countdownArc = null!, cardinalTicks = null!;
    private EnemyAgent? source;
    private double endsAt;
    /// <summary>
    /// The whole grace, not what was left when Present ran, so the arc of a late message starts
    /// partly used up.
    /// </summary>
    private float duration;

    public bool Active => root.ActiveSelf;
    public float Remaining => Active ? MathF.Max((float)(endsAt - Clock.UnscaledTime), 0f) : 0f;

    /// <summary>Shows what is left of the grace. False when it is already over.</summary>
    public bool Present(float graceDuration, float presentationAge)
    {
        // A negative age counts as zero. With a grace of 2 seconds and an age of 0.5, the end is
        // 1.5 seconds away and the arc starts at 75 percent.
        var age = MathF.Max(presentationAge, 0f);
        duration = MathF.Max(graceDuration, ShortestGrace);
        root.ActiveSelf = age < duration;
        if (!Active)
            return false;
        endsAt = Clock.UnscaledTime + duration - age;
        Draw();
        return true;
    }

    public void Cancel() => root.ActiveSelf = false;

    protected override void Created()
    {
        // Looked up on the marker's own object. If there is none, only the clock ends the
        // countdown.
        source = Get<EnemyAgent>();
        root = Scene.Create("Warden Resume Floor Countdown", Owner);
        outerRing = AddLine("Outer Ring", 0.055f);
        countdownArc = AddLine("Countdown Arc", 0.105f);
        cardinalTicks = AddLine("Cardinal Ticks", 0.07f);
        outerRing.PointCount = App.IsMobile ? 40 : 56;
        cardinalTicks.PointCount = 8;
        root.ActiveSelf = false;
    }

    protected override void LateStep(float dt)
    {
        if (!Active)
            return;
        if (source is { IsDestroyed: false, IsDying: true } || Clock.UnscaledTime >= endsAt)
            Cancel();
        else
            Draw();
    }

    protected override void TurnedOff() => Cancel();

    private void Draw()
    {
        // Read afresh in each draw, so the marker moves along with its object.
        var center = ArenaFloor.Below(Position, Lift);
        var left = Maths.Clamp01(Remaining / duration);
        outerRing.DrawCircle(center, Radius);
        DrawCountdown(center, left);
        for (var i = 0; i < 8; i++) // a star whose points reach beyond the ring
            cardinalTicks.Points[i] = center + Vectors.Forward.Turned(45f * i) * (i % 2 == 0 ? 3.39f : 2.99f);

        // Blue at the start, turning to green as the rest goes to zero.
        var color = Color.Lerp(new(0.58f, 1f, 0.82f), new(0.28f, 0.78f, 1f), left);
        outerRing.Paint(color.WithAlpha(0.34f));
        (countdownArc.StartColor, countdownArc.EndColor) = (Color.White, color);
        cardinalTicks.Paint(color);
        RuntimeMaterials.ApplyGlow(outerRing, color, 0.8f);
        RuntimeMaterials.ApplyGlow(countdownArc, color, 3.4f * (1f + 0.12f * (float)Math.Sin(11 * Clock.UnscaledTime)));
        RuntimeMaterials.ApplyGlow(cardinalTicks, color, 2.1f);
    }

    /// <summary>From north, clockwise as seen from above.</summary>
    private void DrawCountdown(Vector3 center, float left)
    {
        // Closed only while practically full; a partly used arc would otherwise get a line
        // straight across from its end to its start.
        countdownArc.IsClosed = left >= 0.999f;
        // At least two points, because the step below divides by the count less one. With half
        // left on desktop, 28 points span 180 degrees.
        countdownArc.PointCount = Math.Max(2, Maths.CeilToInt((App.IsMobile ? 40 : 56) * left));
        // Fetched after PointCount is set, so that its length fits the new count.
        var points = countdownArc.Points;
        for (var i = 0; i < points.Length; i++)
            points[i] = center + Vectors.Forward.Turned(360f * left * i / (points.Length - 1)) * Radius;
    }

    /// <summary>
    /// Lines start out closed, which suits the ring and the star; DrawCountdown decides it anew for
    /// the arc.
    /// </summary>
    private LineRenderer AddLine(string name, float width)
    {
        var line = MarkerLines.CreateLine(root, name, width, isClosed: true, caps: 2);
        line.SortingOrder = 7;
        line.Show(true);
        return line;
    }
}
