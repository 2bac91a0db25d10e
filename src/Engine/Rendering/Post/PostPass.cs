using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>Turns the finished HDR picture into display colours: bloom, exposure, tone mapping, colour, vignette.</summary>
internal sealed class PostPass(GraphicsSystem graphics)
{
    private static readonly PostProfile Plain = new();

    private readonly Bloom bloom = new(graphics);
    private readonly Variant?[] variants = new Variant?[4];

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
        var profile = view.IsStage ? Plain : FindProfile();
        var glow = profile.Bloom > 0f ? bloom.Draw(source, view.Width, view.Height, profile, fine: graphics.Look > 0) : 0;
        var isExact = (view.Width, view.Height) == (width, height);
        var program = variants[(glow != 0 ? 1 : 0) + (isExact ? 2 : 0)] ??= new(graphics.Shaders.Get("Fullscreen.vert", "Develop.frag",
            $"{(glow != 0 ? "BLOOM " : "")}{(isExact ? "EXACT" : "")}"));

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        gl.UseProgram(program.Handle);
        gl.Uniform1(program.Bloom, ShaderLibrary.PictureUnit + 1);
        gl.Uniform2(program.Strengths, MathF.Pow(2f, profile.Exposure + view.Exposure), profile.Bloom);
        gl.Uniform3(program.Tones, profile.Contrast, profile.Saturation, profile.Vignette);
        gl.Uniform3(program.ShadowTint, profile.Shadows[0], profile.Shadows[1], profile.Shadows[2]);
        gl.Uniform3(program.HighlightTint, profile.Highlights[0], profile.Highlights[1], profile.Highlights[2]);
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.PictureUnit + 1);
        gl.BindTexture(TextureTarget.Texture2D, glow);
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.PictureUnit);
        gl.BindTexture(TextureTarget.Texture2D, source);
        graphics.DrawFullscreen();
    }

    private PostProfile FindProfile()
    {
        PostVolume? strongest = null;
        foreach (var component in graphics.App.Scene.Family<PostVolume>())
            if (component is PostVolume { IsOn: true, Profile: not null } volume && (strongest == null || volume.Priority > strongest.Priority))
                strongest = volume;
        return strongest?.Profile ?? Plain;
    }

    private sealed class Variant(ShaderProgram program)
    {
        public readonly uint Handle = program.Handle;
        public readonly int Bloom = program.Uniform("bloom");
        public readonly int Strengths = program.Uniform("strengths");
        public readonly int Tones = program.Uniform("tones");
        public readonly int ShadowTint = program.Uniform("shadowTint");
        public readonly int HighlightTint = program.Uniform("highlightTint");
    }
}
