namespace Pellwicks.Tovrin.Enemies;

// How much of a part of the screen the warnings cover, so that the interface can keep out of their way.
public sealed partial class EnemyAttackTelegraph
{
    private const int LineStations = 5; // along the line, each with the middle and both edges
    private const int RimPoints = 16;

    /// <summary>How much of a part of the screen the warnings cover. Urgent ones count more, dimmed ones less.</summary>
    /// <param name="highPriorityCovered">How many of the measured points belong to urgent ones.</param>
    public static float ScreenOcclusionScore(Camera? camera, Rect hud, out int highPriorityCovered)
    {
        highPriorityCovered = 0;
        if (!camera.Exists())
            return 0f;

        var score = 0f;
        foreach (var warning in State.Value.Active)
        {
            var (visible, covered) = warning.isCircle ? warning.CoverByCircle(camera, hud) : warning.CoverByLine(camera, hud);
            if (visible == 0)
                continue;
            var isUrgent = warning.priority >= DominantPriority;
            var weight = (isUrgent ? 6f : 3.5f) * (warning.OverlapSuppressed ? 0.4f : warning.CrowdAttenuated ? 0.65f : 1f);
            score += weight * covered / visible;
            if (isUrgent)
                highPriorityCovered += covered;
        }

        return score;
    }

    private (int Visible, int Covered) CoverByCircle(Camera camera, Rect hud)
    {
        int visible = 0, covered = 0;
        Measure(Position, camera, hud, ref visible, ref covered);
        for (var i = 0; i < RimPoints; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / RimPoints);
            Measure(Position + new Vector3(cos, 0f, sin) * (Owner.LocalScale * 0.5f), camera, hud, ref visible, ref covered);
        }

        return (visible, covered);
    }

    private (int Visible, int Covered) CoverByLine(Camera camera, Rect hud)
    {
        int visible = 0, covered = 0;
        var side = lineDirection.Turned(90f) * (Owner.LocalScale.X * 0.5f);
        for (var i = 0; i < LineStations; i++)
        {
            var along = (float)i / (LineStations - 1) - 0.5f;
            var middle = Position + lineDirection * (Owner.LocalScale.Z * along);
            Measure(middle, camera, hud, ref visible, ref covered);
            Measure(middle - side, camera, hud, ref visible, ref covered);
            Measure(middle + side, camera, hud, ref visible, ref covered);
        }

        return (visible, covered);
    }

    private static void Measure(Vector3 point, Camera camera, Rect hud, ref int visible, ref int covered)
    {
        var seen = camera.WorldToScreen(point);
        var size = camera.PixelSize;
        if (seen.Z <= 0f || seen.X < 0f || seen.Y < 0f || seen.X > size.X || seen.Y > size.Y)
            return;
        visible++;
        if (hud.Contains(new(seen.X, seen.Y)))
            covered++;
    }
}
