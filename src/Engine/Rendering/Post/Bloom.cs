using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>The glow around bright pixels: the picture is downsampled step by step, then upsampled again.</summary>
internal sealed class Bloom(GraphicsSystem graphics)
{
    private const int MostSteps = 6;
    private const int SmallestSide = 12;

    private readonly record struct Step(uint Texture, uint Framebuffer, int Width, int Height);

    private readonly List<Step> steps = [];
    private (int Width, int Height, bool Fine) made;
    private Filter first, down, up;

    /// <summary>Answers a texture with the light to add. It belongs to this class and lives until the next call.</summary>
    /// <param name="fine">Smoother and wider, for machines with a graphics card.</param>
    public uint Draw(uint source, int width, int height, PostProfile profile, bool fine)
    {
        if (made != (width, height, fine))
            Make(width, height, fine);

        var gl = graphics.Gl;
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.PictureUnit);
        var from = new Step(source, 0, width, height);
        for (var i = 0; i < steps.Count; i++)
        {
            Run(gl, i == 0 ? first : down, from, steps[i], profile.BloomThreshold);
            from = steps[i];
        }

        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        for (var i = steps.Count - 1; i > 0; i--)
            Run(gl, up, steps[i], steps[i - 1], profile.BloomScatter);
        gl.Disable(EnableCap.Blend);
        return steps[0].Texture;
    }

    private void Run(GL gl, in Filter filter, in Step from, in Step to, float strength)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, to.Framebuffer);
        gl.Viewport(0, 0, (uint)to.Width, (uint)to.Height);
        gl.UseProgram(filter.Program);
        gl.Uniform2(filter.Texel, 1f / from.Width, 1f / from.Height);
        gl.Uniform1(filter.Strength, strength);
        gl.BindTexture(TextureTarget.Texture2D, from.Texture);
        graphics.DrawFullscreen();
    }

    private void Make(int width, int height, bool fine)
    {
        made = (width, height, fine);
        var defines = fine ? "FINE " : "";
        first = new(graphics.Shaders.Get("Fullscreen.vert", "BloomDown.frag", defines + "FIRST"), "threshold");
        down = new(graphics.Shaders.Get("Fullscreen.vert", "BloomDown.frag", defines), "threshold");
        up = new(graphics.Shaders.Get("Fullscreen.vert", "BloomUp.frag", defines), "scatter");

        var gl = graphics.Gl;
        foreach (var step in steps)
        {
            gl.DeleteTexture(step.Texture);
            gl.DeleteFramebuffer(step.Framebuffer);
        }

        steps.Clear();
        // At the performance level the first step skips a size: it alone costs more than all others. The others do too where the
        // processor draws, since its threads wait for each other after every step.
        var shrink = fine ? 2 : 4;
        while (steps.Count < MostSteps && (steps.Count == 0 || Math.Min(width, height) / shrink >= SmallestSide))
        {
            steps.Add(MakeStep(gl, Math.Max(width / shrink, 1), Math.Max(height / shrink, 1)));
            shrink *= graphics.IsSoftware && !fine ? 4 : 2;
        }
    }

    private static Step MakeStep(GL gl, int width, int height)
    {
        var texture = gl.CreateTexture(width, height, InternalFormat.Rgba16f);
        return new(texture, gl.CreateFramebuffer(texture), width, height);
    }

    private readonly struct Filter(ShaderProgram program, string strength)
    {
        public readonly uint Program = program.Handle;
        public readonly int Texel = program.Uniform("texel");
        public readonly int Strength = program.Uniform(strength);
    }
}
