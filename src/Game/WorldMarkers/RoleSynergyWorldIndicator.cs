/*
 * Shows three runes above an enemy, lit by the bits of a role mask, over an arc that shrinks with
 * the time left. Present stores the mask and the end time and colours the runes, but does not show
 * them. LateStep decides that anew each frame from the time, the mask and the state of the source,
 * then places the row and redraws the arc. Created must run before Present, which paints the
 * runes.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>The runes above an enemy that tell which roles have charged the joint strike, and how long the charge lasts.</summary>
public sealed class RoleSynergyWorldIndicator : Component
{
    public const float ChargeWindow = 4f;

    private const float ArcLift = 0.04f;

    private static readonly Color Fresh = new(0.65f, 0.92f, 1f), Expiring = new(1f, 0.3f, 0.2f);

    private readonly LineRenderer[] runes = new LineRenderer[3]; // one for each role
    private NetworkEnemyAgent? source;
    private SceneObject root = null!;
    private LineRenderer countdown = null!;
    private byte presentedMask;
    private double visibleUntil;

    public int StateUpdateCount { get; private set; }
    public byte PeakPresentedMask { get; private set; }
    public int PeakPresentedRoleCount => CountBits(PeakPresentedMask);

    /// <summary>The middle of the row of runes, while it is shown.</summary>
    public Vector3? RunesPosition => root.ActiveSelf ? root.Position : null;

    public void Configure(NetworkEnemyAgent target) => source = target;

    /// <param name="roleMask">One bit for each role.</param>
    public void Present(byte roleMask, float remaining)
    {
        presentedMask = roleMask;
        StateUpdateCount++;
        visibleUntil = Clock.UnscaledTime + MathF.Max(remaining, 0f);
        // Only a larger number of roles replaces the peak: after mask 1, mask 2 leaves it alone,
        // while mask 3 takes its place.
        if (CountBits(roleMask) > PeakPresentedRoleCount)
            PeakPresentedMask = roleMask;

        for (var i = 0; i < runes.Length; i++)
        {
            // Rune, mask bit and catalog entry share one index, so the order in Created must match
            // HeroRoleCatalog.All. Mask 5 lights the first and the last rune.
            var accent = HeroRoleCatalog.All[i].AccentColor;
            var isCharged = (roleMask >> i & 1) != 0;
            var color = isCharged ? accent.Lighten(0.18f) : (accent * 0.18f).WithAlpha(0.18f);
            runes[i].WidthMultiplier = isCharged ? 0.06f : 0.025f;
            runes[i].Paint(color);
            RuntimeMaterials.ApplyGlow(runes[i], color, isCharged ? 2.3f : 0.18f);
        }
    }

    protected override void Created()
    {
        root = Scene.Create("Triad Charge Runes", Owner);
        runes[0] = CreateRune("Ridu Diamond Rune", 4, 0.16f, new(-0.42f, 0f, 0f));
        runes[1] = CreateRune("Zidu Ward Rune", 4, 0.19f, new(0f, 0.16f, 0f));
        runes[2] = CreateRune("Nox Hex Rune", 6, 0.17f, new(0.42f, 0f, 0f));
        // The polygon has its first corner at the top, which makes a diamond; this turn makes it a
        // square and sets it apart from the first rune.
        runes[1].Owner.LocalRotation = Rotations.Euler(0f, 0f, 45f);
        countdown = MarkerLines.CreateSignLine(root, "Triad Expiry Arc", 0.035f, isClosed: false);
        countdown.Owner.LocalPosition = Vectors.Up * ArcLift;
        root.ActiveSelf = false;
    }

    protected override void LateStep(float dt)
    {
        var left = MathF.Max((float)(visibleUntil - Clock.UnscaledTime), 0f);
        // A source that is missing, destroyed or dying hides the row even while time is left.
        root.ActiveSelf = left > 0f && presentedMask != 0 && source is { IsDestroyed: false, ReplicatedDying: false };
        if (!root.ActiveSelf)
            return;

        var (height, size) = source!.IsBossEnemy ? (3.45f, 1.3f) : (2.08f, 1f);
        MarkerLines.HangOverhead(root, Position + Vectors.Up * height, size * (1f + 0.055f * (float)Math.Sin(7.5 * Clock.UnscaledTime)));

        // The arc grows from the right by whole steps.
        var steps = App.IsMobile ? 14 : 22;
        // More than ChargeWindow seconds still gives a full arc, which starts to shrink once 4 are
        // left.
        var share = Maths.Clamp01(left / ChargeWindow);
        var points = Math.Max(2, Maths.CeilToInt(steps * share));
        // Keeps the points one step apart at any length. With 2 seconds left, 22 steps give 11
        // points over about 164 degrees; a full arc stops one step short of closing.
        countdown.DrawArc(points, 0.72f, 0f, 360f * (points - 1) / steps);
        var color = Color.Lerp(Expiring, Fresh, share);
        countdown.Paint(color);
        RuntimeMaterials.ApplyGlow(countdown, color, 1.35f);
    }

    /// <summary>
    /// Only the lowest three bits have a rune, so higher ones are not counted.
    /// </summary>
    private static int CountBits(byte mask) => BitOperations.PopCount(mask & 7u);

    private LineRenderer CreateRune(string name, int corners, float radius, Vector3 place)
    {
        var rune = MarkerLines.CreateSignLine(root, name, 0.05f);
        rune.DrawPolygon(corners, radius, 90f);
        rune.Owner.LocalPosition = place;
        return rune;
    }
}
