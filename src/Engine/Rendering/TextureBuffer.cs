using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>A list that vertex shaders read by number, filled anew for each view.</summary>
internal sealed unsafe class TextureBuffer
{
    private readonly GL gl;
    private readonly TextureUnit unit;
    private readonly uint buffer, texture;

    public TextureBuffer(GL gl, int unit, SizedInternalFormat format)
    {
        this.gl = gl;
        this.unit = TextureUnit.Texture0 + unit;
        (buffer, texture) = (gl.GenBuffer(), gl.GenTexture());
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BindTexture(TextureTarget.TextureBuffer, texture);
        gl.TexBuffer(TextureTarget.TextureBuffer, format, buffer);
    }

    /// <summary>
    /// Writes the first rows, but always makes room for all: drivers that draw with the processor compile every program anew when
    /// a texture's length passes certain values.
    /// </summary>
    public void Fill<T>(T[] rows, int count) where T : unmanaged
    {
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(rows.Length * sizeof(T)), null, BufferUsageARB.StreamDraw);
        gl.BufferSubData<T>(BufferTargetARB.TextureBuffer, 0, rows.AsSpan(0, count));
    }

    public void Bind()
    {
        gl.ActiveTexture(unit);
        gl.BindTexture(TextureTarget.TextureBuffer, texture);
    }
}
