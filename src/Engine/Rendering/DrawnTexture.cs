using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>Video memory that the game draws into and then reads.</summary>
internal static unsafe class DrawnTexture
{
    /// <summary>An empty texture without mipmaps, filtered linearly and clamped at its edges.</summary>
    public static uint CreateTexture(this GL gl, int width, int height, InternalFormat format)
    {
        var texture = gl.GenTexture();
        var (kind, type) = format == InternalFormat.DepthComponent24
            ? (PixelFormat.DepthComponent, PixelType.UnsignedInt)
            : (PixelFormat.Rgba, PixelType.UnsignedByte);
        gl.BindTexture(TextureTarget.Texture2D, texture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        gl.TexImage2D(TextureTarget.Texture2D, 0, format, (uint)width, (uint)height, 0, kind, type, null);
        return texture;
    }

    /// <summary>A framebuffer that draws into a texture. It stays bound.</summary>
    public static uint CreateFramebuffer(this GL gl, uint texture, FramebufferAttachment place = FramebufferAttachment.ColorAttachment0)
    {
        var framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, place, TextureTarget.Texture2D, texture, 0);
        return framebuffer;
    }
}
