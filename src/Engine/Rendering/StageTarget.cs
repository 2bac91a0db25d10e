using Silk.NET.OpenGL;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>What a stage's picture needs in video memory: the HDR picture while it is drawn, and the finished one in display colours.</summary>
internal sealed unsafe class StageTarget : IDisposable
{
    private readonly GL gl;

    public StageTarget(GL gl, RenderTexture texture)
    {
        this.gl = gl;
        Texture = texture;
        Hdr = new(gl);
        Handle = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, Handle);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Handle, 0);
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
