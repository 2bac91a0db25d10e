/*
 * Draws one of three shapes at a boss's core with the same three lines. Spawn takes a sign from
 * the pool, fixes its direction and colours, and calls Begin, which draws at once; the base class
 * then calls Draw in LateStep until the time is up or the visual is gone. Draw works out size and
 * thinnest before it picks a shape, because the shape methods and SetWidths read both.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>
/// Shapes at a boss's core when one of its runes has ended: a flare when it hit, energy that flows back when it was dodged, a broken
/// shield when another hero stopped it.
/// </summary>
public sealed class BossRuneBossReactionVfx : BossRuneSignVfx<BossRuneBossReactionVfx>
{
    /// <summary>
    /// A class, so that writing Last through State.Value changes the held instance and not a copy.
    /// </summary>
    private sealed class Ages
    {
        public float Last;
    }

    private static readonly PerApp<Ages> State = new();

    private LineRenderer primary = null!, secondary = null!, tertiary = null!;
    private EnemyVisual? source;
    private BossRuneBossReaction reaction;
    private Vector3 resultDirection;
    private float size, thinnest; // of this moment: the scale, and the width of the thinnest line that can be read

    /// <summary>
    /// The age given to the last sign that was really spawned, raised to 0 if negative; a refused
    /// spawn leaves it as it was.
    /// </summary>
    public static float LastPresentationAge => State.Value.Last;

    protected override bool HasLostSource => !source.Exists();

    public static bool Spawn(EnemyVisual? visual, BossRuneBossReaction reaction, Color roleColor,
        Vector3 resolutionPoint, float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        // Take stands last because it uses up a place in the effects budget, which a refusal after
        // it would have to give back.
        if (!visual.Exists() || age >= BossRunePresentationTiming.MaximumLateAge || Take("Pooled Boss Rune Result Reaction") is not { } sign)
            return false;
        (sign.source, sign.reaction) = (visual, reaction);
        // Fixed at the spawn: the shape follows the core, but does not swing round when the boss
        // turns.
        sign.resultDirection = (resolutionPoint - visual.CoreVfxPosition).FlatDirection(visual.Forward);
        sign.Paint(roleColor);
        State.Value.Last = age;
        // A late sign joins its course midway: with an age of 0.3, a flare of 1.05 seconds starts
        // at progress 0.29. Source, reaction and colours must be set by now.
        sign.Begin(reaction == BossRuneBossReaction.ShieldCrack ? 1.2f : 1.05f, age);
        return true;
    }

    protected override void Created()
    {
        primary = CreateLine("Primary Shape");
        secondary = CreateLine("Secondary Shape");
        tertiary = CreateLine("Tertiary Shape");
    }

    protected override void Draw(float progress)
    {
        // Starts at 0.58 of full strength so that it is visible at once, and fades out from
        // progress 0.62.
        var shown = Maths.FadeOut(progress, from: 0.62f) * (0.58f + 0.42f * Maths.SmoothStep(progress / 0.14f));
        var core = source!.CoreVfxPosition;
        var pixel = PixelAt(core) ?? 0.01f;
        // Twice the reach of the shape's largest part at size 1: 2 × 1.42, 2 × 2.25 and 2 × 1.28.
        // Change it together with the drawing methods.
        var across = reaction switch { BossRuneBossReaction.CoreFlare => 2.84f, BossRuneBossReaction.EnergyBackflow => 4.5f, _ => 2.56f };
        // Aims at a fixed span on the screen: at 0.02 metres per pixel a flare gets 0.02 × 156 /
        // 2.84, about 1.1. Without a camera the fallback of 0.01 ends at the lower bound, 0.9.
        size = Math.Clamp(pixel * (App.IsMobile ? 180f : 156f) / across, 0.9f, 3.4f);
        thinnest = pixel * (App.IsMobile ? 4.9f : 4.2f);
        switch (reaction)
        {
            case BossRuneBossReaction.CoreFlare: DrawFlare(core, shown); break;
            case BossRuneBossReaction.EnergyBackflow: DrawBackflow(core, shown); break;
            default: DrawBrokenShield(core, shown); break;
        }

        // Read after the shape is drawn, since SetWidths has only then set this frame's widths.
        var width = MathF.Min(primary.WidthMultiplier, MathF.Min(secondary.WidthMultiplier, tertiary.WidthMultiplier));
        source.CoreResponse.RecordReadability(reaction, size * across * shown / pixel, width / pixel, size);
    }

    private void Paint(Color roleColor)
    {
        var color = reaction switch
        {
            BossRuneBossReaction.CoreFlare => new Color(1f, 0.2f, 0.48f),
            BossRuneBossReaction.EnergyBackflow => new(0.65f, 0.25f, 1f),
            _ => new(0.24f, 1f, 0.92f),
        };
        var light = color.Lighten(0.58f);
        var mix = Color.Lerp(color, roleColor, 0.44f);
        (primary.StartColor, primary.EndColor) = (light, mix);
        (secondary.StartColor, secondary.EndColor) = (mix.WithAlpha(0.78f), light);
        (tertiary.StartColor, tertiary.EndColor) = (Color.White, roleColor.WithAlpha(0.55f));
        RuntimeMaterials.ApplyGlow(primary, color, 4.8f);
        RuntimeMaterials.ApplyGlow(secondary, mix, 3.8f);
        RuntimeMaterials.ApplyGlow(tertiary, light, 5.2f);
    }

    /// <summary>
    /// The lower limit applies before the fade, so lines can still thin out to nothing. At size 1
    /// and a thinnest of 0.084, a share of 0.075 is raised to 0.084.
    /// </summary>
    private void SetWidths(float first, float second, float third, float shown)
    {
        primary.WidthMultiplier = MathF.Max(size * first, thinnest) * shown;
        secondary.WidthMultiplier = MathF.Max(size * second, thinnest) * shown;
        tertiary.WidthMultiplier = MathF.Max(size * third, thinnest) * shown;
    }

    private void DrawFlare(Vector3 core, float shown)
    {
        var time = Clock.UnscaledTime;
        // Swells by a tenth either way, nearly three times a second.
        var swell = size * (1f + 0.1f * (float)Math.Sin(18 * time)) * shown;
        var right = source!.Owner.Right;
        DrawLoop(primary, 8, core, right, Vectors.Up, 1.02f * swell, 22.5f);
        DrawLoop(secondary, 12, core, right, Vectors.Up, 0.62f * swell, (float)(-95 * time % 360));
        DrawOpen(tertiary, core - Vectors.Up * (1.42f * swell), core, core + Vectors.Up * (1.42f * swell));
        SetWidths(0.075f, 0.048f, 0.11f, shown);
    }

    private void DrawBackflow(Vector3 core, float shown)
    {
        // A phase from 0 to 1; its jump back to 0 does not show, because DrawStream feeds it to a
        // sine over whole turns.
        var flow = (float)(1.8 * Clock.UnscaledTime % 1);
        var side = Vector3.Cross(Vectors.Up, resultDirection).Normalized();
        var start = core + resultDirection * (2.25f * size);
        // The phases lie about a third apart, so the three streams do not sway in step.
        DrawStream(primary, start + side * (0.54f * size), core, side, flow, shown);
        DrawStream(secondary, start - side * (0.54f * size), core, -side, flow + 0.34f, shown);
        DrawStream(tertiary, start + Vectors.Up * (0.72f * size), core, Vectors.Up, flow + 0.67f, shown);
        SetWidths(0.09f, 0.075f, 0.06f, shown);
    }

    private void DrawStream(LineRenderer line, Vector3 from, Vector3 to, Vector3 bend, float flow, float shown)
    {
        const int Points = 7;
        line.IsClosed = false;
        line.PointCount = Points;
        for (var i = 0; i < Points; i++)
        {
            var t = i / (Points - 1f);
            // The sway shrinks with 1 - t and the arch is zero at both ends, so the line ends
            // exactly on the core. At the middle point, t = 0.5, the arch adds 0.25 × size.
            line.Points[i] = Vector3.Lerp(from, to, t) + bend * ((1f - t) * 0.28f * MathF.Sin(MathF.Tau * (t + flow)) * shown * size)
                + Vectors.Up * (0.25f * size * MathF.Sin(MathF.PI * t));
        }
    }

    private void DrawBrokenShield(Vector3 core, float shown)
    {
        var x = Vector3.Cross(Vectors.Up, resultDirection).Normalized();
        var center = core + resultDirection * 0.34f;
        DrawLoop(primary, 6, center, x, Vectors.Up, 1.28f * shown * size, 30f);
        // The cracks scale with size but not with shown, so they keep their extent while the
        // outline grows and shrinks.
        DrawOpen(secondary, At(-1.1f, 0f), At(-0.35f, 0.12f), At(-0.08f, -0.38f), At(0.12f, 0.08f),
            At(0.38f, -0.5f), At(0.3f, 0.24f), At(1.08f, 0.52f));
        // Shares the point (0.12, 0.08) with the line above, which joins the two cracks there.
        DrawOpen(tertiary, At(0f, -1.02f), At(0.12f, 0.08f), At(-0.42f, 1.08f));
        SetWidths(0.08f, 0.105f, 0.065f, shown);

        Vector3 At(float right, float up) => center + (x * right + Vectors.Up * up) * size;
    }
}
