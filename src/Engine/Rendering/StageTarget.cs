using Silk.NET.OpenGL;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>What a stage's picture needs in video memory: the HDR picture while it is drawn, and the finished one in display colours.</summary>
internal sealed class StageTarget : IDisposable
{
    private readonly GL gl;
    private SKImage? picture;

    public StageTarget(GL gl, RenderTexture texture)
    {
        this.gl = gl;
        Texture = texture;
        Hdr = new(gl);
        Handle = gl.CreateTexture(texture.Width, texture.Height, InternalFormat.Rgba8);
        Framebuffer = gl.CreateFramebuffer(Handle);
    }

    public RenderTexture Texture { get; }
    public HdrTarget Hdr { get; }
    public uint Handle { get; }
    public uint Framebuffer { get; private set; }

    /// <summary>The finished picture as the interface draws it. It borrows the texture, and is disposed before it.</summary>
    public SKImage? PictureFor(GRRecordingContext context)
    {
        if (picture != null)
            return picture;
        var info = new GRGlTextureInfo((uint)TextureTarget.Texture2D, Handle, (uint)InternalFormat.Rgba8);
        using var borrowed = new GRBackendTexture(Texture.Width, Texture.Height, mipmapped: false, info);
        return picture = SKImage.FromTexture(context, borrowed, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888, SKAlphaType.Opaque);
    }

    public void Dispose()
    {
        picture?.Dispose();
        Hdr.Dispose();
        gl.DeleteFramebuffer(Framebuffer);
        gl.DeleteTexture(Handle);
        Framebuffer = 0;
    }
}
