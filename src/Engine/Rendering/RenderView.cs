namespace Tarnu.Engine;

/// <summary>One picture of a frame: who looks, from where, and how large it becomes. Every pass gets it.</summary>
public sealed class RenderView
{
    private readonly Vector4[] planes = new Vector4[6]; // point inside where the dot product with (x, y, z, 1) is positive
    private readonly Vector3[] slopes = new Vector3[6];

    /// <summary>Takes world points to the picture, where the depth grows away from the eye.</summary>
    public Matrix4x4 ToPicture { get; private set; }

    public Vector3 Position { get; private set; }
    public Vector3 Forward { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    /// <summary>Layers that are seen, one bit for each.</summary>
    public int Layers { get; private set; }

    /// <summary>The picture's size in pixels, render scale included.</summary>
    public int Width { get; private set; }

    public int Height { get; private set; }
    public float Slope { get; private set; }
    public float Far { get; private set; }
    public CameraBackground Background { get; private set; }
    public Color BackgroundColor { get; private set; }

    /// <summary>Whether this is a stage of the interface: it has no shadows, and none of the game's own colouring.</summary>
    public bool IsStage { get; private set; }

    public float Exposure { get; private set; }

    /// <summary>Metres that one pixel covers, one metre away from the camera.</summary>
    public float PixelSize { get; private set; }

    internal void Set(Camera camera, int width, int height)
    {
        (Width, Height, IsStage) = (width, height, camera.Target != null);
        (Position, Forward, Right, Up) = (camera.Position, camera.Owner.Forward, camera.Owner.Right, camera.Owner.Up);
        (Slope, Far, Exposure) = (camera.Slope, camera.Far, camera.Exposure);
        (Layers, Background, BackgroundColor) = (camera.Layers, camera.Background, camera.BackgroundColor);
        PixelSize = 2f * camera.Slope / height;
        Look(camera.View, camera.Projection);
    }

    /// <summary>Looks along a light, without perspective, at a box that shadows matter in.</summary>
    internal void Set(Matrix4x4 toCamera, Matrix4x4 projection, int size)
    {
        Width = Height = size;
        Look(toCamera, projection);
    }

    private void Look(in Matrix4x4 toCamera, in Matrix4x4 projection)
    {
        var m = toCamera * projection;
        ToPicture = m;
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        (planes[0], planes[1], planes[2], planes[3], planes[4], planes[5]) = (w + x, w - x, w + y, w - y, w + z, w - z);
        for (var i = 0; i < planes.Length; i++)
            slopes[i] = Vector3.Abs(new(planes[i].X, planes[i].Y, planes[i].Z));
    }

    /// <summary>Whether a box may be in the picture.</summary>
    public bool Sees(in Bounds bounds)
    {
        var center = new Vector4(bounds.Center, 1f);
        var extents = bounds.Extents;
        for (var i = 0; i < planes.Length; i++)
            if (Vector4.Dot(planes[i], center) + Vector3.Dot(slopes[i], extents) < 0f)
                return false;
        return true;
    }
}
