/*
 * Draws a role's glyph with two lines at the hero's weapon or hand. Spawn stores the hero and
 * role, colours the lines and calls Begin; after that the base class calls Draw until the time is
 * up or the visual is gone. Draw sets size and line widths from the pixel scale, then hands over
 * to the method for the role, which reads size and places the points.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

/// <summary>The sign of a role on the hero who met a boss rune: crossed blades, a shield, a circle of runes.</summary>
public sealed class BossRuneRoleAccentVfx : BossRuneSignVfx<BossRuneRoleAccentVfx>
{
    private const float ReadableFrom = 0.62f; // of its full size

    private LineRenderer primary = null!, secondary = null!;
    private CharacterVisual? source;
    private HeroRoleId role;
    private float size;

    protected override bool HasLostSource => !source.Exists();

    public static bool Spawn(CharacterVisual? visual, HeroRoleId role, Color color, float duration,
        float presentationAge)
    {
        var age = MathF.Max(presentationAge, 0f);
        // The age and the visual are tested first, so a refused sign takes no place in the budget.
        if (!visual.Exists() || age >= BossRunePresentationTiming.MaximumLateAge || Take("Pooled Boss Rune Role Accent") is not { } sign)
            return false;
        (sign.source, sign.role) = (visual, role);
        (sign.primary.StartColor, sign.primary.EndColor) = (color.WithAlpha(0.28f), color.Lighten(0.62f));
        (sign.secondary.StartColor, sign.secondary.EndColor) = (color.WithAlpha(0.18f), color.Lighten(0.82f));
        RuntimeMaterials.ApplyGlow(sign.primary, color, 2.25f);
        RuntimeMaterials.ApplyGlow(sign.secondary, color.Lighten(0.35f), 1.8f);
        // The minimum also keeps a duration of zero or less from becoming the divisor of the
        // progress.
        sign.Begin(MathF.Max(duration, 0.3f), age);
        return true;
    }

    protected override void Created()
    {
        primary = CreateLine("Primary Glyph", caps: 2);
        secondary = CreateLine("Secondary Glyph", caps: 2);
    }

    protected override void Draw(float progress)
    {
        var shown = Maths.FadeOut(progress, from: 0.7f) * (0.65f + 0.35f * Maths.SmoothStep(progress / 0.1f));
        // The first number is half the glyph's width at size 1 and full strength, and matches the
        // drawing methods: 0.42 + 0.1, 0.34 + 0.3 and 0.25 + 0.29. The second is the least line
        // width.
        var (across, least) = role switch { HeroRoleId.Ridu => (0.52f, 0.075f), HeroRoleId.Zidu => (0.64f, 0.09f), _ => (0.54f, 0.07f) };
        var seen = PixelAt(source!.CenterVfxPosition);
        var pixel = seen ?? 0.01f;
        // Half the glyph should cover 28 pixels, or 30 on mobile: at 0.02 metres per pixel, blades
        // get 0.02 × 28 / 0.52, about 1.08. Without a camera the size is simply 1.
        size = seen == null ? 1f : Math.Clamp(pixel * (App.IsMobile ? 30f : 28f) / across, 0.85f, 2.8f);
        var width = MathF.Max(least, pixel * (App.IsMobile ? 2.6f : 2.2f));
        primary.WidthMultiplier = width * shown;
        secondary.WidthMultiplier = 0.68f * width * shown;
        switch (role)
        {
            case HeroRoleId.Ridu: DrawBlades(shown); break;
            case HeroRoleId.Zidu: DrawShield(shown); break;
            default: DrawRune(shown); break;
        }

        // The first frame already counts, as shown starts at 0.65; the end of the fade does not.
        // The width is reported without the fade.
        if (shown >= ReadableFrom)
            source.RecordBossRuneRoleGlyphReadability(2f * across * size / pixel, width / pixel, size);
    }

    private void DrawBlades(float shown)
    {
        // Halfway between the two weapon points and slightly in front, so the cross moves with the
        // hero's pose.
        var middle = (source!.GetWeaponVfxPosition(false) + source.GetWeaponVfxPosition(true)) * 0.5f + source.Forward * 0.04f;
        var aside = source.Owner.Right * ((0.42f + 0.1f * shown) * size);
        var up = Vectors.Up * ((0.3f + 0.08f * shown) * size);
        DrawOpen(primary, middle - aside - up, middle + aside + up);
        DrawOpen(secondary, middle + aside - up, middle - aside + up);
    }

    private void DrawShield(float shown)
    {
        var center = source!.GetWeaponVfxPosition(false) + source.Forward * 0.035f;
        var radius = (0.34f + 0.3f * Maths.Clamp01(shown)) * size;
        DrawLoop(primary, 6, center, source.Owner.Right, Vectors.Up, radius, 30f);
        // Turns at 85 degrees a second inside the outer hexagon, which stands still. The remainder
        // keeps the angle within one turn before it becomes a float.
        DrawLoop(secondary, 6, center, source.Owner.Right, Vectors.Up, 0.62f * radius, (float)(85 * Clock.UnscaledTime % 360));
    }

    private void DrawRune(float shown)
    {
        var hand = source!.GetHandVfxPosition(true);
        // A little nearer to the weapon point than to the hand.
        var center = Vector3.Lerp(hand, source.GetWeaponVfxPosition(true), 0.55f) + source.Forward * 0.035f;
        var radius = (0.25f + 0.29f * Maths.Clamp01(shown)) * size;
        var turn = (float)(180 * Clock.UnscaledTime % 360);
        DrawLoop(primary, 12, center, source.Owner.Right, Vectors.Up, radius, turn);
        // Uses the same angle as the circle, so the triangle and the twelve-sided ring turn as
        // one, half a turn a second.
        DrawLoop(secondary, 3, center, source.Owner.Right, Vectors.Up, 0.7f * radius, turn);
    }
}
