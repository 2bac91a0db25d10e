/*
 * Draws the kinds of line that the game uses, still ones for shape and glow and one wave that
 * moves. Created makes them all through Line, which sets what they share, and keeps just the wave
 * in a field because Step rewrites its points in every frame.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Rings, arrows, stars and glyphs, as markers and auras draw them.</summary>
public sealed class LinesPage : Page
{
    private LineRenderer wave = null!;

    protected override void Created()
    {
        Look(new(0, 6.5f, -6.5f), new(0, 0.4f, 0));
        Daylight();
        Glow(Ring(1.2f, new(-3.4f, 0.06f, 1.2f), 48, 0.055f), new(0.22f, 0.78f, 1f), 1.2f);
        Glow(Ring(0.8f, new(-3.4f, 0.06f, 1.2f), 48, 0.03f), new(0.22f, 0.78f, 1f), 0.6f);

        var star = Line(new(0, 0.06f, 1.4f), 0.075f, closed: true);
        star.PointCount = 8;
        // Tips of radius 1.1 alternate with notches of 0.66, so the eight points make a star with
        // four tips. It begins at 90 degrees and goes on by 45.
        for (var i = 0; i < 8; i++)
            star.Points[i] = OnCircle((90 + 45 * i) / 360f, i % 2 == 0 ? 1.1f : 0.66f);
        star.StartColor = new(0.35f, 1f, 0.6f, 0.56f);
        star.EndColor = new(0.7f, 1f, 0.85f);
        Glow(star, new(0.35f, 1f, 0.6f), 1.2f);

        for (var i = 0; i < 4; i++)
        {
            var chevron = Line(new(2.6f + i * 0.5f, 0.1f, 0.4f + i * 0.7f), 0.1f, closed: false);
            chevron.SetPoints([new(-0.35f, 0, 0.1f), new(0.2f, 0, 0.25f), new(0.05f, 0, -0.35f)]);
            // Each chevron is more solid than the one before: 0.34, 0.54, 0.74 and 0.94.
            chevron.StartColor = chevron.EndColor = new(1f, 0.75f, 0.25f, 0.34f + 0.2f * i);
            Glow(chevron, new(1f, 0.75f, 0.25f), 1.1f);

            // The dark border has the chevron's points at twice the width, so 0.05 shows on either
            // side. It lies 0.012 lower, and its sorting order and queue have it drawn first;
            // otherwise it would cover the chevron.
            var border = Line(chevron.Position - new Vector3(0, 0.012f, -0.012f), 0.2f, closed: false);
            border.SetPoints(chevron.Points);
            border.SortingOrder = -1;
            border.SharedMaterial = new(Shader.Tint) { Queue = 1999 };
            border.Material.Values.Color = new(0.008f, 0.012f, 0.018f);
        }

        wave = Line(new(0, 1f, -1.6f), 0.09f, closed: false);
        wave.PointCount = 60;
        // These are factors of the width 0.09 along the line: about 0.007 at the start, 0.052
        // after a fifth and 0.09 at the end.
        wave.Width = new((0f, 0.08f), (0.2f, 0.58f), (1f, 1f));
        wave.StartColor = new(0.68f, 0.25f, 1f, 0.12f);
        wave.EndColor = new(0.85f, 0.65f, 1f);
        Glow(wave, new(0.68f, 0.25f, 1f), 1.8f);

        // Thin lines must neither flicker nor vanish.
        for (var i = 0; i < 6; i++)
        {
            // Widths double from 0.002 to 0.064.
            var thin = Line(new(-4.4f + i * 0.3f, 0.05f, -1.4f), 0.002f * (1 << i), closed: false);
            thin.SetPoints([default, new(0.5f, 0, 1.6f)]);
        }
    }

    protected override void Step(float dt)
    {
        for (var i = 0; i < wave.PointCount; i++)
        {
            // Dividing by one less than the count lets t reach 1 at the last point. As t also
            // scales the swing, the wave is still at its start and swings by 0.35 at its end.
            var t = i / (wave.PointCount - 1f);
            wave.Points[i] = new(t * 5f - 2.5f, MathF.Sin(t * 9f + (float)Clock.Time * 3f) * 0.35f * t, 0);
        }
    }

    private LineRenderer Ring(float radius, Vector3 at, int points, float width)
    {
        var ring = Line(at, width, closed: true);
        ring.PointCount = points;
        // The last point stops one step short of the full turn, because the closed line joins it
        // to the first.
        for (var i = 0; i < points; i++)
            ring.Points[i] = OnCircle(i / (float)points, radius);
        return ring;
    }

    private LineRenderer Line(Vector3 at, float width, bool closed)
    {
        var line = Scene.Create<LineRenderer>("Line");
        line.Position = at;
        // Points count from the line's own position, so a border can take over a chevron's points
        // and still be shifted.
        line.IsInWorld = false;
        line.IsClosed = closed;
        line.WidthMultiplier = width;
        line.CornerVertices = line.CapVertices = 2;
        return line;
    }

    private static Vector3 OnCircle(float turn, float radius) => new(radius * MathF.Cos(turn * MathF.Tau), 0, radius * MathF.Sin(turn * MathF.Tau));
}
