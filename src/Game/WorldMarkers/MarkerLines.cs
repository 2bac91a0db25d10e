namespace Pellwicks.Tovrin.WorldMarkers;

/// <summary>What all signs drawn with lines have in common.</summary>
public static class MarkerLines
{
    private const float BodyClearance = 2f; // metres: more than the horns and the crown of a boss reach
    private const float GlowStrength = 2.5f;
    private const float ShaftTop = 4.5f; // metres

    /// <summary>Creates a hidden line. Phones get it without rounded ends and corners.</summary>
    /// <param name="width">Metres.</param>
    /// <param name="isLocal">Its points move with the parent.</param>
    public static LineRenderer CreateLine(SceneObject parent, string name, float width, bool isClosed = false, bool isLocal = false,
        int caps = 3, int corners = 2)
    {
        var line = parent.Scene.Create<LineRenderer>(name, parent);
        (line.WidthMultiplier, line.IsClosed, line.IsInWorld) = (width, isClosed, !isLocal);
        (line.CapVertices, line.CornerVertices) = parent.Scene.App.IsMobile ? (0, 0) : (caps, corners);
        line.CastsShadow = line.ReceivesShadow = false;
        line.Owner.ActiveSelf = false;
        return line;
    }

    /// <summary>Creates a line of a sign that hangs above an enemy, where it must be read in front of glows and sparks.</summary>
    public static LineRenderer CreateSignLine(SceneObject sign, string name, float width, bool isClosed = true)
    {
        var line = CreateLine(sign, name, width, isClosed, isLocal: true, caps: 2);
        line.Shape = EffectShape.Inked;
        line.Show(true);
        return line;
    }

    /// <summary>Creates a soft line of light that moves with its parent.</summary>
    public static LineRenderer CreateGlow(SceneObject parent, string name, float width, Color color)
    {
        var glow = CreateLine(parent, name, width, isLocal: true, caps: 0, corners: 0);
        glow.Shape = EffectShape.Glow;
        RuntimeMaterials.ApplyGlow(glow, color, GlowStrength);
        glow.Paint(color.WithAlpha(0.6f));
        glow.Show(true);
        return glow;
    }

    /// <summary>Makes a glow a shaft of light that rises above every head, for a goal that bodies may hide.</summary>
    /// <param name="foot">Metres above its parent.</param>
    public static void DrawLightShaft(this LineRenderer glow, float foot, Color color)
    {
        glow.DrawStraight(Vectors.Up * foot, Vectors.Up * ShaftTop);
        RuntimeMaterials.ApplyGlow(glow, color, GlowStrength);
        (glow.StartColor, glow.EndColor) = (color, color.WithAlpha(0f));
    }

    /// <summary>Lays the line around a point, flat on the ground, with the points that it has.</summary>
    public static void DrawCircle(this LineRenderer line, Vector3 center, float radius)
    {
        var points = line.Points;
        for (var i = 0; i < points.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / points.Length);
            points[i] = center + new Vector3(cos, 0f, sin) * radius;
        }
    }

    /// <summary>A polygon in the x-y plane of a sign that faces the viewer.</summary>
    /// <param name="degrees">Where its first corner lies, from the x axis toward the y axis.</param>
    public static void DrawPolygon(this LineRenderer line, int corners, float radius, float degrees)
    {
        line.PointCount = corners;
        for (var i = 0; i < corners; i++)
            line.Points[i] = OnCircle(radius, degrees + 360f * i / corners);
    }

    /// <summary>A part of a circle in the x-y plane.</summary>
    /// <inheritdoc cref="DrawPolygon"/>
    public static void DrawArc(this LineRenderer line, int points, float radius, float degrees, float sweep)
    {
        line.PointCount = points;
        for (var i = 0; i < points; i++)
            line.Points[i] = OnCircle(radius, degrees + sweep * i / Math.Max(points - 1, 1));
    }

    public static void DrawStraight(this LineRenderer line, Vector3 from, Vector3 to)
    {
        line.PointCount = 2;
        (line.Points[0], line.Points[1]) = (from, to);
    }

    /// <summary>Shows a sign at a point above an enemy, facing the camera, where the body cannot cut through it.</summary>
    public static void HangOverhead(SceneObject sign, Vector3 place, float size)
    {
        if (sign.Scene.App.Graphics.GameCamera is { } camera)
            sign.Rotation = camera.Rotation;
        PlaceInFront(sign, place, size, BodyClearance);
    }

    /// <summary>
    /// Puts a sign nearer to the camera than its place, and makes it smaller by as much: it looks the same, but bodies within the
    /// clearance do not hide it. The size of its parent does not count.
    /// </summary>
    /// <param name="clearance">Metres.</param>
    public static void PlaceInFront(SceneObject sign, Vector3 place, float size, float clearance)
    {
        if (sign.Scene.App.Graphics.GameCamera is { } camera)
        {
            var share = MathF.Max(1f - clearance / Vector3.Distance(camera.Position, place), 0.5f);
            (place, size) = (Vector3.Lerp(camera.Position, place, share), size * share);
        }

        sign.Position = place;
        sign.LocalScale = new(size / MathF.Max(sign.Parent!.Scale.X, 0.01f));
    }

    /// <summary>Gives the line one colour all along.</summary>
    public static void Paint(this LineRenderer line, Color color) => line.StartColor = line.EndColor = color;

    public static void Show(this LineRenderer line, bool isShown) => line.Owner.ActiveSelf = isShown;

    private static Vector3 OnCircle(float radius, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return new(cos * radius, sin * radius, 0f);
    }
}
