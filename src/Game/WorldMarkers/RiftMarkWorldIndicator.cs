/*
 * Shows a timed mark above an enemy and counts how its marks began and ended. Present starts or
 * renews it from a duration and the age it already has, and LateStep then redraws it until it
 * expires or the enemy dies. All signs hang under one root object, whose active state is the only
 * record of whether a mark is running. Present, Cancel and the properties read that root, so
 * Created must have run first.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>Nox's mark above an enemy, and how long it lasts: a turning rune within an arc that runs out. It lives in real time.</summary>
public sealed class RiftMarkWorldIndicator : Component
{
    private const float ShortestMark = 0.05f, LongestMark = 8f;
    private const float SpinDegreesPerSecond = 125f;
    private const int AboveOthers = 8;

    private static readonly Color InnerColor = new(0.72f, 0.94f, 1f, 0.92f);
    private static readonly Color EndingColor = new(1f, 0.22f, 0.42f);
    private static readonly Color Accent = HeroRoleCatalog.Get(HeroRoleId.Nox).AccentColor;

    private EnemyAgent? source;
    private SceneObject root = null!, spinning = null!;
    private LineRenderer countdown = null!;
    private double endsAt;
    private float duration;

    // What the marks of this enemy came to.
    public int Presentations { get; private set; }
    public int TimelineSeeks { get; private set; }
    public int LateJoinRestores { get; private set; }
    public int Renewals { get; private set; }
    public int Expirations { get; private set; }
    public int Cancellations { get; private set; }

    public bool Active => root.ActiveSelf;
    public float Remaining => Active ? MathF.Max((float)(endsAt - Clock.UnscaledTime), 0f) : 0f;

    /// <summary>The middle of the rune, while it is shown.</summary>
    public Vector3? RunePosition => Active ? root.Position : null;

    public void Configure(EnemyAgent target) => source = target;

    /// <summary>Shows or renews the mark. False when it is already over.</summary>
    public bool Present(float markDuration, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        // The age is compared with the clamped duration: a mark of 10 seconds counts as 8, and is
        // over at an age of 8.5.
        markDuration = Math.Clamp(markDuration, ShortestMark, LongestMark);
        if (age >= markDuration)
        {
            // Counts an expiration only if a mark was still showing; a late message for a hidden
            // one changes nothing.
            Expire();
            return false;
        }

        if (Active)
            Renewals++;
        else
            Presentations++;
        if (age > 0.001f)
            TimelineSeeks++;
        // These marks count as seeks too: an age of 0.6 raises both counters, one of 0.2 only
        // TimelineSeeks.
        if (age >= 0.5f)
            LateJoinRestores++;
        duration = markDuration;
        // A mark of 4 seconds that is 1 second old ends in 3, and its arc starts at three quarters
        // because duration stays the full 4.
        endsAt = Clock.UnscaledTime + duration - age;
        // Must come before Draw: Remaining is zero while the root is inactive, and the arc would
        // be drawn as run out.
        root.ActiveSelf = true;
        Draw();
        return true;
    }

    public void Cancel()
    {
        if (!Active)
            return;
        Cancellations++;
        root.ActiveSelf = false;
    }

    protected override void Created()
    {
        source = Get<EnemyAgent>();
        root = Scene.Create("Nox Rift Mark 3D Glyph", Owner);
        spinning = Scene.Create("Rotating Rune", root);
        var outerHex = CreateLine(spinning, "Outer Hex", 0.055f);
        var innerDiamond = CreateLine(spinning, "Inner Diamond", 0.042f);
        countdown = CreateLine(root, "Duration Arc", 0.075f);
        outerHex.DrawPolygon(6, 0.48f, 90f);
        innerDiamond.DrawPolygon(4, 0.27f, 45f);
        outerHex.Paint(Accent.Lighten(0.2f));
        innerDiamond.Paint(InnerColor);
        RuntimeMaterials.ApplyGlow(outerHex, Accent, 2.2f);
        RuntimeMaterials.ApplyGlow(innerDiamond, Color.White, 2.8f);
        root.ActiveSelf = false;
    }

    protected override void LateStep(float dt)
    {
        if (!Active)
            return;
        // Tested before the time, so an enemy that dies in the frame in which its mark ends counts
        // as a cancellation.
        if (!source.Exists() || source.IsDying)
            Cancel();
        else if (Clock.UnscaledTime >= endsAt)
            Expire();
        else
            Draw();
    }

    /// <summary>
    /// Ends the mark without counting it as expired or cancelled. The next Present counts as a new
    /// presentation, not a renewal.
    /// </summary>
    protected override void TurnedOff() => root.ActiveSelf = false;

    private void Expire()
    {
        if (!Active)
            return;
        Expirations++;
        root.ActiveSelf = false;
    }

    private void Draw()
    {
        var time = Clock.UnscaledTime;
        var (height, size) = source!.IsBoss ? (2.9f, 1.35f) : (1.78f, 1f);
        MarkerLines.HangOverhead(root, Position + Vectors.Up * height, size * (1f + 0.07f * (float)Math.Sin(8 * time)));
        // The remainder is taken before the cast to float, so the turning stays smooth when the
        // clock has grown large.
        spinning.LocalRotation = Rotations.Euler(0f, 0f, (float)(SpinDegreesPerSecond * time % 360));

        var left = Maths.Clamp01(Remaining / duration);
        // Starts at the top and runs clockwise. With half the time left, 28 steps give 14 points
        // over 180 degrees; two points are the least that make a line.
        countdown.DrawArc(Math.Max(2, Maths.CeilToInt((App.IsMobile ? 18 : 28) * left)), 0.62f, 90f, -360f * left);
        // Closing a shorter arc would draw a straight line between its ends.
        countdown.IsClosed = left >= 0.999f;

        var ending = Color.Lerp(EndingColor, Accent, left);
        (countdown.StartColor, countdown.EndColor) = (Color.White, ending);
        RuntimeMaterials.ApplyGlow(countdown, ending, 2.4f);
    }

    private static LineRenderer CreateLine(SceneObject parent, string name, float width)
    {
        var line = MarkerLines.CreateSignLine(parent, name, width);
        line.SortingOrder = AboveOthers;
        return line;
    }
}
