namespace Pellwicks.Tovrin.Run;

/// <summary>Builds the marks of a room's goal from simple shapes, which are easily told from the scenery.</summary>
internal static class ObjectiveShapes
{
    /// <param name="position">Below the parent, as is the rotation.</param>
    public static MeshRenderer Shape(Primitive primitive, string name, SceneObject parent, Vector3 position, Vector3 scale, Color color,
        Quaternion? rotation = null)
    {
        var shape = parent.Scene.CreatePrimitive(primitive, name, parent);
        shape.SetLocal(position, rotation ?? Quaternion.Identity, scale);
        var renderer = shape.Get<MeshRenderer>()!;
        Tint(renderer, color);
        return renderer;
    }

    /// <summary>Unlit, so that its colour outshines the scenery in every room.</summary>
    public static void Tint(MeshRenderer renderer, Color color)
    {
        if (renderer.SharedMaterial?.Shader != MaterialTemplates.Objective.Shader)
            renderer.SharedMaterial = MaterialTemplates.Objective;
        renderer.Material.Values.Color = color;
        renderer.CastsShadow = renderer.ReceivesShadow = false;
    }

    /// <summary>One dash of a ring that shows how far something reaches.</summary>
    public static MeshRenderer RangePiece(SceneObject parent, int index, int count, float radius, Color color)
        => RingPiece("Objective Range", parent, index, count, radius, new(0.34f, 0.035f, 0.08f), color);

    public static MeshRenderer ProgressPiece(SceneObject parent, int index, int count, float radius, Color color)
        => RingPiece("Seal Progress", parent, index, count, radius, new(0.3f, 0.055f, 0.11f), color);

    /// <summary>The light of a ring's dashes, which joins them into one ring.</summary>
    public static LineRenderer RingGlow(SceneObject parent, float radius, Color color)
    {
        var glow = MarkerLines.CreateGlow(parent, "Objective Ring Glow", width: 0.5f, color);
        (glow.IsClosed, glow.PointCount) = (true, 32);
        glow.DrawCircle(Vectors.Up * 0.14f, radius);
        return glow;
    }

    /// <summary>A stroke from one point of the x-y plane to another.</summary>
    public static void Stroke(
        string name, SceneObject parent, Vector2 from, Vector2 to, float depth, float width, float thickness, Color color)
    {
        var (way, middle) = (to - from, (from + to) * 0.5f);
        Shape(Primitive.Cube, name, parent, new(middle, depth), new(way.Length(), width, thickness), color,
            Rotations.Euler(0f, 0f, MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees));
    }

    /// <summary>Turns a sign toward the camera and upright in its picture, unless the camera is inside it.</summary>
    public static void Face(SceneObject sign, Camera camera)
    {
        var way = camera.Position - sign.Position;
        if (way.LengthSquared() > 0.01f)
            sign.Rotation = Rotations.Look(way, camera.Owner.Up);
    }

    private static MeshRenderer RingPiece(string name, SceneObject parent, int index, int count, float radius, Vector3 scale, Color color)
    {
        var (sin, cos) = MathF.SinCos(index * MathF.Tau / count);
        return Shape(Primitive.Cube, name, parent, new(radius * cos, 0.055f, radius * sin), scale, color,
            Rotations.Euler(0f, -index * 360f / count, 0f));
    }
}
