using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>The sun's depth map, over the near part of the game's view.</summary>
internal sealed class ShadowMap(GL gl) : IDisposable
{
    private const float Reach = 34f; // metres from the camera's far view that still matter in a fight
    private const float Depth = 60f; // metres toward the sun from which bodies still throw shadows into the view

    private const float LeastUse = 0.75f; // part of the radius that a view must need; below it the map is drawn finer

    private const float Cut = 2f; // metres that the middle of the view moves between two frames only when the picture changes as a whole

    private int size;
    private float radius; // metres around the middle of the view
    private Vector3 middleBefore;
    private uint framebuffer, texture;

    /// <summary>What the sun sees.</summary>
    public RenderView View { get; } = new();

    /// <summary>Takes world points to the map as the scene shows it: in this frame, or still in the one before.</summary>
    public Matrix4x4 ToShown { get; private set; }

    /// <summary>
    /// The map is drawn after the scene, for the next frame. Without a graphics card one thread goes through all corners, and this
    /// way it goes through those of the shadows while the others still fill the scene's pixels.
    /// </summary>
    public bool AreLate { get; private set; }

    /// <summary>Metres that one texel covers.</summary>
    public float TexelSize { get; private set; }

    public void Aim(Light sun, RenderView view, int texels, bool mayBeLate)
    {
        var isNew = size != texels;
        if (isNew)
            Create(texels);

        // The sphere around the near part of the view keeps its size when the camera turns or zooms, and moves by whole texels:
        // so the edges of shadows stand still.
        var far = MathF.Min(view.Far, Reach);
        var slope = view.Slope * view.Slope * (1f + (float)(view.Width * view.Width) / (view.Height * view.Height));
        var middle = MathF.Min(far * 0.5f * (1f + slope), far);
        var needed = MathF.Sqrt((far - middle) * (far - middle) + far * far * slope);
        if (needed > radius || needed < radius * LeastUse)
            radius = MathF.Ceiling(needed);
        var center = view.Position + view.Forward * middle;
        TexelSize = radius * 2f / texels;

        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(sun.Rotation));
        var seen = Vector3.Transform(center, turn);
        seen.X = MathF.Round(seen.X / TexelSize) * TexelSize;
        seen.Y = MathF.Round(seen.Y / TexelSize) * TexelSize;
        turn.Translation = -seen;

        var (near, back) = (-radius - Depth, radius);
        var projection = new Matrix4x4(
            1f / radius, 0, 0, 0,
            0, 1f / radius, 0, 0,
            0, 0, 2f / (back - near), 0,
            0, 0, -(back + near) / (back - near), 1);
        var before = View.ToPicture;
        View.Set(turn, projection, texels);
        AreLate = mayBeLate && !isNew && Vector3.Distance(center, middleBefore) < Cut;
        ToShown = AreLate ? before : View.ToPicture;
        middleBefore = center;
    }

    public void Bind()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void BindTexture()
    {
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.ShadowUnit);
        gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    public void Dispose()
    {
        gl.DeleteFramebuffer(framebuffer);
        gl.DeleteTexture(texture);
        size = 0;
    }

    private void Create(int texels)
    {
        if (size > 0)
            Dispose();
        size = texels;
        texture = gl.CreateTexture(texels, texels, InternalFormat.DepthComponent24);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        framebuffer = gl.CreateFramebuffer(texture, FramebufferAttachment.DepthAttachment);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }
}
