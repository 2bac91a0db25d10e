/*
 * Keeps the buffers that a view is drawn into and turns them into one plain texture. Prepare comes
 * first and rebuilds everything when size or sample count changes; after the drawing, Resolve must
 * run before Texture is read. With one sample the drawing goes straight into Texture, otherwise
 * into multisampled renderbuffers that Resolve copies over.
 */
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>The picture while it is being drawn: linear HDR colours, with as many samples as the driver offers.</summary>
internal sealed class HdrTarget(GL gl) : IDisposable
{
    private (int Width, int Height, int Samples) size;
    private uint drawBuffer, colorBuffer, depthBuffer;
    private uint resolveBuffer;

    /// <summary>The framebuffer to draw into.</summary>
    public uint Framebuffer => drawBuffer;

    /// <summary>The finished picture, after <see cref="Resolve"/>.</summary>
    public uint Texture { get; private set; }

    public void Prepare(int width, int height, int samples)
    {
        if (size == (width, height, samples))
            return;
        Dispose();
        // Must be set before AddBuffer runs, which takes its dimensions and samples from here.
        size = (width, height, samples);

        Texture = gl.CreateTexture(width, height, InternalFormat.Rgba16f);
        drawBuffer = gl.CreateFramebuffer(Texture);
        if (samples > 1)
        {
            // The framebuffer around Texture becomes the target of the resolve, and a new one
            // takes the drawing.
            resolveBuffer = drawBuffer;
            drawBuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, drawBuffer);
            colorBuffer = AddBuffer(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba16f);
        }

        depthBuffer = AddBuffer(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent24);
    }

    /// <summary>Resolves the multisampling.</summary>
    public void Resolve()
    {
        if (size.Samples <= 1)
            return;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, drawBuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, resolveBuffer);
        // Averages the samples of each pixel. OpenGL demands rectangles of equal size here. Depth
        // isn't copied.
        gl.BlitFramebuffer(0, 0, size.Width, size.Height, 0, 0, size.Width, size.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    public void Dispose()
    {
        // Nothing has been made yet, or it is already freed.
        if (size == default)
            return;
        gl.DeleteFramebuffer(drawBuffer);
        // With one sample this and colorBuffer are 0, which OpenGL ignores when deleting.
        gl.DeleteFramebuffer(resolveBuffer);
        gl.DeleteRenderbuffer(colorBuffer);
        gl.DeleteRenderbuffer(depthBuffer);
        gl.DeleteTexture(Texture);
        (size, resolveBuffer, colorBuffer) = (default, 0, 0);
    }

    /// <summary>
    /// Attaches to whichever framebuffer is bound at the call.
    /// </summary>
    private uint AddBuffer(FramebufferAttachment place, InternalFormat format)
    {
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, size.Samples > 1 ? (uint)size.Samples : 0, format,
            (uint)size.Width, (uint)size.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }
}
