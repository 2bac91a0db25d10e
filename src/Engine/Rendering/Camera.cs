namespace Tarnu.Engine;

/// <summary>What a camera shows where nothing stands.</summary>
public enum CameraBackground { Sky, Color }

/// <summary>
/// A viewpoint that looks along its object's z axis. Its arithmetic also works while it is switched off and without a window.
/// Screen points are pixels from the lower left corner.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>The vertical angle of view in degrees.</summary>
    public float FieldOfView { get; set; } = 60f;

    /// <summary>Metres from the middle of the picture to its upper edge, one metre away.</summary>
    public float Slope => MathF.Tan(FieldOfView * 0.5f * Maths.DegreesToRadians);

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000f;

    /// <summary>Layers that are seen, one bit for each.</summary>
    public int Layers { get; set; } = -1;

    public CameraBackground Background { get; set; }
    public Color BackgroundColor { get; set; } = new(0.19f, 0.3f, 0.47f);

    /// <summary>In stops: each doubles the light.</summary>
    public float Exposure { get; set; }

    /// <summary>The picture that the camera draws instead of the game's.</summary>
    public RenderTexture? Target { get; set; }

    public Vector2 PixelSize => Target is { } target ? new(target.Width, target.Height) : new(App.Screen.Width, App.Screen.Height);

    /// <summary>
    /// The width of the picture for each unit of height. It follows from the pixels, unless the image that shows it has another shape
    /// and would stretch it.
    /// </summary>
    public float Aspect { get => field > 0f ? field : PixelSize.X / PixelSize.Y; set; }

    /// <summary>Takes world points to the camera: x right, y up, z forward. The object's scale does not count.</summary>
    public Matrix4x4 View
    {
        get
        {
            var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));
            turn.Translation = Vector3.TransformNormal(-Position, turn);
            return turn;
        }
    }

    /// <summary>Takes camera points to the picture: -1 to 1 on all three axes, depth growing away from the eye.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            var height = 1f / Slope;
            return new(
                height / Aspect, 0, 0, 0,
                0, height, 0, 0,
                0, 0, (Far + Near) / (Far - Near), 1,
                0, 0, -2f * Far * Near / (Far - Near), 0);
        }
    }

    /// <summary>
    /// The place of a world point in the picture, 0 to 1 on both axes, and its depth in metres. Behind the camera the depth is
    /// negative and the place is mirrored.
    /// </summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var height = 1f / Slope;
        var depth = MathF.Abs(seen.Z) < 1e-6f ? 1e-6f : seen.Z;
        return new(0.5f + 0.5f * seen.X * height / (Aspect * depth), 0.5f + 0.5f * seen.Y * height / depth, seen.Z);
    }

    /// <inheritdoc cref="WorldToViewport"/>
    public Vector3 WorldToScreen(Vector3 point) => WorldToViewport(point) * new Vector3(PixelSize, 1f);

    /// <summary>How many metres one pixel covers at the depth of a point.</summary>
    public float MetersPerPixel(Vector3 point)
    {
        var depth = MathF.Max(Vector3.Dot(point - Position, Forward), 0.5f);
        return depth * 2f * Slope / MathF.Max(PixelSize.Y, 1f);
    }

    /// <summary>The world point that lies at a place of the picture, z metres deep.</summary>
    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var reach = Slope * viewport.Z;
        var local = new Vector3((viewport.X * 2f - 1f) * reach * Aspect, (viewport.Y * 2f - 1f) * reach, viewport.Z);
        return Position + Vector3.Transform(local, Rotation);
    }

    public Vector3 ScreenToWorld(Vector3 pixels) => ViewportToWorld(pixels / new Vector3(PixelSize, 1f));
}
