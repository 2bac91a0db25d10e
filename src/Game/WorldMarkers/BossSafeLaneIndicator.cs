/*
 * Marks a free lane on the floor with pairs of glowing cubes, and reuses the markers through a
 * pool. Show takes a marker from the pool or builds one, lays it out and turns it on. The caller
 * then feeds it the windup through SetProgress and gives it back with Release. Prewarm fills the
 * pool ahead, so that Show need not build in the middle of a fight.
 */
namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>A lane that a boss's fissures leave free: pairs of chevrons that run away from the boss.</summary>
public sealed class BossSafeLaneIndicator : Component
{
    private const float Lift = 0.071f;
    private const float FirstRow = 0.3f, LastRow = 0.82f; // parts of the length

    private static readonly PerApp<Stack<BossSafeLaneIndicator>> Pool = new();

    private MeshRenderer[] chevrons = [];
    /// <summary>
    /// The glow before any pulse. Lay sets it, and SetProgress multiplies it afresh each time, so
    /// pulses do not add up.
    /// </summary>
    private Color emission;
    private bool isShown;

    public static BossSafeLaneIndicator Show(Vector3 origin, Vector3 direction, float length, int phase)
    {
        if (!Pool.Value.TryTake(out var lane))
            lane = Create();
        lane.Lay(origin, direction, length, phase);
        lane.isShown = lane.Owner.ActiveSelf = true;
        // Has to follow isShown, since SetProgress ignores a marker that is not shown.
        lane.SetProgress(0f);
        return lane;
    }

    /// <summary>Builds markers ahead, one at a time. True when enough of them wait.</summary>
    public static bool Prewarm(int requiredAvailable)
    {
        var pool = Pool.Value;
        // Builds at most one marker per call to spread the cost; call it again until it returns
        // true.
        if (pool.Count < requiredAvailable)
            pool.Push(Create());
        return pool.Count >= requiredAvailable;
    }

    /// <param name="normalizedProgress">0 to 1 over the boss's windup.</param>
    public void SetProgress(float normalizedProgress)
    {
        if (!isShown)
            return;
        var progress = Maths.Clamp01(normalizedProgress);
        // Full motion swings by 8 percent, three times a second and a little faster as progress
        // grows. Reduced motion only climbs from 0.96 to 1.04 with progress, and otherwise the
        // glow is steady.
        var pulse = AccessibilitySettings.MotionLevel switch
        {
            MotionFeedbackLevel.Full => 1f + 0.08f * (float)Math.Sin(Math.PI * (3 * progress + 6 * Clock.UnscaledTime)),
            MotionFeedbackLevel.Reduced => 0.96f + 0.08f * progress,
            _ => 1f,
        };
        foreach (var chevron in chevrons)
            chevron.Overrides.Emission = emission * pulse;
    }

    public void Release()
    {
        // A second Release does nothing, which keeps one marker from entering the pool twice and
        // being handed to two callers.
        if (!isShown)
            return;
        isShown = Owner.ActiveSelf = false;
        Pool.Value.Push(this);
    }

    protected override void Created()
    {
        // The number must be even and at least 4: Lay sets the cubes in pairs and divides by the
        // number of pairs less one.
        chevrons = new MeshRenderer[App.IsMobile ? 4 : 6];
        for (var i = 0; i < chevrons.Length; i++)
        {
            chevrons[i] = Scene.CreatePrimitive(Primitive.Cube, "SAFE LANE Chevron", Owner).Get<MeshRenderer>()!;
            chevrons[i].CastsShadow = chevrons[i].ReceivesShadow = false;
        }
    }

    private static BossSafeLaneIndicator Create()
    {
        var lane = App.Current.Scene.Create<BossSafeLaneIndicator>("Boss Fissure Safe Lane");
        // Only a first layout; Show lays the marker again with the real values.
        lane.Lay(Vector3.Zero, Vectors.Forward, 9f, phase: 3);
        lane.Owner.ActiveSelf = false;
        return lane;
    }

    private void Lay(Vector3 origin, Vector3 direction, float length, int phase)
    {
        Owner.SetPlacement(ArenaFloor.Below(origin, Lift), Rotations.Look(direction.FlatDirection(Vectors.Forward)));
        var (color, glow) = phase > 2 ? (new Color(0.18f, 1f, 0.78f), 1.65f) : (new(0.28f, 1f, 0.58f), 1.35f);
        emission = color * glow;
        for (var i = 0; i < chevrons.Length; i++)
        {
            var side = i % 2 == 0 ? -1f : 1f;
            // The whole-number division i / 2 gives both cubes of a pair the same row. Six cubes
            // make rows 0, 0.5 and 1, which on a lane of 9 metres lie 2.7, 5.04 and 7.38 metres
            // out.
            var row = (i / 2) / (chevrons.Length / 2 - 1f);
            // The side mirrors both offset and turn, so two straight cubes together form one
            // chevron.
            chevrons[i].Owner.SetLocal(new(0.2f * side, 0f, length * Maths.Lerp(FirstRow, LastRow, row)), Rotations.Euler(0f, 28f * side, 0f),
                new(0.12f, 0.018f, 0.56f));
            RuntimeMaterials.ApplyGlow(chevrons[i], color, glow);
        }
    }
}
