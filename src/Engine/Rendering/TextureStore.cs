/*
 * Uploads a texture to video memory the first time it is asked for and returns the same handle
 * afterwards, using the number kept in the texture itself as its place in the list.
 */
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>Keeps the pictures that materials wear in video memory.</summary>
internal sealed class TextureStore(GL gl)
{
    private readonly List<(Texture Texture, uint Handle)> copies = [];

    public uint Get(Texture texture)
    {
        // A texture not yet uploaded has Index 0, which may be another's place, so the entry must
        // also hold this very object.
        if (texture.Index < copies.Count && copies[texture.Index].Texture == texture)
            return copies[texture.Index].Handle;

        var handle = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, handle);
        gl.TexImage2D<byte>(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, texture.Pixels);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.GenerateMipmap(TextureTarget.Texture2D);
        texture.Index = copies.Count;
        copies.Add((texture, handle));
        return handle;
    }
}
