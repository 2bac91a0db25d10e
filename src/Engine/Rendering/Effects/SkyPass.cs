using Silk.NET.OpenGL;
using SkiaSharp;

namespace Tarnu.Engine;

/// <summary>Draws the scene's sky behind everything solid: <see cref="SceneLook.Sky"/>, at the far plane.</summary>
internal sealed class SkyPass(GraphicsSystem graphics)
{
    private readonly Dictionary<string, uint> paintings = [];
    private readonly Dictionary<string, Task<SKBitmap?>> prepared = [];
    private ShaderProgram? program;
    private int look = -1;
    private int corner, across, upward;

    /// <summary>Begins to read a sky's picture on another thread.</summary>
    public void Prepare(string name)
    {
        if (prepared.ContainsKey(name))
            return;
        var file = graphics.App.Assets.Find("Sky/" + name);
        // Without a graphics card a softer sky is worth it: the first picture comes a third of a second earlier.
        var scale = graphics.IsSoftware ? 0.5f : 1f;
        prepared.Add(name, Task.Run(() => Read(file, scale)));
    }

    /// <summary>
    /// Called after the solid and outline passes with the HDR target bound, depth testing "less or equal", depth writes off,
    /// blending off. Any state changed here is set anew before the next pass.
    /// </summary>
    public void Draw(RenderView view)
    {
        if (view.Background != CameraBackground.Sky || graphics.App.Scene.Look.Sky is not { } sky)
            return;
        if (!paintings.TryGetValue(sky.Shader.Name, out var painting))
            paintings.Add(sky.Shader.Name, painting = Load(sky.Shader.Name));
        if (painting == 0)
            return;

        var gl = graphics.Gl;
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderLibrary.PictureUnit);
        gl.BindTexture(TextureTarget.TextureCubeMap, painting);
        if (program == null || look != graphics.Look)
            Choose(gl);

        gl.UseProgram(program!.Handle);
        float up = view.PixelSize * view.Height * 0.5f, side = view.PixelSize * view.Width * 0.5f;
        Set(corner, view.Forward - view.Right * side - view.Up * up);
        Set(across, view.Right * (side * 2f));
        Set(upward, view.Up * (up * 2f));
        graphics.DrawFullscreen();

        void Set(int place, Vector3 value) => gl.Uniform3(place, value.X, value.Y, value.Z);
    }

    private void Choose(GL gl)
    {
        look = graphics.Look;
        program = graphics.Shaders.Get("Sky.vert", "Sky.frag", $"LOOK={look}");
        (corner, across, upward) = (program.Uniform("corner"), program.Uniform("across"), program.Uniform("upward"));
        gl.UseProgram(program.Handle);
        gl.Uniform1(program.Uniform("painting"), ShaderLibrary.PictureUnit);
    }

    /// <summary>Reads the six faces of a cube, which lie one below the other. Without the picture there is no sky, and 0.</summary>
    private uint Load(string name)
    {
        Prepare(name);
        using var picture = prepared[name].Result;
        if (picture == null || picture.Height != picture.Width * 6)
        {
            graphics.App.Log.Warning($"The sky \"{name}\" has no picture of six faces, so it stays plain.");
            return 0;
        }

        var side = picture.Width;
        var gl = graphics.Gl;
        var texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.TextureCubeMap, texture);
        // Before the faces: a driver that expects mipmaps too makes room for them, and moves everything when none come.
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMaxLevel, 0);
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        for (var face = 0; face < 6; face++)
        {
            ReadOnlySpan<byte> pixels = picture.GetPixelSpan().Slice(face * side * side * 4, side * side * 4);
            gl.TexImage2D(TextureTarget.TextureCubeMapPositiveX + face, 0, InternalFormat.Rgba8, (uint)side, (uint)side, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        }

        gl.Enable(EnableCap.TextureCubeMapSeamless);
        return texture;
    }

    private static SKBitmap? Read(string? file, float scale)
    {
        using var codec = file == null ? null : SKCodec.Create(file);
        return codec == null ? null
            : SKBitmap.Decode(codec, codec.Info.WithSize(codec.GetScaledDimensions(scale)).WithColorType(SKColorType.Rgba8888));
    }
}
