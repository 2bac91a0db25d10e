using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>Turns the finished HDR picture into display colours: bloom, exposure, tone mapping, colour, vignette.</summary>
internal sealed class PostPass(GraphicsSystem graphics)
{
    private readonly ShaderProgram program = graphics.Shaders.Get("Fullscreen.vert", "Post.frag");

    /// <summary>
    /// Called last, with depth testing and blending off.
    /// </summary>
    /// <param name="view">The picture that was drawn.</param>
    /// <param name="source">A texture with linear HDR colours, already without multisampling, of the view's size.</param>
    /// <param name="target">The framebuffer to fill: the window's, or a stage's.</param>
    /// <param name="width">The target's width in pixels; it differs from the view's when the render scale is not 1.</param>
    /// <param name="height">The target's height in pixels.</param>
    public void Draw(RenderView view, uint source, uint target, int width, int height) 
    {
        var gl = graphics.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        gl.UseProgram(program.Handle);
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.PictureUnit);
        gl.BindTexture(TextureTarget.Texture2D, source);
        graphics.DrawFullscreen();
    }
}
