namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The streak that a swung weapon leaves behind: it follows the weapon's tip, then draws in after it. It runs in real time, so that it
/// moves with the weapon also while game time rests.
/// </summary>
[RunOrder(250)] // after everything that moves the weapon in this frame
public sealed class WeaponMotionTrail : Component
{
    private const float ShortestEmission = 0.06f;
    private const float ShortestStep = 0.02f; // metres that a weapon has to move for a new point

    private const int PiecesBetween = 3;

    private static readonly PerApp<Stack<WeaponMotionTrail>> Pool = new();
    private static readonly Curve Taper = new((0f, 0.08f), (0.2f, 0.58f), (1f, 1f));

    private readonly List<Vector3> points = new(14); // oldest first
    private LineRenderer line = null!;
    private CharacterVisual? source;
    private bool right;
    private float sampleRemaining, emitRemaining, lingerRemaining;
    private bool isPlaying;

    private int MostPoints => App.IsMobile ? 6 : 11;
    private float SampleSeconds => App.IsMobile ? 0.026f : 0.014f;

    /// <summary>False when no trail started.</summary>
    public static bool Spawn(CharacterVisual visual, bool rightHand, Color color, float width, float emitDuration,
        CombatVfxPriority priority = CombatVfxPriority.Decorative)
    {
        if (!visual.Exists() || !CombatVfxBudget.TryAcquire(priority))
            return false;
        if (!Pool.Value.TryTake(out var trail))
            trail = App.Current.Scene.Create<WeaponMotionTrail>("Pooled Weapon Motion Trail");
        trail.Play(visual, rightHand, color, width, emitDuration);
        return true;
    }

    protected override void Created()
    {
        line = Add<LineRenderer>();
        (line.CornerVertices, line.CapVertices, line.Width, line.Shape) = (2, 1, Taper, EffectShape.Streak);
        line.CastsShadow = line.ReceivesShadow = false;
    }

    protected override void LateStep(float dt)
    {
        if (!isPlaying)
            return;
        dt = Clock.UnscaledDelta;
        lingerRemaining -= dt;
        sampleRemaining -= dt;
        emitRemaining -= dt;
        if (!source.Exists())
        {
            Release();
            return;
        }

        if (emitRemaining > 0f && sampleRemaining <= 0f)
        {
            sampleRemaining = SampleSeconds;
            Sample();
        }
        else if (emitRemaining <= 0f && points.Count > 1)
            points.RemoveAt(0);

        Show();
        if (lingerRemaining <= 0f || (emitRemaining <= 0f && points.Count <= 1))
            Release();
    }

    // Also when it goes with its scene: the others need its room.
    protected override void TurnedOff() => Release();

    private void Play(CharacterVisual visual, bool rightHand, Color color, float width, float duration)
    {
        (source, right, isPlaying) = (visual, rightHand, true);
        Owner.ActiveSelf = true;
        Owner.Layer = visual.Owner.Layer; // the stages of the menus see nothing else
        emitRemaining = MathF.Max(duration, ShortestEmission);
        sampleRemaining = 0f;
        lingerRemaining = emitRemaining + (App.IsMobile ? 0.055f : 0.085f);

        line.WidthMultiplier = width * CombatVfxQuality.Active.ImpactScale;
        line.StartColor = color.WithAlpha(0.12f);
        line.EndColor = color.Lighten(0.42f);
        RuntimeMaterials.ApplyGlow(line, color, 1.8f);
        Sample();
    }

    private void Sample()
    {
        var tip = source!.GetWeaponVfxPosition(right);
        if (points.Count > 0 && Vector3.DistanceSquared(points[^1], tip) < ShortestStep * ShortestStep)
            return;
        points.Add(tip);
        if (points.Count > MostPoints)
            points.RemoveAt(0);
        Show();
    }

    /// <summary>A swing is faster than the frames can follow, so the line curves from point to point. Phones go straight.</summary>
    private void Show()
    {
        var between = App.IsMobile || points.Count < 3 ? 1 : PiecesBetween;
        line.PointCount = Math.Max((points.Count - 1) * between + 1, 0);
        for (var i = 0; i < line.PointCount; i++)
        {
            var (at, part) = (i / between, (float)(i % between) / between);
            line.Points[i] = part == 0f ? points[at] : Curved(Point(at - 1), points[at], points[at + 1], Point(at + 2), part);
        }
    }

    private Vector3 Point(int number) => points[Math.Clamp(number, 0, points.Count - 1)];

    private static Vector3 Curved(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float t)
        => from + 0.5f * t * (to - before + t * (2f * before - 5f * from + 4f * to - after + t * (3f * (from - to) + after - before)));

    private void Release()
    {
        if (!isPlaying)
            return;
        (source, isPlaying) = (null, false);
        points.Clear();
        line.PointCount = 0;
        Owner.ActiveSelf = false;
        CombatVfxBudget.Release();
        Pool.Value.Push(this);
    }
}
