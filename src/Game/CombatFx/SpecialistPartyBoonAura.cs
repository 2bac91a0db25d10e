/*
 * Draws the lasting signs of a player's boons from the stack counts packed into one build code.
 * The three lines are made once; after that, each late step runs Adapt, which decides whether the
 * hero is in view, and then Draw, which styles and places the lines. Adapt leaves its choice in
 * two shared fields, fullness and segments, that Style and DrawAround read, so it has to come
 * before them. A build code of 0 stands for nothing to show.
 */
namespace Pellwicks.Tovrin.CombatFx;

/// <summary>
/// The lasting signs of the boons that the party has won: a ring, a diamond and a spiral around the hero, brighter with every stack.
/// Every player sees everybody's, so those of others are drawn more plainly when they are far away or when much happens.
/// </summary>
public sealed class SpecialistPartyBoonAura : Component
{
    public static readonly Color VitalColor = new(0.28f, 1f, 0.58f);
    public static readonly Color RiftColor = new(0.92f, 0.3f, 1f);
    public static readonly Color WindColor = new(0.25f, 0.88f, 1f);

    private const float FarFrom = 12f, FarthestAt = 25f; // metres from the camera
    private const float BusyFrom = 0.4f; // of the effects that the machine can show

    private LineRenderer vitalRing = null!, riftDiamond = null!, windSpiral = null!;
    private CoopNetworkPlayer? player;
    private CharacterVisual? visual;
    /// <summary>
    /// The upper limit is set once for the device; Adapt picks the number in use from it on each
    /// frame that shows the hero.
    /// </summary>
    private int mostSegments, segments;
    private float fullness = 1f; // how fully the signs are drawn

    public void Configure(CoopNetworkPlayer networkOwner, CharacterVisual characterVisual) => (player, visual) = (networkOwner, characterVisual);

    protected override void Created()
    {
        mostSegments = App.IsMobile ? 18 : 32;
        vitalRing = Create("Persistent Vital Weave", VitalColor, 1.6f, isClosed: true);
        riftDiamond = Create("Persistent Rift Edge", RiftColor, 1.75f, isClosed: true);
        windSpiral = Create("Persistent Windstep", WindColor, 1.5f, isClosed: false);
    }

    protected override void LateStep(float dt)
    {
        // The order of the tests matters: Adapt uses the visual's centre and the player without
        // checks of its own, so both must have passed before it is called.
        var isShown = visual.Exists() && player is { IsDestroyed: false, IsSpawned: true, IsDowned: false } && Adapt(visual.CenterVfxPosition);
        Draw(isShown ? player!.BuildCode : 0);
    }

    /// <summary>Chooses how plainly to draw. False when the hero is out of the picture.</summary>
    private bool Adapt(Vector3 center)
    {
        var camera = App.Graphics.GameCamera;
        // Without a camera the hero counts as being in the middle of the picture, one unit in
        // front, and so as seen.
        var place = camera?.WorldToViewport(center) ?? new(0.5f, 0.5f, 1f);
        // Z above 0 means in front of the camera. The margin of 0.15 on each side keeps the signs
        // while the hero's centre is just outside the picture, since they reach beyond it.
        var isSeen = place is { Z: > 0f, X: >= -0.15f and <= 1.15f, Y: >= -0.15f and <= 1.15f };
        if (App.Window != null && !isSeen)
            return false;

        fullness = 1f;
        if (!player!.IsOwner)
        {
            var distance = camera == null ? 0f : Vector3.Distance(camera.Position, center);
            var load = (float)CombatVfxBudget.ActiveCount / CombatVfxQuality.Active.MaxActiveEffects;
            // Falls from 1 at 12 metres to 0.68 at 25 and stays there: 18.5 metres is halfway and
            // gives 0.84.
            var far = distance > FarFrom ? 1f - 0.32f * Maths.InverseLerp(FarFrom, FarthestAt, distance) : 1f;
            // Drops at once to 0.88 when the load passes 0.4, then slides to 0.7 at full load: a
            // load of 0.7 gives 0.79.
            var busy = load > BusyFrom ? 0.88f - 0.18f * Maths.InverseLerp(BusyFrom, 1f, load) : 1f;
            // The stricter of the two counts, not their product, so 0.84 and 0.79 give 0.79.
            fullness = MathF.Min(far, busy);
        }

        // Fewer points for plainer signs: a fullness of 0.79 gives 0.92 of the limit, which is 29
        // of 32 points, or 17 of 18 on a phone.
        segments = player.IsOwner ? mostSegments
            : Math.Clamp(Maths.RoundToInt((0.62f + 0.38f * fullness) * mostSegments), App.IsMobile ? 10 : 16, mostSegments);
        return true;
    }

    private void Draw(uint build)
    {
        var time = Clock.UnscaledTime;
        var motion = AccessibilitySettings.MotionScale;
        // Style runs for each line even without stacks, because that is what hides it. The pattern
        // then lets only a positive count through to the placing.
        if (Style(vitalRing, VitalColor, 0.024f, 0.16f, NetworkHeroBuildCodec.GetStacks(build, BlessingId.VitalWeave)) is > 0 and var vital)
        {
            // One stack gives 0.8, which breathes between 0.78 and 0.82 at a motion scale of 1 and
            // stands still at 0.
            var radius = (0.72f + 0.08f * vital) * (1f + motion * 0.025f * (float)Math.Sin(2.2 * time));
            DrawAround(vitalRing, visual!.GroundVfxPosition + Vectors.Up * 0.055f, radius, (float)(9 * time % 360), 360f, rise: 0f);
        }

        if (Style(riftDiamond, RiftColor, 0.021f, 0.14f, NetworkHeroBuildCodec.GetStacks(build, BlessingId.RiftEdge)) is > 0 and var rift)
        {
            var half = 0.44f + 0.055f * rift;
            var aside = Vectors.Right.Turned((float)(22 * time * motion % 360)) * half;
            var upward = Vectors.Up * (1.25f * half);
            var center = visual!.CenterVfxPosition;
            // Top, side, bottom, other side: the line joins its points in this order, and closing
            // it completes the outline.
            riftDiamond.SetPoints([center + upward, center + aside, center - upward, center - aside]);
        }

        if (Style(windSpiral, WindColor, 0.018f, 0.12f, NetworkHeroBuildCodec.GetStacks(build, BlessingId.Windstep)) is > 0 and var wind)
        {
            var ground = visual!.GroundVfxPosition;
            // Reaches 0.42 above the hero's centre, but is never lower than 0.8: a centre 1 above
            // the ground gives 1.42.
            var height = MathF.Max(0.8f, visual.CenterVfxPosition.Y - ground.Y + 0.42f);
            DrawAround(windSpiral, ground + Vectors.Up * 0.12f, 0.54f + 0.045f * wind, (float)(28 * time * motion % 360), 520f, height);
        }
    }

    /// <summary>Makes a line as wide and bright as its stacks ask, hides it without any, and returns the stacks.</summary>
    private int Style(LineRenderer line, Color color, float width, float alpha, int stacks)
    {
        line.Show(stacks > 0);
        // Width shrinks less than brightness: at a fullness of 0.7 a line keeps 0.93 of its width
        // but only 0.7 of its alpha, so it grows fainter before it grows thin.
        line.WidthMultiplier = (width + 0.006f * stacks) * (0.78f + 0.22f * fullness);
        line.Paint(color.WithAlpha(Maths.Clamp01((alpha + 0.065f * stacks) * fullness)));
        return stacks;
    }

    private void DrawAround(LineRenderer line, Vector3 center, float radius, float degrees, float sweep, float rise)
    {
        var count = line.PointCount = segments;
        for (var i = 0; i < count; i++)
        {
            // A closed line joins its last point to its first, so with 32 points the last stands
            // at 348.75 degrees of 360; dividing by 31 would put it on top of the first. An open
            // line needs its last point at the very end, to reach the full sweep and rise.
            var along = (float)i / (line.IsClosed ? count : count - 1);
            var (sin, cos) = MathF.SinCos((degrees + sweep * along) * Maths.DegreesToRadians);
            line.Points[i] = center + new Vector3(cos * radius, rise * along, sin * radius);
        }
    }

    private LineRenderer Create(string name, Color color, float glow, bool isClosed)
    {
        var line = MarkerLines.CreateLine(Owner, name, 0.02f, isClosed, caps: 2, corners: 1);
        RuntimeMaterials.ApplyGlow(line, color, glow);
        return line;
    }
}
