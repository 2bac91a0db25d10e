namespace Pellwicks.Tovrin.Enemies;

public enum BossTelegraphPattern : byte { Default, Pulse, Sweep, Cage }

/// <summary>A warning on the floor, a circle or a line, that fills up until the attack lands. Whoever shows one releases it.</summary>
public sealed partial class EnemyAttackTelegraph : Component
{
    private const int LowestPriority = 1;
    private const int HighestPriority = 5;
    private const int CrowdSize = 3; // of so many warnings at once only the urgent ones stay bright
    private const int CrowdPriority = 3;
    private const int DominantPriority = 4; // one such warning dims the lesser ones like a crowd
    private const float FloorLift = 0.067f; // above the highest plate of the temple floor, the rift core
    private const float LiftByPriority = 0.002f; // the more urgent one lies on top

    /// <summary>Metres above the floor that lie over every warning.</summary>
    internal const float HighestLift = FloorLift + LiftByPriority * (HighestPriority + 1);

    private static readonly Color SuppressedTint = new(0.28f, 0.3f, 0.38f);
    private static readonly Color CrowdedTint = new(0.3f, 0.32f, 0.4f);

    /// <summary>The warnings of one game.</summary>
    private sealed class Shared
    {
        public readonly Stack<EnemyAttackTelegraph> Circles = new(), Lines = new();
        public readonly List<EnemyAttackTelegraph> Active = []; // in the order in which they were shown
    }

    private static readonly PerApp<Shared> State = new();

    /// <summary>One metre along each side.</summary>
    internal static readonly Mesh GroundQuad = new("TOVRIN Telegraph Ground Quad")
    {
        Vertices = [new(-0.5f, 0f, -0.5f), new(0.5f, 0f, -0.5f), new(0.5f, 0f, 0.5f), new(-0.5f, 0f, 0.5f)],
        Uvs = [new(0f, 0f), new(1f, 0f), new(1f, 1f), new(0f, 1f)],
        Triangles = [0, 2, 1, 0, 3, 2],
    };

    private MeshRenderer surface = null!;
    private bool isCircle;
    private bool isShown;
    private int priority;
    private float progress;
    private Color baseColor;
    private BossTelegraphPattern pattern;
    private Vector3 lineOrigin;
    private Vector3 lineDirection;

    public static int ActiveCount => State.Value.Active.Count;

    /// <summary>A more urgent warning lies over this one, which is dimmed.</summary>
    public bool OverlapSuppressed { get; private set; }

    /// <summary>Dimmed a little, because the player has to look elsewhere first.</summary>
    public bool CrowdAttenuated { get; private set; }

    /// <param name="position">The middle, at any height: the warning lies on the floor below.</param>
    /// <param name="priority">From 1 to 5. A higher one dims those that it overlaps.</param>
    public static EnemyAttackTelegraph ShowCircle(Vector3 position, float radius, Color color, int priority)
    {
        var shown = Take(isCircle: true);
        shown.Configure(new(radius * 2f, 1f, radius * 2f), color, priority);
        shown.Owner.SetPlacement(ArenaFloor.Below(position, shown.Lift), Quaternion.Identity);
        return shown;
    }

    /// <param name="width">The whole band, from edge to edge.</param>
    /// <inheritdoc cref="ShowCircle"/>
    public static EnemyAttackTelegraph ShowLine(
        Vector3 origin, Vector3 direction, float length, float width, Color color, int priority)
    {
        var shown = Take(isCircle: false);
        shown.Configure(new(width, 1f, length), color, priority);
        shown.SetLinePose(origin, direction);
        return shown;
    }

    /// <summary>Marks the point that a boss's rune will fly to.</summary>
    public static EnemyAttackTelegraph ShowBossRuneAim(Vector3 lockedAimPoint, Color color)
        => ShowCircle(lockedAimPoint, 0.22f, color, HighestPriority);

    /// <param name="normalizedProgress">From 0 at the start of the warning to 1 when the attack lands.</param>
    public void SetProgress(float normalizedProgress)
    {
        if (!isShown)
            return;

        progress = Maths.Clamp01(normalizedProgress);
        OverlapSuppressed = LiesUnderMoreUrgent();
        CrowdAttenuated = !OverlapSuppressed && IsOutshone();
        surface.Overrides.Progress = progress;
        surface.Overrides.Color = OverlapSuppressed ? Dimmed(SuppressedTint, 0.42f, 0.22f + 0.18f * progress)
            : CrowdAttenuated ? Dimmed(CrowdedTint, 0.28f, 0.48f + 0.2f * progress)
            : ShownColor;
    }

    public void SetLinePose(Vector3 origin, Vector3 direction)
    {
        if (!isShown || isCircle)
            return;
        lineOrigin = origin;
        lineDirection = direction.FlatDirection(Vectors.Forward);
        var middle = origin + lineDirection * (Owner.LocalScale.Z * 0.5f);
        Owner.SetPlacement(ArenaFloor.Below(middle, Lift), Rotations.Look(lineDirection));
    }

    public EnemyAttackTelegraph ConfigureBossPattern(BossTelegraphPattern value)
    {
        pattern = value;
        surface.Overrides.HazardPattern = (float)value;
        surface.Overrides.Color = ShownColor;
        return this;
    }

    /// <summary>Ends the warning. A second call does nothing.</summary>
    public void Release()
    {
        if (!isShown)
            return;
        State.Value.Active.Remove(this);
        Store();
    }

    protected override void Created()
    {
        surface = Add<MeshRenderer>();
        surface.Mesh = GroundQuad;
        surface.SharedMaterial = MaterialTemplates.Telegraph;
        surface.CastsShadow = surface.ReceivesShadow = false;
    }

    protected override void Destroyed()
    {
        isShown = false;
        State.Value.Active.Remove(this);
    }

    private float Lift => FloorLift + LiftByPriority * priority;

    /// <summary>Goes by the colour assist, which can change while the warning lies there.</summary>
    private Color ShownColor => AccessibilitySettings.AdaptBossHazardColor(baseColor, pattern);

    private static Stack<EnemyAttackTelegraph> PoolOf(bool circle) => circle ? State.Value.Circles : State.Value.Lines;

    private static EnemyAttackTelegraph Take(bool isCircle)
    {
        if (!PoolOf(isCircle).TryTake(out var taken))
            taken = Create(isCircle);

        taken.Owner.ActiveSelf = true;
        taken.isShown = true;
        State.Value.Active.Add(taken);
        return taken;
    }

    private static EnemyAttackTelegraph Create(bool isCircle)
    {
        var created = App.Current.Scene.Create<EnemyAttackTelegraph>(isCircle ? "Enemy Melee Warning" : "Enemy Rune Cast Warning");
        created.isCircle = isCircle;
        return created;
    }

    private void Configure(Vector3 scale, Color color, int urgency)
    {
        Owner.LocalScale = scale;
        priority = Math.Clamp(urgency, LowestPriority, HighestPriority);
        baseColor = color;
        pattern = BossTelegraphPattern.Default;
        progress = 0f;

        ref var look = ref surface.Overrides;
        look.Color = color;
        look.Progress = 0f;
        look.ShapeMode = isCircle ? 0f : 1f;
        look.Detail = App.IsMobile ? 5f : 9f;
        look.HazardPattern = 0f;
        look.BoundaryContrast = 1f;
    }

    private void Store()
    {
        isShown = false;
        OverlapSuppressed = CrowdAttenuated = false;
        HideBossRuneLane();
        Owner.ActiveSelf = false;
        PoolOf(isCircle).Push(this);
    }

    private bool LiesUnderMoreUrgent()
    {
        foreach (var other in State.Value.Active)
            if (other.priority > priority && OverlapsOnGround(surface.Bounds, other.surface.Bounds))
                return true;
        return false;
    }

    private bool IsOutshone()
    {
        var active = State.Value.Active;
        if (priority >= CrowdPriority)
            return false;
        if (active.Count >= CrowdSize)
            return true;
        foreach (var other in active)
            if (other.priority >= DominantPriority)
                return true;
        return false;
    }

    private Color Dimmed(Color tint, float share, float alpha) => Color.Lerp(ShownColor, tint, share).WithAlpha(baseColor.A * alpha);

    private static bool OverlapsOnGround(Bounds a, Bounds b)
    {
        var gap = Vector3.Abs(a.Center - b.Center) - a.Extents - b.Extents;
        return gap.X <= 0f && gap.Z <= 0f;
    }
}
