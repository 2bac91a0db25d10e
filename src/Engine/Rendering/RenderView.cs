namespace Tarnu.Engine;

/// <summary>One picture of a frame: who looks, from where, and how large it becomes. Every pass gets it.</summary>
public sealed class RenderView
{
    public Matrix4x4 ToCamera { get; internal set; }
    public Matrix4x4 ToPicture { get; internal set; }
    public Vector3 Position { get; internal set; }
    public Vector3 Forward { get; internal set; }
    public Vector3 Right { get; internal set; }
    public Vector3 Up { get; internal set; }

    /// <summary>Layers that are seen, one bit for each.</summary>
    public int Layers { get; internal set; }

    /// <summary>The picture's size in pixels, render scale included.</summary>
    public int Width { get; internal set; }

    public int Height { get; internal set; }
    public CameraBackground Background { get; internal set; }
    public Color BackgroundColor { get; internal set; }
}
