using Silk.NET.OpenGL;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>What a stage's picture needs in video memory: the HDR picture while it is drawn, and the finished one in display colours.</summary>
internal sealed class StageTarget : IDisposable
{
    private readonly GL gl;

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

    /// <summary>The finished picture as the interface draws it. It goes before its texture, and on the thread that draws.</summary>
    public SKImage? Picture { get; set; }

    public void Dispose()
    {
        Picture?.Dispose();
        Hdr.Dispose();
        gl.DeleteFramebuffer(Framebuffer);
        gl.DeleteTexture(Handle);
        Framebuffer = 0;
    }
}
